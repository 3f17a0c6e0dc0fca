import { ACCEPTED_DOCUMENT_TYPES, ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { use, useState } from 'react'
import { SPINNER_ANIMATION } from '../../dsc/animation/drawings'
import { LottieAnimation } from '../../dsc/animation/LottieAnimation'
import { Button } from '../../dsc/button/Button'
import { DocumentIcon, ImageIcon } from '../../dsc/icons'
import { TextField } from '../../dsc/input/TextField'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useFileUpload } from '../../dsc/upload/useFileUpload'
import { useDraftState } from '../editing/FormDraft'
import { ProofForm } from './ProofForm'
import type { ReportedTask } from './usePledgeReport'
import { usePledgeText } from './usePledgeText'

interface Proof {
  image?: string
  document?: string
  /** The file's name, used until the user enters a title. */
  filename: string
}

/** Reports a task with a picture or a file as proof. */
export function PledgeAttachmentForm(task: ReportedTask) {
  const text = usePledgeText()
  const [proof, setProof] = useDraftState<Proof | undefined>('proof', undefined)
  const [title, setTitle] = useDraftState('title', '')
  return (
    <ProofForm
      task={task}
      className="pledge-attachment"
      title={text('attachment_form.add_media', 'Add a picture or a file')}
      buttonText={text('attachment_form.upload', 'Send')}
      supplement={
        proof && (proof.image ? { image: proof.image } : { document: proof.document, documentTitle: title.trim() || proof.filename })
      }
    >
      {!proof && <ProofPicker onChoose={setProof} />}
      {proof?.image && <img src={proof.image} alt="pledge-img" />}
      {proof?.document && (
        <TextField
          label={proof.filename}
          value={title}
          onChange={setTitle}
          placeholder={text('attachment_form.title', 'Give it a title')}
        />
      )}
    </ProofForm>
  )
}

function ProofPicker({ onChoose }: { onChoose(proof: Proof): void }) {
  const text = usePledgeText()
  const { showToast } = use(ToastContext)
  const [percent, setPercent] = useState(0)
  const upload = (kind: 'image' | 'document', fileType: readonly string[]) => ({
    fileType,
    options: { onProgress: ({ totalPercent }: { totalPercent: number }) => setPercent(totalPercent) },
    onUpload: (url: string | undefined, file: File | File[]) => onChoose({ [kind]: url, filename: [file].flat()[0].name }),
    onError: ({ message }: Error) => showToast(message, null, 6000),
  })
  const image = useFileUpload(upload('image', ACCEPTED_IMAGE_TYPES))
  const document = useFileUpload(upload('document', ACCEPTED_DOCUMENT_TYPES))
  if (image.isLoading || document.isLoading) {
    return (
      <div className="pledge-upload" role="status">
        <LottieAnimation lottieData={SPINNER_ANIMATION} width={120} height={120} />
        {percent > 0 ? `Uploading (${Math.round(percent)}%)` : 'Starting Upload...'}
      </div>
    )
  }
  return (
    <div className="pledge-choices">
      <Button variant="secondary" icon={<ImageIcon />} onClick={image.handleFileSelect}>
        {text('attachment_form.choose_img', 'Choose a picture')}
      </Button>
      <Button variant="secondary" icon={<DocumentIcon />} onClick={document.handleFileSelect}>
        {text('attachment_form.choose_file', 'Choose a file')}
      </Button>
    </div>
  )
}

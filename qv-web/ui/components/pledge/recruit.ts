import { APP_CONFIG } from 'qv-core/config/appConfig'
import type { RecruitType, TaskVerifierInput } from 'qv-core/graphql/generated/schemaTypes'

/** A recruited person, as the form holds them. */
export interface Recruit {
  name: string
  email: string
  phone: string
  country: string
  note: string
  newRecruit: boolean
  recruitType: RecruitType | ''
}

export const toRecruit = (verifier?: Omit<TaskVerifierInput, 'createAccountInGroup' | 'enrollEmailTemplateOverride'> | null): Recruit => ({
  name: verifier?.name ?? '',
  email: verifier?.email ?? '',
  phone: verifier?.phone ?? '',
  country: verifier?.country ?? '',
  note: verifier?.note ?? '',
  newRecruit: verifier?.newRecruit ?? false,
  recruitType: verifier?.recruitType ?? '',
})

export const isRecruitComplete = ({ name, country, recruitType }: Recruit) =>
  Boolean(name.trim() && country && country !== '-none-' && recruitType)

export const toVerifier = (recruit: Recruit) => ({
  ...recruit,
  email: recruit.email.trim().toLowerCase(),
  recruitType: recruit.recruitType || null,
})

/** The deployment's own templates for the messages to a recruit, if it has any. */
export function getRecruitTemplates({ newRecruit }: Pick<Recruit, 'newRecruit'>, { pledge } = APP_CONFIG.public) {
  return {
    enrollEmailTemplateOverride: newRecruit ? pledge?.new_recruit_template : pledge?.failed_recruit_template,
    enrollSmsBodyOverride: newRecruit ? pledge?.new_recruit_sms_override : pledge?.failed_recruit_sms_override,
  }
}

import { CheckmarkIcon } from '../../dsc/icons'

export const CourseCardMaterials = ({ materials }: { materials?: readonly string[] | null }) => (
  <section className="course-card-materials">
    <h2>For this activity, you will need:</h2>
    <ul>
      {materials?.filter(Boolean).map((material) => (
        <li key={material}>
          <CheckmarkIcon strokeWidth={3} />
          {material}
        </li>
      ))}
    </ul>
  </section>
)

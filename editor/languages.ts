/** Languages for code blocks, in the order of the menu. */
export const LANGUAGES = {
  none: 'None',
  bash: 'Bash',
  css: 'CSS',
  clike: 'C',
  csharp: 'C#',
  markup: 'HTML',
  java: 'Java',
  javascript: 'JavaScript',
  json: 'JSON',
  php: 'PHP',
  powershell: 'Powershell',
  python: 'Python',
  ruby: 'Ruby',
  sql: 'SQL',
  typescript: 'TypeScript',
}

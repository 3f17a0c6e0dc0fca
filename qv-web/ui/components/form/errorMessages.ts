import { ensureParameter } from './ensureParameter'
import type { ValidationSpec } from './formSchema'

type ErrorMessage = string | ((validation: ValidationSpec) => string)

const DEFAULT = 'Please correct the field below'

const between = ({ params: [min, max] = [] }: ValidationSpec) => `Please enter a value between ${min} and ${max} characters long`

/** Error messages by validation type. */
export const errorMessages: Record<string, ErrorMessage> = {
  default: DEFAULT,
  hidden: '',
  groupCodeValidation: 'Invalid Group Code',
  isNotEmptyString: 'Input cannot be empty string',
  isMinMaxLength: (validation) => validation.customErrorMessage || between(validation),
  isLength: (validation) => {
    const { params = [] } = validation
    if (params.length === 2) return between(validation)
    return params.length === 1 ? `Please enter a value with at least ${params[0]} character${params[0] === 1 ? '' : 's'}` : DEFAULT
  },
  isEmail: 'Please enter a valid email address',
  contains: ({ params = [] }) => `Please enter a value that contains "${params[0]}"`,
  equals: ({ params = [] }) => `Value must equal ${params[0]}`,
  isAlpha: 'Please only enter letters',
  isAlphanumeric: 'Please only enter letters and numbers',
  isCreditCard: 'Please enter a valid credit card number',
  isCurrency: 'Please enter a current value only',
  isDate: 'Please enter a valid date',
  isDecimal: 'Please enter a decimal value only',
  isFloat: 'Please enter a float value only',
  isIP: 'Please enter a valid IP address',
  isIn: 'Please enter one of the allowed values',
  isAllIn: 'Please enter one of the allowed values',
  isJSON: 'Please enter a valid JSON string',
  isLowercase: 'Please enter lowercase characters only',
  isUppercase: 'Please enter uppercase characters only',
  isMobilePhone: 'Please enter a valid mobile number',
  isMongoId: 'Please enter a valid MongoId',
  isNumeric: 'Please enter numbers only',
  isURL: 'Please enter a valid URL',
  isAccepted: 'Please accept by clicking the checkbox',
}

export function getErrorMessage(validation: ValidationSpec): string {
  if (validation.message) return validation.message
  const message = Object.hasOwn(errorMessages, validation.type) ? errorMessages[validation.type] : errorMessages.default
  return typeof message === 'function' ? message(validation) : message
}

export function addErrorMessage(name: string, message: ErrorMessage) {
  ensureParameter(name, 'First', 'addErrorMessage', 'string')
  ensureParameter(message, 'Second', 'addErrorMessage', 'function or string')
  errorMessages[name] = message
}

export function addErrorMessages(messages: Record<string, ErrorMessage>) {
  ensureParameter(messages, 'First', 'addErrorMessages', 'object')
  for (const [name, message] of Object.entries(messages)) addErrorMessage(name, message)
}

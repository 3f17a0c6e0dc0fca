/** Whether the server can send SMS. A server without a gateway adds this tag to the page. */
export const canSendSms = () => document.querySelector('meta[name="sms"]') === null

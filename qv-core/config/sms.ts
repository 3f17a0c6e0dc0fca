/** Whether the server can send SMS. One without a gateway says so in the page. */
export const canSendSms = () => document.querySelector('meta[name="sms"]') === null

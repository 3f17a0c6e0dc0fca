import { FindPattern } from 'qv-core/rules/patterns'

const DOMAIN_ENDINGS =
  'com|net|org|edu|gov|mil|aero|asia|biz|cat|coop|info|int|jobs|mobi|museum|name|post|pro|tel|travel|world|news|xxx|' +
  'ac|ad|ae|af|ag|ai|al|am|an|ao|aq|ar|as|at|au|aw|ax|az|ba|bb|bd|be|bf|bg|bh|bi|bj|bm|bn|bo|br|bs|bt|bv|bw|by|bz|' +
  'ca|cc|cd|cf|cg|ch|ci|ck|cl|cm|cn|co|cr|cs|cu|cv|cx|cy|cz|dd|de|dj|dk|dm|do|dz|ec|ee|eg|eh|er|es|et|eu|' +
  'fi|fj|fk|fm|fo|fr|ga|gb|gd|ge|gf|gg|gh|gi|gl|gm|gn|gp|gq|gr|gs|gt|gu|gw|gy|hk|hm|hn|hr|ht|hu|' +
  'id|ie|il|im|in|io|iq|ir|is|it|je|jm|jo|jp|ke|kg|kh|ki|km|kn|kp|kr|kw|ky|kz|la|lb|lc|li|lk|lr|ls|lt|lu|lv|ly|' +
  'ma|mc|md|me|mg|mh|mk|ml|mm|mn|mo|mp|mq|mr|ms|mt|mu|mv|mw|mx|my|mz|na|nc|ne|nf|ng|ni|nl|no|np|nr|nu|nz|om|' +
  'pa|pe|pf|pg|ph|pk|pl|pm|pn|pr|ps|pt|pw|py|qa|re|ro|rs|ru|rw|sa|sb|sc|sd|se|sg|sh|si|sj|sk|sl|sm|sn|so|sr|ss|st|su|sv|sx|sy|sz|' +
  'tc|td|tf|tg|th|tj|tk|tl|tm|tn|to|tp|tr|tt|tv|tw|tz|ua|ug|uk|us|uy|uz|va|vc|ve|vg|vi|vn|vu|wf|ws|ye|yt|yu|za|zm|zw'

const PARENTHESES = String.raw`\((?:[^\s()]|\([^\s()]*\))*\)`
/** Host names have a maximum length. Without these limits, matching would take quadratic time on long texts. */
const HOST = String.raw`(?<!@[a-z\d.-]{0,253})`

/** Finds URLs in free text, without the punctuation that ends a sentence. */
export const URL_REGEX: RegExp = new FindPattern(
  String.raw`\b(?:` +
    String.raw`(?:https?:(?:\/{1,3}|[a-z\d%])|${HOST}(?:[a-z\d-]{1,63}\.){1,20}(?:${DOMAIN_ENDINGS})\/)` +
    String.raw`(?:[^\s()<>{}[\]]|${PARENTHESES})*(?:${PARENTHESES}|[^\s\x60!()[\]{};:'".,<>?«»“”‘’])` +
    String.raw`|${HOST}[a-z\d]{1,63}(?:[.-][a-z\d]{1,63}){0,20}\.(?:${DOMAIN_ENDINGS})\b\/?(?!@))`,
  'gim',
)

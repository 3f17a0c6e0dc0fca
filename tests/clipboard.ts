/** Clipboard content from other programs, and the Markdown expected after pasting it. */
export interface ClipboardContent {
  name: string
  html: string
  plain: string
  stored: string
}

const page = (body: string, head = '') =>
  `<html xmlns:o="urn:schemas-microsoft-com:office:office"><head>${head}</head>\n<body>\n<!--StartFragment-->${body}<!--EndFragment-->\n</body>\n</html>`

const wordItem = (list: string, marker: string, text: string) =>
  `<p class=MsoListParagraph style='text-indent:-18.0pt;mso-list:${list}'><![if !supportLists]><span lang=EN-GB
style='font-family:Symbol'><span style='mso-list:Ignore'>${marker}<span style='font:7.0pt "Times New Roman"'>&nbsp;&nbsp;&nbsp; </span></span></span><![endif]>${text}<o:p></o:p></p>\n`

const codeFromEditor = (lines: string) =>
  `<meta charset='utf-8'><div style="color: #3b3b3b;background-color: #ffffff;font-family: 'Droid Sans Mono', 'monospace', monospace;font-weight: normal;font-size: 14px;line-height: 19px;white-space: pre;">${lines}</div>`

const pixel = '<img src="https://news.example/open.gif?reader=7" width="1" height="1" alt="">'

export const COPIED: ClipboardContent[] = [
  {
    name: 'a bulleted and a numbered list from a word processor',
    plain: 'Bring:\n· Gloves\n· Boots\no High ones\n3. Come\n4. Plant',
    html: page(
      `<p class=MsoNormal>Bring <b style='mso-bidi-font-weight:normal'>these</b>:<o:p></o:p></p>\n${wordItem('l1 level1 lfo1', '·', 'Gloves')}${wordItem('l1 level1 lfo1', '·', 'Boots')}${wordItem('l1 level2 lfo1', 'o', 'High ones')}${wordItem('l0 level1 lfo2', '3.', 'Come')}${wordItem('l0 level1 lfo2', '4.', 'Plant')}<p class=MsoNormal><o:p>&nbsp;</o:p></p>`,
      "<meta name=Generator content='Microsoft Word 15'><style><!-- p.MsoNormal {margin:0cm;} --></style>",
    ),
    stored: 'Bring **these**:\n\n* Gloves\n* Boots\n  * High ones\n\n3. Come\n4. Plant\n\n\n',
  },
  {
    name: 'a table with a list and a heading in its cells',
    plain: 'Who\tWhat\nAnn\tdigs\nplants',
    html: '<table><tbody><tr><td><h3>Who</h3></td><td><p>What</p></td></tr><tr><td>Ann</td><td><ul><li>digs</li><li><p>plants</p></li></ul></td></tr></tbody></table>',
    stored: '| Who | What |\n|----|----|\n| Ann | - digs \\n - plants |\n\n\n',
  },
  {
    name: 'cells of a spreadsheet',
    plain: 'Spot\tWorms\r\nMill\t12\r\n',
    html: page(
      `<table border=0 cellpadding=0 cellspacing=0 width=128 style='border-collapse:collapse;width:96pt'><col width=64 span=2><tr height=20><td height=20 class=xl65 width=64>Spot</td><td align=right width=64>Worms</td></tr><tr height=20><td height=20>Mill</td><td align=right x:num>12</td></tr></table>`,
    ),
    stored: '| Spot | Worms |\n|----|---:|\n| Mill | 12 |\n\n\n',
  },
  {
    name: 'code from a code editor',
    plain: 'if (a) {\n  plant(a)\n\n}',
    html: codeFromEditor(
      '<div><span style="color: #af00db;">if</span><span> (a) {</span></div><div><span>  </span><span>plant</span><span>(a)</span></div><br><div><span>}</span></div>',
    ),
    stored: '```javascript\nif (a) {\n  plant(a)\n\n}\n```\n\n\n',
  },
  {
    name: 'code from another code editor',
    plain: 'def plant():\n    return 1',
    html: '<html><body><pre style="background-color:#2b2b2b;font-family:\'JetBrains Mono\',monospace;font-size:9.8pt;"><span>def </span>plant():<br>    <span>return </span>1</pre></body></html>',
    stored: '```javascript\ndef plant():\n    return 1\n```\n\n\n',
  },
  {
    name: 'code without syntax colours',
    plain: '# waters all\ndef water(trees):\n    for tree in trees:\n        tree.water()\n',
    html: '',
    stored: '```\n# waters all\ndef water(trees):\n    for tree in trees:\n        tree.water()\n```\n\n\n',
  },
  {
    name: 'an email',
    plain: 'Dear all,\n\nsee you on Saturday.',
    html: `<div style="display:none;max-height:0">Only three days left</div><table role="presentation" width="100%"><tbody><tr><td><table width="600"><tbody><tr><td><p>Dear all,</p></td></tr><tr><td><p>see you on <a href="https://town.example/day">Saturday</a>.${pixel}</p></td></tr></tbody></table></td></tr></tbody></table>${pixel}`,
    stored: 'Dear all,\n\nsee you on [Saturday](https://town.example/day).',
  },
  {
    name: 'a message with two paragraphs',
    plain: 'Hi all,\n\nbring boots',
    html: `<meta charset='utf-8'><span style="white-space: normal;">Hi all,</span><span class="c-mrkdwn__br" data-stringify-type="paragraph-break" style="box-sizing: inherit; display: block; height: unset;"></span><span style="white-space: normal;">bring boots</span>`,
    stored: 'Hi all, \\n <!----> \\n bring boots',
  },
  {
    name: 'a checklist',
    plain: 'Spades\nGloves',
    html: `<b style="font-weight:normal;" id="docs-internal-guid-1"><ul style="margin-top:0;"><li dir="ltr" role="checkbox" aria-checked="true" style="list-style-type:none;"><img src="data:image/png;base64,AA" width="17.6px" alt="checked" aria-roledescription="checkbox"><p dir="ltr" role="presentation"><span>Spades</span></p></li><li dir="ltr" role="checkbox" aria-checked="false"><p dir="ltr"><span>Gloves</span></p></li></ul></b>`,
    stored: '- [x] Spades\n- [ ] Gloves\n\n\n',
  },
]

/** Content that is pasted into the middle of a sentence. */
export const SNIPPETS: ClipboardContent[] = [
  {
    name: 'an emoji from a chat program',
    plain: '🌳🎉',
    html: '<img alt="🌳" src="data:image/gif;base64,R0lGODlhAQABAAAAACw=" style="width: 1em"><img alt="🎉" src="https://chat.example/1f389.svg">',
    stored: 'We planted 🌳🎉 trees',
  },
  {
    name: 'a row of a web page',
    plain: '4\n12\nold',
    html: '<a style="display: flex;"><span>4</span><span>12</span></a><span style="display: block;">old</span>',
    stored: 'We planted 4 12 old trees',
  },
  {
    name: 'one cell of a spreadsheet',
    plain: '212',
    html: page('<table border=0 width=64><col width=64><tr height=20><td height=20 align=right width=64>212</td></tr></table>'),
    stored: 'We planted 212 trees',
  },
  {
    name: 'an identifier from a code editor',
    plain: 'two_more',
    html: codeFromEditor('<div><span style="color: #001080;">two_more</span></div>'),
    stored: 'We planted two_more trees',
  },
]

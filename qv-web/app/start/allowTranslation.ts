/**
 * Lets browsers translate the page. They replace each text node with a `<font>` element, but React goes on using the text node. When it
 * removes the text or inserts something before it, this would throw an error, and changes of the text would stay invisible.
 */
export function allowTranslation() {
  const translations = new WeakMap<Node, ChildNode>()
  const assigned = new WeakSet<Node>()

  /** The child of `parent` that is shown in place of the text. */
  function findShown(parent: Node, text: Node) {
    const translation = translations.get(text)
    return text.parentNode !== parent && translation?.parentNode === parent ? translation : text
  }

  const { insertBefore, removeChild } = Node.prototype
  Node.prototype.insertBefore = function <Inserted extends Node>(node: Inserted, next: Node | null) {
    return insertBefore.call(this, node, next && findShown(this, next)) as Inserted
  }
  Node.prototype.removeChild = function <Child extends Node>(child: Child) {
    removeChild.call(this, findShown(this, child))
    return child
  }

  const observer = new MutationObserver((mutations) => {
    for (const { type, target, addedNodes, removedNodes, previousSibling, nextSibling } of mutations) {
      // React has changed the text. The browser will translate it again.
      if (type === 'characterData') translations.get(target)?.replaceWith(target)
      for (const text of removedNodes) {
        if (text.nodeType !== Node.TEXT_NODE || text.isConnected) continue
        const translation = [...addedNodes, previousSibling, nextSibling].find((node) => node?.nodeName === 'FONT' && !assigned.has(node))
        if (!translation) continue
        assigned.add(translation)
        translations.set(text, translation as ChildNode)
        observer.observe(text, { characterData: true })
      }
    }
  })
  observer.observe(document.body, { childList: true, subtree: true })
}

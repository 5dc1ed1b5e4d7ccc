/** Alternative texts for a list's load-more line, for `ListArea`'s `contentText`. */
export const footerTexts = {
  contentdown: '下拉显示更多',
  contentrefresh: '加载中',
  contentnomore: '没有更多啦~',
}

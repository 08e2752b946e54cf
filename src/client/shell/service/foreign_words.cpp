/*
 * Cuts foreign text to a length of 24, 40 or 200. Where it is escaped too, the cut comes first, so
 * it can't split an escape.
 */
#include "client/shell/service/foreign_words.h"

#include "client/online/account/account.h"
#include "foundation/util/text.h"
#include "platform/ui/rich_text.h"

namespace client::shell {

std::string ShownName(std::string_view username) { return Ellipsify(StripFriendCode(username), 24, "…"); }

std::string EscapedName(std::string_view name) { return AsPlainText(Ellipsify(name, 40, "…")); }

std::string EscapedServiceText(std::string_view reason) {
  return AsPlainText(Ellipsify(Replace(reason, "\n", " "), 200, "…"));
}

}  // namespace client::shell

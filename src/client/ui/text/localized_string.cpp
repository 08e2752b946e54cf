/*
 * Looks up a localized text lazily and caches it, together with the localizer version it came
 * from.
 */
#include "client/ui/text/localized_string.h"

#include <utility>

#include "foundation/localization/localizable_text.h"

namespace client::ui {

LocalizedString::LocalizedString(std::string key, TextArguments arguments)
    : key(std::move(key)), arguments(std::move(arguments)) {}

LocalizedString::LocalizedString(const LocalizableText& text) : key(text.id) {}

void LocalizedString::Set(std::string newKey, TextArguments newArguments) {
  if (newKey == key && newArguments.empty()) return;
  key = std::move(newKey);
  arguments = std::move(newArguments);
  resolvedAt = 0;
}

const std::string& LocalizedString::DisplayText() const {
  const std::uint64_t now = L::Localizer().Version();
  // Stores the new version and compares the old one in one step. A new localizer version forces a
  // lookup, but only a different text marks this model as changed.
  if (std::exchange(resolvedAt, now) == now) return text;
  if (std::string resolved = Empty() ? "" : L::LT(key, arguments); resolved != text) {
    text = std::move(resolved);
    markDirty();
  }
  return text;
}

// Changes are only noticed during a lookup, so one must come first; otherwise observers would see
// an outdated version.
std::uint64_t LocalizedString::Version() const {
  DisplayText();
  return VersionedModel::Version();
}

}  // namespace client::ui

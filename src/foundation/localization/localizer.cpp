/*
 * Finds the text of a key and fills in its arguments. L::LT() adds the ending that is set, if that
 * key has a text, and asks the localizer of the process. LocalizationLookup finds the text by the
 * lower-case key and passes it to FillPlaceholders(). The localizer and the ending are global and
 * have no lock.
 */
#include "foundation/localization/localizer.h"

#include <charconv>

#include "foundation/localization/key_ending.h"
#include "foundation/util/text.h"
#include "runtime/log.h"

namespace foundation {
namespace {

// Returns nullopt if a brace fits no pattern or an index is too high. With the single argument
// "3", "{0} of {{1}}" becomes "3 of {1}", while "{1}" fails.
std::optional<std::string> tryFill(std::string_view text, const TextArguments& arguments) {
  std::string filled;
  for (std::size_t at = 0; at < text.size(); ++at) {
    const char c = text[at];
    if (c != '{' && c != '}') {
      filled.push_back(c);
    } else if (at + 1 < text.size() && text[at + 1] == c) {
      filled.push_back(c);
      ++at;
    } else {
      std::size_t index = 0;
      const char* end = text.data() + text.size();
      auto [rest, error] = std::from_chars(text.data() + at + 1, end, index);
      if (c == '}' || error != std::errc() || rest == end || *rest != '}' || index >= arguments.size()) return {};
      filled += arguments[index];
      // Moves to the closing brace; the loop's increment then steps past it.
      at = rest - text.data();
    }
  }
  return filled;
}

std::shared_ptr<ILocalizer>& current() {
  static std::shared_ptr<ILocalizer> localizer;
  return localizer;
}

std::string keyEnding;

}  // namespace

std::string FillPlaceholders(std::string text, const TextArguments& arguments) {
  if (arguments.empty()) return text;
  if (std::optional<std::string> filled = tryFill(text, arguments)) return *filled;
  LogError("The localized text \"{}\" doesn't fit its {} arguments", text, arguments.size());
  return text;
}

std::string LocalizationLookup::Localize(std::string_view key, const TextArguments& arguments) {
  if (disabled || key.empty()) return std::string(key);
  const std::string* text = lookup.Find(LowerCase(key));
  // A key without a text is filled like a text: "Wait {0}" with "5" gives "Wait 5".
  return FillPlaceholders(text ? *text : std::string(key), arguments);
}

bool LocalizationLookup::Has(std::string_view key) { return lookup.contains(LowerCase(key)); }

bool LocalizationLookup::GetKeysWithPrefix(std::string_view prefix, std::vector<std::string>& keys) {
  const std::string begin = LowerCase(prefix);
  for (const auto& [key, text] : lookup) {
    if (LowerCase(key).starts_with(begin)) keys.push_back(key);
  }
  return true;
}

void LocalizationLookup::SetPairs(const std::vector<std::pair<std::string, std::string>>& texts) {
  for (const auto& [key, text] : texts) lookup[key] = text;
  // Marked even if `texts` is empty, which L::SetKeyEnding() relies on.
  markDirty();
}

void LocalizationLookup::RemoveKeys(const std::vector<std::string>& keys) {
  for (const std::string& key : keys) lookup.erase(key);
}

void LocalizationLookup::Clear() {
  if (lookup.empty()) return;
  lookup.clear();
  markDirty();
}

void LocalizationLookup::SetChecksums(const OrderedMap<std::string, std::string>& given) {
  // Merges: names that aren't given keep their checksums.
  for (const auto& [name, checksum] : given) checksums[name] = checksum;
}

void LocalizationLookup::SetDisabled(bool value) {
  if (disabled != value) markDirty();
  disabled = value;
}

ILocalizer& L::Localizer() {
  // This also makes a new lookup after SetLocalizer() was given null.
  if (!current()) current() = std::make_shared<LocalizationLookup>();
  return *current();
}

void L::SetLocalizer(std::shared_ptr<ILocalizer> localizer) { current() = std::move(localizer); }

void L::SetKeyEnding(std::string ending) {
  keyEnding = std::move(ending);
  // Adds no texts. The call only makes the localizer change its version, because the same keys may
  // now have other wordings.
  Localizer().SetPairs({});
}

std::string L::LT(std::string_view key, const TextArguments& arguments) {
  const std::string special = keyEnding.empty() ? "" : std::string(key) + keyEnding;
  // Without an ending, `special` is empty and Has() returns false, so the plain key is used.
  return Localizer().Localize(Has(special) ? special : key, arguments);
}

std::optional<std::string> L::TryLocalize(std::string_view key, const TextArguments& arguments) {
  std::string text = LT(key, arguments);
  if (text == key) return std::nullopt;
  return text;
}

bool L::Has(std::string_view key) { return !key.empty() && Localizer().Has(key); }

}  // namespace foundation

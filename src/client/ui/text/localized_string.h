#pragma once

#include <cstdint>
#include <string>

#include "client/ui/ui.h"
#include "foundation/localization/localizer.h"

namespace foundation {
class LocalizableText;
}

namespace client::ui {

// A localization key with its arguments. Its text follows the language in use, and its version moves when the text is
// another one. Without a key it stands for "no text".
class LocalizedString final : public VersionedModel {
 public:
  LocalizedString() = default;
  LocalizedString(std::string key, TextArguments arguments = {});
  LocalizedString(const char* key) : LocalizedString(std::string(key)) {}
  // Takes the key only.
  LocalizedString(const LocalizableText& text);

  const std::string& Key() const { return key; }
  bool Empty() const { return key.empty(); }
  // The same key without arguments changes nothing.
  void Set(std::string newKey, TextArguments newArguments = {});

  const std::string& DisplayText() const;
  std::uint64_t Version() const override;

 private:
  std::string key;
  TextArguments arguments;
  mutable std::string text;
  // The localizer's version that `text` is of; 0 for none.
  mutable std::uint64_t resolvedAt = 0;
};

}  // namespace client::ui

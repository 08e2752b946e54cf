#pragma once

#include <cstdint>
#include <string>

#include "client/ui/ui.h"
#include "foundation/localization/localizer.h"

namespace foundation {
class LocalizableText;
}

namespace client::ui {

// A localization key with its arguments. Its text follows the language in use, and its version changes when the text
// does. Without a key, the text is empty.
class LocalizedString final : public VersionedModel {
 public:
  LocalizedString() = default;
  LocalizedString(std::string key, TextArguments arguments = {});
  LocalizedString(const char* key) : LocalizedString(std::string(key)) {}
  // Takes the key only.
  LocalizedString(const LocalizableText& text);

  const std::string& Key() const { return key; }
  bool Empty() const { return key.empty(); }
  // Does nothing if the key stays the same and there are no new arguments.
  void Set(std::string newKey, TextArguments newArguments = {});

  const std::string& DisplayText() const;
  std::uint64_t Version() const override;

 private:
  std::string key;
  TextArguments arguments;
  mutable std::string text;
  // The version of the localizer that `text` comes from; 0 if it has to be looked up.
  mutable std::uint64_t resolvedAt = 0;
};

}  // namespace client::ui

#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/attributes/versioned_model.h"
#include "foundation/foundation.h"
#include "foundation/util/ordered_map.h"

namespace foundation {

// What stands in the places {0}, {1} ... of a localized text.
using TextArguments = std::vector<std::string>;

// Knows the wording of each localization key in the user's language. Keys are lower-case dotted names such as
// "button.yes"; a look-up may write them in any letter case. The version tells when texts may have changed.
class ILocalizer : public VersionedModel {
 public:
  // The text of a key with its places filled. A key without a text is its own text, and so is every key while the
  // localizer is disabled.
  virtual std::string Localize(std::string_view key, const TextArguments& arguments = {}) = 0;
  virtual bool Has(std::string_view key) = 0;
  // Adds the keys that begin so, in any letter case. Answers false when they can't be told.
  virtual bool GetKeysWithPrefix(std::string_view prefix, std::vector<std::string>& keys) = 0;

  // The loader's side. Keys are stored as they are given, so they must be in lower case.
  virtual bool Initialized() = 0;
  virtual bool BeginTransaction() = 0;
  virtual void EndTransaction() = 0;
  virtual void SetPairs(const std::vector<std::pair<std::string, std::string>>& texts) = 0;
  virtual void RemoveKeys(const std::vector<std::string>& keys) = 0;
  virtual void Clear() = 0;
  // Checksums by name, which only the loader understands.
  virtual OrderedMap<std::string, std::string> GetChecksums() = 0;
  virtual void SetChecksums(const OrderedMap<std::string, std::string>& checksums) = 0;

  virtual bool Disabled() = 0;
  virtual void SetDisabled(bool disabled) = 0;
};

// Keeps the texts in memory.
class LocalizationLookup : public ILocalizer {
 public:
  std::string Localize(std::string_view key, const TextArguments& arguments = {}) override;
  bool Has(std::string_view key) override;
  bool GetKeysWithPrefix(std::string_view prefix, std::vector<std::string>& keys) override;

  bool Initialized() override { return true; }
  bool BeginTransaction() override { return true; }
  void EndTransaction() override {}
  void SetPairs(const std::vector<std::pair<std::string, std::string>>& texts) override;
  void RemoveKeys(const std::vector<std::string>& keys) override;
  void Clear() override;
  OrderedMap<std::string, std::string> GetChecksums() override { return checksums; }
  void SetChecksums(const OrderedMap<std::string, std::string>& checksums) override;

  bool Disabled() override { return disabled; }
  void SetDisabled(bool disabled) override;

 private:
  OrderedMap<std::string, std::string> checksums;
  OrderedMap<std::string, std::string> lookup;
  bool disabled = false;
};

// Puts the arguments into the places {0}, {1} ... of a text; {{ and }} stand for single braces. A text that doesn't fit
// its arguments is logged and answered as it is. Without arguments a text has no places: its braces are plain
// characters.
std::string FillPlaceholders(std::string text, const TextArguments& arguments);

// The way from a key to its text, through the one localizer of the process. Main thread only.
namespace L {

// Texts are kept in memory until another localizer is set.
ILocalizer& Localizer();
void SetLocalizer(std::shared_ptr<ILocalizer> localizer);

std::string LT(std::string_view key, const TextArguments& arguments = {});
// None when the key has no text of its own.
std::optional<std::string> TryLocalize(std::string_view key, const TextArguments& arguments = {});
bool Has(std::string_view key);

}  // namespace L

}  // namespace foundation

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

// The values that replace {0}, {1} ... in a localized text.
using TextArguments = std::vector<std::string>;

// Knows the wording of each localization key in the user's language. Keys are lower-case dotted names such as
// "button.yes"; a look-up may write them in any letter case. The version tells when texts may have changed.
class ILocalizer : public VersionedModel {
 public:
  // Returns the text of a key, with its placeholders replaced. A key without a text is used as the text itself. While
  // the localizer is disabled, returns the key as it is.
  virtual std::string Localize(std::string_view key, const TextArguments& arguments = {}) = 0;
  virtual bool Has(std::string_view key) = 0;
  // Adds all keys that begin with `prefix`, in any letter case. Returns false if the localizer can't list its keys.
  virtual bool GetKeysWithPrefix(std::string_view prefix, std::vector<std::string>& keys) = 0;

  // These functions are for the loader of the texts. Keys are stored as they are given, so they must be in lower case.
  virtual bool Initialized() = 0;
  virtual bool BeginTransaction() = 0;
  virtual void EndTransaction() = 0;
  virtual void SetPairs(const std::vector<std::pair<std::string, std::string>>& texts) = 0;
  virtual void RemoveKeys(const std::vector<std::string>& keys) = 0;
  virtual void Clear() = 0;
  // The code that loads the texts can store checksums here, to find out later whether the texts have changed. It also
  // chooses the keys of the map.
  virtual OrderedMap<std::string, std::string> GetChecksums() = 0;
  virtual void SetChecksums(const OrderedMap<std::string, std::string>& checksums) = 0;

  virtual bool Disabled() = 0;
  virtual void SetDisabled(bool disabled) = 0;
};

// Keeps the texts in memory. RemoveKeys() doesn't change the version.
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

// Replaces {0}, {1} ... in a text with the arguments, and {{ and }} with single braces. If the text doesn't fit its
// arguments, logs an error and returns the text unchanged. Without arguments, all braces stay as they are.
std::string FillPlaceholders(std::string text, const TextArguments& arguments);

// Functions that look up texts in the localizer of the process. Main thread only.
namespace L {

// Returns the localizer that was set, or else one that keeps the texts in memory.
ILocalizer& Localizer();
void SetLocalizer(std::shared_ptr<ILocalizer> localizer);

std::string LT(std::string_view key, const TextArguments& arguments = {});
// Like LT(), but returns nullopt if the result would be the key itself. This is usually because the key has no text.
std::optional<std::string> TryLocalize(std::string_view key, const TextArguments& arguments = {});
bool Has(std::string_view key);

}  // namespace L

}  // namespace foundation

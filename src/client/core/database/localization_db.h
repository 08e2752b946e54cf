#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/database/core_db.h"
#include "foundation/localization/localizer.h"

namespace client::core {

// A database of the localized texts. They are read once and then looked up in memory; each change is also written to
// the file. So whatever happens to the file, this run keeps its texts.
class LocalizationDB final : public LocalizationLookup {
 public:
  // `versionBefore` is the version of the localizer that this one replaces. Version() starts above it, so that views
  // notice the change and draw again.
  explicit LocalizationDB(DatabaseConfig config, std::uint64_t versionBefore = 0);

  std::uint64_t Version() const override { return versionBefore + LocalizationLookup::Version(); }

  bool BeginTransaction() override { return file.BeginTransaction(); }
  void EndTransaction() override { file.EndTransaction(); }
  void SetPairs(const StringPairs& texts) override;
  void RemoveKeys(const std::vector<std::string>& keys) override;
  OrderedMap<std::string, std::string> GetChecksums() override { return checksums; }
  void SetChecksums(const OrderedMap<std::string, std::string>& given) override;
  // Deletes the checksums, but not the texts.
  void Clear() override;
  void ClearAndDeleteKeys();
  void Vacuum() { file.Vacuum(); }

 private:
  const std::uint64_t versionBefore;
  CoreDB file;
  OrderedMap<std::string, std::string> checksums;
};

}  // namespace client::core

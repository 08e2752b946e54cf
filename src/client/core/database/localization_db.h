#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/database/core_db.h"
#include "foundation/localization/localizer.h"

namespace client::core {

// Texts that outlive the program. They are read once and looked up in memory; each change goes to the file as well. So
// whatever happens to the file, the texts of this run stay.
class LocalizationDB final : public LocalizationLookup {
 public:
  // Its version begins above that of the localizer whose place it takes: views that remember one then draw again.
  explicit LocalizationDB(DatabaseConfig config, std::uint64_t versionBefore = 0);

  std::uint64_t Version() const override { return versionBefore + LocalizationLookup::Version(); }

  bool BeginTransaction() override { return file.BeginTransaction(); }
  void EndTransaction() override { file.EndTransaction(); }
  void SetPairs(const StringPairs& texts) override;
  void RemoveKeys(const std::vector<std::string>& keys) override;
  OrderedMap<std::string, std::string> GetChecksums() override { return checksums; }
  void SetChecksums(const OrderedMap<std::string, std::string>& given) override;
  // Forgets the checksums only.
  void Clear() override;
  void ClearAndDeleteKeys();
  void Vacuum() { file.Vacuum(); }

 private:
  const std::uint64_t versionBefore;
  CoreDB file;
  OrderedMap<std::string, std::string> checksums;
};

}  // namespace client::core

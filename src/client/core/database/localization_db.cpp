#include "client/core/database/localization_db.h"

#include <utility>

namespace client::core {
namespace {

constexpr StringPairTable checksumTable{"Checksums"};
constexpr StringPairTable lookupTable{"Lookup"};

}  // namespace

LocalizationDB::LocalizationDB(DatabaseConfig config, std::uint64_t versionBefore)
    : versionBefore(versionBefore), file(std::move(config), {checksumTable, lookupTable}) {
  // Reads both tables in one transaction, and the checksums last, so that there are never checksums for texts that
  // weren't read.
  file.BeginTransaction();
  LocalizationLookup::SetPairs(file.ReadAll(lookupTable));
  for (const auto& [name, checksum] : file.ReadAll(checksumTable)) checksums[name] = checksum;
  file.EndTransaction();
}

void LocalizationDB::SetPairs(const StringPairs& texts) {
  LocalizationLookup::SetPairs(texts);
  file.Insert(lookupTable, texts);
}

void LocalizationDB::RemoveKeys(const std::vector<std::string>& keys) {
  LocalizationLookup::RemoveKeys(keys);
  markDirty();
  file.Delete(lookupTable, keys);
}

void LocalizationDB::SetChecksums(const OrderedMap<std::string, std::string>& given) {
  for (const auto& [name, checksum] : given) checksums[name] = checksum;
  file.Insert(checksumTable, {given.begin(), given.end()});
}

void LocalizationDB::Clear() {
  checksums.clear();
  file.Clear(checksumTable);
}

void LocalizationDB::ClearAndDeleteKeys() {
  Clear();
  LocalizationLookup::Clear();
  file.Clear(lookupTable);
}

}  // namespace client::core

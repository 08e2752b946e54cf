#include "framework/online/cards/cache_store.h"

#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace framework::online {
namespace {

constexpr Table groupTable{"Groups", 1,
                           "type TEXT NOT NULL, name TEXT NOT NULL, checksum TEXT NOT NULL, data TEXT NOT NULL, "
                           "PRIMARY KEY (type, name)"};

}  // namespace

CoreDB& DataCacheStore::file() {
  if (!database)
    database = std::make_unique<CoreDB>(DatabaseConfig{1, Device::Main().persistentFolder / "DataCache.db"},
                                        std::vector{groupTable});
  return *database;
}

void DataCacheStore::Write(const ChecksumDiff& diff) {
  CoreDB& groups = file();
  groups.BeginTransaction();
  for (const auto& [name, checksum, data] : diff.groups) {
    if (data && checksum != ChecksumDiffInfo::Deleted) {
      groups.Run("DataCacheStore.Write",
                 "INSERT OR REPLACE INTO Groups (type, name, checksum, data) VALUES (?, ?, ?, ?)",
                 {diff.dataType, name, checksum, JSON::ToJSON(data)});
    } else {
      groups.Run("DataCacheStore.Write", "DELETE FROM Groups WHERE type=? AND name=?", {diff.dataType, name});
    }
  }
  groups.EndTransaction();
  if (!groups.IsOpen())
    throw CacheableDataException(diff.dataType, "The data can't be written",
                                 CacheableDataException::STORAGE_WRITE_ERROR);
}

Checksums DataCacheStore::GetChecksums(const std::string& dataType) {
  Checksums checksums;
  for (const CoreDB::Row& row : file().Run("DataCacheStore.GetChecksums",
                                           "SELECT name, checksum FROM Groups WHERE type=? ORDER BY rowid", {dataType}))
    checksums[*row[0]] = *row[1];
  return checksums;
}

ChecksumDiff DataCacheStore::GetCachedDiff(const std::string& dataType) {
  ChecksumDiff all;
  all.dataType = dataType;
  for (const CoreDB::Row& row :
       file().Run("DataCacheStore.GetCachedDiff", "SELECT name, checksum, data FROM Groups WHERE type=? ORDER BY rowid",
                  {dataType})) {
    ChecksumDiffInfo& group = all.groups.emplace_back(*row[0], *row[1]);
    if (JSON::TryDeserialize(*row[2], group.data) && group.data) continue;
    Clear(dataType);
    throw CacheableDataException(dataType, "The stored data can't be read",
                                 CacheableDataException::CACHED_DATA_FORMAT_ERROR);
  }
  return all;
}

void DataCacheStore::Clear(const std::string& dataType) {
  file().Run("DataCacheStore.Clear", "DELETE FROM Groups WHERE type=?", {dataType});
}

DESCRIBE_RECORD(DataCacheStore, void, MEMBER(enabled, "enabled"))

}  // namespace framework::online

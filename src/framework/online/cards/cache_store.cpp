/*
 * Stores groups of server data as JSON in a database, one row for each type and name, with the
 * checksum that came with the group. Write() applies a diff to the rows, GetChecksums() tells
 * which versions are held, and GetCachedDiff() turns the rows back into messages. These methods
 * don't look at `enabled`, so callers have to ask Enabled() first.
 */
#include "framework/online/cards/cache_store.h"

#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace framework::online {
namespace {

// The primary key lets INSERT OR REPLACE overwrite a group of the same type and name.
// GetCachedDiff() dereferences the text of each column without a check, which relies on NOT NULL.
constexpr Table groupTable{"Groups",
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
  // One transaction for the whole diff, so that the file doesn't keep a mix of old and new groups
  // if the program stops halfway.
  groups.BeginTransaction();
  groups.Attempt("DataCacheStore.Write", [&](const SQLiteConnection& connection) {
    SimpleSQLiteCommand insert(connection,
                               "INSERT OR REPLACE INTO Groups (type, name, checksum, data) VALUES (?, ?, ?, ?)");
    SimpleSQLiteCommand remove(connection, "DELETE FROM Groups WHERE type=? AND name=?");
    for (const auto& [name, checksum, data] : diff.groups) {
      // A group without data is deleted like one that is marked as Deleted, because
      // GetCachedDiff() treats a row without a message as damaged.
      if (data && checksum != ChecksumDiffInfo::Deleted) {
        insert.Run(diff.dataType, name, checksum, JSON::ToJSON(data));
      } else {
        remove.Run(diff.dataType, name);
      }
    }
  });
  groups.EndTransaction();
  if (!groups.IsOpen())
    throw CacheableDataException(diff.dataType, "The data can't be written",
                                 CacheableDataException::STORAGE_WRITE_ERROR);
}

Checksums DataCacheStore::GetChecksums(const std::string& dataType) {
  Checksums checksums;
  file().Attempt("DataCacheStore.GetChecksums", [&](const SQLiteConnection& connection) {
    SimpleSQLiteCommand select(connection, "SELECT name, checksum FROM Groups WHERE type=? ORDER BY rowid");
    for (const auto& [name, checksum] : select.Run(dataType)) checksums[name] = checksum;
  });
  return checksums;
}

ChecksumDiff DataCacheStore::GetCachedDiff(const std::string& dataType) {
  ChecksumDiff all;
  all.dataType = dataType;
  bool isDamaged = false;
  file().Attempt("DataCacheStore.GetCachedDiff", [&](const SQLiteConnection& connection) {
    // A replaced row moves to the end of the rowid order: if A and B are stored and A is written
    // again, the result is B, A. ChecksumDiff::ApplyDiff() orders groups the same way.
    SimpleSQLiteCommand select(connection, "SELECT name, checksum, data FROM Groups WHERE type=? ORDER BY rowid");
    for (select.Begin(dataType); select.SingleStep();) {
      ChecksumDiffInfo& group = all.groups.emplace_back(*select.Text(0), *select.Text(1));
      if (!JSON::TryDeserialize(*select.Text(2), group.data) || !group.data) isDamaged = true;
    }
  });
  if (!isDamaged) return all;
  // Discards the readable groups of the type too, so that GetChecksums() has none left to offer
  // for it.
  Clear(dataType);
  throw CacheableDataException(dataType, "The stored data can't be read",
                               CacheableDataException::CACHED_DATA_FORMAT_ERROR);
}

void DataCacheStore::Clear(const std::string& dataType) {
  file().Attempt("DataCacheStore.Clear", [&](const SQLiteConnection& connection) {
    SimpleSQLiteCommand(connection, "DELETE FROM Groups WHERE type=?").Run(dataType);
  });
}

DESCRIBE_RECORD(DataCacheStore, void, MEMBER(enabled, "enabled"))

}  // namespace framework::online

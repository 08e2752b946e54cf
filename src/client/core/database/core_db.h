#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/core.h"
#include "client/core/database/sqlite_command.h"
#include "runtime/event.h"

namespace client::core {

struct DatabaseConfig {
  // An existing file with another version is discarded.
  int SchemaVersion = 0;
  std::filesystem::path DbPath;
  // An optional database file that comes with the program. It is copied to DbPath if there is no usable file, or if the
  // one there was made with another PrebuiltVersion.
  std::filesystem::path PrebuiltPath;
  std::string PrebuiltVersion;
};

struct Table {
  std::string_view TableName;
  // Its columns, as they stand in CREATE TABLE.
  std::string_view Fields;
  // An existing table with another version is replaced by an empty one.
  int Version = 1;
};

// A table of texts, each under its key.
struct StringPairTable : Table {
  explicit constexpr StringPairTable(std::string_view name)
      : Table{name, "key TEXT NOT NULL PRIMARY KEY, value TEXT NOT NULL"} {}
};

// An SQLite database for data that can be created again if it is lost. A transaction is stored completely or not at
// all, even if the power fails.
//
// Database errors are logged, and never reach the caller:
// - If the file is damaged or isn't a database when it is opened, it is replaced.
// - If the file can't be opened, for example because another process locks it for more than two seconds, it isn't
//   changed. The data of this run is then kept in memory only.
// - After any later error, the database is closed. Reading then returns nothing, and writing does nothing. If the error
//   shows that the file is damaged or has grown too large, the file is also deleted.
class CoreDB {
 public:
  CoreDB(DatabaseConfig config, const std::vector<Table>& tables);
  ~CoreDB();

  bool IsOpen() const { return connection != nullptr; }

  // Returns false and does nothing if a transaction has already begun, because they can't be nested.
  bool BeginTransaction();
  // Throws std::logic_error if no transaction has begun.
  void EndTransaction();

  StringPairs ReadAll(const StringPairTable& table);
  // Rows of the same keys are replaced.
  void Insert(const StringPairTable& table, const StringPairs& rows);
  void Delete(const StringPairTable& table, const std::vector<std::string>& keys);
  void Clear(const Table& table);
  // Frees the disk space of deleted rows, and returns whether that worked. Does nothing within a transaction.
  bool Vacuum();
  // All data is lost, and the database stays closed.
  void CloseAndDelete();

  // Calls `work` if the database is open. If it throws an SQLiteException, logs that and closes the database.
  // `operation` is the name of the work in the log.
  void Attempt(std::string_view operation, const std::function<void(const SQLiteConnection&)>& work);

 private:
  void openFile();
  void connect(const std::filesystem::path& path);
  bool openExisting();
  bool copyPrebuilt();
  void fail(std::string_view operation, const SQLiteException& error);
  void createBaseSchema(const std::vector<Table>& tables);
  void addTable(const Table& table);
  int schemaVersion() const;

  const DatabaseConfig config;
  std::unique_ptr<SQLiteConnection> connection;
  bool inTransaction = false;
  Subscription lowMemory;
};

}  // namespace client::core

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
  // A file of another version is emptied.
  int SchemaVersion = 0;
  std::filesystem::path DbPath;
  // A ready-made file that stands in where there is no usable one, if the program comes with it. It also takes the
  // place of one that was begun with another version of it.
  std::filesystem::path PrebuiltPath;
  std::string PrebuiltVersion;
};

struct Table {
  std::string_view TableName;
  // Its columns, as they stand in CREATE TABLE.
  std::string_view Fields;
  // A table of another version is emptied.
  int Version = 1;
};

// Texts under their keys.
struct StringPairTable : Table {
  explicit constexpr StringPairTable(std::string_view name)
      : Table{name, "key TEXT NOT NULL PRIMARY KEY, value TEXT NOT NULL"} {}
};

// A file of tables that holds only what can be made again. A transaction is there whole or not at all, even when the
// power goes. None of its failures reaches the caller: a file that is damaged, or no database, is replaced when it is
// opened; one that can't be opened, say because another process holds it for more than two seconds, is left alone, and
// this run keeps its rows in memory. After any later failure the database is closed: it reads as empty and writes go
// nowhere. A file that is damaged, or has grown too large, is then deleted.
class CoreDB {
 public:
  CoreDB(DatabaseConfig config, const std::vector<Table>& tables);
  ~CoreDB();

  bool IsOpen() const { return connection != nullptr; }

  // False, and nothing happens, within a transaction: they don't nest.
  bool BeginTransaction();
  // Throws std::logic_error without one.
  void EndTransaction();

  StringPairs ReadAll(const StringPairTable& table);
  // Rows of the same keys are replaced.
  void Insert(const StringPairTable& table, const StringPairs& rows);
  void Delete(const StringPairTable& table, const std::vector<std::string>& keys);
  void Clear(const Table& table);
  // Gives back the room of what was deleted. Not within a transaction. Answers whether it did.
  bool Vacuum();
  // What was kept is lost, and the database stays closed.
  void CloseAndDelete();

  // Does the work while the database is open, and closes it when that fails. `operation` is its name in the log.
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

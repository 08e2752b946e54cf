#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "runtime/event.h"

namespace platform {
class SQLiteConnection;
}

namespace client::core {

using StringPairs = std::vector<std::pair<std::string, std::string>>;

struct DatabaseConfig {
  // A file of another version is emptied.
  int SchemaVersion = 0;
  std::filesystem::path DbPath;
};

struct Table {
  std::string_view TableName;
  // A table of another version is emptied.
  int Version = 1;
  // What stands between the parentheses of CREATE TABLE. Without a word: texts under their keys.
  std::string_view Fields = "key TEXT NOT NULL PRIMARY KEY, value TEXT NOT NULL";
};
using StringPairTable = Table;

// A file of tables that holds only what can be made again. A transaction is there whole or not at all, even when the
// power goes. None of its failures reaches the caller: a file that is damaged, or no database, is replaced when it is
// opened. After any other failure, which is told in the log, the database is closed: it reads as empty and writes go
// nowhere. A damaged file is then deleted, and one that another process holds for more than two seconds is left alone.
class CoreDB {
 public:
  CoreDB(DatabaseConfig config, const std::vector<Table>& tables);
  ~CoreDB();

  bool IsOpen() const { return connection != nullptr; }
  // Whether the table was made, or emptied for its version, when this was opened.
  bool WasMade(std::string_view tableName) const;

  // False, and nothing happens, within a transaction: they don't nest.
  bool BeginTransaction();
  // Throws std::logic_error without one.
  void EndTransaction();

  StringPairs ReadAll(const StringPairTable& table);
  // Rows of the same keys are replaced.
  void Insert(const StringPairTable& table, const StringPairs& rows);
  void Delete(const StringPairTable& table, const std::vector<std::string>& keys);
  void Clear(const Table& table);

  // For all other statements: runs one with these texts for its parameters, and answers its rows. The log calls it
  // `operation`.
  using Row = std::vector<std::optional<std::string>>;
  std::vector<Row> Run(std::string_view operation, const std::string& sql, const Row& parameters = {});

 private:
  void connect();
  bool openExisting();
  void addTable(const Table& table);
  int schemaVersion() const;
  // Does the work while the database is open, and closes it when that fails.
  void attempt(std::string_view operation, const std::function<void()>& work);

  const DatabaseConfig config;
  std::unique_ptr<SQLiteConnection> connection;
  bool inTransaction = false;
  std::vector<std::string> madeTables;
  Subscription lowMemory;
};

}  // namespace client::core

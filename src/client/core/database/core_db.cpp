#include "client/core/database/core_db.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <thread>

#include "client/core/app/memory.h"
#include "foundation/commands/finder.h"
#include "platform/device/device.h"
#include "platform/storage/sqlite.h"
#include "runtime/log.h"

namespace client::core {
namespace {

using SQLite3::Result;

constexpr Table tableVersions{"TableVersions", 1, "key TEXT NOT NULL PRIMARY KEY, value INT NOT NULL"};
constexpr auto busyLimit = std::chrono::seconds(2);

bool isDamage(Result result) { return result == Result::Corrupt || result == Result::InvalidDBFile; }

// Repeats the work while another process holds the file, up to the limit.
template <class Work>
auto whenNotBusy(Work work) {
  const auto giveUpAt = std::chrono::steady_clock::now() + busyLimit;
  for (;; std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
    try {
      return work();
    } catch (const SQLiteException& error) {
      if (error.result != Result::Busy || std::chrono::steady_clock::now() >= giveUpAt) throw;
    }
  }
}

// A statement that can be run any number of times. What fails throws SQLiteException.
class SimpleSQLiteCommand {
 public:
  SimpleSQLiteCommand(const SQLiteConnection& connection, const std::string& sql)
      : connection(connection), statement(whenNotBusy([&] { return SQLiteStatement(connection, sql); })) {}

  // Runs it to its end, and answers its rows.
  template <class... Arguments>
  std::vector<CoreDB::Row> Run(const Arguments&... arguments) {
    statement.Reset();
    [[maybe_unused]] int parameter = 0;
    (check(statement.Bind(++parameter, arguments)), ...);
    return rows();
  }
  std::vector<CoreDB::Row> RunWith(const CoreDB::Row& parameters) {
    statement.Reset();
    for (std::size_t i = 0; i < parameters.size(); ++i) check(statement.Bind(static_cast<int>(i) + 1, parameters[i]));
    return rows();
  }

  // Whether it answers just this number.
  template <class... Arguments>
  bool Answers(int number, const Arguments&... arguments) {
    const std::vector<CoreDB::Row> rows = Run(arguments...);
    return !rows.empty() && rows.back()[0] == std::to_string(number);
  }

 private:
  std::vector<CoreDB::Row> rows() {
    std::vector<CoreDB::Row> all;
    while (whenNotBusy([&] { return check(statement.Step()); }) == Result::Row) {
      CoreDB::Row& row = all.emplace_back();
      for (int i = 0; i < statement.ColumnCount(); ++i) row.push_back(statement.Text(i));
    }
    return all;
  }
  Result check(Result result) const {
    if (!SQLite3::IsSuccess(result)) throw SQLiteException(result, connection.ErrorMessage());
    return result;
  }

  const SQLiteConnection& connection;
  SQLiteStatement statement;
};

void runSql(const SQLiteConnection& connection, const std::string& sql) { SimpleSQLiteCommand(connection, sql).Run(); }

std::string insertInto(const StringPairTable& table) {
  return fmt::format("INSERT OR REPLACE INTO {} (key, value) VALUES (?, ?)", table.TableName);
}

void logDatabaseError(std::string_view operation, const SQLiteException& error) {
  LogError("{} - Unhandled SQLite3 error {} ({})", operation, static_cast<int>(error.result), error.what());
}

}  // namespace

CoreDB::CoreDB(DatabaseConfig given, const std::vector<Table>& tables) : config(std::move(given)) {
  try {
    if (!openExisting()) {
      connection.reset();
      std::error_code ignored;
      std::filesystem::remove(config.DbPath, ignored);
      connect();
    }
  } catch (const SQLiteException& error) {
    logDatabaseError("CoreDB.Init", error);
    connection.reset();
  }

  BeginTransaction();
  attempt("CoreDB.createBaseSchema", [&] {
    addTable(tableVersions);
    for (const Table& table : tables) addTable(table);
    if (!SimpleSQLiteCommand(*connection, "PRAGMA user_version").Answers(schemaVersion()))
      runSql(*connection, fmt::format("PRAGMA user_version={}", schemaVersion()));
  });
  EndTransaction();

  if (MemoryWatchdog* watchdog = Finder::TryFind<MemoryWatchdog>())
    lowMemory = watchdog->OnMemoryWarningResolution.Listen(
        [this] { attempt("CoreDB.FreeMemory", [&] { runSql(*connection, "PRAGMA shrink_memory"); }); });
}

CoreDB::~CoreDB() = default;

int CoreDB::schemaVersion() const { return config.SchemaVersion + tableVersions.Version; }

void CoreDB::connect() {
  connection = std::make_unique<SQLiteConnection>(config.DbPath);
  // A phone never runs a second instance.
  if (IsMobile(Device::Main().facts.platform)) runSql(*connection, "PRAGMA locking_mode=EXCLUSIVE");
  runSql(*connection, "PRAGMA temp_store=MEMORY");
}

bool CoreDB::openExisting() {
  try {
    connect();
    const std::vector<Row> flaws = SimpleSQLiteCommand(*connection, "PRAGMA quick_check").Run();
    if (flaws.size() != 1 || flaws[0][0] != "ok")
      throw SQLiteException(Result::Corrupt, flaws.empty() ? "" : flaws[0][0].value_or(""));
    // A file without tables is new, and another instance may be about to fill it.
    return SimpleSQLiteCommand(*connection, "SELECT count(*) FROM sqlite_master").Answers(0) ||
           SimpleSQLiteCommand(*connection, "PRAGMA user_version").Answers(schemaVersion());
  } catch (const SQLiteException& error) {
    if (!isDamage(error.result)) throw;
    LogWarning("The database {} is damaged, and is made anew: {}", config.DbPath.string(), error.what());
    return false;
  }
}

void CoreDB::addTable(const Table& table) {
  const std::string name(table.TableName);
  if (SimpleSQLiteCommand(*connection, "SELECT count(*) FROM sqlite_master WHERE type='table' AND name=?")
          .Answers(1, name) &&
      SimpleSQLiteCommand(*connection, "SELECT value FROM TableVersions WHERE key=?").Answers(table.Version, name))
    return;
  runSql(*connection, "DROP TABLE IF EXISTS " + name);
  runSql(*connection, fmt::format("CREATE TABLE {} ({})", name, table.Fields));
  SimpleSQLiteCommand(*connection, insertInto(tableVersions)).Run(name, table.Version);
  madeTables.push_back(name);
}

bool CoreDB::WasMade(std::string_view tableName) const { return std::ranges::count(madeTables, tableName); }

void CoreDB::attempt(std::string_view operation, const std::function<void()>& work) {
  if (!connection) return;
  try {
    work();
  } catch (const SQLiteException& error) {
    logDatabaseError(operation, error);
    connection.reset();
    std::error_code ignored;
    if (isDamage(error.result)) std::filesystem::remove(config.DbPath, ignored);
  }
}

bool CoreDB::BeginTransaction() {
  if (std::exchange(inTransaction, true)) return false;
  attempt("CoreDB.BeginTransaction", [&] { runSql(*connection, "BEGIN IMMEDIATE TRANSACTION"); });
  return true;
}

void CoreDB::EndTransaction() {
  if (!std::exchange(inTransaction, false)) throw std::logic_error("DB is not in a transaction");
  attempt("CoreDB.EndTransaction", [&] { runSql(*connection, "COMMIT TRANSACTION"); });
}

StringPairs CoreDB::ReadAll(const StringPairTable& table) {
  StringPairs pairs;
  for (const Row& row : Run("CoreDB.ReadAll", fmt::format("SELECT key, value FROM {}", table.TableName)))
    pairs.emplace_back(row[0].value_or(""), row[1].value_or(""));
  return pairs;
}

std::vector<CoreDB::Row> CoreDB::Run(std::string_view operation, const std::string& sql, const Row& parameters) {
  std::vector<Row> rows;
  attempt(operation, [&] { rows = SimpleSQLiteCommand(*connection, sql).RunWith(parameters); });
  return rows;
}

void CoreDB::Insert(const StringPairTable& table, const StringPairs& rows) {
  attempt("CoreDB.Insert", [&] {
    SimpleSQLiteCommand insert(*connection, insertInto(table));
    for (const auto& [key, value] : rows) insert.Run(key, value);
  });
}

void CoreDB::Delete(const StringPairTable& table, const std::vector<std::string>& keys) {
  attempt("CoreDB.Delete", [&] {
    SimpleSQLiteCommand remove(*connection, fmt::format("DELETE FROM {} WHERE key=?", table.TableName));
    for (const std::string& key : keys) remove.Run(key);
  });
}

void CoreDB::Clear(const Table& table) {
  attempt("CoreDB.Clear", [&] { runSql(*connection, fmt::format("DELETE FROM {}", table.TableName)); });
}

}  // namespace client::core

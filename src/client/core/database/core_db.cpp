#include "client/core/database/core_db.h"

#include <stdexcept>

#include "client/core/app/memory.h"
#include "foundation/commands/finder.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::core {
namespace {

using SQLite3::Result;

constexpr Table tableVersions{"TableVersions", "key TEXT NOT NULL PRIMARY KEY, value INT NOT NULL"};

// Limits the file to a hundred megabytes, because its contents may come from a server.
constexpr int mostPages = 25'000, pageSize = 4096;

bool isDamage(Result result) { return result == Result::Corrupt || result == Result::InvalidDBFile; }

// Returns whether an error means that the database has reached its maximum size. SQLite reports the same error if the
// disk is full, so this also checks the size of the file. The file may be smaller than the maximum, because the rows
// that didn't fit were never written to it. So any file of more than half the maximum size counts.
bool hasReachedBound(Result result, const std::filesystem::path& file) {
  std::error_code unreadable;
  const std::uintmax_t size = std::filesystem::file_size(file, unreadable);
  return result == Result::Full && !unreadable && size > mostPages / 2 * pageSize;
}

void runSql(const SQLiteConnection& connection, const std::string& sql) { SimpleSQLiteCommand(connection, sql).Run(); }

// Returns whether the last row of the statement's result begins with this number.
template <class... Arguments>
bool answers(const SQLiteConnection& connection, int number, const std::string& sql, const Arguments&... arguments) {
  const StringPairs rows = SimpleSQLiteCommand(connection, sql).Run(arguments...);
  return !rows.empty() && rows.back().first == std::to_string(number);
}

std::string insertInto(const Table& table) {
  return fmt::format("INSERT OR REPLACE INTO {} (key, value) VALUES (?, ?)", table.TableName);
}

}  // namespace

CoreDB::CoreDB(DatabaseConfig given, const std::vector<Table>& tables) : config(std::move(given)) {
  try {
    openFile();
    createBaseSchema(tables);
  } catch (const SQLiteException& error) {
    fail("CoreDB.Init", error);
    connect(":memory:");
    createBaseSchema(tables);
  }
  if (MemoryWatchdog* watchdog = Finder::TryFind<MemoryWatchdog>())
    lowMemory = watchdog->OnMemoryWarningResolution.Listen(
        [this] { Attempt("CoreDB.FreeMemory", [](auto& connection) { runSql(connection, "PRAGMA shrink_memory"); }); });
}

CoreDB::~CoreDB() = default;

int CoreDB::schemaVersion() const { return config.SchemaVersion + tableVersions.Version; }

void CoreDB::openFile() {
  // The preferences record the version of the prebuilt file that the database was made from.
  Preferences& preferences = Device::Main().preferences;
  const std::string label = config.DbPath.string();
  std::error_code ignored;
  const bool isCurrent = config.PrebuiltPath.empty() || (std::filesystem::exists(config.DbPath, ignored) &&
                                                         preferences.Get<std::string>(label) == config.PrebuiltVersion);
  if (!(isCurrent && openExisting()) && !(copyPrebuilt() && openExisting())) {
    CloseAndDelete();
    connect(config.DbPath);
  }
  if (isCurrent) return;
  preferences.Set(label, config.PrebuiltVersion);
  preferences.Save();
}

void CoreDB::connect(const std::filesystem::path& path) {
  connection = std::make_unique<SQLiteConnection>(path);
  // On a phone, no second instance of the program ever needs the file.
  if (IsMobile(Device::Main().facts.platform)) runSql(*connection, "PRAGMA locking_mode=EXCLUSIVE");
  runSql(*connection, "PRAGMA temp_store=MEMORY");
  runSql(*connection, fmt::format("PRAGMA max_page_count={}", mostPages));
}

bool CoreDB::openExisting() {
  try {
    connect(config.DbPath);
    const StringPairs flaws = SimpleSQLiteCommand(*connection, "PRAGMA quick_check").Run();
    if (flaws.size() != 1 || flaws[0].first != "ok")
      throw SQLiteException(Result::Corrupt, flaws.empty() ? "" : flaws[0].first);
    // A file without tables is accepted, too: it is new, and another instance may be about to fill it.
    return answers(*connection, 0, "SELECT count(*) FROM sqlite_master") ||
           answers(*connection, schemaVersion(), "PRAGMA user_version");
  } catch (const SQLiteException& error) {
    if (!isDamage(error.result)) throw;
    LogWarning("The database {} is damaged, and is made anew: {}", config.DbPath.string(), error.what());
    return false;
  }
}

bool CoreDB::copyPrebuilt() {
  if (config.PrebuiltPath.empty()) return false;
  connection.reset();
  std::error_code error;
  std::filesystem::copy_file(config.PrebuiltPath, config.DbPath, std::filesystem::copy_options::overwrite_existing,
                             error);
  return !error;
}

void CoreDB::createBaseSchema(const std::vector<Table>& tables) {
  runSql(*connection, "BEGIN IMMEDIATE TRANSACTION");
  addTable(tableVersions);
  for (const Table& table : tables) addTable(table);
  if (!answers(*connection, schemaVersion(), "PRAGMA user_version"))
    runSql(*connection, fmt::format("PRAGMA user_version={}", schemaVersion()));
  runSql(*connection, "COMMIT TRANSACTION");
}

void CoreDB::addTable(const Table& table) {
  const std::string name(table.TableName);
  if (answers(*connection, 1, "SELECT count(*) FROM sqlite_master WHERE type='table' AND name=?", name) &&
      answers(*connection, table.Version, "SELECT value FROM TableVersions WHERE key=?", name))
    return;
  runSql(*connection, "DROP TABLE IF EXISTS " + name);
  runSql(*connection, fmt::format("CREATE TABLE {} ({})", name, table.Fields));
  SimpleSQLiteCommand(*connection, insertInto(tableVersions)).Run(name, table.Version);
}

void CoreDB::Attempt(std::string_view operation, const std::function<void(const SQLiteConnection&)>& work) {
  if (!connection) return;
  try {
    work(*connection);
  } catch (const SQLiteException& error) {
    fail(operation, error);
  }
}

void CoreDB::fail(std::string_view operation, const SQLiteException& error) {
  LogError("{} - Unhandled SQLite3 error {} ({})", operation, static_cast<int>(error.result), error.what());
  isDamage(error.result) || hasReachedBound(error.result, config.DbPath) ? CloseAndDelete() : connection.reset();
}

void CoreDB::CloseAndDelete() {
  connection.reset();
  std::error_code ignored;
  std::filesystem::remove(config.DbPath, ignored);
}

bool CoreDB::BeginTransaction() {
  if (std::exchange(inTransaction, true)) return false;
  Attempt("CoreDB.BeginTransaction", [](auto& connection) { runSql(connection, "BEGIN IMMEDIATE TRANSACTION"); });
  return true;
}

void CoreDB::EndTransaction() {
  if (!std::exchange(inTransaction, false)) throw std::logic_error("DB is not in a transaction");
  Attempt("CoreDB.EndTransaction", [](auto& connection) { runSql(connection, "COMMIT TRANSACTION"); });
}

StringPairs CoreDB::ReadAll(const StringPairTable& table) {
  StringPairs rows;
  Attempt("CoreDB.ReadAll", [&](const SQLiteConnection& connection) {
    rows = SimpleSQLiteCommand(connection, fmt::format("SELECT key, value FROM {}", table.TableName)).Run();
  });
  return rows;
}

void CoreDB::Insert(const StringPairTable& table, const StringPairs& rows) {
  Attempt("CoreDB.Insert", [&](const SQLiteConnection& connection) {
    SimpleSQLiteCommand insert(connection, insertInto(table));
    for (const auto& [key, value] : rows) insert.Run(key, value);
  });
}

void CoreDB::Delete(const StringPairTable& table, const std::vector<std::string>& keys) {
  Attempt("CoreDB.Delete", [&](const SQLiteConnection& connection) {
    SimpleSQLiteCommand remove(connection, fmt::format("DELETE FROM {} WHERE key=?", table.TableName));
    for (const std::string& key : keys) remove.Run(key);
  });
}

bool CoreDB::Vacuum() {
  if (inTransaction) return false;
  Attempt("CoreDB.Vacuum", [](auto& connection) { runSql(connection, "VACUUM"); });
  return IsOpen();
}

void CoreDB::Clear(const Table& table) {
  Attempt("CoreDB.Clear",
          [&](auto& connection) { runSql(connection, fmt::format("DELETE FROM {}", table.TableName)); });
}

}  // namespace client::core

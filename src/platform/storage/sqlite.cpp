/*
 * Wraps SQLite's C handles in objects that release them. Failing to open a database or prepare a
 * statement throws, while binding, stepping and resetting return the result code. Statements share
 * the connection's state, so the database handle closes only when the last owner is gone.
 */
#include "platform/storage/sqlite.h"

#include <sqlite3.h>

#include "runtime/log.h"

namespace platform {
namespace {

constexpr int BusyTimeout = 100;  // milliseconds

}  // namespace

struct SQLiteConnection::State {
  sqlite3* handle = nullptr;

  ~State() {
    if (const int result = sqlite3_close_v2(handle); result != SQLITE_OK)
      LogError("SQLiteConnection - Close failed with result {}", result);
  }
};

SQLiteConnection::SQLiteConnection(const std::filesystem::path& path) : state(std::make_shared<State>()) {
  // SQLite may set the handle even if opening fails. `state` is already constructed then, so its
  // destructor still closes it after the throw. NOMUTEX turns off SQLite's own locking of the
  // connection, hence the rule of one thread at a time.
  const int result = sqlite3_open_v2(path.c_str(), &state->handle,
                                     SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
  if (result != SQLITE_OK)
    throw SQLiteException(static_cast<SQLite3::Result>(result), "Unable to open database connection");
  sqlite3_busy_timeout(state->handle, BusyTimeout);
}

SQLiteConnection::~SQLiteConnection() = default;

std::string SQLiteConnection::ErrorMessage() const { return sqlite3_errmsg(state->handle); }

struct SQLiteStatement::State {
  std::shared_ptr<SQLiteConnection::State> connection;
  sqlite3_stmt* handle = nullptr;

  // Runs before the member `connection` is released, so the statement is finalized while its
  // database is still open.
  ~State() { sqlite3_finalize(handle); }
};

SQLiteStatement::SQLiteStatement(const SQLiteConnection& connection, const std::string& sql)
    : state(std::make_unique<State>(connection.state)) {
  const int result = sqlite3_prepare_v2(connection.state->handle, sql.c_str(), -1, &state->handle, nullptr);
  if (result != SQLITE_OK) throw SQLiteException(static_cast<SQLite3::Result>(result), connection.ErrorMessage());
}

SQLiteStatement::~SQLiteStatement() = default;

SQLite3::Result SQLiteStatement::Bind(int parameter, const std::optional<std::string>& text) {
  // SQLITE_TRANSIENT makes SQLite copy the text, because the caller's string may be gone before
  // Step().
  return static_cast<SQLite3::Result>(
      text ? sqlite3_bind_text(state->handle, parameter, text->data(), static_cast<int>(text->size()), SQLITE_TRANSIENT)
           : sqlite3_bind_null(state->handle, parameter));
}

SQLite3::Result SQLiteStatement::Bind(int parameter, std::int64_t number) {
  return static_cast<SQLite3::Result>(sqlite3_bind_int64(state->handle, parameter, number));
}

SQLite3::Result SQLiteStatement::Step() { return static_cast<SQLite3::Result>(sqlite3_step(state->handle)); }

SQLite3::Result SQLiteStatement::Reset() { return static_cast<SQLite3::Result>(sqlite3_reset(state->handle)); }

std::optional<std::string> SQLiteStatement::Text(int column) const {
  // The text must be fetched before its size, since this call may convert the value to UTF-8 and
  // so change its length. The pointer lasts only until the statement moves on, so the text is
  // copied.
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(state->handle, column));
  if (!text) return std::nullopt;
  return std::string(text, sqlite3_column_bytes(state->handle, column));
}

std::int64_t SQLiteStatement::Int(int column) const { return sqlite3_column_int64(state->handle, column); }

}  // namespace platform

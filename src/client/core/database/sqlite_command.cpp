/*
 * Prepares and steps SQL statements, turning failed result codes into SQLiteException. Both
 * operations go through whenNotBusy(), which tries again after a millisecond while SQLite answers
 * Busy. That loop reacts to exceptions, not to result codes, so check() has to run inside the
 * lambda that is passed to it.
 */
#include "client/core/database/sqlite_command.h"

#include <chrono>
#include <thread>

namespace client::core {
namespace {

constexpr auto busyLimit = std::chrono::seconds(2);

// Calls `work`, and repeats it while another process locks the file, for at most `busyLimit`.
template <class Work>
auto whenNotBusy(Work work) {
  const auto giveUpAt = std::chrono::steady_clock::now() + busyLimit;
  for (;; std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
    try {
      return work();
    } catch (const SQLiteException& error) {
      // The deadline is tested after a failure, so `work` runs at least once.
      if (error.result != SQLite3::Result::Busy || std::chrono::steady_clock::now() >= giveUpAt) throw;
    }
  }
}

}  // namespace

SimpleSQLiteCommand::SimpleSQLiteCommand(const SQLiteConnection& connection, const std::string& sql)
    : connection(connection), statement(whenNotBusy([&] { return SQLiteStatement(connection, sql); })) {}

bool SimpleSQLiteCommand::SingleStep() {
  return whenNotBusy([this] { return check(statement.Step()); }) == SQLite3::Result::Row;
}

SQLite3::Result SimpleSQLiteCommand::check(SQLite3::Result result) const {
  if (!SQLite3::IsSuccess(result)) throw SQLiteException(result, connection.ErrorMessage());
  return result;
}

}  // namespace client::core

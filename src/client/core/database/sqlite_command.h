#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "platform/storage/sqlite.h"

namespace client::core {

using StringPairs = std::vector<std::pair<std::string, std::string>>;

// An SQL statement that can be run any number of times. If another process locks the file, it waits up to two seconds.
// Throws SQLiteException if anything fails.
//
//   SimpleSQLiteCommand select(connection, "SELECT name, cost FROM Cards WHERE suit=?");
//   for (select.Begin("Fox"); select.SingleStep();) use(select.Text(0), select.Int(1));
class SimpleSQLiteCommand {
 public:
  SimpleSQLiteCommand(const SQLiteConnection& connection, const std::string& sql);

  // Prepares a new run with these parameters, in their order.
  template <class... Arguments>
  void Begin(const Arguments&... arguments) {
    statement.Reset();
    parameters = 0;
    (Add(arguments), ...);
  }
  // Adds one more parameter. Call this before the first SingleStep() of the run.
  template <class Argument>
  void Add(const Argument& argument) {
    check(statement.Bind(++parameters, argument));
  }

  // Moves to the next row. Returns false if there is none.
  bool SingleStep();
  // Return a value of the current row. Columns are numbered from 0.
  std::optional<std::string> Text(int column) const { return statement.Text(column); }
  std::int64_t Int(int column) const { return statement.Int(column); }

  // Runs the whole statement, and returns the first two columns of its rows.
  template <class... Arguments>
  StringPairs Run(const Arguments&... arguments) {
    StringPairs rows;
    for (Begin(arguments...); SingleStep();) rows.emplace_back(Text(0).value_or(""), Text(1).value_or(""));
    return rows;
  }

 private:
  SQLite3::Result check(SQLite3::Result result) const;

  const SQLiteConnection& connection;
  SQLiteStatement statement;
  int parameters = 0;
};

}  // namespace client::core

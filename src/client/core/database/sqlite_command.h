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

// A statement that can be run any number of times, one run after the other. It waits up to two seconds for another
// process that holds the file. What fails throws SQLiteException.
//
//   SimpleSQLiteCommand select(connection, "SELECT name, cost FROM Cards WHERE suit=?");
//   for (select.Begin("Fox"); select.SingleStep();) use(select.Text(0), select.Int(1));
class SimpleSQLiteCommand {
 public:
  SimpleSQLiteCommand(const SQLiteConnection& connection, const std::string& sql);

  // Gives it its parameters, in their order, for a new run.
  template <class... Arguments>
  void Begin(const Arguments&... arguments) {
    statement.Reset();
    parameters = 0;
    (Add(arguments), ...);
  }
  // One more, before its first step.
  template <class Argument>
  void Add(const Argument& argument) {
    check(statement.Bind(++parameters, argument));
  }

  // To the next row; false at the end.
  bool SingleStep();
  // Of the row that it stands on. Columns count from 0.
  std::optional<std::string> Text(int column) const { return statement.Text(column); }
  std::int64_t Int(int column) const { return statement.Int(column); }

  // Runs it to its end, and answers the first two columns of its rows.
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

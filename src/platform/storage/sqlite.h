#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

#include "foundation/util/enum_names.h"
#include "platform/platform.h"

namespace platform {

namespace SQLite3 {

// The result of an operation. A code of the library that has no name here keeps its number.
VORN_ENUM(Result, OK = 0, Error = 1, Internal = 2, Perm = 3, Abort = 4, Busy = 5, Locked = 6, NoMem = 7, ReadOnly = 8,
          Interrupt = 9, IOError = 10, Corrupt = 11, NotFound = 12, Full = 13, TooBig = 18, Constraint = 19,
          DataMismatch = 20, Misuse = 21, NoLFS = 22, Auth = 23, Format = 24, Range = 25, InvalidDBFile = 26,
          Notice = 27, Warning = 28, Row = 100, Done = 101);

constexpr bool IsSuccess(Result result) {
  return result == Result::OK || result == Result::Row || result == Result::Done;
}

}  // namespace SQLite3

struct SQLiteException : std::runtime_error {
  SQLiteException(SQLite3::Result result, const std::string& message) : std::runtime_error(message), result(result) {}
  SQLite3::Result result;
};

// An open database. It and its statements belong to one thread at a time.
class SQLiteConnection {
 public:
  // Opens the file, or creates it; ":memory:" is a database without a file. Throws SQLiteException. If others have
  // locked the file, a statement waits for up to 0.1 s, and then returns Busy.
  explicit SQLiteConnection(const std::filesystem::path& path);
  ~SQLiteConnection();

  // Returns the error message of the last operation, if that failed.
  std::string ErrorMessage() const;

 private:
  friend class SQLiteStatement;
  struct State;
  std::shared_ptr<State> state;
};

// A prepared statement. It keeps its database open, even after the SQLiteConnection was destroyed.
//
//   SQLiteStatement statement(connection, "SELECT value FROM Lookup WHERE key=?");
//   statement.Bind(1, key);
//   while (statement.Step() == SQLite3::Result::Row) use(statement.Text(0));
class SQLiteStatement {
 public:
  // Throws SQLiteException if the text isn't a valid statement.
  SQLiteStatement(const SQLiteConnection& connection, const std::string& sql);
  ~SQLiteStatement();
  SQLiteStatement(const SQLiteStatement&) = delete;
  SQLiteStatement& operator=(const SQLiteStatement&) = delete;

  // Parameters are numbered from 1, and keep their values until they are bound again. std::nullopt binds NULL.
  SQLite3::Result Bind(int parameter, const std::optional<std::string>& text);
  SQLite3::Result Bind(int parameter, const char* text) { return Bind(parameter, std::optional<std::string>(text)); }
  SQLite3::Result Bind(int parameter, std::int64_t number);
  SQLite3::Result Bind(int parameter, int number) { return Bind(parameter, std::int64_t{number}); }

  // Returns Row if there is a row to read, and Done if there are no more.
  SQLite3::Result Step();
  // Makes the statement ready to run again. Returns the error of the last Step(), if it failed.
  SQLite3::Result Reset();

  // Return a column of the current row. Columns are numbered from 0. NULL is returned as std::nullopt or 0.
  std::optional<std::string> Text(int column) const;
  std::int64_t Int(int column) const;

 private:
  struct State;
  std::unique_ptr<State> state;
};

}  // namespace platform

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

// How an operation ended. A code without a member here keeps its number.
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
  // Opens the file, or makes it; ":memory:" is a database without one. A statement waits up to 0.1 s for others who
  // hold the file, and then reads Busy. Throws SQLiteException.
  explicit SQLiteConnection(const std::filesystem::path& path);
  ~SQLiteConnection();

  // What the last operation that failed has to say.
  std::string ErrorMessage() const;

 private:
  friend class SQLiteStatement;
  struct State;
  std::shared_ptr<State> state;
};

// A prepared statement. It keeps its database open, even past the connection's own end.
//
//   SQLiteStatement statement(connection, "SELECT value FROM Lookup WHERE key=?");
//   statement.Bind(1, key);
//   while (statement.Step() == SQLite3::Result::Row) use(statement.Text(0));
class SQLiteStatement {
 public:
  // Throws SQLiteException for a text that is no statement.
  SQLiteStatement(const SQLiteConnection& connection, const std::string& sql);
  ~SQLiteStatement();
  SQLiteStatement(const SQLiteStatement&) = delete;
  SQLiteStatement& operator=(const SQLiteStatement&) = delete;

  // Parameters count from 1. A value stays until another takes its place. None is NULL.
  SQLite3::Result Bind(int parameter, const std::optional<std::string>& text);
  SQLite3::Result Bind(int parameter, const char* text) { return Bind(parameter, std::optional<std::string>(text)); }
  SQLite3::Result Bind(int parameter, std::int64_t number);
  SQLite3::Result Bind(int parameter, int number) { return Bind(parameter, std::int64_t{number}); }

  // Row when there is a row to read, Done when there is none any more.
  SQLite3::Result Step();
  // Makes it ready to run again. Answers what the last Step() failed with, if it did.
  SQLite3::Result Reset();

  // Columns of the row, counted from 0. NULL is none, or 0.
  std::optional<std::string> Text(int column) const;
  std::int64_t Int(int column) const;

 private:
  struct State;
  std::unique_ptr<State> state;
};

}  // namespace platform

/*
 * Checks the thin layer over SQLite: statements that are bound, stepped and reset, two connections
 * that compete for one file, and errors that carry SQLite's result code. A statement must be reset
 * before it runs again, and its bound values outlast that. Step reports a conflict as a result,
 * while opening and preparing throw.
 */
#include "platform/storage/sqlite.h"

#include <gtest/gtest.h>

#include "platform/storage/files.h"
#include "support/temporary_folder.h"

namespace platform {
namespace {

using SQLite3::Result;

TEST(SQLite, AStatementRunsAgainWithItsValuesUntilOthersTakeTheirPlace) {
  const SQLiteConnection connection(":memory:");
  EXPECT_EQ(SQLiteStatement(connection, "CREATE TABLE Lookup (key TEXT PRIMARY KEY, value)").Step(), Result::Done);
  SQLiteStatement insert(connection, "INSERT INTO Lookup VALUES (?, ?)");
  insert.Bind(1, "größe");
  // Needs more than 32 bits, so a value cut to an int would show.
  insert.Bind(2, std::int64_t{1} << 40);
  EXPECT_EQ(insert.Step(), Result::Done);
  EXPECT_EQ(insert.Reset(), Result::OK);
  EXPECT_EQ(insert.Step(), Result::Constraint) << "the key is still bound";
  // Resetting repeats the error of the last step; it doesn't mean that the reset itself went
  // wrong.
  EXPECT_EQ(insert.Reset(), Result::Constraint);
  insert.Bind(1, "none");
  // Binds NULL, which reads back as an absent text below.
  insert.Bind(2, std::nullopt);
  EXPECT_EQ(insert.Step(), Result::Done);

  SQLiteStatement select(connection, "SELECT key, value FROM Lookup ORDER BY key");
  ASSERT_EQ(select.Step(), Result::Row);
  EXPECT_EQ(select.Text(0), "größe");
  EXPECT_EQ(select.Int(1), std::int64_t{1} << 40);
  ASSERT_EQ(select.Step(), Result::Row);
  EXPECT_EQ(select.Text(1), std::nullopt);
  EXPECT_EQ(select.Step(), Result::Done);
}

TEST(SQLite, AWriterWaitsForAnotherAndThenReadsBusy) {
  TemporaryFolder folder;
  const SQLiteConnection one(folder / "data.db");
  const SQLiteConnection other(folder / "data.db");
  // The statement is gone after this line, but the transaction belongs to the connection and holds
  // its lock until the commit.
  SQLiteStatement(one, "BEGIN IMMEDIATE TRANSACTION").Step();
  SQLiteStatement begin(other, "BEGIN IMMEDIATE TRANSACTION");
  EXPECT_EQ(begin.Step(), Result::Busy);
  // The same statement can run again after the reset, and the lock is free by then.
  begin.Reset();
  SQLiteStatement(one, "COMMIT TRANSACTION").Step();
  EXPECT_EQ(begin.Step(), Result::Done);
}

TEST(SQLite, FailuresCarryTheirResult) {
  TemporaryFolder folder;
  try {
    SQLiteConnection(folder / "missing" / "data.db");
    FAIL();
  } catch (const SQLiteException& error) {
    EXPECT_EQ(static_cast<int>(error.result), 14) << "a code without a name keeps its number";
  }
  // SQLite doesn't read a file on opening it, so the connection succeeds and the failure comes
  // with the first statement.
  files::Write(folder / "text", std::string(4096, 'x'));
  const SQLiteConnection noDatabase(folder / "text");
  try {
    SQLiteStatement(noDatabase, "SELECT key FROM Lookup");
    FAIL();
  } catch (const SQLiteException& error) {
    EXPECT_EQ(error.result, Result::InvalidDBFile);
    EXPECT_STREQ(error.what(), "file is not a database");
  }
}

TEST(SQLite, AStatementOutlivesItsConnection) {
  auto connection = std::make_unique<SQLiteConnection>(":memory:");
  SQLiteStatement statement(*connection, "SELECT 'here'");
  // The statement must keep the database open by itself, or the step below would use a closed one.
  connection.reset();
  ASSERT_EQ(statement.Step(), Result::Row);
  EXPECT_EQ(statement.Text(0), "here");
}

}  // namespace
}  // namespace platform

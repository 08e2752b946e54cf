/*
 * Texts are written through one database object and read back through another, so they have to
 * pass through the file on disk. Other tests damage, lock, fill or replace that file between two
 * openings. In those cases the texts of the running program must remain readable, a complaint is
 * left, and the file is either kept or begun anew. Objects opened in a statement close at its end,
 * which the tests rely on before they touch the file directly.
 */
#include "client/core/database/localization_db.h"

#include "client/core/localization/text_localization.h"
#include "client/core/services_test.h"
#include "platform/storage/sqlite.h"

namespace client::core {
namespace {

class LocalizationDBTest : public ServicesTest {
 protected:
  std::filesystem::path File() const { return DataFile("LocalizationDB.db"); }
  LocalizationDB Open() const { return LocalizationDB({3, File()}); }
  // It gives the first column of the first row, or an empty string if there is no row, so it also
  // serves for commands that return nothing.
  static std::string Ask(const SQLiteConnection& connection, const std::string& sql) {
    SQLiteStatement statement(connection, sql);
    return statement.Step() == SQLite3::Result::Row ? *statement.Text(0) : "";
  }
  std::string Ask(const std::string& sql) const { return Ask(SQLiteConnection(File()), sql); }
};

TEST_F(LocalizationDBTest, TextsOutliveTheProgram) {
  Open().SetPairs({{"a.b", "Hi {0}"}, {"gone", "soon"}});
  Open().RemoveKeys({"gone"});
  // Keys are found whatever their case, and {0} is filled with the first argument.
  EXPECT_EQ(Open().Localize("A.B", {"x"}), "Hi x");
  // A key without a text is answered with the key itself.
  EXPECT_EQ(Open().Localize("gone"), "gone");
  // The number in the file reads 4 where Open passes 3, so the two aren't meant to be equal.
  EXPECT_EQ(Ask("PRAGMA user_version"), "4");
  EXPECT_EQ(Ask("SELECT group_concat(name) FROM sqlite_master WHERE type='table'"), "TableVersions,Checksums,Lookup");
}

TEST_F(LocalizationDBTest, WrittenTextsAreFoundWithRealLineBreaks) {
  // The text holds a backslash with an n, and a markup break. Both have to come out as real line
  // feeds.
  Open().SetPairs(TextLocalization::LocEnumerator({{"Menu.Title", "A\\nB<br>C"}}));
  EXPECT_EQ(Open().Localize("menu.title"), "A\nB\nC");
}

TEST_F(LocalizationDBTest, AFileOrTableOfAnotherVersionIsEmptied) {
  // The first change makes the whole file look foreign, the second just the one table. Either way
  // the old text must be gone.
  for (const char* change : {"PRAGMA user_version=0", "UPDATE TableVersions SET value=7 WHERE key='Lookup'"}) {
    Open().SetPairs({{"a", "b"}});
    Ask(change);
    EXPECT_FALSE(Open().Has("a")) << change;
  }
}

TEST_F(LocalizationDBTest, ADamagedFileCostsNoTextOfThisRunAndIsReplaced) {
  // A file that is damaged from its first byte on is rejected at once. Damage from the second page on is noticed later.
  for (const std::size_t intact : {0, 4096}) {
    Open().SetPairs({{"old", "text"}});
    std::string bytes = files::Read(File());
    std::fill(bytes.begin() + intact, bytes.end(), 'x');
    files::Write(File(), bytes);
    {
      LocalizationDB database = Open();
      database.SetPairs({{"new", "text"}});
      // The text set in this run is still answered, although the file beneath it was unusable.
      EXPECT_EQ(database.Localize("new"), "text");
    }
    EXPECT_EQ(TakeComplaints().size(), 1u);
    EXPECT_FALSE(Open().Has("old"));
    // The damaged file has been replaced by a sound one, not just ignored.
    EXPECT_EQ(Ask("PRAGMA integrity_check"), "ok");
  }
}

TEST_F(LocalizationDBTest, AFileThatAnotherProcessHoldsIsLeftAlone) {
  Open().SetPairs({{"theirs", "text"}});
  {
    const SQLiteConnection other(File());
    // The other connection holds the lock until the end of the block. The database is declared
    // later and so closes first, with the lock still in place.
    Ask(other, "BEGIN EXCLUSIVE");
    LocalizationDB database = Open();
    database.SetPairs({{"ours", "text"}});
    EXPECT_EQ(database.Localize("ours"), "text");
  }
  // Error 5 is SQLite's code for a busy database. It must not be taken for damage, which would
  // cost the other process its texts.
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("SQLite3 error 5")));
  EXPECT_TRUE(Open().Has("theirs"));
}

TEST_F(LocalizationDBTest, AFileThatGrowsWithoutEndIsBegunAnew) {
  constexpr StringPairTable table{"Rows"};
  const DatabaseConfig file{1, DataFile("rows.db")};
  {
    CoreDB database(file, {table});
    // Thirty rows of four million bytes come to about 120 MB, more than the file is allowed to
    // grow to.
    for (int row = 0; row < 30; ++row) database.Insert(table, {{std::to_string(row), std::string(4'000'000, 'x')}});
  }
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("full")));
  CoreDB database(file, {table});
  database.Insert(table, {{"a", "b"}});
  // The new row is alone, so the rows of the overgrown file were given up.
  EXPECT_THAT(database.ReadAll(table), ElementsAre(std::pair("a", "b")));
}

TEST_F(LocalizationDBTest, AFullDiskCostsNoRowThatWasThere) {
  constexpr StringPairTable table{"Rows"};
  const DatabaseConfig file{1, DataFile("rows.db")};
  {
    CoreDB database(file, {table});
    database.Insert(table, {{"a", "b"}});
    // SQLite then reports the same error as on a full disk.
    database.Attempt("", [](const SQLiteConnection& connection) { Ask(connection, "PRAGMA max_page_count=1"); });
    // SQLite won't lower the page limit below the present size, so the old row fits but these
    // 100,000 bytes don't.
    database.Insert(table, {{"c", std::string(100'000, 'x')}});
  }
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("full")));
  // A fresh object reads the file. The earlier row is still there and the one that failed isn't.
  EXPECT_THAT(CoreDB(file, {table}).ReadAll(table), ElementsAre(std::pair("a", "b")));
}

TEST_F(LocalizationDBTest, RowsAreInMemoryWhereThereCanBeNoFile) {
  constexpr StringPairTable table{"Rows"};
  // The folder doesn't exist, so SQLite can't create the file in it. The database complains once
  // and then works from memory.
  CoreDB database({1, DataFile("no folder") / "rows.db"}, {table});
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("Unable to open")));
  database.Insert(table, {{"a", "b"}});
  EXPECT_THAT(database.ReadAll(table), ElementsAre(std::pair("a", "b")));
}

TEST_F(LocalizationDBTest, AReadyMadeFileStandsInForOneThatIsGoneOrWasBegunWithAnother) {
  Open().SetPairs({{"ready", "made"}});
  // The file just written becomes the ready-made one, which leaves no file of the program's own.
  std::filesystem::rename(File(), DataFile("ready.db"));
  const auto open = [&](const char* version) { return LocalizationDB({3, File(), DataFile("ready.db"), version}); };
  EXPECT_TRUE(open("1").Has("ready"));
  open("1").SetPairs({{"own", "text"}});
  EXPECT_TRUE(open("1").Has("own"));
  // The own file was begun with version 1, so asking with version 2 discards it together with the
  // text added to it.
  EXPECT_FALSE(open("2").Has("own"));
  std::filesystem::remove(File());
  EXPECT_TRUE(open("2").Has("ready"));
}

}  // namespace
}  // namespace client::core

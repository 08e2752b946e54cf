/*
 * Drives saved games through writing, loading, deleting and failing, with real files on the disk.
 * The fixture keeps one record that the tests change between saves. Save hands it to the provider
 * and returns a routine, Finish runs the main loop until that routine ends, and Reopen sets up
 * another provider that has to find its games again. LoadedTurn reduces the way from index entry
 * to game data to one number, so a test can tell which save it got.
 */
#include "client/core/services_test.h"
#include "client/core/settings/configuration.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "foundation/commands/background_steps.h"

namespace client::shell {
namespace {

namespace fs = std::filesystem;

class SavesTest : public ServicesTest {
 protected:
  SavesTest() {
    RegisterShell();
    SerializedGameState state;
    state.gameOptions = options;
    record.gameID = GameID::New();
    record.currentState = state;
    record.orderedPlayers = {{AccountID::New(), "Ann", true}, {AccountID::New(), "Bob", true}};
    // A state is put here so that the first test can see it left out of the written file.
    record.playerStates[record.orderedPlayers[0].accountID].lastState = state;
    record.scenarioKey = "Key";
    record.matchType = "PassAndPlay";
    Reopen();
  }

  // The pointer in saves changes here, while the record stays as it was. Whatever a test expects
  // afterwards has to have outlived the earlier provider.
  void Reopen() {
    Restart({100, 100});
    saves = &services->Add<SaveMetaDataProvider>();
    saves->Init();
  }
  // The turn number is the mark by which a test recognises a save. The returned routine may be
  // ignored when a test wants the save still waiting.
  RoutineHandle Save(int turn) {
    record.turnNumber = turn;
    return saves->SaveGame(record, options);
  }
  // A failed ASSERT leaves only this helper, so the test itself goes on after a timeout.
  void Finish(const RoutineHandle& saving) {
    ASSERT_TRUE(app->MainLoop().RunUntil([&] { return saving.Ended(); }, 30));
  }
  fs::path GameFile() const { return DataFile("savedgames/" + record.gameID.ToString() + ".json"); }
  fs::path IndexFile() const { return DataFile("savedgames/_GameMetaData"); }
  // -1 when the game can't be continued.
  int LoadedTurn() {
    const std::optional<SaveMetaData> entry = saves->GetSaveForGame(record.gameID);
    // Both a missing index entry and a null result end as -1. Exceptions pass through, and the
    // tests with a blocked file depend on that difference.
    const std::shared_ptr<SaveData> loaded = entry ? saves->LoadDataFromMeta(*entry) : nullptr;
    return loaded ? loaded->turnNumber : -1;
  }

  const GameOptions options{{"map", "Fall"}};
  SaveData record;
  SaveMetaDataProvider* saves = nullptr;
};

TEST_F(SavesTest, TheNewestSaveReachesTheDiskAndTheIndex) {
  const Guid owner = saves->GetOfflineGuid(0);
  // Index 3 still has an identity of its own; 4 is past the end and gives a default Guid.
  EXPECT_NE(owner, saves->GetOfflineGuid(3));
  EXPECT_EQ(saves->GetOfflineGuid(4), Guid());

  // The first save gets a frame to start, and the second is followed at once by the third. Only
  // the third has to be on the disk in the end.
  Save(1);
  RunFrame();
  Save(2);
  const RoutineHandle saving = Save(3);
  // Changing the record after Save must not reach the save: 3 is loaded, not 99, and this even
  // before the write has finished.
  record.turnNumber = 99;
  EXPECT_EQ(LoadedTurn(), 3);
  Finish(saving);
  EXPECT_FALSE(BackgroundPaused);
  const SaveData written = JSON::Parse<SaveData>(files::Read(GameFile()));
  EXPECT_EQ(written.turnNumber, 3);
  EXPECT_FALSE(written.playerStates.begin()->second.lastState);
  EXPECT_TRUE(JSON::Parse<GameMetaData>(files::Read(IndexFile())).MatchData.contains(record.gameID));

  Reopen();
  EXPECT_EQ(saves->GetOfflineGuid(0), owner);
  const SaveMetaData entry = saves->GetMetaDataForScenarioKeyAndMatchType("Key", "PassAndPlay").value();
  EXPECT_EQ(entry.gameName, "OfflineSaveGame");
  EXPECT_EQ(entry.names[1].username, "Bob");
  EXPECT_FALSE(saves->GetFirstMatchOfType("Solo"));
}

TEST_F(SavesTest, GamesThatWaitAreWrittenBeforeTheProgramEnds) {
  Save(1);
  // The exchange keeps the first ID and gives the record a new one, so two different games are
  // waiting when Reopen comes.
  const GameID first = std::exchange(record.gameID, GameID::New());
  Save(2);
  Reopen();
  EXPECT_EQ(LoadedTurn(), 2);
  record.gameID = first;
  EXPECT_EQ(LoadedTurn(), 1);
}

TEST_F(SavesTest, ADeletedGameStaysDeletedWhereverItsSaveStood) {
  // With 0 frames the deletion comes before the loop has run again; 1 and 2 frames let the save
  // get further first. Loading after Reopen shows that a late write hasn't brought the game back.
  for (int frames = 0; frames < 3; ++frames) {
    const RoutineHandle saving = Save(1);
    RunFrames(frames);
    saves->DeleteSaveGame(record);
    Finish(saving);
    EXPECT_EQ(LoadedTurn(), -1);
    Reopen();
    EXPECT_EQ(LoadedTurn(), -1) << frames;
  }
}

TEST_F(SavesTest, ClearedSavesAreGoneButTheirPeopleStay) {
  const Guid owner = saves->GetOfflineGuid(0);
  Finish(Save(1));
  record.gameID = GameID::New();
  // This second game isn't waited for, so ClearSaves meets one finished save and one that may
  // still be under way.
  Save(2);
  saves->ClearSaves();
  EXPECT_EQ(LoadedTurn(), -1);
  Reopen();
  EXPECT_TRUE(saves->GameData().MatchData.empty());
  EXPECT_EQ(saves->GetOfflineGuid(0), owner);
}

TEST_F(SavesTest, AFailedWriteIsToldAndTriedAgain) {
  // This makes a directory with something in it where the game's file belongs, so the write fails.
  fs::create_directories(GameFile() / "in the way");
  Finish(Save(1));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("The game can't be saved")));
  // The game can still be continued from what the provider holds in memory.
  EXPECT_EQ(LoadedTurn(), 1);
  EXPECT_TRUE(saves->HasFailed());

  fs::remove_all(GameFile());
  // GameFile depends on the record's ID, so the path has to be kept before the ID changes. Saving
  // the second game must also write the first.
  const fs::path failed = GameFile();
  record.gameID = GameID::New();
  Finish(Save(2));
  EXPECT_TRUE(fs::exists(failed));
  EXPECT_FALSE(saves->HasFailed());
}

TEST_F(SavesTest, ADamagedIndexLosesNoGame) {
  const Guid owner = saves->GetOfflineGuid(0);
  Finish(Save(5));
  // The JSON is cut off in the middle. Neither the offline identity nor the game may be lost by
  // it.
  files::Write(IndexFile(), "{\"Offl");
  Reopen();
  EXPECT_EQ(saves->GetOfflineGuid(0), owner);
  EXPECT_EQ(LoadedTurn(), 5);

  // An empty object can be parsed but lists no game, and the copy beside it has no content. The
  // entry with its options must then come from the game's own file.
  files::Write(IndexFile(), "{}");
  files::Write(IndexFile().string() + ".last", "");
  Reopen();
  EXPECT_EQ(LoadedTurn(), 5);
  EXPECT_EQ(JSON::ToJSON(saves->GetSaveForGame(record.gameID)->options), R"({"map":"Fall"})");
  EXPECT_EQ(TakeComplaints().size(), 3u);
}

TEST_F(SavesTest, ADamagedGameIsSetAsideAndUnlisted) {
  Finish(Save(1));
  files::Write(GameFile(), "{\"game");
  // This load finds the damage, so it has to come before the checks of the index and of the
  // renamed file.
  EXPECT_EQ(LoadedTurn(), -1);
  EXPECT_FALSE(saves->GetSaveForGame(record.gameID));
  EXPECT_TRUE(fs::exists(GameFile().string() + ".damaged"));
  EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(SavesTest, AGameThatCannotBeOpenedForAMomentStaysAsItIs) {
  Finish(Save(1));
  const fs::path away = DataFile("away");
  fs::rename(GameFile(), away);
  // A directory in the file's place makes reading fail without saying anything about the content.
  // The load must throw, and not treat the game as damaged or missing.
  fs::create_directory(GameFile());
  EXPECT_THROW(LoadedTurn(), fs::filesystem_error);
  Reopen();
  EXPECT_THROW(LoadedTurn(), fs::filesystem_error);
  fs::remove(GameFile());
  fs::rename(away, GameFile());
  EXPECT_EQ(LoadedTurn(), 1);
}

TEST_F(SavesTest, AGameCountsOfWhichNothingCanBeReadJustNow) {
  Finish(Save(1));
  // Without either index file the game is known only by its own file, which can't be read at this
  // moment either.
  fs::remove(IndexFile());
  fs::remove(IndexFile().string() + ".last");
  const fs::path away = DataFile("away");
  fs::rename(GameFile(), away);
  fs::create_directory(GameFile());
  Reopen();
  EXPECT_THROW(LoadedTurn(), fs::filesystem_error) << "else a new one would take its place unasked";
  EXPECT_EQ(TakeComplaints().size(), 1u);

  fs::remove(GameFile());
  fs::rename(away, GameFile());
  Reopen();
  EXPECT_EQ(LoadedTurn(), 1);
  EXPECT_TRUE(saves->GetMetaDataForScenarioKey("Key"));
}

TEST_F(SavesTest, AGameIsOpenInOneWindowAndTheNextSeesHowFarItCame) {
  // A second provider on the same folder plays the part of another window.
  SaveMetaDataProvider other;
  other.Init();
  std::shared_ptr<const void> claim = saves->Claim(record.gameID);
  EXPECT_EQ(saves->Claim(record.gameID), claim);
  EXPECT_FALSE(other.Claim(record.gameID));

  Finish(Save(7));
  // The other provider still has its earlier view of the index. It learns of the save when it
  // claims the game.
  EXPECT_FALSE(other.GetSaveForGame(record.gameID));
  claim.reset();
  // The returned claim is a temporary that ends with this statement, so the game is free again
  // afterwards.
  EXPECT_TRUE(other.Claim(record.gameID));
  EXPECT_EQ(other.LoadDataFromMeta(other.GetSaveForGame(record.gameID).value())->turnNumber, 7);
  saves->DeleteSaveGame(record);
  EXPECT_TRUE(other.Claim(record.gameID));
  EXPECT_FALSE(other.GetSaveForGame(record.gameID));
}

TEST_F(SavesTest, NoOtherWindowOpensAGameBeforeItIsSaved) {
  SaveMetaDataProvider other;
  other.Init();
  std::shared_ptr<const void> claim = saves->Claim(record.gameID);
  fs::create_directories(GameFile() / "in the way");
  Finish(Save(1));
  EXPECT_EQ(TakeComplaints().size(), 1u);
  // Giving up the claim isn't enough here, because the newest state exists only in this provider's
  // memory.
  claim.reset();
  EXPECT_FALSE(other.Claim(record.gameID)) << "it would be overwritten as soon as there is room";
  EXPECT_TRUE(saves->Claim(record.gameID)) << "here it can be played on";

  fs::remove_all(GameFile());
  saves->TryAgain();
  // TryAgain returns no routine to wait for, so the loop runs until the game counts as written.
  ASSERT_TRUE(app->MainLoop().RunUntil([&] { return saves->IsWritten(record.gameID); }, 30));
  EXPECT_TRUE(other.Claim(record.gameID));
}

TEST_F(SavesTest, AFileOfAnOlderVersionStaysUntilItIsSavedAnew) {
  const Configuration configuration("SupportLegacySaves=true");
  Finish(Save(1));
  const fs::path legacy = DataFile("savedgames/SaveGame-Key-" + record.gameID.ToString() + ".json");
  // The finished file gets the older form of name, which contains the scenario key. Loading leaves
  // it in place, and the next save replaces it.
  fs::rename(GameFile(), legacy);
  Reopen();
  EXPECT_EQ(LoadedTurn(), 1);
  EXPECT_TRUE(fs::exists(legacy));
  Finish(Save(2));
  EXPECT_FALSE(fs::exists(legacy));
}

}  // namespace
}  // namespace client::shell

/*
 * Checks how Preferences keep typed values in a JSON file that several programs may use at once.
 * Changes are made in memory, and Save brings them together with what the file holds by then, so
 * each test saves and reads the file through a fresh object. The rest is about trouble: a damaged
 * or unreadable file, a missing folder, a lock that can't be had and a writer killed in the
 * middle. None of these may cost values that were already saved.
 */
#include "platform/storage/preferences.h"

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <string>

#include "platform/storage/files.h"
#include "runtime/log_watch.h"
#include "support/temporary_folder.h"

namespace platform {
namespace {

// The members are built in this order, and the path needs the folder to be there first.
class PreferencesTest : public testing::Test {
 protected:
  runtime::LogWatch log;
  TemporaryFolder folder;
  const std::filesystem::path file = folder / "preferences.json";
};

TEST_F(PreferencesTest, ValuesComeBackInTheirKind) {
  {
    Preferences preferences(file);
    preferences.Set("count", 3);
    preferences.Set("volume", 1.f);  // a whole number must stay a decimal
    // This has no exact binary form, so the written digits must be enough to give back the very
    // same float.
    preferences.Set("fraction", 0.1f);
    preferences.Set("name", "Örtlich \"1\"\n");
    preferences.Set("gone", 1);
    preferences.Delete("gone");
    preferences.Save();
  }
  const Preferences preferences(file);
  EXPECT_EQ(preferences.Get<int>("count"), 3);
  EXPECT_EQ(preferences.Get<float>("volume"), 1.f);
  EXPECT_EQ(preferences.Get<float>("fraction"), 0.1f);
  EXPECT_EQ(preferences.Get<std::string>("name"), "Örtlich \"1\"\n");
  EXPECT_FALSE(preferences.Has("gone"));
  // Kinds are not converted into each other: a float asked for as an int counts as absent, and the
  // other way round.
  EXPECT_EQ(preferences.Get<int>("volume"), std::nullopt);
  EXPECT_EQ(preferences.Get<float>("count"), std::nullopt);
}

TEST_F(PreferencesTest, TwoRunningCopiesKeepEachOthersChanges) {
  Preferences first(file);
  first.Set("old", 1);
  first.Set("both", 1);
  first.Save();
  // Reads the file now, so it knows nothing of the two changes that the first copy saves next.
  Preferences second(file);
  first.Set("challenge", 7);
  first.Set("both", 2);
  first.Save();
  second.Set("volume", 0.5f);
  second.Set("both", 3);
  second.Delete("old");
  // May write only what this copy has changed. "challenge" is 7 in the file and unknown here, so
  // it must stay; "both" was changed by each copy, and the later save wins with 3.
  second.Save();
  const Preferences after(file);
  EXPECT_EQ(after.Get<int>("challenge"), 7);
  EXPECT_EQ(after.Get<float>("volume"), 0.5f);
  EXPECT_EQ(after.Get<int>("both"), 3);
  EXPECT_FALSE(after.Has("old"));
}

TEST_F(PreferencesTest, OnlyTheirOwnerCanReadThem) {
  Preferences preferences(file);
  preferences.Set("password", "enciphered");
  preferences.Save();
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(file).permissions(), perms::owner_read | perms::owner_write);
}

TEST_F(PreferencesTest, ADamagedFileIsSetAside) {
  // The text breaks off in the middle of a name, as after an interrupted write.
  files::Write(file, R"({"count": 3, "nam)");
  Preferences preferences(file);
  log.Expect(runtime::LogKind::Error, file.string());
  EXPECT_FALSE(preferences.Has("count"));
  preferences.Set("count", 4);
  preferences.Save();
  EXPECT_EQ(Preferences(file).Get<int>("count"), 4);
  // The damaged text is kept under another name, so the new file doesn't destroy it.
  EXPECT_EQ(files::Read(file.string() + ".damaged"), R"({"count": 3, "nam)");
}

TEST_F(PreferencesTest, AFileThatCannotBeOpenedForAMomentIsKept) {
  Preferences before(file);
  before.Set("language", "German");
  before.Save();
  std::filesystem::rename(file, folder / "away");
  // A folder in the file's place can't be read as a file, yet this says nothing about damage, so
  // nothing may be set aside or replaced.
  std::filesystem::create_directory(file);
  Preferences preferences(file);
  log.Expect(runtime::LogKind::Error, "can't be read");
  preferences.Set("language", "English");
  preferences.Set("count", 4);
  preferences.Save();
  EXPECT_TRUE(preferences.HasFailed());

  std::filesystem::remove(file);
  std::filesystem::rename(folder / "away", file);
  // The file can be read again, so its values are taken in at last. "language" was already in it
  // and wins over what was set blindly; "count" was not and is added.
  preferences.Save();
  EXPECT_FALSE(preferences.HasFailed());
  EXPECT_EQ(preferences.Get<std::string>("language"), "German");
  EXPECT_EQ(Preferences(file).Get<int>("count"), 4);
}

TEST_F(PreferencesTest, AFailedSaveIsToldAndTriedAgain) {
  const std::filesystem::path missing = folder / "missing";
  Preferences preferences(missing / "preferences.json");
  preferences.Set("count", 4);
  preferences.Save();
  log.Expect(runtime::LogKind::Error, "can't be saved");
  std::filesystem::create_directory(missing);
  // Nothing was set since the failed attempt, so the change must still have been waiting.
  preferences.Save();
  EXPECT_EQ(Preferences(missing / "preferences.json").Get<int>("count"), 4);
}

TEST_F(PreferencesTest, NothingIsLostWhereTheFileCannotBeLocked) {
  // A folder under the lock's name keeps the lock file from being opened. Saving has to go on
  // without it.
  std::filesystem::create_directory(file.string() + ".lock");
  Preferences preferences(file);
  preferences.Set("count", 4);
  preferences.Save();
  EXPECT_EQ(Preferences(file).Get<int>("count"), 4);
}

TEST_F(PreferencesTest, SurviveAKillDuringAWrite) {
  // The kill comes between 20 and about 52 milliseconds after the file is seen, a little later
  // each time, so that it hits different moments of a write. From the second attempt on the file
  // is already there.
  for (int attempt = 0; attempt < 20; ++attempt) {
    const pid_t writer = ::fork();
    ASSERT_GE(writer, 0);
    // The child stays in its loop until it is killed, so it never gets to the checks below.
    if (writer == 0) {
      ::alarm(60);  // ends the writer even if this test is killed
      // The filling is so long that a write takes a while. Each state has the same number before and after it.
      Preferences preferences(file);
      for (int round = 1;; ++round) {
        preferences.Set("first", round);
        preferences.Set("filling", std::string(1 << 20, static_cast<char>('a' + round % 26)));
        preferences.Set("last", round);
        preferences.Save();
      }
    }
    // On a busy machine the first write can take long.
    for (int waited = 0; waited < 20'000 && !std::filesystem::exists(file); ++waited) ::usleep(1000);
    ::usleep(20'000 + attempt * 1'700);
    ::kill(writer, SIGKILL);
    ::waitpid(writer, nullptr, 0);

    const Preferences preferences(file);
    // Two absent values are equal as well, so a file that was never written would pass here. The
    // check after the loop rules that out.
    EXPECT_EQ(preferences.Get<int>("first"), preferences.Get<int>("last"));
  }
  EXPECT_TRUE(Preferences(file).Has("first")) << "nothing was ever written";
}

}  // namespace
}  // namespace platform

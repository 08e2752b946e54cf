/*
 * Checks how settings are stored, read and kept apart by their keys. A definition holds a key and
 * a default and reads through the current device, so it can outlive a restart. The tests change a
 * value through its definition and compare that with OnDisk(), which reads the file afresh, to
 * tell what is saved from what is only pending. Configuration texts and enciphered strings follow
 * the same pattern, with tables of input and expected result.
 */
#include "client/core/app/device_identifier.h"
#include "client/core/services_test.h"
#include "client/core/settings/configuration.h"
#include "client/core/settings/secrets.h"

namespace client::core {
namespace {

class SettingsTest : public ServicesTest {
 protected:
  // What a program would find that started now.
  Preferences OnDisk() const { return Preferences(DataFile("preferences.json")); }
  // The ID serves as the salt of stored secrets, so a fixed one makes their stored form
  // predictable.
  void SetDeviceID(std::string id) { device->preferences.Set("DeviceID", std::move(id)); }
};

TEST_F(SettingsTest, AChangeIsOnDiskAtOnceAndMovesOnlyItsOwnVersion) {
  PrefDefinition<float> volume("volume", 0.5f);
  PrefDefinition<bool> muted("muted");
  const auto volumeBefore = volume.Version(), mutedBefore = muted.Version();

  // This is already the value, by default, so nothing is written and no listener has a reason to
  // look again.
  volume.Set(0.5f);
  EXPECT_FALSE(OnDisk().Has("volume"));
  EXPECT_EQ(volume.Version(), volumeBefore);

  volume.Set(1);
  EXPECT_EQ(OnDisk().Get<float>("volume"), 1);
  EXPECT_EQ(volume.Version(), volumeBefore + 1);
  EXPECT_EQ(muted.Version(), mutedBefore);

  // Once another value is stored, the default is written like any other. Only Delete() removes the
  // key.
  volume.Set(0.5f);
  EXPECT_EQ(OnDisk().Get<float>("volume"), 0.5f);
  volume.Delete();
  EXPECT_FALSE(OnDisk().Has("volume"));
}

TEST_F(SettingsTest, ADefinitionKeepsNothingOfAnEarlierDevice) {
  PrefDefinition<int> level("level", 1);
  level.Set(2);
  EXPECT_EQ(level.Get(), 2);
  // The definition stays alive while the file and the device go. If it had kept the 2 in memory,
  // it would still return it after the restart.
  std::filesystem::remove(DataFile("preferences.json"));
  Restart();
  EXPECT_EQ(level.Get(), 1);
}

TEST_F(SettingsTest, WhatMakesNoSenseInTheStoreReadsAsTheDefault) {
  PrefDefinition<Locale> locale("locale", Locale::xx_XX);
  AccountsPrefDefinition blocked("blocked");
  // 99 is no Locale and "[oops" is no JSON list. Both read as the default instead of throwing.
  device->preferences.Set("locale", 99);
  device->preferences.Set("blocked", "[oops");
  EXPECT_EQ(locale.Get(), Locale::xx_XX);
  EXPECT_THAT(blocked.Get(), IsEmpty());

  locale.Set(Locale::fr_FR);
  // An enumeration is stored as its number, so renumbering Locale would change the meaning of
  // files that exist.
  EXPECT_EQ(OnDisk().Get<int>("locale"), 9);
  const AccountID first = AccountID::New(), second = AccountID::New();
  blocked.Add(first);
  blocked.Add(second);
  blocked.Remove(first);
  EXPECT_EQ(OnDisk().Get<std::string>("blocked"), "[\"" + second.ToString() + "\"]");
}

TEST_F(SettingsTest, TheScreenIsStoredUnderThreeKeysOrNotAtAll) {
  PrefDefinition<ScreenSettings> screen("screen");
  screen.Set({{1280, 720}, true});
  EXPECT_EQ(OnDisk().Get<int>("screen.resolution.x"), 1280);
  EXPECT_EQ(OnDisk().Get<int>("screen.resolution.y"), 720);
  EXPECT_EQ(screen.Get(), (ScreenSettings{{1280, 720}, true}));

  // With one of the three keys gone, the other two no longer count, and the whole value is the
  // default. Delete() still has to clear those two.
  device->preferences.Delete("screen.windowed");
  EXPECT_EQ(screen.Get(), ScreenSettings());
  screen.Delete();
  EXPECT_FALSE(OnDisk().Has("screen.resolution.y"));
}

TEST_F(SettingsTest, AChangeCanWaitToBeSavedOrTakenBack) {
  AccountID signedIn = AccountID::New();
  // The function refers to a local variable, so it must be taken back before the test ends. The
  // account is asked for at each use and becomes part of the key.
  SetAccountOfPreferences([&] { return signedIn; });
  PrefDefinition<int> level("level", 1, PerAccount);
  const std::string key = "level." + signedIn.ToString();
  level.Set(2);
  level.SetTextWithoutSave("3");
  // Saving another key writes the file while level has a pending 3. That mustn't slip in: the disk
  // keeps 2 until Save().
  device->preferences.Set("other", 1);
  EXPECT_EQ(level.Get(), 3);
  EXPECT_EQ(OnDisk().Get<int>(key), 2);
  level.Revert();
  EXPECT_EQ(level.Get(), 2);
  EXPECT_THROW(level.SetTextWithoutSave("high"), std::invalid_argument);

  level.DeleteWithoutSave();
  EXPECT_EQ(level.Get(), 1);
  EXPECT_TRUE(OnDisk().Has(key));
  level.Save();
  EXPECT_FALSE(OnDisk().Has(key));

  // The pending 4 belongs to the account that was signed in then. After the change, the new
  // account reads the default, and Save() writes nothing under its key.
  level.SetWithoutSave(4);
  signedIn = AccountID::New();
  EXPECT_EQ(level.Get(), 1);
  level.Save();
  EXPECT_FALSE(OnDisk().Has("level." + signedIn.ToString()));
  SetAccountOfPreferences(nullptr);
}

TEST_F(SettingsTest, AKeyNamesOneSetting) {
  PrefDefinition<int> count("count");
  // Preferences and configuration share one set of names, so a second definition is refused even
  // if it is of the other kind. Case matters here, as "Count" shows.
  EXPECT_THROW(ConfigDefinition<int>("count"), std::invalid_argument);
  EXPECT_THROW(PrefDefinition<int>(""), std::invalid_argument);
  EXPECT_EQ(&PrefsManager::GetConfig<PrefDefinition<int>>("count"), &count);
  EXPECT_THROW(PrefsManager::GetConfig<PrefDefinition<bool>>("count"), std::bad_cast);
  EXPECT_THROW(PrefsManager::Find("Count"), std::runtime_error);
}

TEST_F(SettingsTest, TheConfigurationIsReadLineByLine) {
  const ConfigDefinition<int> port("Port", 7);
  // Names ignore case and the blanks around them, and the first line with a name wins, even if its
  // value is of no use: "Port=" hides the "Port=1" after it, and the default 7 remains. Comments
  // count only at the start of a line. A number has to fill the whole value and fit an int, which
  // 2147483648 misses by one.
  const std::pair<const char*, int> cases[] = {{" port = +12 ", 12},  {"\xEF\xBB\xBFPort=-3", -3},
                                               {"Port=1\rPORT=2", 1}, {"#Port=1\r\n//Port=2\nPort\n=5\nPort=3", 3},
                                               {"Port=\nPort=1", 7},  {"Port=1.5", 7},
                                               {"Port=+-1", 7},       {"Port=1 # one", 7},
                                               {"Port=2147483648", 7}};
  for (const auto& [text, expected] : cases) {
    const Configuration configuration(text);
    EXPECT_EQ(port.Get(), expected) << text;
  }

  const ConfigDefinition<bool> on("on"), yes("yes");
  const ConfigDefinition<std::string> address("address");
  // The first "=" ends the name, so the value may contain more of them. "TRUE" is a truth value in
  // any case, and "yes" is none.
  Configuration configuration("on = TRUE\nyes=yes\naddress=a?b=c");
  // While the first configuration lives, a second one doesn't take its place.
  const Configuration second("address=other");
  EXPECT_TRUE(on.Get());
  EXPECT_FALSE(yes.Get());
  EXPECT_EQ(address.Get(), "a?b=c");
  const auto before = address.Version();
  configuration.SetWithoutSave("Address", "here");
  EXPECT_EQ(address.Version(), before + 1);
  EXPECT_EQ(address.Get(), "here");
  configuration.SetWithoutSave("address", "");
  EXPECT_EQ(address.Get(), "");
  // Removing what was set at run time brings back the value from the text.
  configuration.DeleteWithoutSave("ADDRESS");
  EXPECT_EQ(address.Get(), "a?b=c");
}

TEST_F(SettingsTest, APackagedConfigurationReplacesTheInstalledOne) {
  EXPECT_EQ(Configuration::ReadGameFile(), "");
  files::Write(DataFile("game.cfg"), "a=1");
  EXPECT_EQ(Configuration::ReadGameFile(), "a=1");
  // The file that comes with the program wins over the installed one and is also copied over it,
  // as the last line checks.
  Write("game.cfg", "a=2");
  EXPECT_EQ(Configuration::ReadGameFile(), "a=2");
  EXPECT_EQ(files::Read(DataFile("game.cfg")), "a=2");
}

TEST_F(SettingsTest, ASecretIsStoredInItsKnownForm) {
  // These forms are fixed because files written earlier have to stay readable. A change of the
  // cipher or of how the salt is used would fail here.
  const struct {
    const char *salt, *plain, *stored;
  } cases[] = {{"0f8fad5b-d9cb-469f-a165-70867728950e", "hunter2", "GUnQMQNmiwUlZOq+VXS2tQ=="},
               {"0f8fad5b-d9cb-469f-a165-70867728950e", "pässwörd", "4+gMvrV8UgcPhVbb4lBU7w=="},
               {"abcde", "hunter2", "0SRQcVYKErStteRZ+51I7g=="},
               {"abcde", "", ""}};
  EncryptedStringPrefDefinition password("rememberedPassword");
  for (const auto& [salt, plain, stored] : cases) {
    password.Delete();
    SetDeviceID(salt);
    // Another value is stored first, so that each case has to replace something.
    password.Set("before");
    password.Set(plain);
    EXPECT_EQ(OnDisk().Get<std::string>("rememberedPassword"), stored);
    EXPECT_EQ(password.Get(), plain);
  }
  // A short salt raises a complaint, but the secret is stored and read back all the same.
  EXPECT_THAT(TakeComplaints(), testing::Each(HasSubstr("salt must be at least")));
}

TEST_F(SettingsTest, ADamagedSecretIsDeleted) {
  EncryptedStringPrefDefinition password("secret");
  // The first can't be decoded at all. The second can, but gives three bytes, while the shortest
  // form above has 16.
  for (const char* damaged : {"not Base64!", "AAAA"}) {
    device->preferences.Set("secret", damaged);
    EXPECT_EQ(password.Get(), "");
    EXPECT_FALSE(device->preferences.Has("secret"));
    EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("Stored value for secret is corrupted!")));
  }
}

TEST_F(SettingsTest, WhatADeviceEnciphersItCanReadAfterARestart) {
  using namespace EncryptionSettings;
  device->facts.platform = PlatformKind::Android;
  EXPECT_EQ(DeviceUniqueIdentifier::ID().size(), 36u);
  const std::string enciphered = Encrypt("token");
  // The same text comes out differently each time, so enciphered texts can't be compared to find
  // out whether their contents are equal.
  EXPECT_NE(Encrypt("token"), enciphered);
  // The ID was made on first use. It has to come back from the files now, or the text couldn't be
  // read.
  Restart();
  EXPECT_EQ(Decrypt(enciphered), "token");

  SetDeviceID("0f8fad5b-d9cb-469f-a165-70867728950e");
  EXPECT_EQ(Decrypt("EAAAAAABAgMEBQYHCAkKCwwNDg+gKDHsDQP1O3GHEsFUZU2y"), R"({"a":1})");
  // A text that was cut short throws instead of returning a part.
  for (const char* cut : {"EAA=", "EAAAAAAB"}) EXPECT_THROW(Decrypt(cut), std::runtime_error);
}

}  // namespace
}  // namespace client::core

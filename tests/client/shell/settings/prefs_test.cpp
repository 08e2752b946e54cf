/*
 * Checks where preferences are stored and to whom they belong, how typed texts are judged, and how
 * language files become the texts in use. Most tests write through one object and then look at the
 * device's stored keys, or change the account or locale and read again.
 */
#include "client/shell/settings/prefs.h"

#include "client/core/localization/text_localization.h"
#include "client/core/services_test.h"
#include "client/online/account/account_provider.h"
#include "client/online/account/login_prefs.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/init_localization.h"
#include "foundation/commands/command_util.h"

namespace client::shell {
namespace {

class PrefsTest : public ServicesTest {
 protected:
  PrefsTest() { RegisterShell(); }
  // The locale is static and would otherwise stay as it is for the tests that follow.
  ~PrefsTest() override { TextLocalization::CurrentLocale = Locale::en_US; }
  // Nothing waits for the command here; the tests read the new texts as soon as it returns.
  static void Choose(Locale locale) { Execute(std::make_shared<InitLocalization>(locale)); }
};

TEST_F(PrefsTest, ANamespaceMovesOnlyWhatTellsWhoPlays) {
  {
    // The namespace holds only within this block. Inside it the login choice is stored under a key
    // ending in ".test", while the volume keeps its plain key.
    const Configuration configuration("SettingNamespace=test");
    LoginPrefs().RememberAutoLogin.Set(true);
    Prefs().MusicVolume.Set(1);
    EXPECT_TRUE(LoginPrefs().RememberAutoLogin.Get());
  }
  EXPECT_EQ(device->preferences.Get<int>("rememberLogin.test"), 1);
  EXPECT_TRUE(device->preferences.Has("musicVolume"));
  EXPECT_FALSE(LoginPrefs().RememberAutoLogin.Get());
}

TEST_F(PrefsTest, EachAccountHasItsOwn) {
  auto& accepted = LoginPrefs().AcceptedEULA;
  AccountProvider& accounts = services->Add<AccountProvider>();
  // Without an account there is no default to fall back on: reading and writing both throw.
  EXPECT_THROW(accepted.Get(), std::logic_error);
  EXPECT_THROW(accepted.Set(true), std::logic_error);
  const auto signedOut = accepted.Version();

  SerializableAccount ann, bob;
  ann.accountID = AccountID::New();
  bob.accountID = AccountID::New();
  accounts.Initialize(ann);
  // Signing in moves the version although no value was set, so whoever compares versions notices
  // that another account's value now applies.
  EXPECT_GT(accepted.Version(), signedOut);
  accepted.Set(true);
  EXPECT_TRUE(device->preferences.Has("AcceptedEULA." + ann.accountID.ToString()));
  accounts.Initialize(bob);
  EXPECT_FALSE(accepted.Get());
  accounts.Initialize(ann);
  EXPECT_TRUE(accepted.Get());
}

TEST_F(PrefsTest, TheFirstAccountTakesOverWhatWasChosenBefore) {
  Prefs().SetLastAccountInt("SelectedTray", 3);
  Prefs().LastAccount.Set("A1");
  // The 3 was set before there was a last account. A1 takes it over under its own key; B2 later
  // finds nothing and gets the -1 passed as default.
  EXPECT_EQ(Prefs().GetLastAccountInt("SelectedTray", -1), 3);
  EXPECT_EQ(device->preferences.Get<int>("SelectedTray:A1"), 3);
  Prefs().LastAccount.Set("B2");
  EXPECT_EQ(Prefs().GetLastAccountInt("SelectedTray", -1), -1);
}

TEST_F(PrefsTest, ATimerIsToldInTheLargestUnitThatItExceeds) {
  L::Localizer().SetPairs({{"lobby.timerdisplay.daysformat", "{0} days"},
                           {"lobby.timerdisplay.daysformat.one", "1 day"},
                           {"lobby.timerdisplay.hoursformat", "{0} hours"},
                           {"lobby.timerdisplay.hoursformat.one", "1 hour"},
                           {"lobby.timerdisplay.minsformat", "{0} minutes"},
                           {"lobby.timerdisplay.minsformat.one", "1 minute"}});
  // A unit is used only when it is exceeded: 60 minutes stay minutes, 61 become 1 hour. The number
  // is rounded, so 60 hours, or 2.5 days, give "3 days". A result of 1 takes the text ending in
  // ".one".
  for (const auto& [minutes, text] : {std::pair{1, "1 minute"},
                                      {60, "60 minutes"},
                                      {61, "1 hour"},
                                      {24 * 60, "24 hours"},
                                      {25 * 60, "1 day"},
                                      {60 * 60, "3 days"}})
    EXPECT_EQ(GetTimerDisplayString(std::chrono::minutes(minutes)), text);
}

TEST(KavonConstantsTest, TypedTextsAreChecked) {
  using namespace KavonConstants;
  EXPECT_TRUE(IsEmail("a@b.c"));
  // The whole text has to fit, so two addresses run together fail, and a dot before the @ doesn't
  // replace the one after it.
  for (const char* text : {"", "@b.c", "a@.c", "a@b.", "a.b@c", "a@b.ca@b.c"}) EXPECT_FALSE(IsEmail(text)) << text;
  EXPECT_TRUE(HasWhatPasswordMustContain("aB1"));
  // Each of these lacks one thing: a capital, a small letter or a digit.
  for (const char* text : {"ab1", "AB1", "aBc"}) EXPECT_FALSE(HasWhatPasswordMustContain(text)) << text;
  // The name may itself contain a plus; what counts is that exactly four digits follow the last
  // one.
  EXPECT_TRUE(IsScreenName("A+B+1234"));
  for (const char* text : {"+1234", "A+123", "A+12345", "A+123x"}) EXPECT_FALSE(IsScreenName(text)) << text;
}

TEST_F(PrefsTest, EnglishStandsInAndNothingOfTheLastLanguageStays) {
  Write("Localization/en_US.txt", "yes=Yes\nno=No");
  Write("Localization/fr_FR.txt", "YES = Oui\nonly=Seul");
  Restart();
  EXPECT_FALSE(HasTexts(Locale::zh_CN));

  Choose(Locale::fr_FR);
  // Keys match whatever their case, and spaces around the equals sign don't count. French has no
  // "no", so the English text is used.
  EXPECT_EQ(L::LT("Yes") + L::LT("no"), "OuiNo");
  EXPECT_EQ(TextLocalization::CurrentLocale, Locale::fr_FR);
  const auto french = L::Localizer().Version();
  Choose(Locale::zh_CN);
  // Chinese has no file, so "yes" is English again. "only" existed in French alone and now comes
  // back as its own key.
  EXPECT_EQ(L::LT("yes") + L::LT("only"), "Yesonly");
  EXPECT_GT(L::Localizer().Version(), french);
}

TEST_F(PrefsTest, TextsAreWrittenOnlyWhenTheyHaveChanged) {
  const auto startWith = [&](const std::string& texts) {
    Write("Localization/en_US.txt", texts);
    Restart();
    Choose(Locale::en_US);
    return files::Read(DataFile("LocalizationDB.db"));
  };
  // The key stands twice in the file, and the later line wins. Starting again with the same texts
  // must leave the database the same byte for byte.
  const std::string first = startWith("yes=No\nyes=Yes");
  EXPECT_TRUE(startWith("yes=No\nyes=Yes") == first);
  EXPECT_EQ(L::LT("yes"), "Yes");
  startWith("yes=Aye");
  EXPECT_EQ(L::LT("yes"), "Aye");
}

}  // namespace
}  // namespace client::shell

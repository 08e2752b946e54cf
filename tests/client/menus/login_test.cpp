#include "client/menus/account/login.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "client/core/logging/device_log.h"
#include "client/menus/account/kavon_login.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/saves/account_utils.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/storage/files.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"
#include "support/menus/online_test.h"

namespace client::menus {
namespace {

using standin::Fault;
using standin::Line;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

class Login : public OnlineTest {
 protected:
  // As an earlier run would have left it.
  void remember(const standin::Account& account) {
    AccountUtils::SaveCredentials(account.email, account.password, account.screenName, account.friendCode);
  }
  std::shared_ptr<LoginIfNeeded> begin(bool onlyAuto = false) {
    const auto login = std::make_shared<LoginIfNeeded>(onlyAuto);
    Execute(login);
    return login;
  }
  int statusOf(const std::shared_ptr<LoginIfNeeded>& login) {
    EXPECT_TRUE(RunUntil([&] { return login->Completed(); }, 10));
    return login->Status().Code;
  }
  bool hasTokenFile() const { return std::filesystem::exists(Device::Main().persistentFolder / "token.json"); }
  std::vector<TestRequest> attempts() const { return service.network.Requests("userpassauth"); }
};

TEST_F(MenusTest, WhatNeedsAServiceCantBeUsedWithoutOne) {
  LaunchToLanding();
  Picture("landing");
  for (const char* entry : {"Buttons/Online", "Tools/Account", "Tools/Friends", "Tools/Leaderboards", "Tools/News"}) {
    EXPECT_FALSE(At(entry).Find<Selectable>()->IsInteractable()) << entry;
    Click(entry);
    EXPECT_EQ(Screen(), "Landing");
  }
  EXPECT_TRUE(At("Tools/Achievements").Find<Selectable>()->IsInteractable());

  AccountUtils::SaveCredentials("ada@example.org", "Open5esame", "Ada", "1001");
  LaunchToLanding();
  EXPECT_TRUE(Prefs().RememberAutoLogin.Get()) << "nothing was tried";
}

TEST_F(Login, ByKeysAloneItTellsEveryServiceAndLeavesNoSecretBehind) {
  standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  EXPECT_THAT(service.network.Requests(), IsEmpty());
  Click("Tools/Account");
  Picture("login_empty");

  // Return leads on while the form can't be sent, and Tab always does.
  Platform::Main().Script().Type(ada.email).Stroke(Key::Return).Wait(2).Stroke(Key::Return).Wait(2).Stroke(Key::Tab);
  Platform::Main().Script().Wait(2).Type(ada.password);
  Settle();
  EXPECT_EQ(At("Panel/Content/Password").FindBelow<TextInput>()->label->Text(), "••••••••••");
  Picture("login");
  Stroke(Key::Return);

  Await("Agreement");
  Click("Panel/Buttons/Confirm");
  ASSERT_EQ(Screen(), "Agreement") << "it isn't accepted yet";
  EXPECT_THAT(service.network.Requests("/get?"), IsEmpty());
  Click("Panel/Content/Toggles/Accept");
  Picture("agreement");
  Click("Panel/Buttons/Confirm");
  AwaitSignIn();
  Picture("landing_signed_in");

  EXPECT_EQ(Text("User"), "Signed in as Ada+1001");
  EXPECT_EQ(Text("Tools/Account"), "Account");
  EXPECT_EQ(ada.wantsMarketing, false) << "Nobody has asked for it";
  EXPECT_EQ(Prefs().LastAccount.Get(), ada.id);
  for (const char* call : {"userpassauth", "/social/Kavon", "scores?product=kavon&event=install&delta=100",
                           "progress?client=kavon", "get?client=kavon"})
    EXPECT_THAT(service.network.Requests(call), Not(IsEmpty())) << call;

  // The second start asks nothing.
  LaunchToLanding();
  AwaitSignIn();
  EXPECT_EQ(statusOf(begin()), 0);
  EXPECT_THAT(attempts(), SizeIs(2));

  Finder::FindOrThrow<DeviceOutputLogProvider>().OutputLog();
  Device::Main().preferences.Save();
  for (const auto& file : std::filesystem::recursive_directory_iterator(home.Path())) {
    if (!file.is_regular_file()) continue;
    const std::string contents = Content::ReadFile(file.path());
    EXPECT_FALSE(contents.find(ada.password) != contents.npos || contents.find(ada.signature) != contents.npos) << file;
  }
}

TEST_F(Login, DecliningTheAgreementSignsOut) {
  LaunchToLanding();
  remember(service.accounts.Add("Ada"));
  const auto login = begin();
  Await("Agreement");
  EXPECT_TRUE(hasTokenFile());
  Stroke(Key::Escape);

  EXPECT_EQ(TakeMessage(), L::LT("prompts.loginfailure.eulanotaccepted"));
  EXPECT_EQ(statusOf(login), LoginIfNeeded::EulaNotAccepted);
  EXPECT_FALSE(hasTokenFile());
  EXPECT_EQ(Prefs().RememberedUser.Get(), "");
  EXPECT_EQ(Prefs().RememberedPassword.Get(), "");
}

TEST_F(Login, EscapeCancelsFromWithinAFieldWithoutAMessage) {
  LaunchToLanding();
  const auto login = begin();
  Await("Login");
  Stroke(Key::Escape);
  EXPECT_EQ(statusOf(login), LoginIfNeeded::Canceled);
  EXPECT_EQ(Screen(), "Landing");
}

TEST_F(Login, EachFailureHasItsSentenceAndKeepsOrForgetsTheCredentials) {
  struct Case {
    int code;
    std::string text;
    bool forgets;
    std::string body;
  };
  const std::string errors = "dialogmessages.login.errors.";
  const Case cases[] = {{401, errors + "upgradeclient", true},
                        {426, errors + "upgradeclient", true},
                        {1210000, errors + "upgradeclient", false},
                        {403, "prompt.login.banned", true, R"({"message":"Account is Banned"})"},
                        {403, errors + "invalidlogin", true, R"({"message": "Account is Banned"})"},
                        {404, errors + "couldnotconnect", false},
                        {503, errors + "couldnotconnect", false},
                        {1111001, errors + "couldnotconnect", false},
                        {101101, "prompts.loginfailure.eulanotaccepted", false},
                        {900952, "network.checkConnection", false},
                        {1010000, errors + "gatewaydown", false},
                        {1010010, errors + "ipbanned", false},
                        {1010020, errors + "maintenance", false},
                        {1010030, errors + "maintenance", false},
                        {1010040, errors + "serverfull", false},
                        {-1, errors + "default", true}};
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  for (const Case& failure : cases) {
    SCOPED_TRACE(failure.code);
    remember(ada);
    Execute(ShowLoginFailure({failure.code, nullptr, failure.body}));
    EXPECT_EQ(TakeMessage(), L::TryLocalize(failure.text));
    EXPECT_EQ(Prefs().RememberedPassword.Get().empty(), failure.forgets);
    EXPECT_THAT(TakeComplaints(), SizeIs(failure.code == -1 ? 1 : 0));
  }
}

TEST_F(Login, WhatTheServiceDoesWrongEndsInASentence) {
  standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  const std::pair<standin::Failure, const char*> cases[] = {
      {{.fault = Fault::Refuse, .status = 503}, "dialogmessages.login.errors.couldnotconnect"},
      {{.fault = Fault::Corrupt}, "dialogmessages.login.errors.default"},
      {{.fault = Fault::HangUp, .times = standin::Failure::Always}, "network.checkConnection"}};
  for (const auto& [failure, text] : cases) {
    remember(ada);
    service.network.Fail(failure);
    const auto login = begin();
    EXPECT_EQ(TakeMessage(), L::LT(text));
    EXPECT_NE(statusOf(login), 0);
    service.network.StopFailing();
  }

  remember(ada);
  ada.isBanned = true;
  begin();
  EXPECT_EQ(TakeMessage(), L::LT("prompt.login.banned"));
  TakeComplaints();
}

TEST_F(Login, ASilentServiceIsGivenHalfAMinute) {
  LaunchToLanding();
  remember(service.accounts.Add("Ada"));
  service.network.Fail({.fault = Fault::Ignore});
  const auto login = begin();
  ASSERT_TRUE(RunUntil([this] { return !attempts().empty(); }));
  Await("Waiting For Server");
  Picture("waiting");
  Clock::Main().Advance(29.5);

  EXPECT_EQ(TakeMessage(), L::LT("dialogmessages.login.errors.default"));
  EXPECT_EQ(statusOf(login), CoreErrors::GENERIC_INTERRUPTION);
  TakeComplaints();
}

TEST_F(Login, AnAnswerThatComesAfterTheTimeOutSignsNobodyIn) {
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  Execute(std::make_shared<KavonLogin>(Credentials{ada.email, ada.password}) | WithTimeLimit(0));
  EXPECT_FALSE(RunUntil([] { return TokenStore::Token() != nullptr; }, 2));
  EXPECT_THAT(attempts(), SizeIs(1));
}

TEST_F(Login, ARefusedAutomaticLoginShowsNothingAndKeepsTheName) {
  standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  remember(ada);
  ada.password = "Changed3lsewhere";
  const auto login = begin(/*onlyAuto=*/true);
  ASSERT_TRUE(RunUntil([&] { return login->Completed() || Screen() != "Landing"; }));
  EXPECT_EQ(Screen(), "Landing");
  EXPECT_FALSE(Prefs().RememberAutoLogin.Get());
  TakeComplaints();

  // All that is left to type is the password.
  Click("Tools/Account");
  Platform::Main().Script().Type(ada.password).Stroke(Key::Return);
  Await("Agreement");
}

TEST_F(Login, ItWaitsForTheAutomaticOneWithoutCoveringTheAgreement) {
  LaunchToLanding();
  remember(service.accounts.Add("Ada"));
  begin(/*onlyAuto=*/true);
  const auto second = begin();
  Await("Agreement");
  Click("Panel/Content/Toggles/Accept");
  Click("Panel/Content/Toggles/Marketing");
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(statusOf(second), 0);
  EXPECT_THAT(attempts(), SizeIs(1));
  EXPECT_TRUE(RunUntil([this] { return service.accounts.At("Ada+1001").wantsMarketing == true; }, 5));
}

TEST_F(Login, AForgottenPasswordIsResetForTheAddressThatWasTyped) {
  LaunchToLanding();
  Stroke(Key::Down);
  begin();
  Await("Login");
  EXPECT_THAT(ControlsOutOfReach(), IsEmpty());
  Fill("Panel/Content/Email", "a+b@example.org");
  Click("Panel/Content/More/Forgot");
  Picture("forgot_password");
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(TakeMessage(), L::LT("dialogmessages.resetpassword.info"));
  EXPECT_THAT(service.network.Requests("/account/v2/recoverpassword?username=a%2Bb%40example.org"), SizeIs(1));
  EXPECT_EQ(Screen(), "Login");
}

TEST_F(Login, SigningOutLeavesTheSocialServiceAndAnotherAccountCanTakeOver) {
  LaunchSignedIn("Ada");
  const standin::Account& bob = service.accounts.Add("Bob");
  Click("Tools/Account");
  Picture("account");
  Click("Panel/Content/Change Account");
  Click("Panel/Buttons/Back");
  ASSERT_EQ(Screen(), "Account");
  Click("Panel/Content/Change Account");
  Fill("Panel/Content/Email", bob.email);
  Fill("Panel/Content/Password", bob.password);
  Stroke(Key::Return);
  Await("Agreement");
  Click("Panel/Content/Toggles/Accept");
  Click("Panel/Buttons/Confirm");
  AwaitSignIn();
  EXPECT_EQ(Text("User"), "Signed in as Bob+1002");

  Click("Buttons/Settings");
  Picture("settings_signed_in");
  Click("Panel/Content/Pages/General/Rows/More/Account");
  Click("Panel/Content/Logout");
  EXPECT_EQ(Text("Panel/Content/Pages/General/Rows/More/Account"), "Sign In");
  EXPECT_FALSE(hasTokenFile());
  EXPECT_FALSE(Prefs().RememberAutoLogin.Get());
  EXPECT_TRUE(RunUntil([this] { return service.network.Connections(Line::Platform) == 0; }, 5));
}

}  // namespace
}  // namespace client::menus

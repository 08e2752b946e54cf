#include "client/menus/account/login.h"

#include <gmock/gmock.h>

#include <chrono>
#include <filesystem>
#include <memory>
#include <string>
#include <thread>
#include <vector>

#include "client/core/logging/device_log.h"
#include "client/match/host/exit_match.h"
#include "client/match/host/play_match.h"
#include "client/match/pump/match_hub.h"
#include "client/menus/local_play/presets.h"
#include "client/online/account/login_prefs.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/setup/match_init_data.h"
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
    // Stores the credentials as they are now. A test that changes the account's password
    // afterwards leaves the client with an outdated one, which is how a refused automatic login is
    // staged.
    AccountProvider::Find().Remember({account.email, account.password});
  }
  // The login is still running when this returns. The caller keeps the pointer to ask for its end
  // and status later, usually after it has dealt with the screens in between.
  std::shared_ptr<LoginIfNeeded> begin(bool onlyAuto = false) {
    const auto login = std::make_shared<LoginIfNeeded>(onlyAuto);
    Execute(login);
    return login;
  }
  // A status of 0 means signed in. A login that doesn't end within the limit fails the test here,
  // but the function goes on to return a code, as EXPECT doesn't leave it.
  int statusOf(const std::shared_ptr<LoginIfNeeded>& login) {
    EXPECT_TRUE(RunUntil([&] { return login->Completed(); }, 10));
    return login->Status().Code;
  }
  // This file carries a sign-in from one launch to the next. Tests remove it to make the next
  // launch fall back on the remembered password.
  static std::filesystem::path tokenFile() { return Device::Main().persistentFolder / "token.json"; }
  static bool hasTokenFile() { return std::filesystem::exists(tokenFile()); }
  // Counts the sign-ins by password since the test began, including the one of LaunchSignedIn.
  // Resuming with a stored token adds none, so the size tells which way was taken.
  std::vector<TestRequest> attempts() const { return service.network.Requests("userpassauth"); }
};

// Built on MenusTest instead of Login, because here no service may be set up. The click on each
// entry makes sure that it is really dead and doesn't just look so.
TEST_F(MenusTest, WhatNeedsAServiceCantBeUsedWithoutOne) {
  LaunchToLanding();
  Picture("landing");
  for (const char* entry : {"Buttons/Online", "Tools/Account", "Tools/Friends", "Tools/Leaderboards", "Tools/News"}) {
    EXPECT_FALSE(At(entry).Find<Selectable>()->IsInteractable()) << entry;
    EXPECT_THAT(Tooltip(entry), HasSubstr("No online service")) << entry;
    Click(entry);
    EXPECT_EQ(Screen(), "Landing");
  }
  // The counterexample: achievements work without a service, so this entry must not be disabled
  // along with the others.
  EXPECT_TRUE(At("Tools/Achievements").Find<Selectable>()->IsInteractable());

  // A refused automatic login turns RememberAutoLogin off. Having no service is no refusal, so the
  // setting has to survive this launch, or the player would have to sign in by hand later.
  AccountProvider::Find().Remember({"ada@example.org", "Open5esame"});
  LaunchToLanding();
  EXPECT_TRUE(LoginPrefs().RememberAutoLogin.Get()) << "nothing was tried";
}

// One whole journey: empty form, agreement, landing screen, second start. The address is typed
// with a space and a no-break space behind it, and the sign-in has to succeed all the same.
TEST_F(Login, ByKeysAloneItTellsEveryServiceAndLeavesNoSecretBehind) {
  standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  // With nothing remembered, a launch must not contact the service on its own.
  EXPECT_THAT(service.network.Requests(), IsEmpty());
  Click("Tools/Account");
  Picture("login_empty");

  // Return goes to the next field while the form can't be sent, but not from an empty field.
  Platform::Main().Script().Type(ada.email + " \u00a0").Stroke(Key::Return).Wait(2).Stroke(Key::Return).Wait(2);
  Platform::Main().Script().Type(ada.password);
  Settle();
  // The label holds what is drawn on the screen, so it must consist of dots only.
  EXPECT_EQ(At("Panel/Content/Password").FindBelow<TextInput>()->label->Text(), "••••••••••");
  Picture("login");
  Stroke(Key::Return);

  Await("Agreement");
  // Confirm is pressed before the toggle is set. It must neither close the agreement nor let the
  // client fetch data with "/get?", which is allowed only after acceptance.
  Click("Panel/Buttons/Confirm");
  ASSERT_EQ(Screen(), "Agreement") << "it isn't accepted yet";
  EXPECT_THAT(service.network.Requests("/get?"), IsEmpty());
  Click("Panel/Content/Toggles/Accept");
  Picture("agreement");
  Click("Panel/Buttons/Confirm");
  AwaitSignIn();
  Picture("landing_signed_in");

  // The number belongs to the account and grows with each one added: Ada, the first, is 1001, and
  // a Bob added after her is 1002.
  EXPECT_EQ(Text("User"), "Signed in as Ada+1001");
  EXPECT_EQ(Text("Tools/Account"), "Account");
  EXPECT_EQ(ada.wantsMarketing, false) << "Nobody has asked for it";
  EXPECT_EQ(Prefs().LastAccount.Get(), ada.id);
  // Each text is a part of a request's address. Every one has to occur at least once after the
  // sign-in, but how often is left open.
  for (const char* call : {"userpassauth", "/social/Kavon", "scores?product=kavon&event=install&delta=100",
                           "progress?client=kavon", "get?client=kavon"})
    EXPECT_THAT(service.network.Requests(call), Not(IsEmpty())) << call;

  // The second start asks nothing.
  LaunchToLanding();
  AwaitSignIn();
  // When someone is signed in already, the login ends with 0 and needs no form. There is still one
  // attempt in all, so the second start used the stored token and not the password.
  EXPECT_EQ(statusOf(begin()), 0);
  EXPECT_THAT(attempts(), SizeIs(1));

  // The log and the preferences are written out first. Otherwise a secret that is still only in
  // memory would escape the search below.
  Finder::FindOrThrow<DeviceOutputLogProvider>().OutputLog();
  Device::Main().preferences.Save();
  for (const auto& file : std::filesystem::recursive_directory_iterator(home.Path())) {
    if (!file.is_regular_file()) continue;
    const std::string contents = Content::ReadFile(file.path());
    // Either secret is enough to fail: the password itself or the signature of the token. Files in
    // subfolders are searched too.
    EXPECT_FALSE(contents.find(ada.password) != contents.npos || contents.find(ada.signature) != contents.npos) << file;
  }
}

// The token file exists before the agreement is answered, so declining has to undo a sign-in that
// has already succeeded: token, remembered name and remembered password all go.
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
  EXPECT_EQ(LoginPrefs().RememberedUser.Get(), "");
  EXPECT_EQ(RememberedPassword(), "");
}

// The match replaces the scene that shows the agreement, so the question vanishes without an
// answer. That must count neither as a yes nor as a no.
TEST_F(Login, AnAgreementThatGoesWithItsSceneIsAskedForByTheNextOnlineFlow) {
  LaunchToLanding();
  remember(service.accounts.Add("Ada"));
  begin(/*onlyAuto=*/true);
  Await("Agreement");
  const RoutineHandle entering =
      Execute(std::make_shared<PlayOfflineMatch>(KavonOfflineMatches::Get().GetMatch("CampaignR1").KavonClone()));
  ASSERT_TRUE(RunUntil([&] { return entering.Ended(); }));
  // Unlike after Escape in the test above, the token and its file are still there.
  EXPECT_TRUE(AccountProvider::Token());
  EXPECT_TRUE(hasTokenFile());

  Execute(KavonExitMatch(/*resign=*/true));
  AwaitSignIn();
  // The sign-in counts as complete although the agreement is still open. The question comes back
  // only when something online is entered.
  Click("Tools/Friends");
  Await("Agreement");
}

// A text field has the focus here, and it must not swallow Escape. That the landing screen is up
// right after the login has ended shows that no message was opened.
TEST_F(Login, EscapeCancelsFromWithinAFieldWithoutAMessage) {
  LaunchToLanding();
  const auto login = begin();
  Await("Login");
  Stroke(Key::Escape);
  EXPECT_EQ(statusOf(login), LoginIfNeeded::Canceled);
  EXPECT_EQ(Screen(), "Landing");
}

TEST_F(Login, AWrongPasswordOrALostConnectionLeadsBackToTheFormWithTheAddress) {
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  const auto login = begin();
  Await("Login");
  EXPECT_FALSE(At("Panel/Content/Email/Warning").ActiveSelf()) << "nothing was typed yet";
  // Return moves on from the filled address to the password. The pause lets the focus arrive there
  // before the typing goes on.
  Platform::Main().Script().Type(ada.email).Stroke(Key::Return).Wait(2).Type("Misspelled1").Stroke(Key::Return);
  EXPECT_EQ(TakeMessage(), L::LT("dialogmessages.login.errors.invalidlogin"));
  Await("Login");
  // The fault lasts until StopFailing, so a retry by the client can't succeed behind the test's
  // back.
  service.network.Fail({.fault = Fault::HangUp, .times = standin::Failure::Always});
  // Only the password is typed. This works because the form comes back with the address filled in
  // and the focus on the password; otherwise the text would land in the wrong field.
  Platform::Main().Script().Type(ada.password).Stroke(Key::Return);
  EXPECT_EQ(TakeMessage(), L::LT("network.checkConnection"));
  Await("Login");
  service.network.StopFailing();
  Platform::Main().Script().Type(ada.password).Stroke(Key::Return);
  Await("Agreement");
  // Declining opens one more message, which has to be taken as well.
  Stroke(Key::Escape);
  TakeMessage();
  TakeComplaints();
}

TEST_F(Login, ReturnInAnEmptyPasswordDoesNotLeadToAFieldThatShowsIt) {
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  begin();
  Await("Login");
  Platform::Main().Script().Type(ada.email).Stroke(Key::Return).Wait(2).Type("Misspelled1").Stroke(Key::Return);
  Await("Message");
  // The first Return closes the message and the long pause lets the form come back. The second
  // Return hits the empty password field and must leave the focus there. If it moved on to the
  // address, the password would be typed in plain sight, which the check of Email below would
  // notice.
  Platform::Main().Script().Stroke(Key::Return).Wait(15).Stroke(Key::Return).Wait(2).Type(ada.password);
  Settle();
  EXPECT_EQ(At("Panel/Content/Email").FindBelow<TextInput>()->Text(), ada.email);
  Stroke(Key::Return);
  Await("Agreement");
  TakeComplaints();
}

TEST_F(Login, EachFailureHasItsSentence) {
  // One reply and the key of the sentence it leads to. The body matters only where the code alone
  // doesn't decide.
  struct Case {
    int code;
    std::string text;
    std::string body;
  };
  const std::string errors = "dialogmessages.login.errors.";
  // The two 403 rows with a body differ by one space after the colon. Only the exact text without
  // it is taken for a ban; the other one counts as a wrong login. The last row, -1, stands for any
  // code without a sentence of its own.
  const Case cases[] = {{401, errors + "upgradeclient"},
                        {426, errors + "upgradeclient"},
                        {1210000, errors + "upgradeclient"},
                        {403, "prompt.login.banned", R"({"message":"Account is Banned"})"},
                        {403, errors + "invalidlogin", R"({"message": "Account is Banned"})"},
                        {404, errors + "couldnotconnect"},
                        {503, errors + "couldnotconnect"},
                        {1111001, errors + "couldnotconnect"},
                        {101101, "prompts.loginfailure.eulanotaccepted"},
                        {900952, "network.checkConnection"},
                        {1010000, errors + "gatewaydown"},
                        {1010010, errors + "ipbanned"},
                        {1010020, errors + "maintenance"},
                        {1010030, errors + "maintenance"},
                        {1010040, errors + "serverfull"},
                        {-1, errors + "default"}};
  LaunchToLanding();
  for (const Case& failure : cases) {
    SCOPED_TRACE(failure.code);
    // The status is made by hand, so no request is involved and the mapping is tested alone.
    Execute(ShowLoginFailure({failure.code, nullptr, failure.body}));
    EXPECT_EQ(TakeMessage(), L::TryLocalize(failure.text));
    // Codes with a sentence of their own pass quietly. Only the fallback leaves a complaint, and
    // exactly one.
    EXPECT_THAT(TakeComplaints(), SizeIs(failure.code == -1 ? 1 : 0));
  }
}

// The same sentences as above, but reached through real requests: a refusal with 503, an
// unreadable answer and a connection that keeps breaking.
TEST_F(Login, WhatTheServiceDoesWrongEndsInASentence) {
  standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  const std::pair<standin::Failure, const char*> cases[] = {
      {{.fault = Fault::Refuse, .status = 503}, "dialogmessages.login.errors.couldnotconnect"},
      {{.fault = Fault::Corrupt}, "dialogmessages.login.errors.default"},
      {{.fault = Fault::HangUp, .times = standin::Failure::Always}, "network.checkConnection"}};
  for (const auto& [failure, text] : cases) {
    // Put back in every round, as a failed login can turn off the automatic one. Without
    // credentials, begin() would open the form instead of sending anything.
    remember(ada);
    service.network.Fail(failure);
    const auto login = begin();
    EXPECT_EQ(TakeMessage(), L::LT(text));
    EXPECT_NE(statusOf(login), 0);
    // Clears a fault that lasts or wasn't used up, so that it can't reach into the next round.
    service.network.StopFailing();
  }

  remember(ada);
  // Now the network works and the service itself refuses the account.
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
  // The clock may jump only after the request has left and the waiting screen is up, or the time
  // would not be spent waiting for the answer.
  ASSERT_TRUE(RunUntil([this] { return !attempts().empty(); }));
  Await("Waiting For Server");
  Picture("waiting");
  // Moves the game's clock instead of waiting in real time. The jump of 29.5 stays just short of
  // thirty seconds, and the frames that run before and after it make up the rest.
  Clock::Main().Advance(29.5);

  EXPECT_EQ(TakeMessage(), L::LT("dialogmessages.login.errors.default"));
  EXPECT_EQ(statusOf(login), CoreErrors::GENERIC_INTERRUPTION);
  TakeComplaints();
}

TEST_F(Login, AnAnswerThatComesAfterTheTimeOutSignsNobodyIn) {
  const standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  // With a limit of 0 the flow is given up at once, yet its request has gone out, as the single
  // attempt below proves. The service answers it, and that answer must not create a token.
  Execute(AccountProvider::Find().In({ada.email, ada.password}) | WithTimeLimit(0));
  // The expected result is that nothing happens, so this always waits for the full time.
  EXPECT_FALSE(RunUntil([] { return AccountProvider::Token() != nullptr; }, 2));
  EXPECT_THAT(attempts(), SizeIs(1));
}

TEST_F(Login, ARefusedAutomaticLoginShowsNothingAndKeepsTheName) {
  standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  remember(ada);
  // Changed after remember(), so the client sends a password that is no longer valid.
  ada.password = "Changed3lsewhere";
  const auto login = begin(/*onlyAuto=*/true);
  // Stops at any other screen too, so a form or message that opens by mistake is reported by the
  // next line and not as a timeout.
  ASSERT_TRUE(RunUntil([&] { return login->Completed() || Screen() != "Landing"; }));
  EXPECT_EQ(Screen(), "Landing");
  // Off, so that the next start doesn't repeat a login that was refused. The name is kept
  // nevertheless, as the rest of the test shows.
  EXPECT_FALSE(LoginPrefs().RememberAutoLogin.Get());
  TakeComplaints();

  // All that is left to type is the password.
  Click("Tools/Account");
  Platform::Main().Script().Type(ada.password).Stroke(Key::Return);
  Await("Agreement");
}

// While the service is away, nothing relies on the sign-in. It follows by itself when the service is back.
TEST_F(Login, AStartWithoutTheServiceKeepsTheSignIn) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  // Ways of being away: a broken connection, a refused one, a server error and a 403 whose body
  // comes from something other than the account service. The last must not be mistaken for a
  // verdict on the credentials.
  for (const standin::Failure& outage : {standin::Failure{.fault = Fault::HangUp},
                                         {.fault = Fault::Refuse},
                                         {.fault = Fault::Refuse, .status = 500},
                                         {.fault = Fault::Refuse, .status = 403, .text = "<html>A firewall</html>"}}) {
    // With the token file the client knows the name of the account. Without it, only the
    // remembered address is left to show, and the password has to be sent.
    for (const bool hasToken : {true, false}) {
      SCOPED_TRACE(fmt::format("{} {} {}", static_cast<int>(outage.fault), outage.status, hasToken));
      if (!hasToken) std::filesystem::remove(tokenFile());
      // The cases are constant, so a copy is made to last through all retries of the client.
      standin::Failure lasting = outage;
      lasting.times = standin::Failure::Always;
      service.network.Fail(lasting);
      // Earlier rounds have connected already, so the count is compared with the one before this
      // launch and not with zero.
      const std::size_t connections = service.network.Requests("/social/Kavon").size();
      LaunchToLanding();
      // Completed means only that the automatic login no longer holds up the start. The sign-in
      // itself is still pending and is retried in the background.
      ASSERT_TRUE(RunUntil([] { return AccountProvider::Find().Automatic->Completed(); }));
      EXPECT_EQ(Screen(), "Landing");
      EXPECT_EQ(Text("User"), "Signing in as " + (hasToken ? ada.Name() : ada.email) + "…");
      EXPECT_EQ(service.network.Requests("/social/Kavon").size(), connections);
      Picture("landing_signing_in");
      service.network.StopFailing();
      AwaitSignIn();
      EXPECT_EQ(Text("User"), "Signed in as " + ada.Name());
    }
  }
  TakeComplaints();
}

TEST_F(Login, OneWhoseTokenIsVoidAndWhosePasswordNobodyKnowsIsLostAndTheMenuSaysSo) {
  standin::Account& ada = LaunchSignedIn("Ada");
  // Without the keyring the password is gone, and the new signature voids the token. Neither way
  // back is left, so the state becomes Out instead of waiting for the service.
  std::filesystem::remove(Device::Main().persistentFolder / "keyring.json");
  ada.signature = "signed-anew";
  LaunchToLanding();
  ASSERT_TRUE(RunUntil([] { return AccountProvider::Find().State() == SignInState::Out; }));
  Settle();
  EXPECT_EQ(Text("User"), L::LT("login.lost"));
  Picture("landing_lost");
  // Still just the attempt of LaunchSignedIn: with no password at hand, none is sent.
  EXPECT_THAT(attempts(), SizeIs(1));

  // All that is left to type is the password.
  Click("Tools/Account");
  Platform::Main().Script().Type(ada.password).Stroke(Key::Return);
  AwaitSignIn();
  TakeComplaints();
}

TEST_F(Login, WhoseSignInIsLostAndWhoClosesTheFormIsNotAskedAgain) {
  standin::Account& ada = LaunchSignedIn("Ada");
  ada.password = "Changed3lsewhere";
  ada.signature = "signed-anew";
  // There is no new launch here. The client notices by itself, while the menu is open, that its
  // token is void and its password refused, hence the longer limit.
  ASSERT_TRUE(RunUntil([] { return AccountProvider::Find().State() == SignInState::Out; }, 100));
  Settle();
  ASSERT_EQ(Text("User"), L::LT("login.lost"));
  Click("Tools/Account");
  Stroke(Key::Escape);
  ASSERT_EQ(Screen(), "Landing");
  // Closing the form settles the matter: the notice goes away and the next launch doesn't bring it
  // back.
  EXPECT_FALSE(At("User").ActiveSelf());
  LaunchToLanding();
  EXPECT_FALSE(At("User").ActiveSelf());

  // All that is left to type is the password.
  Click("Tools/Account");
  Platform::Main().Script().Type(ada.password).Stroke(Key::Return);
  AwaitSignIn();
  TakeComplaints();
}

TEST_F(Login, ATokenThatExpiresIsRenewedAndOneThatIsTakenBackEndsTheSignIn) {
  standin::Account& ada = LaunchSignedIn("Ada");
  const std::uint64_t signIn = AccountProvider::Find().SignInNumber();
  ada.signature = "signed-anew";
  // The token is read in each frame without a check for null. It therefore has to stay in place
  // during the renewal and be replaced in one step.
  ASSERT_TRUE(RunUntil([&] { return AccountProvider::Token()->signature == ada.signature; }, 100));
  EXPECT_EQ(AccountProvider::Find().SignInNumber(), signIn) << "the same person is still there";

  // This time the password has changed as well, so the renewal is refused and the sign-in ends for
  // good.
  ada.signature = "signed-again";
  ada.password = "Changed3lsewhere";
  ASSERT_TRUE(RunUntil([] { return !AccountProvider::Token(); }, 100));
  EXPECT_FALSE(AccountProvider::Find().CanResumeSignIn());
  Settle();
  EXPECT_EQ(Text("User"), L::LT("login.lost"));
  TakeComplaints();
}

TEST_F(Login, AnotherAccountBehindTheSameCredentialsIsANewSignIn) {
  standin::Account& ada = LaunchSignedIn("Ada");
  // The address and password still work, but the renewal now brings the token of another id. That
  // is a different person to the client, so the agreement is asked for again and the social
  // service has to be joined under the new id.
  ada.id = "ada20000-0000-0000-0000-000000000000";
  ada.signature = "signed-anew";
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Agreement"; }, 200));
  Click("Panel/Content/Toggles/Accept");
  Click("Panel/Buttons/Confirm");
  AwaitSignIn();
  EXPECT_EQ(AccountProvider::LocalAccountID(), ada.id);
  EXPECT_TRUE(service.social.IsOnline(ada));
  TakeComplaints();
}

TEST_F(Login, ThePasswordIsUsedAgainOnlyWhenTheTokenOfLastTimeIsRefused) {
  standin::Account& ada = LaunchSignedIn("Ada");
  ada.signature = "signed-anew";
  // Only password sign-ins are refused, and only twice. The attempts add up to 4: one by
  // LaunchSignedIn, two refused, and one that succeeds.
  service.network.Fail({.fault = Fault::Refuse, .about = "userpassauth", .times = 2});
  LaunchToLanding();
  AwaitSignIn();
  EXPECT_THAT(attempts(), SizeIs(4)) << "the account service was away at first";
  EXPECT_EQ(AccountProvider::Token()->signature, ada.signature);

  // Token and password are both outdated now. The sign-in is given up, but the address stays for
  // the form.
  ada.signature = "signed-again";
  ada.password = "Changed3lsewhere";
  LaunchToLanding();
  EXPECT_TRUE(RunUntil([] { return AccountProvider::Find().State() == SignInState::Out; }));
  EXPECT_FALSE(AccountProvider::Find().CanResumeSignIn());
  EXPECT_EQ(LoginPrefs().RememberedUser.Get(), ada.email);
  TakeComplaints();
}

TEST_F(Login, APasswordOfAnOlderVersionIsMovedToTheKeyring) {
  const standin::Account& ada = service.accounts.Add("Ada");
  Launch();
  // These preferences are set between two launches, so the second one finds them as an older
  // version would have left them.
  LoginPrefs().RememberAutoLogin.Set(true);
  LoginPrefs().RememberedUser.Set(ada.email);
  LoginPrefs().RememberedPassword.Set(ada.password);
  LaunchToLanding();
  EXPECT_EQ(LoginPrefs().RememberedPassword.Get(), "");
  EXPECT_EQ(RememberedPassword(), ada.password);
  // The agreement opens only after a successful login, so the password was not just moved but also
  // used.
  Await("Agreement");
}

TEST_F(Login, OneThatEndsDuringALocalMatchIsThereInTheMenusAndTheMatchKeepsItsPerson) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  // Without the token, the launch has to send the password, and the delayed answer leaves time to
  // enter a match before the sign-in is done.
  std::filesystem::remove(tokenFile());
  service.network.Fail({.fault = Fault::Delay, .about = "userpassauth", .seconds = 0.2});
  LaunchToLanding();
  const auto match = KavonOfflineMatches::Get().GetMatch("CampaignR1").KavonClone();
  const AccountID guest = match->kavonPlayers[0]->accountID;
  // If the guest had Ada's id, the check of the match's persons below would prove nothing.
  ASSERT_NE(guest.ToString(), ada.id);
  const RoutineHandle entering = Execute(std::make_shared<PlayOfflineMatch>(match));
  ASSERT_TRUE(RunUntil([&] {
    // The answer is late in real time, but each frame moves the clock on. Without this pause, the short frames of a
    // release build would make the sign-in time out.
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return entering.Ended() && AccountProvider::Token();
  }));
  // Ada is signed in by now, but the match goes on with the guest it was started with.
  EXPECT_THAT(KavonMatchHub::Get().LocalPersons(), testing::ElementsAre(guest));

  Execute(KavonExitMatch(/*resign=*/true));
  AwaitSignIn();
  EXPECT_EQ(AccountProvider::ID().ToString(), ada.id);
  EXPECT_EQ(Text("User"), "Signed in as Ada+1001");
}

TEST_F(Login, ItWaitsForTheAutomaticOneWithoutCoveringTheAgreement) {
  LaunchToLanding();
  remember(service.accounts.Add("Ada"));
  begin(/*onlyAuto=*/true);
  // The second login finds the automatic one under way and waits for it. It must not open a form
  // over the agreement, and a single attempt serves both.
  const auto second = begin();
  Await("Agreement");
  Click("Panel/Content/Toggles/Accept");
  Click("Panel/Content/Toggles/Marketing");
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(statusOf(second), 0);
  EXPECT_THAT(attempts(), SizeIs(1));
  // The choice is sent on its own and may arrive after the login has ended, so it is waited for.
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
  // Going back from the form leads to the account screen it was opened from and not to the landing
  // screen.
  Click("Panel/Buttons/Back");
  ASSERT_EQ(Screen(), "Account");
  Click("Panel/Content/Change Account");
  Platform::Main().Script().Type(bob.email);
  Settle();
  Click("Panel/Content/More/Forgot");
  Click("Panel/Buttons/Back");
  // The form must keep the address during the detour to Forgot and then take the typing in the
  // password field. Otherwise Return would not lead to the agreement.
  Platform::Main().Script().Type(bob.password);
  Settle();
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
  Picture("logout");
  // Denying must change nothing, so the token is checked before the real logout.
  Click("Panel/Buttons/Deny");
  ASSERT_EQ(Screen(), "Account");
  EXPECT_TRUE(AccountProvider::Token());
  Click("Panel/Content/Logout");
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(Text("Panel/Content/Pages/General/Rows/More/Account"), "Sign In");
  EXPECT_FALSE(hasTokenFile());
  EXPECT_FALSE(LoginPrefs().RememberAutoLogin.Get());
  // The connection to the social service closes a little after the logout, so its end is waited
  // for.
  EXPECT_TRUE(RunUntil([this] { return service.network.Connections(Line::Platform) == 0; }, 5));
}

TEST_F(Login, WhoMistypesThePasswordOfAnotherAccountBeginsAnewWithItsAddress) {
  LaunchSignedIn("Ada");
  const standin::Account& bob = service.accounts.Add("Bob");
  // The first round fails and the second has to start over from the landing screen. Only the first
  // has a message to take; after the right password the agreement opens instead.
  for (const std::string& password : {std::string("mistyped"), bob.password}) {
    Click("Tools/Account");
    Click("Panel/Content/Change Account");
    Platform::Main().Script().Type(bob.email).Stroke(Key::Tab).Type(password).Stroke(Key::Return);
    Settle();
    if (password != bob.password) TakeMessage();
  }
  Await("Agreement");
  TakeComplaints();
}

}  // namespace
}  // namespace client::menus

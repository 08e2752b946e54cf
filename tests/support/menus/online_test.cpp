#include "support/menus/online_test.h"

#include "client/online/account/account_provider.h"
#include "client/online/account/login_prefs.h"
#include "client/online/social/platform_provider.h"
#include "foundation/commands/command_util.h"
#include "foundation/json/json.h"
#include "platform/device/worker.h"
#include "platform/storage/files.h"
#include "runtime/clock.h"

namespace client::menus {

void OnlineTest::Configure(const std::string& lines) { GrowingFile(home.Path() / "data/game.cfg").Append(lines); }

void OnlineTest::Launch() {
  WithService::Launch();
  Loop::Main().SetFrameRate(framesPerSecond);
  hurrying = Loop::Main().OnDraw.Listen([this] {
    // At 30 frames per second, each drawn frame moves the clock by 1/30 of a second. While a
    // Worker is busy the clock isn't pushed on, so that time limits don't run out during its real
    // work.
    if (!Worker::AnyAtWork()) Clock::Main().Advance(1 / framesPerSecond);
  });
}

standin::Account& OnlineTest::LaunchSignedIn(const std::string& screenName) {
  standin::Account& account = service.accounts.Add(screenName);
  LaunchToLanding();
  SignIn(account);
  return account;
}

void OnlineTest::SignIn(const standin::Account& account) {
  Click("Tools/Account");
  Fill("Panel/Content/Email", account.email);
  Fill("Panel/Content/Password", account.password);
  Click("Panel/Buttons/Confirm");
  ASSERT_TRUE(RunUntil([] { return AccountProvider::Token() != nullptr; }));
  // The acceptance is stored in the preferences, so a later sign-in from the same home folder
  // skips this.
  if (!LoginPrefs().AcceptedEULA.Get()) {
    Await("Agreement");
    Click("Panel/Content/Toggles/Accept");
    Click("Panel/Buttons/Confirm");
  }
  AwaitSignIn();
}

void OnlineTest::SignInAtOnce(const standin::Account& account) {
  // The account's token is JSON text, which is parsed here into the form that the provider takes.
  AccountProvider::Find().In(JSON::Parse<PlatformTokenPtr>(account.Token()));
  LoginPrefs().AcceptedEULA.Set(true);
}

void OnlineTest::AwaitSignIn() {
  // The limit arrives together with the lists of friends. So when it is set, the social service has answered.
  ASSERT_TRUE(RunUntil([] { return AccountProvider::Token() && PlatformProvider::Find().MaxRosterLimit() > 0; }));
  // The news may open by themselves, before or after the sign-in.
  ASSERT_TRUE(RunUntil([this] { return Screen() == "Landing" || Screen() == "News"; }, 15)) << Screen();
  Settle();
}

std::string OnlineTest::RememberedPassword() {
  // The routine fills this shared object while frames run, so it is read only after the routine
  // has ended.
  const auto password = std::make_shared<Secret>();
  const RoutineHandle loading = Execute(AccountProvider::Find().LoadPassword(password));
  EXPECT_TRUE(RunUntil([&] { return loading.Ended(); }));
  return password->Reveal();
}

void OnlineTest::CollectAnalytics() {
  service.network.On("POST", "/events", [](const TestRequest&) { return TestAnswer{}; });
  // Lines are appended as they are, so the line break keeps the next call's text apart.
  Configure("AnalyticsURL=" + service.network.Address("/events") + '\n');
}

std::vector<std::string> OnlineTest::Reported(std::string_view prefix) {
  std::vector<std::string> events;
  for (const TestRequest& request : service.network.Requests("/events")) {
    Value::Map event;
    const std::string* name =
        JSON::TryDeserialize(request.body, event) ? event["eventName"].As<std::string>() : nullptr;
    // Bodies that aren't JSON objects, and events without a textual name, are left out silently.
    if (!name || !name->starts_with(prefix)) continue;
    // The body {"eventName":"NEWS","id":3} becomes "NEWS: id".
    events.push_back(*name + ':');
    for (const auto& [key, value] : event)
      if (key != "eventName") events.back() += ' ' + key;
  }
  return events;
}

}  // namespace client::menus

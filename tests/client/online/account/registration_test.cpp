/*
 * Checks what registering an account sends, reports and returns, and how a live session then
 * changes the signed-in account. Registration tests give the local server an answer, run the
 * command to its end and compare status code, error details and the requests received. The account
 * source test has no web request: it dispatches messages through SessionProvider and reads the
 * result from the accounts provider. Complaints add up in the log until TakeComplaints, so tests
 * that provoke them take them before comparing or ending.
 */
#include "client/online/account/registration.h"

#include "client/online/account/account_provider.h"
#include "client/online/account/drosk_account_source.h"
#include "client/online/platform_client_test.h"
#include "client/online/session/session_provider.h"
#include "foundation/analytics/analytics.h"
#include "foundation/attributes/core_attributes.h"

namespace client::online {
namespace {

// Joins the bodies of all messages into one string, so a test can search it without knowing how
// many messages were logged.
struct KeptAnalytics final : IAnalyticsManager {
  void LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage> message) override { bodies += message->Body(*this); }
  bool Enabled() const override { return true; }
  std::string URL() const override { return ""; }
  std::string Game() const override { return "game"; }

  std::string bodies;
};

class RegistrationTest : public PlatformClientTest {
 protected:
  std::shared_ptr<RegisterNewPlatformAccount> Register(std::string base, bool details = true) {
    return Run<RegisterNewPlatformAccount>(RegistrationRequest{base, "A B", "ab", "pw1", "AB"}, Locale::en_US, details);
  }
  // The answer is set before the command runs, and it replaces the one an earlier call set for the
  // same path.
  std::shared_ptr<RegisterNewPlatformAccount> Answered(TestAnswer answer, bool details = true) {
    server.Answer("/account/v2/createaccount", std::move(answer));
    return Register(server.Address(""), details);
  }
};

TEST_F(RegistrationTest, ANewAccountIsReportedButNotSignedIn) {
  const auto analytics = std::make_shared<KeptAnalytics>();
  AnalyticsSingleton::SetAnalytics(analytics);
  EXPECT_TRUE(Answered({.body = bobsTokenText})->Status().Succeeded());
  // The singleton outlives the test, so the recorder is taken out again before later tests log to
  // it.
  AnalyticsSingleton::SetAnalytics(nullptr);

  ASSERT_THAT(Requests(), ElementsAre("POST /account/v2/createaccount?format=json"));
  EXPECT_EQ(server.Requests()[0].body,
            R"({"FullName":"A B","username":"ab","password":"pw1","ScreenName":"AB","Language":"en_US"})");
  EXPECT_THAT(analytics->bodies, testing::AllOf(HasSubstr("AccountCreated"), HasSubstr(bobID)));
  // The answer holds a complete token, yet registration must not make it the current one.
  EXPECT_FALSE(AccountProvider::Token());
}

TEST_F(RegistrationTest, EachFailureHasItsCodeAndItsDetails) {
  // Puts code and LocKey in one string, such as "409 taken", with "none" where the command has no
  // details at all.
  const auto outcome = [](const std::shared_ptr<RegisterNewPlatformAccount>& command) {
    const auto& details = command->ErrorDetails();
    return fmt::format("{} {}", command->Status().Code, details ? details->LocKey : "none");
  };
  const std::string explained = R"({"LocKey":"taken"})";
  // For a 400 the whole body becomes the LocKey, while for a 409 the body is parsed and its own
  // LocKey is used.
  EXPECT_EQ(outcome(Answered({.status = 400, .body = explained})), "400 " + explained);
  EXPECT_EQ(outcome(Answered({.status = 409, .body = explained})), "409 taken");
  EXPECT_EQ(outcome(Answered({.status = 409, .body = explained}, /*details=*/false)), "409 none");
  // Without details the request also leaves out format=json.
  EXPECT_EQ(Requests().back(), "POST /account/v2/createaccount");
  EXPECT_EQ(outcome(Answered({.status = 500, .body = "<html>"})), "500 none");
  EXPECT_THAT(TakeComplaints(),
              testing::Contains(HasSubstr("Failed to deserialize registration error details <html>")));

  // If the answer is lost, a sign-in shows whether the account was created.
  const TestAnswer lost{.body = bobsTokenText, .cutAfter = 20};
  server.Answer("/account/v2/userpassauth", {.body = bobsTokenText});
  EXPECT_EQ(outcome(Answered(lost)), "0 none");
  server.Answer("/account/v2/userpassauth", {.status = 403, .body = "No"});
  EXPECT_EQ(outcome(Answered(lost)), "900952 none");
  TakeComplaints();
  EXPECT_EQ(outcome(Register(deadAddress)), "900952 none");
  // Without a network the command gives its own 408 and LocKey, whatever the server would answer.
  SetNetwork(Reachability::None);
  EXPECT_EQ(outcome(Answered({})), "408 dialogmessages.registration.noInternet");
}

using AccountSourceTest = PlatformClientTest;

TEST_F(AccountSourceTest, TheAccountTakesWhatTheServerChangesOfItAndEndsWithTheSession) {
  SessionProvider& hub = services->Add<SessionProvider>();
  services->Add<DroskAccountSource>();
  const auto update = std::make_shared<AccountPropertiesUpdated>();
  update->accountID = AccountID(bobID);
  MutableAttributes changed;
  changed.SetAttribute(CoreAttributes::ScreenName, "Robert");
  update->attributes = changed;
  // No account is initialized yet, so the update is dropped with a complaint and has to be sent
  // again below.
  hub.DispatchOfflineMessage(update);
  EXPECT_THAT(TakeComplaints(), ElementsAre("onAccountPropertiesUpdated: AccountProvider not initialized."));

  accounts->Initialize(ToSerializableAccount(*TokenOf(bobID)));
  hub.DispatchOfflineMessage(update);
  const auto removal = std::make_shared<AccountPropertyRemoved2>();
  // The removal names Ada while Bob is signed in, so it must leave Bob's new name alone.
  removal->accountID = AccountID(adaID);
  removal->attribute = CoreAttributes::ScreenName.Key();
  hub.DispatchOfflineMessage(removal);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("AccountID does not match.")));
  EXPECT_EQ(accounts->Account().GetAttributeValue(CoreAttributes::ScreenName), "Robert");

  removal->accountID = AccountID(bobID);
  hub.DispatchOfflineMessage(removal);
  EXPECT_EQ(accounts->Account().GetAttributeValue(CoreAttributes::ScreenName), std::nullopt);
  hub.DispatchOfflineMessage(std::make_shared<SessionProvider::Disconnected>());
  EXPECT_FALSE(accounts->Initialized());
}

}  // namespace
}  // namespace client::online

#include <gmock/gmock.h>

#include <functional>
#include <string>

#include "client/menus/account/change_password.h"
#include "client/menus/account/feedback_form.h"
#include "client/menus/account/login_prompt.h"
#include "client/menus/friends/block_and_report.h"
#include "client/menus/friends/friend_flows.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "runtime/clock.h"
#include "support/menus/online_test.h"

namespace client::menus {
namespace {

using standin::Account;
using standin::Fault;
using standin::Line;

// Ada changes something at a service, and either its answer is lost or the request itself.
class LostAnswers : public OnlineTest {
 protected:
  // One row of the table in AreNoNo. before and hasCounted may be left empty and are then skipped,
  // but send is called unchecked and must be set.
  struct Change {
    // Texts that identify the request and, if it comes on the socket of the social service, the answer.
    std::string request, answer;
    // Does everything that sends the request.
    std::function<void()> send;
    // The keys of the messages if the change has counted, and if it hasn't. Empty where the list shows the outcome.
    std::string counted, failed;
    // Empty if nobody can see the outcome.
    std::function<bool()> hasCounted;
    // Makes Ada and Bob friends, or one invite the other.
    std::function<void()> before;
  };

  // Arms the fault for one change. A web request is found by its own text: hanging up loses the
  // answer after the service has acted, and ignoring it loses the request. On the socket the
  // answer is a message of its own, so hanging up is tied to that text, as with "InvitationEntry",
  // while a lost request is a refused "CreateInvitation".
  void lose(const Change& change, bool answer) {
    if (change.answer.empty())
      service.network.Fail({.fault = answer ? Fault::HangUp : Fault::Ignore, .about = change.request});
    else if (answer)
      service.network.Fail({.fault = Fault::HangUp, .line = Line::Platform, .about = change.answer});
    else
      service.network.Fail({.fault = Fault::Refuse, .line = Line::Platform, .about = change.request});
  }

  // Returns the message that opens, or "" if none does while an answer and a check may take their time.
  std::string told() {
    // The result "" takes the full default wait, because only then is it certain that no message
    // comes.
    return RunUntil([this] { return Screen() == "Message"; }) ? TakeMessage() : "";
  }

  void backToLanding() {
    // At most five strokes, so a screen that doesn't close fails the test below instead of looping
    // forever.
    for (int prompts = 0; prompts < 5 && Screen() != "Landing"; ++prompts) Stroke(Key::Escape);
    // A hang-up on the socket cuts the connection to the social service. The next round needs it
    // back, or its request would fail for the wrong reason. ASSERT leaves only this helper, so the
    // caller has to check for fatal failures.
    ASSERT_TRUE(RunUntil([] { return PlatformProvider::Find().Connected(); }));
    AwaitSignIn();
  }

  // Signs in while the fixture is being built. It is a reference to the service's own account, so
  // tests see at once when a change such as a new password has counted.
  Account& ada = LaunchSignedIn("Ada");
  // A pointer, because each round adds another Bob. The functions of the table look it up when
  // they are called and so get the current one.
  const Account* bob = nullptr;
};

TEST_F(LostAnswers, AreNoNo) {
  const std::string unknown = "online.nobodyknows";
  const auto befriend = [this] { service.social.Befriend(ada, *bob); };
  const auto invite = [this] { service.social.Invite(ada, *bob); };
  const auto beInvited = [this] { service.social.Invite(*bob, ada); };
  const auto areFriends = [this] { return service.social.AreFriends(ada, *bob); };
  const auto arent = [this] { return !service.social.AreFriends(ada, *bob); };
  const auto hasInvited = [this] { return service.social.HasInvited(ada, *bob); };
  const auto confirm = [this] { Click("Panel/Buttons/Confirm"); };
  const std::string newPassword = "Abcdefg1";
  // Set when the password change is sent and read when its outcome is checked, so it has to
  // outlive both calls.
  std::string oldPassword;

  // Every row is run twice, once with the answer lost and once with the request lost. Without
  // .counted, a change that has counted must open no message, as the friends list shows it. Rows
  // with the same key for both outcomes are those the client can't look up.
  const Change changes[] = {
      {.request = "CreateInvitation",
       .answer = "InvitationEntry",
       .send = [&] { Execute(RunAddFriendFlow(AccountID(bob->id))); },
       .counted = "friends.invitationSent",
       .failed = "dialogmessages.addfriend.invitefailure",
       .hasCounted = hasInvited},
      {.request = "AcceptInvitation",
       .answer = "RosterEntry",
       .send = [&] { Execute(AcceptFriendInvite(bob->id)); },
       .failed = "dialogmessages.acceptfriend.failure",
       .hasCounted = areFriends,
       .before = beInvited},
      {.request = "DeclineInvitation",
       .answer = "InvitationRemoval",
       .send = [&] { Execute(DeclineFriendInvite(bob->id)); },
       .failed = "dialogmessages.declinefriend.failure",
       .hasCounted = [&] { return !service.social.HasInvited(*bob, ada); },
       .before = beInvited},
      {.request = "RemoveInvitation",
       .answer = "InvitationRemoval",
       .send = [&] { Execute(CancelFriendRequest(bob->id)); },
       .failed = "dialogmessages.cancelfriendrequest.failure",
       .hasCounted = [&] { return !hasInvited(); },
       .before = invite},
      {.request = "RemoveRelationship",
       .answer = "RosterRemoval",
       .send = [&] { Execute(RunRemoveFriendFlow(bob->id)), Settle(), confirm(); },
       .failed = "dialogmessages.removefriend.failure",
       .hasCounted = arent,
       .before = befriend},
      {.request = "RemoveRelationship",
       .answer = "RosterRemoval",
       .send = [&] { Execute(RunBlockAccountFlow("Bob", AccountID(bob->id))), Settle(), confirm(); },
       .failed = "dialogmessages.removefriend.failure",
       .hasCounted = arent,
       .before = befriend},
      {.request = "changepassword",
       .send =
           [&] {
             // Read anew in each round, as the first one really changes it. Putting the old
             // password behind the new one makes sure they differ: from "P" to "Abcdefg1P", then
             // an attempt at "Abcdefg1Abcdefg1P", which gets lost. For the change to count, the
             // client must also have remembered the new password.
             oldPassword = ada.password;
             Execute(RunChangePasswordFlow());
             Settle();
             Fill("Panel/Content/Old", oldPassword);
             Fill("Panel/Content/Password", newPassword + oldPassword);
             Fill("Panel/Content/Retype", newPassword + oldPassword);
             confirm();
           },
       .counted = "dialogmessages.changepassword.success",
       .failed = "dialogmessages.changepassword.unreachable",
       .hasCounted = [&] { return ada.password != oldPassword && RememberedPassword() == ada.password; }},
      {.request = "recoverpassword",
       .send =
           [&] {
             Execute(std::make_shared<RunLoginPromptFlow>(ada.email));
             Settle();
             Click("Panel/Content/More/Forgot");
             confirm();
           },
       .counted = unknown,
       .failed = unknown},
      {.request = "sendinvitationemail",
       .send = [&] { Execute(RunInviteFriendFlow(bob->id)); },
       .counted = unknown,
       .failed = unknown},
      {.request = "submitfeedback",
       .send = [&] { Execute(RunFeedbackFlow()), Settle(), Fill("Panel/Content/Text", "More otters"), confirm(); },
       .counted = unknown,
       .failed = unknown},
      {.request = "submitfeedback",
       .send = [&] { Execute(RunReportPlayerFlow("Bob", AccountID(bob->id))), Settle(), confirm(); },
       .counted = unknown,
       .failed = unknown}};

  for (const Change& change : changes) {
    for (const bool isAnswer : {true, false}) {
      SCOPED_TRACE((isAnswer ? "The answer is lost to " : "Lost: ") + change.request);
      // A fresh Bob has no ties to Ada left over from the round before.
      bob = &service.accounts.Add("Bob");
      if (change.before) change.before();
      Settle();
      // Armed after the preparation has settled, so that the fault meets the change itself and not
      // the traffic before it.
      lose(change, isAnswer);
      change.send();
      const std::string& expected = isAnswer ? change.counted : change.failed;
      EXPECT_EQ(told(), expected.empty() ? "" : L::LT(expected));
      // Guards the test as well: the change must have counted exactly when only its answer was
      // lost, otherwise the fault didn't do what the row assumes.
      if (change.hasCounted) EXPECT_EQ(change.hasCounted(), isAnswer);
      ASSERT_NO_FATAL_FAILURE(backToLanding());
    }
  }
  TakeComplaints();
}

TEST_F(LostAnswers, ThatNoLookReplacesAreNotGuessedAndNotAwaitedForLong) {
  // Both lines stay silent for good, so the client gets no answer to the change and none when it
  // looks for the outcome.
  for (const Line line : {Line::Platform, Line::Web})
    service.network.Fail({.fault = Fault::Ignore, .line = line, .times = standin::Failure::Always});
  const auto outcome = [this] {
    const double start = Clock::Main().RealTime();
    EXPECT_TRUE(RunUntil([this] { return Screen() == "Message"; }));
    // The player has to be told after about ten seconds, the change and any look at its outcome
    // taken together. The message is still open afterwards, so told() returns it without another
    // wait.
    EXPECT_THAT(Clock::Main().RealTime() - start, testing::AllOf(testing::Gt(9), testing::Lt(11)));
    EXPECT_EQ(told(), L::LT("online.nobodyknows"));
  };
  Execute(RunAddFriendFlow(AccountID(service.accounts.Add("Bob").id)));
  outcome();
  for (const char* silent : {"", "submitfeedback"}) {
    SCOPED_TRACE(silent);
    // Ends the faults armed before, so that only the one of this round is at work.
    service.network.StopFailing();
    service.network.Fail({.fault = Fault::Ignore, .about = silent, .times = standin::Failure::Always});
    Execute(RunFeedbackFlow()), Settle(), Fill("Panel/Content/Text", "More otters");
    Click("Panel/Buttons/Confirm");
    outcome();
  }
  TakeComplaints();
}

// If the answer is lost, the client tries to sign in to the new account. If that isn't answered either, nobody knows.
TEST_F(LostAnswers, OfANewAccountIsLookedFor) {
  // Ada has to be signed out and forgotten first. Only then does the account entry lead to the
  // login form, from where a new account can be made.
  AccountProvider::Find().Out();
  AccountProvider::Find().Forget();
  Click("Tools/Account");
  Click("Panel/Content/More/New");
  for (const auto& [field, text] : {std::pair("Email", "adele@example.org"),
                                    {"Screen Name", "Adele"},
                                    {"Password", "Abcdefg1"},
                                    {"Retype", "Abcdefg1"}})
    Fill(std::string("Panel/Content/") + field, text);
  // The form keeps its entries after a failure, so it is filled in once and sent three times. The
  // faults end after each message, so the next attempt starts with a working network.
  const auto submit = [this](const standin::Failure& failure) {
    service.network.Fail(failure);
    Click("Panel/Buttons/Confirm");
    const std::string outcome = told();
    service.network.StopFailing();
    return outcome;
  };
  // Only the creation is ignored. The sign-in that follows is answered and finds no such account,
  // so the client can say that the request timed out.
  EXPECT_EQ(submit({.fault = Fault::Ignore, .about = "createaccount"}), L::LT("disconnect.timeout"));
  EXPECT_EQ(submit({.fault = Fault::Ignore, .times = standin::Failure::Always}),
            L::LT("dialogmessages.registration.unknown"));
  // This has to come last, because the service does create the account before it hangs up. The
  // sign-in then succeeds, which turns the lost answer into a thank-you and leads on to the
  // agreement.
  EXPECT_EQ(submit({.fault = Fault::HangUp, .about = "createaccount"}),
            L::LT("dialogmessages.registration.thanksnewaccount"));
  Await("Agreement");
  TakeComplaints();
}

}  // namespace
}  // namespace client::menus

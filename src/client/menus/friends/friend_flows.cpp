/*
 * Sends the user's changes to friendships to the service and reports how they went. Accepting,
 * declining, cancelling and removing share changeFriendship, which shows a message only after a
 * failure, while invite shows one after each outcome. The flow that asks for a name goes round
 * between its form and invite until an invitation succeeds or the form comes back empty. The form
 * passes on only trimmed texts that count as an e-mail address or a screen name.
 */
#include "client/menus/friends/friend_flows.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "client/menus/account/login.h"
#include "client/online/account/account_provider.h"
#include "client/online/account/login_prefs.h"
#include "client/online/social/friend_commands.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "foundation/util/trimmed.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

// The target is an account id, except when the user invites somebody by typing: then it is the
// typed text.
void logFriendEvent(const char* name, const std::string& target) {
  AnalyticsManager::Log<BaseAnalyticsMessage>(name, Value::Map{{"occurred", Clock::Main().UtcMilliseconds()},
                                                               {"environment", Prefs().Environment.Get()},
                                                               {"source_id", AccountProvider::ID()},
                                                               {"target_id", target}});
}

// Takes the account by value, because the coroutine goes on after the caller's string may be gone.
// The event and the failure key are bare pointers, so callers must pass texts that live long
// enough, such as literals.
template <class Request>
Steps<Wait> changeFriendship(const char* event, std::string account, const char* failure) {
  // Logged before the request is sent, so the event counts attempts and not successes.
  logFriendEvent(event, account);
  const auto request = std::make_shared<Request>(account);
  co_yield request | WithServerSpinner();
  if (request->Status().Failed()) co_yield ShowMessage(WhyNot(*request, failure));
}

// Ignores case, so "ada+1001" matches "Ada+1001".
bool isSame(std::string_view one, std::string_view other) { return LowerCase(one) == LowerCase(other); }

// Finds mistakes that can be seen without asking the service. Returns the key of a message, or nullptr.
const char* whyNotToInvite(const std::string& emailOrName) {
  const PlatformTokenPtr self = AccountProvider::Token();
  // Without a token there is no own name to compare, and only the friends are checked. Friends are
  // compared by their full username: "Ada" doesn't match the friend "Ada+1001", and such a text
  // goes on to the service.
  if (self && (isSame(emailOrName, self->username) || isSame(emailOrName, self->Username()))) return "friends.add.self";
  const auto isMeant = [&](const RosterEntryPtr& each) { return isSame(emailOrName, each->username); };
  return std::ranges::any_of(PlatformProvider::Find().Friends.All(), isMeant) ? "friends.add.already" : nullptr;
}

// Sends the invitation, and shows how that went.
Steps<Wait> invite(std::shared_ptr<SendFriendInvitation> invitation, std::string invitee) {
  logFriendEvent("FriendAdded", invitee);
  co_yield invitation | WithServerSpinner();
  const ErrorInfo status = invitation->Status();
  // The order of the cases matters. HasMadeFriends() is asked first, so that a friendship made at
  // once isn't reported as an invitation that was merely sent. Codes 404 and 409 have their own
  // texts, and WhyNot handles the remaining failures.
  co_yield ShowMessage(invitation->HasMadeFriends() ? "friends.now"
                       : status.Succeeded()         ? "friends.invitationSent"
                       : status.Code == 404         ? "dialogmessages.addfriend.accountnotfound"
                       : status.Code == 409         ? "friends.add.already"
                                                    : WhyNot(*invitation, "dialogmessages.addfriend.invitefailure"));
}

// Returns the text that tells the user why the e-mail wasn't sent. The service may have sent a reason, either as the
// key of a localized text or in its own words.
LocalizedString whyNoMailWasSent(const ErrorInfo& status) {
  if (status.Code == 400 || status.Code == 403) {
    OrderedMap<std::string, std::string> body;
    JSON::TryDeserialize(status.Message, body);
    // Without a filled "error" entry in the answer, the general message below is used, and nothing
    // is logged.
    if (const std::string* reason = body.Find("error"); reason && !reason->empty()) return EscapedServiceText(*reason);
  } else {
    LogError("Got error from SendInvitationEndpoint: {} : {}", status.Code, status.ToString());
  }
  return "dialogmessages.invitefriend.failure";
}

}  // namespace

Steps<Wait> RunAddFriendFlow() {
  // The typed text outlives each form, so after a refusal or a failure the next form starts with
  // it and the user can correct it.
  for (std::string typed;;) {
    const auto form = std::make_shared<AddFriendPrompt>(typed);
    form->PromptData = Titled("friends.add.title");
    co_yield Each(DisplayWhileSignedIn(form));
    typed = form->Result;
    if (typed.empty()) co_return;
    if (const char* reason = whyNotToInvite(typed)) {
      co_yield ShowMessage(reason);
      continue;
    }
    const auto invitation = std::make_shared<SendFriendInvitation>(typed);
    co_yield Each(invite(invitation, typed));
    // The invitation is shared with invite(), so its status can still be read here after the
    // message was shown.
    if (invitation->Status().Succeeded()) co_return;
  }
}

// The id as text serves only for the analytics event; the request gets the AccountID itself.
Steps<Wait> RunAddFriendFlow(AccountID account) {
  return invite(std::make_shared<SendFriendInvitation>(account), account.ToString());
}

Steps<Wait> RunRemoveFriendFlow(std::string account) {
  const RosterEntryPtr friendship = PlatformProvider::Find().Friends.GetEntryByID(account);
  // The friendship may have ended since the account was selected. Then there is nothing to
  // confirm.
  if (!friendship) co_return;
  const auto question =
      std::make_shared<ConfirmOrDenyPrompt>(LocalizedString("friends.areYouSure", {EscapedName(friendship->username)}));
  question->WithFlavor("Loss");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  if (question->Result)
    co_yield Each(changeFriendship<RemoveFriend>("FriendRemoved", account, "dialogmessages.removefriend.failure"));
}

Steps<Wait> RunInviteFriendFlow(std::string account) {
  const auto mail = std::make_shared<SendInvitationEmail>(
      LoginPrefs().PlatformAuthURL.Get(), std::string(KavonConstants::PlatformClient), account, "en_US");
  co_yield mail | WithServerSpinner();
  // whyNoMailWasSent() runs only after a failure, which matters because it may write to the log.
  co_yield ShowMessage(mail->Status().Succeeded() ? "dialogmessages.invitefriend.success"
                                                  : WhyNot(*mail, whyNoMailWasSent(mail->Status())));
}

Steps<Wait> AcceptFriendInvite(std::string sender) {
  return changeFriendship<AcceptFriendInvitation>("FriendInvite", std::move(sender),
                                                  "dialogmessages.acceptfriend.failure");
}

Steps<Wait> DeclineFriendInvite(std::string sender) {
  return changeFriendship<DeclineFriendInvitation>("FriendInviteDeclined", std::move(sender),
                                                   "dialogmessages.declinefriend.failure");
}

// Withdraws a sent invitation with the same request that ends a friendship. Only the event and the
// failure message differ.
Steps<Wait> CancelFriendRequest(std::string invitee) {
  return changeFriendship<RemoveFriend>("CancelFriendRequest", std::move(invitee),
                                        "dialogmessages.cancelfriendrequest.failure");
}

bool AddFriendPromptBehaviour::review() {
  const std::string_view who = Trimmed(inputField->Text());
  const bool valid = KavonConstants::IsEmail(who) || KavonConstants::IsScreenName(who);
  // An empty field shows no warning icon, so a form that has just opened doesn't look wrong. The
  // return value doesn't depend on this exception.
  invalidInputIcon->SetActive(!valid && !who.empty());
  return valid;
}

void AddFriendPromptBehaviour::Event_SendInvite() {
  // Trims again, because review() leaves the field as it was typed. Thus " Ada " was checked as
  // "Ada" and is also returned as "Ada".
  if (sendable()) Prompt()->Resolve(std::string(Trimmed(inputField->Text())));
}

DESCRIBE_RECORD(AddFriendPromptBehaviour, FormBehaviour, MEMBER(inputField, "inputField"),
                MEMBER(invalidInputIcon, "invalidInputIcon"), OPERATION(Event_SendInvite, "Event_SendInvite"))

}  // namespace client::menus

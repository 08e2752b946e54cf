/*
 * Lets the user block and report another player. RunBlockAccountFlow() stores the block in the
 * preferences, has the friendship and invitations ended in the background, and then offers
 * RunReportPlayerFlow(). That flow shows a form, packs the answers into JSON and sends them.
 * ChatSocialPromptBehaviour chooses between the two flows for a player in the chat, and
 * ReportPlayerPromptBehaviour resolves the form with the report for which the flow is waiting. The
 * stored block is what the chat dialog consults, and it doesn't depend on whether the requests
 * succeed.
 */
#include "client/menus/friends/block_and_report.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/core/data/value_data.h"
#include "client/menus/friends/friend_flows.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/friend_commands.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/chat/chat_provider.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/service/feedback.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"

namespace client::menus {
namespace {

// A request, and the key of the message for its failure. The pointer is never freed, so it must
// refer to a string literal.
struct Parting {
  std::shared_ptr<FriendCommand> request;
  const char* failure;
};

// Returns the requests that end the friendship and all invitations between the user and `other`.
std::vector<Parting> partingsFrom(const PlatformProvider& platform, AccountID other) {
  const std::string self = AccountProvider::LocalAccountID(), account = other.ToString();
  // The event is logged when the request is created, before its outcome is known.
  const auto report = [other](const char* event) {
    AnalyticsManager::Log<AnalyticsFriendUpdate>(event, AccountProvider::ID(), other);
  };
  std::vector<Parting> partings;
  if (platform.Friends.GetEntryByID(account)) {
    partings.push_back({std::make_shared<RemoveFriend>(account), "dialogmessages.removefriend.failure"});
    report("FriendRemoved");
  }
  // The first argument is the account that sent the invitation. The user's own invitation is
  // withdrawn with the same command that ends a friendship, and one from the other player is
  // declined below. The conditions are independent, so several requests can result, or none.
  if (platform.Invitations.GetInvitationByID(self, account))
    partings.push_back({std::make_shared<RemoveFriend>(account), "dialogmessages.cancelfriendrequest.failure"});
  if (platform.Invitations.GetInvitationByID(account, self)) {
    partings.push_back({std::make_shared<DeclineFriendInvitation>(account), "dialogmessages.declinefriend.failure"});
    report("FriendInviteDeclined");
  }
  return partings;
}

// Sends the requests of partingsFrom(), which end a friendship and all invitations, in the background, one after
// another. Error messages are shown in front of everything else, because the user may be in a match.
Steps<Wait> part(std::vector<Parting> partings) {
  // The vector is taken by value because the routine outlives the call that started it. A failed
  // request doesn't stop the ones after it.
  for (const auto& [request, failure] : partings) {
    co_yield request;
    if (request->Status().Failed()) co_yield ShowMessage(WhyNot(*request, failure), {}, KavonModalScope::Application);
  }
}

bool isBlocked(AccountID account) { return std::ranges::count(Prefs().BlockedAccountIDs.Get(), account) > 0; }

std::string writeReport(const PlayerReport& report, const std::string& name, AccountID account) {
  // The report is an array whose meaning depends on position: account, reason, text, and for some
  // reasons a fourth element. That is the name for InappropriateUsername, or the chat for Abusive.
  // A report has one reason, so the two never meet.
  std::vector<std::string> content{account.ToString(), EnumUtil::ToString(report.reason), report.text};
  if (report.reason == KavonReportReason::InappropriateUsername) content.push_back(name);
  if (const auto* chat = Finder::TryFind<ChatProvider>(); chat && report.reason == KavonReportReason::Abusive) {
    std::vector<std::string> lines;
    for (const ChatMessagePtr& line : chat->Messages())
      if (line->Sender == account) lines.push_back(line->ToString());
    // The lines become JSON text inside one string, so the outer array still contains only
    // strings. If there is a chat but the account wrote nothing, an empty list is added. Without a
    // chat, the element is absent.
    content.push_back(JSON::ToJSON(lines));
  }
  return JSON::ToJSON(content);
}

// Sends the report, and shows the outcome even to a user who has been taken away from the match meanwhile.
Steps<Wait> sendReport(std::shared_ptr<SendFeedback> sending) {
  co_yield sending | WithServerSpinner();
  co_yield ShowMessage(sending->Status().Succeeded() ? "multiplayer.reportplayer.success"
                                                     : WhyNot(*sending, "multiplayer.reportplayer.failure"),
                       {}, KavonModalScope::Application);
}

}  // namespace

Steps<Wait> RunBlockAccountFlow(std::string name, AccountID account) {
  const auto block =
      std::make_shared<ConfirmOrDenyPrompt>(LocalizedString("multiplayer.blockplayer", {EscapedName(name)}));
  block->WithFlavor("BlockPlayerPrompt");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, block);
  // Nothing has been changed up to here, so declining or losing the dialog has no effect.
  if (!block->Result) co_return;

  // The block is stored first, so it holds even if there is no PlatformProvider or a request
  // fails.
  Prefs().BlockedAccountIDs.Add(account);
  // The flow doesn't wait for these requests, so the question about a report appears without
  // delay.
  if (auto* platform = Finder::TryFind<PlatformProvider>()) Execute(part(partingsFrom(*platform, account)));
  // Blocking changes no message, so the chat's version has to be raised explicitly to show that
  // something is different.
  if (auto* chat = Finder::TryFind<ChatProvider>()) chat->IncrementVersion();

  const auto report =
      std::make_shared<ConfirmOrDenyPrompt>(LocalizedString("multiplayer.reportplayer", {EscapedName(name)}));
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, report);
  // The name is passed on unescaped, because ReportPlayerPrompt escapes it for its own text and
  // the report needs the original.
  if (report->Result) co_yield Each(RunReportPlayerFlow(name, account));
}

Steps<Wait> RunReportPlayerFlow(std::string name, AccountID account) {
  // The service is checked before the form opens, so nobody fills in a report that can't be sent.
  const FailablePtr service = RequireService(Prefs().NotificationURL);
  co_yield service;
  if (service->Status().Failed()) co_return;

  const auto form = std::make_shared<ReportPlayerPrompt>(name);
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, form);
  if (!form->Result) co_return;

  const auto sending = std::make_shared<SendFeedback>(Feedback{.text = writeReport(*form->Result, name, account),
                                                               .type = "UserReport",
                                                               .additionalData = {{"userreported", name}}});
  // Execute() gives the sending a routine of its own, and this flow merely waits for it. The
  // outcome can therefore be shown even if this flow is stopped.
  co_yield Execute(sendReport(sending));
}

void ChatSocialPromptBehaviour::initialize() {
  name = prompt->PromptData->GetOne<NameLookup>().Name();
  account = prompt->PromptData->GetOne<IDComponent<AccountID>>().ID;
  const PlatformProvider& platform = PlatformProvider::Find();
  const std::string other = account.ToString();
  // An invitation from the other player leaves this true, as the "received" message below shows.
  // The button then stays usable.
  const bool mayInvite = !isBlocked(account) && !platform.IsFriendOrPendingInvitation(other);
  const bool hasInvited = platform.Invitations.GetInvitationByID(other, AccountProvider::LocalAccountID()) != nullptr;
  addButton->SetInteractable(mayInvite);
  // With no block, friendship or invitation there is nothing to explain, so the message keeps the
  // text it has.
  if (mayInvite && !hasInvited) return;
  const bool isFriend = platform.Friends.GetEntryByID(other) != nullptr;
  // The order matters, because a blocked account may still be a friend, and the block is then what
  // counts. If the user has sent the invitation, all three conditions are false, which leaves
  // "invited".
  message->SetText(L::LT(isBlocked(account) ? "chat.social.message.blocked"
                         : isFriend         ? "chat.social.message.friend"
                         : mayInvite        ? "chat.social.message.received"
                                            : "chat.social.message.invited"));
}

void ChatSocialPromptBehaviour::Event_AddPlayerAsFriend() { goOnWith(RunAddFriendFlow(account)); }

void ChatSocialPromptBehaviour::Event_BlockPlayer() {
  // A blocked account is still a friend if the request to end the friendship has failed. Then it is blocked again,
  // which repeats the request.
  const bool isDone = isBlocked(account) && !PlatformProvider::Find().IsFriendOrPendingInvitation(account.ToString());
  // For a blocked account without remaining ties, blocking again would achieve nothing, so the
  // button leads straight to the report.
  goOnWith(isDone ? RunReportPlayerFlow(name, account) : RunBlockAccountFlow(name, account));
}

void ChatSocialPromptBehaviour::goOnWith(Steps<Wait> flow) {
  // A second press while the dialog is closing must not start a second flow.
  if (prompt->Resolved()) return;
  // The dialog is dismissed first, so it isn't in the way of those that the flow opens. The flow
  // runs in the scene, not in this component, whose dialog is now ending.
  prompt->Dismiss();
  ExecuteInScene(std::move(flow));
}

ReportPlayerPrompt::ReportPlayerPrompt(const std::string& name) {
  PromptData = Titled("multiplayer.reportplayer.title");
  PromptData->Add<BasicDescription>(L::LT("multiplayer.reportplayer.describe", {EscapedName(name)}));
}

void ReportPlayerPromptBehaviour::fillIn() {
  std::vector<std::string> reasons;
  // The options must keep the order of the enumeration, because Event_Send() casts the selected
  // index straight back to a reason. This needs values that count up from 0 without gaps: index 1
  // has to be the reason with the value 1.
  for (const KavonReportReason reason : EnumUtil::Values<KavonReportReason>())
    reasons.push_back(L::LT("multiplayer.reportplayer.reason." + EnumUtil::ToString(reason)));
  reasonDropdown->SetOptions(std::move(reasons));
  reasonDropdown->SetValue(0);
}

void ReportPlayerPromptBehaviour::Event_Send() {
  // A form that isn't ready stays open. Otherwise the resolved value becomes the Result that
  // RunReportPlayerFlow() reads.
  if (sendable())
    Prompt()->Resolve(PlayerReport{mainBodyText->Text(), static_cast<KavonReportReason>(reasonDropdown->Value())});
}

// The strings are separate from the C++ names, so renaming a member doesn't change the name under
// which it is described here.
DESCRIBE_RECORD(ChatSocialPromptBehaviour, void, MEMBER(addButton, "addButton"), MEMBER(message, "message"),
                OPERATION(Event_AddPlayerAsFriend, "Event_AddPlayerAsFriend"),
                OPERATION(Event_BlockPlayer, "Event_BlockPlayer"))
DESCRIBE_RECORD(ReportPlayerPromptBehaviour, FormBehaviour, MEMBER(mainBodyText, "mainBodyText"),
                MEMBER(reasonDropdown, "reasonDropdown"), OPERATION(Event_Send, "Event_Send"))

}  // namespace client::menus

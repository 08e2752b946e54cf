/*
 * Shows friends and invitations in one dialog and runs what the user chooses there.
 * RunFriendsListFlow shows the list, runs the flow for its result, and then shows a new list at
 * the old scroll position, until the list is dismissed. While the dialog is open, updates of the
 * lists only set a flag, and onUpdate then rebuilds the three categories. The selected account is
 * kept in the prompt, where the rows, the validator and the flow all read it. Answers to
 * invitations run while the list stays open.
 */
#include "client/menus/friends/friends_list.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "client/menus/account/login.h"
#include "client/menus/friends/friend_codes.h"
#include "client/menus/friends/friend_flows.h"
#include "client/menus/friends/friend_game.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/localization/localizer.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace client::menus {
namespace {

// Collects the names of the user, of their friends, and of everybody whom they have invited or who has invited them.
FriendCodes codesIn(const PlatformProvider& platform) {
  // All lists go into one set of codes, because the same name may occur in different categories.
  // If "Ada+1001" is a friend and "Ada+2002" has sent an invitation, both rows show their codes.
  FriendCodes codes;
  codes.Add(AccountProvider::Username());
  for (const RosterEntryPtr& each : platform.Friends.All()) codes.Add(each->username);
  for (const InvitationEntryPtr& received : platform.Invitations.ReceivedInvitations())
    codes.Add(received->fromUsername);
  for (const InvitationEntryPtr& sent : platform.Invitations.SentInvitations()) codes.Add(sent->toUsername);
  return codes;
}

// Gives "Ada" for "Ada+1001", or "Ada+1001" if the codes also hold another Ada.
std::string listedName(const std::string& username, const FriendCodes& codes) {
  return StripFriendCode(username) + codes.Of(username);
}

// Returns the received invitations, then the sent ones, each sorted by name.
std::vector<FriendEntry> entriesOf(const PlatformInvitations& invitations, const FriendCodes& codes) {
  std::vector<FriendEntry> entries;
  for (const InvitationEntryPtr& received : invitations.ReceivedInvitations())
    entries.push_back({received->from, listedName(received->fromUsername, codes), FriendStatuses::InviteReceived});
  for (const InvitationEntryPtr& sent : invitations.SentInvitations())
    entries.push_back({sent->to, listedName(sent->toUsername, codes), FriendStatuses::InviteSent});
  std::ranges::stable_sort(entries, {}, [](const FriendEntry& entry) {
    // False sorts before true, so received invitations come before sent ones, and the name decides
    // within each group.
    return std::pair(entry.status == FriendStatuses::InviteSent, NameToSortBy(entry.name));
  });
  return entries;
}

std::vector<FriendEntry> entriesOf(const PlatformFriends& friends, bool online, const FriendCodes& codes) {
  std::vector<FriendEntry> entries;
  // Keeps the order of Friends.All(); unlike invitations, friends aren't sorted here.
  for (const RosterEntryPtr& each : friends.All()) {
    if (each->online != online) continue;
    entries.push_back({each->accountID, listedName(each->username, codes),
                       each->playsThisGame ? FriendStatuses::Owned : FriendStatuses::Unowned, online});
  }
  return entries;
}

}  // namespace

Steps<Wait> RunFriendsListFlow() {
  for (float scrollPosition = 1;;) {
    // Checked again in each round, because the sign-in or the service may have been lost while the
    // last flow ran.
    const FailablePtr ready = std::make_shared<LoginIfNeeded>() | ThenMaybe(RequireService(Prefs().SocialService));
    co_yield ready;
    if (ready->Status().Failed()) co_return;

    const auto list = std::make_shared<FriendsListPrompt>();
    list->PromptData = Titled("friends.title");
    list->ScrollPosition = scrollPosition;
    co_yield Each(DisplayWhileSignedIn(list));
    // Kept outside the prompt, because each round makes a new one.
    scrollPosition = list->ScrollPosition;
    switch (list->Result) {
      case FriendsListPromptResult::Dismiss:
        // Only this result ends the loop here. After the other flows, even cancelled ones, the
        // user comes back to the list.
        co_return;
      case FriendsListPromptResult::AddFriend:
        co_yield Each(RunAddFriendFlow());
        break;
      case FriendsListPromptResult::RemoveFriend:
        co_yield Each(RunRemoveFriendFlow(list->SelectedAccount));
        break;
      case FriendsListPromptResult::InviteFriend:
        co_yield Each(RunInviteFriendFlow(list->SelectedAccount));
        break;
      case FriendsListPromptResult::CreateGame:
        co_yield Each(RunFriendGameFlow(list->SelectedAccount));
    }
  }
}

void FriendCategory::Show(const std::vector<FriendEntry>& entries) {
  // Moves the old rows aside, so that `shown` can be refilled while they are searched.
  const std::vector<DataCompositionPtr> before = std::exchange(shown, {});
  for (const FriendEntry& entry : entries) {
    const auto kept = std::ranges::find_if(
        before, [&](const DataCompositionPtr& row) { return row->GetOne<FriendEntry>() == entry; });
    // An entry equal to one shown before keeps its data object, and only new or changed entries
    // get a new one.
    shown.push_back(kept == before.end() ? Compose(FriendData(entry)) : *kept);
  }
  // An empty category disappears together with its count.
  Object().SetActive(!shown.empty());
  count->SetText(L::LT("friends.category.count.label", {std::to_string(shown.size())}));
  rows->SetItems(shown);
}

void FriendsListPromptBehaviour::initialize() {
  PlatformProvider& platform = PlatformProvider::Find();
  // The listeners only set a flag, so several updates between two frames cause a single rebuild.
  listening = {platform.Invitations.OnUpdated.Listen([this] { isOutdated = true; }),
               platform.Friends.OnUpdated.Listen([this] { isOutdated = true; })};
  ownName->SetText(L::LT("friends.ownname", {AccountProvider::Username()}));
  show();
  Start(restoreScroll());
}

// Sets the position in three successive frames, because it takes some frames until the rows are in their places.
Steps<Wait> FriendsListPromptBehaviour::restoreScroll() {
  for (int frame = 0; frame < 3; ++frame) {
    co_yield NextFrame{};
    list->SetNormalizedPosition({0, Prompt()->ScrollPosition});
  }
}

void FriendsListPromptBehaviour::onUpdate() {
  // show() needs the prompt for the selection, so nothing is refreshed without one.
  if (!prompt) return;
  // The flag is cleared before show() runs, so an update that arrives during it isn't lost but
  // causes another rebuild.
  if (std::exchange(isOutdated, false)) show();
  const PlatformProvider& platform = PlatformProvider::Find();
  // The lists are also empty before the service has sent them.
  nobody->SetActive(platform.KnowsLists() && platform.Friends.All().empty() && platform.Invitations.All().empty());
  disconnected->SetActive(!platform.Connected());
  ownName->Object().SetActive(platform.Connected());
}

void FriendsListPromptBehaviour::show() {
  const PlatformProvider& platform = PlatformProvider::Find();
  // Worked out once for all three categories, so they agree on which names need a code.
  const FriendCodes codes = codesIn(platform);
  invites->Show(entriesOf(platform.Invitations, codes));
  onlineFriends->Show(entriesOf(platform.Friends, /*online=*/true, codes));
  offlineFriends->Show(entriesOf(platform.Friends, /*online=*/false, codes));
  // Selects the same account again, which clears the selection if that account is no longer a
  // friend.
  Select(Prompt()->SelectedAccount);
}

void FriendsListPromptBehaviour::Select(const std::string& account) {
  // The flow reads the selection after the prompt is resolved, so it must not change from then on.
  if (Prompt()->Resolved()) return;
  const RosterEntryPtr chosen = PlatformProvider::Find().Friends.GetEntryByID(account);
  // `account` may refer to SelectedAccount itself, as in the call from show(), so it must not be
  // read after this assignment.
  Prompt()->SelectedAccount = chosen ? chosen->accountID : "";
}

void FriendsListPromptBehaviour::Answer(Steps<Wait> steps) {
  // Takes one answer at a time. A click right after the rows have changed is dropped, because
  // another invitation may have moved under the pointer. Checking the invitation rows is enough,
  // since friends' rows show no answer buttons.
  if (!Prompt()->Resolved() && answering.Ended() && !invites->rows->HaveJustChanged())
    answering = ExecuteInScene(std::move(steps));
}

void FriendsListPromptBehaviour::resolve(FriendsListPromptResult result) {
  if (Prompt()->Resolved()) return;
  // Saved before Resolve(), because the flow reads it once the prompt has its result. The clamp
  // brings a position beyond the ends back into range: 1.05 becomes 1.
  Prompt()->ScrollPosition = std::clamp(list->NormalizedPosition().y, 0.0f, 1.0f);
  Prompt()->Resolve(result);
}

void FriendsListPromptBehaviour::CreateGameWith(const std::string& account) {
  // Must come before resolve(), after which Select() does nothing. If the friend has gone
  // meanwhile, the selection becomes empty, and the game form opens without a chosen friend.
  Select(account);
  resolve(FriendsListPromptResult::CreateGame);
}

void FriendsListPromptBehaviour::Event_CopyOwnName() {
  Device::Main().SetClipboardText(AccountProvider::Username());
  // show() doesn't write this text, so the note stays when the rows are refreshed.
  ownName->SetText(L::LT("friends.copied", {AccountProvider::Username()}));
}

void FriendsListPromptBehaviour::Event_Back() {
  AnalyticsManager::Log<AnalyticsSceneChangeStart>("Friends", "Landing");
  resolve(FriendsListPromptResult::Dismiss);
}

void ChosenFriendValidator::onUpdate() {
  const RosterEntryPtr chosen = PlatformProvider::Find().Friends.GetEntryByID(list->Prompt()->SelectedAccount);
  // With `invites` set, a friend who already plays this game isn't valid, because the e-mail is
  // for those who don't. Otherwise any chosen friend will do.
  Valid = chosen && !(invites && chosen->playsThisGame);
}

std::string ChosenFriendValidator::DisabledTooltip() const {
  // With an account selected, the remaining reason is that this friend already plays.
  return L::LT(list->Prompt()->SelectedAccount.empty() ? "friends.why.nobody" : "friends.why.plays");
}

void FriendRow::start() { list = Object().FindAbove<FriendsListPromptBehaviour>(); }

void FriendRow::modelChanged() {
  const FriendEntry& entry = *Model();
  name->SetText(entry.name);
  // The key is built from the name of the enum value, so renaming a status also changes the key of
  // its text.
  remark->SetText(L::LT("friends.status." + EnumUtil::ToString(entry.status)));
  onlineBadge->SetActive(entry.online);
  // Invitations are left out, as they would otherwise look like friends who are offline.
  offlineBadge->SetActive(!entry.online && !entry.IsInvitation());
  invitationBadge->SetActive(entry.IsInvitation());
  selectButton->SetActive(!entry.IsInvitation());
  responseButtons->SetActive(entry.status == FriendStatuses::InviteReceived);
  cancelRequestButton->SetActive(entry.status == FriendStatuses::InviteSent);
  playButton->SetActive(entry.status == FriendStatuses::Owned);
}

void FriendRow::update() {
  // Compared at each update, so the mark leaves this row when another is selected, without any
  // message between the rows.
  selectedMark->SetActive(list && Model() && list->Prompt()->SelectedAccount == Model()->account);
}

void FriendRow::Event_Select() { list->Select(Model()->account); }
// For a received invitation the model's account is the sender, and for a sent one the invitee, as
// entriesOf() has filled it in. So the same field suits all three answers.
void FriendRow::Event_AcceptInvite() { list->Answer(AcceptFriendInvite(Model()->account)); }
void FriendRow::Event_DeclineInvite() { list->Answer(DeclineFriendInvite(Model()->account)); }
void FriendRow::Event_CancelRequest() { list->Answer(CancelFriendRequest(Model()->account)); }

DESCRIBE_RECORD(FriendCategory, void, MEMBER(count, "count"), MEMBER(rows, "rows"))
DESCRIBE_RECORD(FriendsListPromptBehaviour, void, MEMBER(invites, "invites"), MEMBER(onlineFriends, "onlineFriends"),
                MEMBER(offlineFriends, "offlineFriends"), MEMBER(list, "list"), MEMBER(nobody, "nobody"),
                MEMBER(disconnected, "disconnected"), MEMBER(ownName, "ownName"),
                OPERATION(Event_AddFriend, "Event_AddFriend"), OPERATION(Event_RemoveFriend, "Event_RemoveFriend"),
                OPERATION(Event_InviteFriend, "Event_InviteFriend"), OPERATION(Event_CopyOwnName, "Event_CopyOwnName"),
                OPERATION(Event_Back, "Event_Back"))
DESCRIBE_RECORD(ChosenFriendValidator, void, MEMBER(invites, "invites"))
DESCRIBE_RECORD(FriendRow, void, MEMBER(name, "name"), MEMBER(remark, "remark"), MEMBER(onlineBadge, "onlineBadge"),
                MEMBER(offlineBadge, "offlineBadge"), MEMBER(invitationBadge, "invitationBadge"),
                MEMBER(selectedMark, "selectedMark"), MEMBER(selectButton, "selectButton"),
                MEMBER(responseButtons, "responseButtons"), MEMBER(cancelRequestButton, "cancelRequestButton"),
                OPERATION(Event_Select, "Event_Select"), OPERATION(Event_AcceptInvite, "Event_AcceptInvite"),
                OPERATION(Event_DeclineInvite, "Event_DeclineInvite"), MEMBER(playButton, "playButton"),
                OPERATION(Event_CancelRequest, "Event_CancelRequest"),
                OPERATION(Event_CreateGameWithFriend, "Event_CreateGameWithFriend"))

}  // namespace client::menus

#pragma once

#include <string>
#include <vector>

#include "client/core/assets/provider_instantiator.h"
#include "client/core/data/subscriber.h"
#include "client/menus/menus.h"
#include "client/shell/settings/constants.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/validation/validators.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"

namespace client::menus {

// Signs in, and shows friends and invitations. The list closes when a button starts another flow, and opens again after
// that, scrolled as it was.
Steps<Wait> RunFriendsListFlow();

using KavonConstants::FriendStatuses;

// A friend, or the other side of an invitation.
struct FriendEntry {
  std::string account;
  std::string name;  // with the friend code only if the user or another player in the list has the same name
  FriendStatuses status = FriendStatuses::Owned;
  bool online = false;

  bool IsInvitation() const { return status == FriendStatuses::InviteSent || status == FriendStatuses::InviteReceived; }
  bool operator==(const FriendEntry&) const = default;
};

struct FriendData : DataComponent, FriendEntry {
  explicit FriendData(const FriendEntry& entry) : FriendEntry(entry) {}
};

VORN_ENUM(FriendsListPromptResult, Dismiss, AddFriend, RemoveFriend, InviteFriend, CreateGame);

struct FriendsListPrompt final : ResolvablePrompt<FriendsListPromptResult> {
  // The selected friend, whom the buttons act on, or empty.
  std::string SelectedAccount;
  // From 1 at the top to 0 at the bottom.
  float ScrollPosition = 1;

  void Dismiss() override { markResolved(); }
  bool YieldsTo(const IPrompt&) const override { return true; }
};

// A heading with a count, and its rows. Hides itself while there are no rows.
class FriendCategory final : public Component {
 public:
  Ref<Label> count;
  Ref<ProviderInstantiator> rows;

  // Keeps the rows of unchanged entries, so that they don't lose the focus.
  void Show(const std::vector<FriendEntry>& entries);

  RECORD(FriendCategory);

 private:
  std::vector<DataCompositionPtr> shown;
};

class FriendsListPromptBehaviour final : public PromptBehaviour<FriendsListPrompt> {
 public:
  Ref<FriendCategory> invites, onlineFriends, offlineFriends;
  Ref<ScrollView> list;
  Ref<SceneObject> nobody, disconnected;
  Ref<Label> ownName;

  void Select(const std::string& account);
  // Runs `steps`, which answer or cancel an invitation, while the list stays open. Does nothing while an earlier answer
  // is still running, or if the rows have just moved.
  void Answer(Steps<Wait> steps);

  void CreateGameWith(const std::string& account);
  void Event_AddFriend() { resolve(FriendsListPromptResult::AddFriend); }
  void Event_RemoveFriend() { resolve(FriendsListPromptResult::RemoveFriend); }
  void Event_InviteFriend() { resolve(FriendsListPromptResult::InviteFriend); }
  void Event_CopyOwnName();
  void Event_Back();

  RECORD(FriendsListPromptBehaviour);

 private:
  void initialize() override;
  void onUpdate() override;
  void onDestroy() override { listening.clear(); }
  void show();
  Steps<Wait> restoreScroll();
  void resolve(FriendsListPromptResult result);

  std::vector<Subscription> listening;
  RoutineHandle answering;
  // The list of friends is updated once a frame, because thousands of changes may arrive within one.
  bool isOutdated = false;
};

// Enables the button on the same object while a friend is selected whom it can act on.
class ChosenFriendValidator final : public Component, public ISelectableValidatorWithTooltip {
 public:
  // Whether the button invites the selected friend to this game. If so, it is disabled for friends who already play the
  // game.
  bool invites = false;

  std::string DisabledTooltip() const override;

  RECORD(ChosenFriendValidator);

 private:
  void onStart() override { list = Object().FindAbove<FriendsListPromptBehaviour>(); }
  void onUpdate() override;

  Ref<FriendsListPromptBehaviour> list;
};

// A row of the list.
class FriendRow final : public Subscriber<FriendData> {
 public:
  Ref<Label> name, remark;
  Ref<SceneObject> onlineBadge, offlineBadge, invitationBadge, selectedMark;
  // Each is only shown in the rows where it can be used.
  Ref<SceneObject> selectButton, responseButtons, cancelRequestButton, playButton;

  void Event_Select();
  void Event_AcceptInvite();
  void Event_DeclineInvite();
  void Event_CancelRequest();
  void Event_CreateGameWithFriend() { list->CreateGameWith(Model()->account); }

  RECORD(FriendRow);

 private:
  void start() override;
  void modelChanged() override;
  void update() override;

  Ref<FriendsListPromptBehaviour> list;
};

}  // namespace client::menus

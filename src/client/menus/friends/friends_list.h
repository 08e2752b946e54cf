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

// Signs in, and shows friends and invitations. The list gives way to what one of its buttons begins, and comes back
// after that, scrolled as it was.
Steps<Wait> RunFriendsListFlow();

using KavonConstants::FriendStatuses;

// A friend, or the other side of an invitation.
struct FriendEntry {
  std::string account;
  std::string name;  // with the friend code only where another one in the list has the same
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
  // The friend whom the buttons are about; empty for none.
  std::string SelectedAccount;
  // From 1 at the top to 0.
  float ScrollPosition = 1;

  void Dismiss() override { markResolved(); }
  bool YieldsTo(const IPrompt&) const override { return true; }
  bool DismissOnYield() const override { return true; }
};

// A heading with a count, and its rows. It hides while there are none.
class FriendCategory final : public Component {
 public:
  Ref<Label> count;
  Ref<ProviderInstantiator> rows;

  // The row of an entry that is as it was stays, and so does the focus on it.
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
  // Runs an answer to an invitation over the open list, unless one is under way.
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
  // Thousands of changes may come within a frame.
  bool isOutdated = false;
};

// Beside a button of the list: there is a friend whom it can act on.
class ChosenFriendValidator final : public Component, public ISelectableValidatorWithTooltip {
 public:
  // To this game, which some have already.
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
  // Each is there for the rows that it is of use to.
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

#pragma once

#include "client/menus/account/feedback_form.h"
#include "client/menus/account/login.h"
#include "client/menus/friends/friends_list.h"
#include "client/menus/friends/leaderboards.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/menus/settings/settings_flow.h"
#include "foundation/commands/command_util.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"

// Dialogs whose job a screen of the game does.

namespace framework::menus {

// It has no looks: it runs that screen's flow, and then goes on, or back where nothing is to follow or the flow failed.
// A flow that takes the place of all dialogs just doesn't come back.
class FlowDialog : public DialogRenderer, public IInterstitial {
 private:
  Steps<Wait> show() final;
  // The key is for that screen, which may be just opening or closing.
  void reactToBackKey() override {}
  virtual CommandPtr flow() = 0;
};

// What needs an account stands behind it: `Top()->Goto<LoginForm>().ThenContinueTo<FriendListMenu>()`. Whoever is
// signed in sees nothing of it.
class LoginForm final : public FlowDialog {
 public:
  RECORD(LoginForm);

 private:
  CommandPtr flow() override { return std::make_shared<LoginIfNeeded>(); }
};

class MultiplayerGameSelect final : public FlowDialog {
 public:
  RECORD(MultiplayerGameSelect);

 private:
  CommandPtr flow() override { return AsCommand(RunOnlineMatchesFlow()); }
};

class FriendListMenu final : public FlowDialog {
 public:
  RECORD(FriendListMenu);

 private:
  CommandPtr flow() override { return AsCommand(RunFriendsListFlow()); }
};

class LeaderboardDialog final : public FlowDialog {
 public:
  RECORD(LeaderboardDialog);

 private:
  CommandPtr flow() override { return AsCommand(RunLeaderboardFlow()); }
};

class FeedBackDialog final : public FlowDialog {
 public:
  RECORD(FeedBackDialog);

 private:
  CommandPtr flow() override { return AsCommand(RunFeedbackFlow()); }
};

// The game's own settings.
class SettingsDialog final : public FlowDialog {
 public:
  RECORD(SettingsDialog);

 private:
  CommandPtr flow() override { return AsCommand(RunSettingsFlow()); }
};

}  // namespace framework::menus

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

// Dialogs that run a screen of the game instead of showing something themselves.

namespace framework::menus {

// Runs flow(), which shows one of the game's screens, then leads to the dialog that ThenContinueTo() has set. If no
// dialog was set, or if the flow has failed, leads back to the previous dialog. If the FlowDialog was destroyed
// meanwhile, nothing follows.
class FlowDialog : public DialogRenderer, public IInterstitial {
 private:
  Steps<Wait> show() final;
  // Ignores the back key, because it is meant for the screen that the flow shows. This dialog may still get the key
  // while that screen opens or closes.
  void reactToBackKey() override {}
  virtual CommandPtr flow() = 0;
};

// Asks a user who is signed out to sign in. Put it before a dialog that needs an account:
// `Top()->Goto<LoginForm>().ThenContinueTo<FriendListMenu>()`.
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

class SettingsDialog final : public FlowDialog {
 public:
  RECORD(SettingsDialog);

 private:
  CommandPtr flow() override { return AsCommand(RunSettingsFlow()); }
};

}  // namespace framework::menus

#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "client/match/tooltips/tooltip_source.h"
#include "client/ui/views/observer.h"

namespace platform {
class Label;
}

// Who is connected to an online match: the others, and this client itself.

namespace client::match {

// The service that hears who joins the hosted game, and who leaves it.
class PlayerOnlineStatusMonitor final : public Component {
 public:
  // Of whom nothing has been heard, they are there in a live match only: a newcomer may not be told who came before.
  bool IsOnline(AccountID player) const;
  Event<> OnStatusChanged;

  RECORD(PlayerOnlineStatusMonitor);

 private:
  void onStart() override;
  void onDestroy() override { listening.clear(); }
  void set(AccountID player, bool online);

  std::map<AccountID, bool> playerStatus;
  std::vector<Subscription> listening;
};

// In the view of a player: the badge of the other seats of an online match. It is the child that is named "Online",
// "Offline", "Computer" or "Automated".
class KavonOnlineStatusListener final : public Observer, public IKavonTooltipSource {
 public:
  void DirtyUpdate() override;
  std::string GetLocalizedTooltip() override;
  // Offers to befriend, block or report the player, as a line of the chat does.
  void Event_ShowChatSocialPrompt() const;

  RECORD(KavonOnlineStatusListener);

 private:
  void start() override;
  void onDestroy() override { listening = nullptr; }
  // Empty for a seat without a badge.
  std::string status() const;

  Ref<PlayerOnlineStatusMonitor> monitor;
  Subscription listening;
};

// Beside the online host: tells the others at once when the computer takes somebody's seat.
class TakeoverNotice final : public Component {
 public:
  RECORD(TakeoverNotice);

 private:
  void onUpdate() override;

  std::map<const EntityComponent*, std::string> persons;  // with their names
};

// Its object is there only in a game at the service that is played turn by turn; or only in all others.
class SetActiveInRanked final : public Component {
 public:
  bool activeInRanked = true;

  RECORD(SetActiveInRanked);

 private:
  void onStart() override;
};

// Its object is there only in a live match.
class EnableOnLiveGames final : public Component {
 public:
  RECORD(EnableOnLiveGames);

 private:
  void onStart() override;
};

// Beside the online host: tells that the connection is being repaired, or that the service is silent after an answer,
// once that lasts long enough to matter.
class ConnectivityIcon final : public Component {
 public:
  Ref<SceneObject> notice;
  Ref<Label> text;

  RECORD(ConnectivityIcon);

 private:
  void onUpdate() override;

  std::optional<double> interruptedAt, silentSince;
};

}  // namespace client::match

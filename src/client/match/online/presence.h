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

// The service that keeps track of which players are connected to an online match.
class PlayerOnlineStatusMonitor final : public Component {
 public:
  // Returns whether the player is connected. The service may not report players who joined before the user. For a
  // player whom no message has mentioned, this returns true in a live match, and false in any other match.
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

// Shows a badge in the views of the other players of an online match. The badge is the child that is named "Online",
// "Offline", "Left", "Computer" or "Automated". "Left" is for a person whose seat a computer has taken over.
class KavonOnlineStatusListener final : public Observer, public IKavonTooltipSource {
 public:
  void DirtyUpdate() override;
  std::string GetLocalizedTooltip() override;
  // Opens a dialog in which the user can befriend, block or report the player.
  void Event_ShowChatSocialPrompt() const;

  RECORD(KavonOnlineStatusListener);

 private:
  void start() override;
  void onDestroy() override { listening = nullptr; }
  // Returns the name of the badge to show, such as "Offline", or an empty string for a seat without one.
  std::string status() const;

  Ref<PlayerOnlineStatusMonitor> monitor;
  Subscription listening;
};

// Part of the object of VarneOnlineMatch. Tells the user when the computer takes another player's seat.
class TakeoverNotice final : public Component {
 public:
  RECORD(TakeoverNotice);

 private:
  void onUpdate() override;

  std::map<const EntityComponent*, std::string> persons;  // the seats of persons, with their names
};

// Makes its object active only in online matches that are played turn by turn, here called ranked. If `activeInRanked`
// is false, makes the object active only in other matches.
class SetActiveInRanked final : public Component {
 public:
  bool activeInRanked = true;

  RECORD(SetActiveInRanked);

 private:
  void onStart() override;
};

// Makes its object active only in live matches.
class EnableOnLiveGames final : public Component {
 public:
  RECORD(EnableOnLiveGames);

 private:
  void onStart() override;
};

// Part of the object of VarneOnlineMatch. Shows that the connection is being repaired, or that the service hasn't
// confirmed an answer, once that lasts long enough to matter.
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

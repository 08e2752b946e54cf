#pragma once

#include <cstddef>
#include <memory>

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::match {

// The service that keeps the turns of others short: the longer the player has looked on, the quicker all that moves
// does. What is shown as it happens, such as the moves of a person elsewhere, takes its full time, as there is nothing
// to catch up with; so do lessons.
class TurnPace final : public Component {
 public:
  // In seconds: how long a turn is played at the normal pace, and how long an ordinary one lasts at most.
  static constexpr double Leisure = 2.5, Longest = 10;

  static TurnPace& Get();

  // Whether the player does nothing but look on.
  bool PlayerOnlyWatches() const;
  // For what concerns the player, or waits for the player: the normal pace for as long as the answer is held.
  [[nodiscard]] Subscription HoldNormalPace() const { return ease; }

  // What has just come into the player's hand is to be read before the device changes hands.
  void GiveTimeToRead(std::size_t cards);
  RoutineHandle Reading() const { return reading; }

  // Whether the player, back at a match that goes turn by turn, is being shown what has happened meanwhile. That may be
  // skipped: it then flies by, up to what waits for the player.
  bool IsRecap() const { return hasLookedOn && recap; }
  void SkipRecap() { skips = IsRecap(); }
  bool Skips() const { return skips; }

  RECORD(TurnPace);

 private:
  void onUpdate() override;
  void onDestroy() override;

  const std::shared_ptr<int> ease = std::make_shared<int>();
  int turn = -1;
  double watched = 0;
  bool hasLookedOn = false;
  bool recap = true;  // until all that had arrived is played
  bool skips = false;
  RoutineHandle reading;
  std::size_t unread = 0;
};

// The same, where a match is on.
bool PlayerOnlyWatches();

// What is to be read stands so many seconds, however quick the game goes on meanwhile.
Steps<Wait> TimeToRead(double seconds);

}  // namespace client::match

#pragma once

#include <cstddef>
#include <memory>

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::match {

// The service that keeps the turns of other players short: the longer the player has only watched, the faster the game
// runs. What is shown as it happens, such as the moves of a person on another device, usually plays at the normal pace,
// because the time between the moves is subtracted. Lessons always play at the normal pace.
class TurnPace final : public Component {
 public:
  // In seconds. After `Leisure`, another player's turn plays faster, so that most turns take no longer than `Longest`.
  static constexpr double Leisure = 3, Longest = 12;

  static TurnPace& Get();

  // Returns whether the player has nothing to do but watch, so that the game may run faster. Returns false on the
  // player's own turn, while a question is open, in lessons, and while a Subscription from HoldNormalPace() exists.
  bool PlayerOnlyWatches() const;
  // Keeps the game at its normal pace while the returned Subscription exists. Used for everything that concerns the
  // player, or waits for the player.
  [[nodiscard]] Subscription HoldNormalPace() const { return ease; }

  // Gives the player time to read cards that have come into their hand. Reading() runs during this time, and delays the
  // handing over of the device.
  void GiveTimeToRead(std::size_t cards);
  RoutineHandle Reading() const { return reading; }

  // Returns whether a player who is back at a turn-by-turn match is being shown what has happened meanwhile.
  // SkipRecap() plays the rest of that very fast, until it ends or the player is asked something.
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
  bool recap = true;  // false once the player has caught up with the match
  bool skips = false;
  RoutineHandle reading;
  std::size_t unread = 0;
};

// Returns whether the player has nothing to do but watch: see TurnPace. Returns false if there is no match.
bool PlayerOnlyWatches();

// Waits this many seconds, however fast the game runs, so that something can be read. Ends at once when a recap is
// skipped.
Steps<Wait> TimeToRead(double seconds);

}  // namespace client::match

#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/match/battle/battle_report.h"
#include "client/match/battle/battle_stage.h"
#include "foundation/commands/command.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::match {

// Shows a battle step by step. The sequences of the battle call a function of this class for each step. Each time,
// UseQuickBattle() decides whether the step is shown in the battle scene or in the window of the quick battle.
//
// The steps run by themselves, and end with the match's scene at the latest. Yield the returned handle to wait for one.
// While there is no battle, they do nothing. A click, a tap or "Submit" brings the next step at once, unless the player
// is being asked something.
class BattleDirector final : public Component {
 public:
  static BattleDirector& Get();

  Ref<BattleStage> scene, quick;

  // Returns null before ShowBattle() and after HideBattle().
  const BattleReport* Report() const { return report ? &*report : nullptr; }

  // Opens the stage with both sides lined up. A resumed battle is shown with its dice, hits and losses so far.
  RoutineHandle ShowBattle();
  RoutineHandle ShowAmbush();
  RoutineHandle ShowMarksman();
  // Shows the roll of the dice, and then how many of the rolled hits each side can deal.
  RoutineHandle FightBattle();
  // Explains why each side deals more or fewer hits than it has rolled. Skips the reasons that were shown before.
  RoutineHandle UpdateCombatDamage();
  // Shows what the effect `fxName` does to `player`. Most effects mean that this player takes `hits` hits.
  RoutineHandle PlayEffect(std::string fxName, EntityID player, int hits);
  // Crosses out the pieces and items that were lost since the last time.
  RoutineHandle UpdateCasualtyStatus();
  RoutineHandle ShowCasualties();
  RoutineHandle HideBattle();
  // Returns whether the player has pressed something in the last second only to hurry a battle on. Some players press
  // on when it is over, or when something else has appeared. That mustn't take these presses.
  static bool WasJustHurried();
  // Returns whether the battle scene is open, which hides the board.
  bool HidesBoard() const { return stage && stage->HidesBoard(); }

  // Returns the stories of the battles that `player` fought while somebody else held the shared device. Each is
  // returned only once.
  std::vector<std::string> TakeNewsFor(EntityID player);

  // Keeps an animation of the board until the battle is over. The moves that it shows must have been made in the entity
  // tree already.
  void EnqueueDeferredBattleAnimation(CommandPtr animation) { deferred.push_back(std::move(animation)); }
  bool HasMoveFor(EntityID entity) const;
  // In the order in which they were enqueued.
  Steps<Wait> PlayDeferredBattleAnimations();
  // If somebody at this device fights, and pieces have fallen, shows the battle's clearing: flies back there if the
  // player has moved the map since, and moves the window of a quick battle off it.
  Steps<Wait> ShowClearing();

  RECORD(BattleDirector);

 private:
  void onStart() override;
  void onUpdate() override;
  RoutineHandle onStage(Steps<Wait> step);
  Steps<Wait> afterOpening(Steps<Wait> step);
  void leaveStage();
  Steps<Wait> closeStage();
  // Starts a wait that hurry() can end. The steps use it to give the player time to look and to read.
  RoutineHandle pause(Wait wait);
  // Called when the player presses something. Ends the pauses, unless the last one has only just begun. Does nothing
  // while the player is being asked something.
  void hurry();
  Seconds beat(double seconds) const;
  // Returns how long it takes to read the caption.
  double secondsToRead() const;
  // Shows the caption, and returns untilRead().
  Seconds tell(std::string caption, double seconds);
  // Like tell(), but if nobody at this device fights, the caption stays as it was. Those who only watch would have no
  // time to read several.
  Seconds tellFighters(std::string caption, double seconds);
  // Returns beat(seconds), or more if somebody at this device fights, and the caption takes longer to read. Only the
  // battle scene waits for readers: the quick battle is for those who don't want to.
  Seconds untilRead(double seconds) const;

  Steps<Wait> begin();
  Steps<Wait> introduce();
  Steps<Wait> ambush();
  Steps<Wait> marksman();
  Steps<Wait> rollDice();
  Steps<Wait> readOut(bool onlyLimits);
  Steps<Wait> effect(std::string fxName, EntityID player, int hits);
  Steps<Wait> admitWarden();
  Steps<Wait> letFall();
  Steps<Wait> sumUp();
  void tellLater();

  void takeDice();
  void count(const HitReason& reason);
  void publishTotals();
  std::string explain(const HitReason& reason);

  std::optional<BattleReport> report;
  // Marks the clearing of the battle on the board.
  Subscription place;
  // The version of CombatInfoData for which onUpdate() last called ShowBattle(). If ShowBattle() fails because the data
  // is incomplete, onUpdate() doesn't call it again until the data has changed.
  std::uint64_t resumed = 0;
  std::size_t reasonsTold = 0;
  // Set while somebody at the device fights: it keeps the game at its normal pace.
  Subscription normalPace;
  RoutineHandle opening;
  // Ends when the losses have been shown long enough to read them.
  RoutineHandle reading;
  RoutineHandle closing;
  // The running coroutines that show parts of the battle, such as rollDice().
  std::vector<RoutineHandle> telling;
  std::vector<RoutineHandle> pauses;
  // When the last pause began, and when the player last pressed to hurry, in UnscaledTime().
  double pausedAt = 0, hurriedAt = -1;
  Subscription presses;
  // The open battle scene or window of the quick battle, or null.
  BattleStage* stage = nullptr;
  bool putAside = false;
  std::vector<CommandPtr> deferred;
  std::map<EntityID, std::vector<std::string>> untold;
};

}  // namespace client::match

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

// Shows a battle step by step, as its sequences call for it. For each step, UseQuickBattle() decides again whether that
// happens in the battle scene or in the window of the quick battle.
//
// The steps run by themselves, and end with the match's scene at the latest. Yield the returned handle to wait for one.
// While there is no battle, they do nothing.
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
  // Shows the roll of the dice, and then how much of it each side can deal.
  RoutineHandle FightBattle();
  // Shows the reasons for more or fewer hits that haven't been shown yet, one by one.
  RoutineHandle UpdateCombatDamage();
  // Shows an effect of the rules at the side of `player`. Most effects are `hits` hits that this side takes.
  RoutineHandle PlayEffect(std::string fxName, EntityID player, int hits);
  // Crosses out the pieces and items that were lost since the last time.
  RoutineHandle UpdateCasualtyStatus();
  RoutineHandle ShowCasualties();
  RoutineHandle HideBattle();
  // Returns whether the stage that is open hides the board.
  bool HidesBoard() const { return stage && stage->HidesBoard(); }

  // Returns the stories of the battles that `player` fought while somebody else held the shared device. Each is
  // returned only once.
  std::vector<std::string> TakeNewsFor(EntityID player);

  // Keeps an animation of the board until the battle is over. The entity tree must have its changes already.
  void EnqueueDeferredBattleAnimation(CommandPtr animation) { deferred.push_back(std::move(animation)); }
  bool HasMoveFor(EntityID entity) const;
  // In the order in which they were enqueued.
  Steps<Wait> PlayDeferredBattleAnimations();

  RECORD(BattleDirector);

 private:
  void onUpdate() override;
  RoutineHandle onStage(Steps<Wait> step);
  Steps<Wait> afterOpening(Steps<Wait> step);
  void leaveStage();
  Steps<Wait> closeStage();
  Seconds beat(double seconds) const;
  Seconds tell(std::string caption, double seconds);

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
  // Marks the clearing on the board.
  Subscription place;
  // The version of CombatInfoData for which onUpdate() last called ShowBattle(). That fails if the record is
  // incomplete, and is tried only once for each version.
  std::uint64_t resumed = 0;
  std::size_t reasonsTold = 0;
  // Set while somebody at the device fights: it keeps the game at its normal pace.
  Subscription normalPace;
  RoutineHandle opening;
  // Ends when the losses have been shown long enough to read them.
  RoutineHandle reading;
  RoutineHandle closing;
  // The steps that are running on the stage.
  std::vector<RoutineHandle> telling;
  // The stage that is open, or null.
  BattleStage* stage = nullptr;
  bool putAside = false;
  std::vector<CommandPtr> deferred;
  std::map<EntityID, std::vector<std::string>> untold;
};

}  // namespace client::match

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

// The service that tells a battle, step by step as its sequences call for it. Each step is shown in the form that
// UseQuickBattle() asks for at that moment.
//
// The steps run by themselves and end with the scene at the latest; wait for what they answer. Between battles they do
// nothing.
class BattleDirector final : public Component {
 public:
  static BattleDirector& Get();

  Ref<BattleStage> scene, quick;

  // From ShowBattle() until HideBattle(); else none.
  const BattleReport* Report() const { return report ? &*report : nullptr; }

  // Lines both sides up. A battle that is resumed is shown as far as it has come.
  RoutineHandle ShowBattle();
  RoutineHandle ShowAmbush();
  RoutineHandle ShowMarksman();
  // The dice, and how much of them each side can deal.
  RoutineHandle FightBattle();
  // One by one, each reason for more or fewer hits that hasn't been told yet.
  RoutineHandle UpdateCombatDamage();
  // An effect of the rules at the side of this player. Most are so many hits that it takes.
  RoutineHandle PlayEffect(std::string fxName, EntityID player, int hits);
  // Lets fall what has been lost since the last time.
  RoutineHandle UpdateCasualtyStatus();
  RoutineHandle ShowCasualties();
  RoutineHandle HideBattle();
  // Whether the board can't be seen until then.
  bool HidesBoard() const { return stage && stage->HidesBoard(); }

  // The battles of somebody who shares this device, and didn't hold it then. Each is told once.
  std::vector<std::string> TakeNewsFor(EntityID player);

  // What a battle does to the board is shown when it is over. The tree must have the changes already.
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
  // The version of the record that was last shown without a word of it from the rules. An incomplete one fails, and is
  // tried only once.
  std::uint64_t resumed = 0;
  std::size_t reasonsTold = 0;
  // Held while somebody at the device fights.
  Subscription atEase;
  RoutineHandle opening;
  // Ends when the losses have stood long enough.
  RoutineHandle reading;
  RoutineHandle closing;
  // All that is under way on the stage.
  std::vector<RoutineHandle> telling;
  // The one that is open.
  BattleStage* stage = nullptr;
  bool putAside = false;
  std::vector<CommandPtr> deferred;
  std::map<EntityID, std::vector<std::string>> untold;
};

}  // namespace client::match

#pragma once

#include "game/factions/fenlow/alliance_properties.h"
#include "game/match/kavon_action.h"

// What supporters are spent on in birdsong. The automated opponent does both as well, and spends nothing. Neither asks
// whether the clearing qualifies: that is up to whoever chooses it.
namespace game {

// Places the next sympathy token of the track and scores what its slot shows. With an empty track nothing happens.
class SpreadSympathy : public KavonAction {
 public:
  SpreadSympathy(IAlliancePlayerProperties& alliance, KavonBoardNode& clearing)
      : KavonAction(alliance.self().match), alliance(alliance), clearing(clearing) {}

  bool gainVP = true;
  bool logAction = true;

 private:
  Steps<ActionPtr> execute() override;
  ActionPtr log(int spent, int points, UndoNode& undo) const;

  IAlliancePlayerProperties& alliance;
  KavonBoardNode& clearing;
};
Steps<ActionPtr> FenlowUndoSpreadSympathy(UndoNode* node);

// Removes all enemy pieces from a sympathetic clearing and founds the base of its suit there. The insurgents also get a
// warrior for each sympathetic clearing of that suit, and an officer. When that base stands already, nothing happens.
class Revolt : public KavonAction {
 public:
  Revolt(IAlliancePlayerProperties& alliance, KavonBoardNode& clearing)
      : KavonAction(alliance.self().match), alliance(alliance), player(alliance.self()), clearing(clearing) {}

 private:
  struct Plan;

  Steps<ActionPtr> execute() override;
  Plan makePlan() const;
  Steps<ActionPtr> noteDown(const Plan* plan, UndoNode* undo);
  Steps<ActionPtr> rise(const Plan* plan, UndoNode* undo);
  Steps<ActionPtr> tell(const Plan* plan, UndoNode* undo);

  IAlliancePlayerProperties& alliance;
  KavonPlayerEntity& player;
  KavonBoardNode& clearing;
};
Steps<ActionPtr> FenlowUndoRevolt(UndoNode* node);

}  // namespace game

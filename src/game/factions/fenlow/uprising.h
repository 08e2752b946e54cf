#pragma once

#include "game/factions/fenlow/alliance_properties.h"
#include "game/match/kavon_action.h"

// The two actions on which the insurgents spend supporters in birdsong. The automated opponent uses them as well, but
// spends nothing. The caller must check that the clearing is a valid choice.
namespace game {

// Places the next sympathy token from the track in the clearing, and scores points for it. Does nothing if the track is
// empty.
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

// Removes the enemy warriors, buildings and tokens from a clearing with sympathy, and places the base of its suit
// there. The insurgents, unlike their automated counterpart, also get an officer, and a warrior for each sympathetic
// clearing of that suit. Does nothing if that base is already on the board.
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

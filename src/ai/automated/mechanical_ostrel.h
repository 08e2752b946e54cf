#pragma once

#include <functional>

#include "ai/automated/preferences.h"
#include "ai/automated/script_steps.h"
#include "game/factions/tickwell/mechanical_ostrel_player.h"

// The script of the automated industrial faction.
namespace ai {

// The keep in a corner that is drawn, warriors nearly everywhere, and three buildings in three clearings around it.
class MechanicalOstrelSetup : public ScriptedSetup {
 public:
  explicit MechanicalOstrelSetup(MechanicalOstrelPlayer& player) : ScriptedSetup(player), player(player) {}

 private:
  Steps<ActionPtr> placePieces() override;
  KavonBoardNode& keepSite() const;
  Nodes startingSites() const;

  MechanicalOstrelPlayer& player;
};

class MechanicalOstrelBirdsongAction : public SeatAction<MechanicalOstrelPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Battles, recruits, builds and moves in the clearings of the order. A bird order escalates that to the whole map. When
// it has built nothing, it may expand: do it all again by another order.
class MechanicalOstrelDaylightAction : public SeatAction<MechanicalOstrelPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> followOrder();
  bool wantsToExpand() const;

  Steps<ActionPtr> announceEscalation();
  Steps<ActionPtr> chooseBattles();
  Steps<ActionPtr> battle();
  Steps<ActionPtr> recruit();
  Steps<ActionPtr> build();
  Steps<ActionPtr> chooseOrigins();
  Steps<ActionPtr> move();
  Steps<ActionPtr> battleAfterMoves();
  Steps<ActionPtr> chooseBlitz();
  Steps<ActionPtr> blitz();

  bool isEscalated() const { return OrderSuit(player) == Suits::Bird; }
  KavonBoardNode* destinationFrom(KavonBoardNode& origin) const;
  Entity* defenderIn(const Entity& clearing) const;
  // Hands the entities of one of the bot's lists to a step, striking each off before, until the game is over.
  Steps<ActionPtr> workOff(const ListKey<EntityID>* list, std::function<Steps<ActionPtr>(Entity*)> step);
};

// Scores the track of the order's buildings; for a bird, its best one.
class MechanicalOstrelEveningAction : public SeatAction<MechanicalOstrelPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace ai

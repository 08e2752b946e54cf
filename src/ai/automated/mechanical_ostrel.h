#pragma once

#include <functional>

#include "ai/automated/preferences.h"
#include "ai/automated/script_steps.h"
#include "game/factions/tickwell/mechanical_ostrel_player.h"

// The script of Mechanical Ostrel, the automated opponent that plays the industrial faction.
namespace ai {

// Places the keep in a random corner (or where the scenario wants it), warriors in nearly all clearings, and three
// buildings in three different clearings at the keep or next to it.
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

// Battles, recruits and moves in the clearings of the order card's suit. A bird card escalates this to the whole map.
// The bot may build in any clearing that it rules. If the bot has built nothing, it may expand, which means that it
// replaces the order card and does all of this again.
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
  // Calls `step` for each entity in one of the bot's list attributes, until the game is over. Removes the entity from
  // the list first, so that a resumed match doesn't repeat the step.
  Steps<ActionPtr> workOff(const ListKey<EntityID>* list, std::function<Steps<ActionPtr>(Entity*)> step);
};

// Scores the points of one type of building. The suit of the bot's order card decides which; for a bird card, it is the
// type with the most points.
class MechanicalOstrelEveningAction : public SeatAction<MechanicalOstrelPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace ai

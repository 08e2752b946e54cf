#pragma once

#include <vector>

#include "game/entities/player_setup_action.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/turn/checkpoints.h"

// The set-up and the three phases of the insurgents. Each step looks at the turn location anew: taking something back
// may have moved it to an earlier phase, and the end of the game past all of them.
namespace game {

namespace FenlowCheckpoints {

inline constexpr int Revolt = Checkpoints::Birdsong;
inline constexpr int Sympathy = 20;
inline constexpr int Operations = 611;
inline constexpr int Draw = 620;
inline constexpr int TurnDone = 630;

}  // namespace FenlowCheckpoints

// Three supporters from the deck. Where warriors craft, three of those start in a corner instead.
class FenlowAllianceSetup : public PlayerSetupAction {
 public:
  explicit FenlowAllianceSetup(FenlowAlliancePlayer& player) : PlayerSetupAction(player.match), player(player) {}

  bool RequiresPlayerInput() const override { return false; }

 private:
  Steps<ActionPtr> execute() override;
  KavonBoardNode* freeCorner() const;

  FenlowAlliancePlayer& player;
};

// What the three phases have in common.
class FenlowAlliancePhase : public KavonAction {
 public:
  explicit FenlowAlliancePhase(FenlowAlliancePlayer& player) : KavonAction(player.match), player(player) {}

 protected:
  using Abilities = std::vector<AbilityDefinition*>;

  bool isAt(int checkpoint) const { return player.CurrentTurnLocation() == checkpoint; }
  // Those of that type which the cards of an area offer now.
  Abilities cardAbilities(const Entity& area, AbilityTypes type) const;
  void save() const { player.SaveGame({.clearDisplayActions = true}); }

  FenlowAlliancePlayer& player;
};

// Revolts, and then sympathy, each as often as the player likes. Cards can be activated at both questions.
class FenlowAllianceBirdsongAction : public FenlowAlliancePhase {
 public:
  using FenlowAlliancePhase::FenlowAlliancePhase;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> revolts();
  Steps<ActionPtr> sympathy();
  Abilities generalAbilities() const;
};

// Crafting, mobilizing, training and cards, in any order.
class FenlowAllianceDaylightAction : public FenlowAlliancePhase {
 public:
  using FenlowAlliancePhase::FenlowAlliancePhase;

 private:
  Steps<ActionPtr> execute() override;
  Abilities offered() const;
};

// One operation for each officer, and then the draw.
class FenlowAllianceEveningAction : public FenlowAlliancePhase {
 public:
  using FenlowAlliancePhase::FenlowAlliancePhase;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> operations();
};

}  // namespace game

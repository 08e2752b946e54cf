/*
 * Picks a clearing beside the learner's territory and builds the action that brings a Skerra piece
 * there from its supply. Both arrivals start from the same shuffled candidates, strike out the
 * unsuitable ones and prefer clearings that the learner doesn't rule. They return nullptr if none
 * is left, so callers must allow for that.
 */
#include "tutorials/lessons/intruders.h"

#include <algorithm>
#include <iterator>

#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "foundation/util/shuffle.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/rules/presentation.h"

namespace tutorials {
namespace {

using Clearings = std::vector<KavonBoardNode*>;

constexpr int cornerWithoutRoost = 11;

SkerraDynastiesPlayer& intruder(const Stage& stage) {
  return dynamic_cast<SkerraDynastiesPlayer&>(Require(Seat(Factions::SkerraDynasties), stage));
}

// Shuffles only the ruled clearings; the neighbors of each keep their order. A clearing next to
// two ruled ones appears twice, and one that the learner rules can appear too, so callers filter
// the list.
Clearings nextToLearner(const Stage& stage) {
  Clearings ruled = stage.learner.GetControlledNodes(/*includeMercenaries=*/true);
  Shuffle(ruled);
  Clearings neighbors;
  for (const KavonBoardNode* clearing : ruled) {
    std::ranges::copy_if(clearing->Neighbors(), std::back_inserter(neighbors), &KavonBoardNode::IsClearing);
  }
  return neighbors;
}

auto isNotLearners(const Stage& stage) {
  return [faction = stage.learner.faction](KavonBoardNode* node) { return node->GetRulingFaction() != faction; };
}

ActionPtr arrive(Entity& supply, KavonBoardNode& clearing) {
  KavonMatch& match = clearing.match;
  // The ruling factions are assigned last, since the new piece can change who rules the clearing.
  return AsAction(
      {MoveCameraTo(clearing), Make<DrawCard>(supply, clearing, match), Make<AssignNodeRulingFactions>(match)}, match);
}

}  // namespace

ActionPtr SkerraWarriorArrives(const Stage& stage) {
  Clearings clearings = nextToLearner(stage);
  std::erase_if(clearings, [](const KavonBoardNode* node) { return !node->CanMoveInto(); });
  const auto free = std::ranges::find_if(clearings, isNotLearners(stage));
  return free == clearings.end() ? nullptr : arrive(*intruder(stage).warriorArea, **free);
}

ActionPtr SkerraRoostArrives(const Stage& stage) {
  SkerraDynastiesPlayer& skerra = intruder(stage);
  const auto isRoost = [](const Entity* piece) { return BuildingType(*piece) == BuildingTypes::Roost; };
  Clearings clearings = nextToLearner(stage);
  std::erase_if(clearings, [&](const KavonBoardNode* node) {
    return node->Index() == cornerWithoutRoost || std::ranges::any_of(node->Children(), isRoost) ||
           !stage.match.playmat->CanBuildAt(*node, skerra);
  });
  // Moves the clearings that the learner doesn't rule to the front without dropping the others.
  // Unlike a warrior, a roost can therefore still arrive where the learner rules.
  std::ranges::stable_partition(clearings, isNotLearners(stage));
  return clearings.empty() ? nullptr : arrive(*skerra.roosts, *clearings.front());
}

// Relies on SkerraWarriorsClearing, so the two can't disagree.
bool NoSkerraWarriorIsLeft(const Stage& stage) { return !SkerraWarriorsClearing(stage); }

Entity* SkerraWarriorsClearing(const Stage& stage) {
  const Clearings clearings = intruder(stage).GetAreasWithWarriors();
  return clearings.empty() ? nullptr : clearings.front();
}

}  // namespace tutorials

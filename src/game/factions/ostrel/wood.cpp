/*
 * Moves wood between the player's supply and the board. In birdsong, ProduceBirdsongWood looks for
 * sawmills that PlacedWoodThisTurnAtSawmills doesn't list yet and serves all of them or, if the
 * supply is short, those that the player chooses. Both ways place each token with placeWood().
 * Afterwards record() logs the total and notes the clearings on an undo node, from which
 * UndoPlaceBirdsongWood() takes the wood back. RemoveWoodForBuilding goes the other way and
 * returns wood to the supply as the price of a building.
 */
#include "game/factions/ostrel/wood.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/pieces.h"
#include "game/pickers/game_pickers.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/undo_actions.h"
#include "game/setup/player_init_data.h"

namespace game {
namespace {

// Names the sequence around the production in birdsong, while `produceLumber` names the sequence
// of a single token and the effect at its sawmill.
constexpr const char* birdsongLumber = "BirdsongLumber";
constexpr const char* produceLumber = "ProduceLumber";

// Returns the clearing of each piece, so a clearing may be listed several times.
std::vector<EntityID> clearingIDs(const std::vector<Entity*>& pieces) {
  // Reads where the pieces are now, so it has to be called before they are moved.
  std::vector<EntityID> ids;
  for (const Entity* piece : pieces) ids.push_back(piece->Parent()->entityID);
  return ids;
}

// Returns the clearings of the pieces, each only once.
std::vector<Entity*> distinctClearings(const std::vector<Entity*>& pieces) {
  // Keeps one piece for each clearing, and then replaces each piece by its parent in the same
  // vector. Two tokens in A and one in B become {A, B}.
  std::vector<Entity*> clearings = DistinctBy(pieces, &Entity::Parent);
  std::ranges::transform(clearings, clearings.begin(), &Entity::Parent);
  return clearings;
}

// The list holds the IDs of buildings, not of clearings, so that two sawmills in one clearing can
// be told apart.
std::vector<EntityID> servedSawmills(const OstrelBryxPlayer& player) {
  return player.GetAttributeValue(KavonAttributes::PlacedWoodThisTurnAtSawmills, {});
}

Steps<ActionPtr> placeWood(OstrelBryxPlayer* player, KavonBoardNode* clearing, UndoNode* parentUndoNode) {
  KavonMatch& match = player->match;
  Entity* wood = FirstWood(*player->tokensArea);
  if (!wood) co_return;
  // May be nullptr. Then the wood is still placed, but without an effect and without a building
  // that it seems to come from.
  Entity* sawmill = clearing->GetChild(EntityNames::Sawmill);

  SequenceHelper sequence(produceLumber, match);
  if (sawmill) sequence.Has(KavonAttributes::AnimationSourceOverrides, {{wood->entityID, sawmill->entityID}});
  co_yield sequence.Start();
  if (sawmill) co_yield PlayFXAt(produceLumber, *sawmill);
  co_yield Make<Move>(*wood, *clearing, match);
  co_yield PlayFXAt("IncreaseWood", *player);
  co_yield sequence.Stop();

  // In birdsong, record() writes one entry for the whole production instead.
  if (match.playmat->GetAttributeValue(KavonAttributes::Phase) == Phases::Daylight) {
    co_yield AddGameLog(KavonGameLog("Log.Overwork").WithFaction(*player).WithSuit(*clearing), match, parentUndoNode);
  }
}

std::shared_ptr<SelectTargetsFrom> askForWood(OstrelBryxPlayer& player, const std::vector<Entity*>& wood, int amount) {
  const auto step = ChooseExactly(amount, wood, "OstrelRemoveWood");
  step->targetPrompt = Make<LocalizableTextVariables>("kavon.varne.actions.OstrelBryxActions.RemoveWoodForBuilding",
                                                      TextVariables("[X]", amount));
  // The choice doesn't start from a piece, so the map has a single entry under the player's own
  // ID, with the wood as its only step.
  auto pick = Make<SelectTargetsFrom>(TargetMap{{player.entityID, {step}}}, player.match);
  pick->ignoreFirst = true;
  pick->Ask(player, "");
  return pick;
}

// A failed pick or another kind of response gives an empty list. RemoveWoodForBuilding then has
// fewer tokens than the cost and pays nothing.
std::vector<Entity*> chosenWood(const SelectTargetsFrom& pick) {
  if (!pick.succeeded || pick.targets.front()->targetResponses.empty()) return {};
  const auto* list = dynamic_cast<EntityListTargetResponse*>(pick.targets.front()->targetResponses.front().get());
  return list ? AsEntities(list->entityList, pick.match) : std::vector<Entity*>();
}

}  // namespace

bool IsWood(const Entity* piece) { return TokenType(*piece) == TokenTypes::Wood; }

Entity* FirstWood(const Entity& place) {
  const auto found = std::ranges::find_if(place.Children(), IsWood);
  return found == place.Children().end() ? nullptr : *found;
}

// The action keeps references to the player and the clearing, so both must outlive it.
ActionPtr PlaceNextWoodAtTarget(OstrelBryxPlayer& player, KavonBoardNode& clearing, UndoNode* parentUndoNode) {
  return AsAction([&player, &clearing, parentUndoNode] { return placeWood(&player, &clearing, parentUndoNode); },
                  player.match);
}

// ---- Birdsong

ProduceBirdsongWood::ProduceBirdsongWood(OstrelBryxPlayer& player) : KavonAction(player.match), player(player) {}

Steps<ActionPtr> ProduceBirdsongWood::execute() {
  const std::vector<Entity*> sawmills = player.GetActiveBuildings(BuildingTypes::Sawmill);
  // In a resumed match, the sawmills that were served before the break are left out here, so that
  // they don't produce twice.
  const std::vector<Entity*> waiting = Without(sawmills, AsEntities(servedSawmills(player), match));
  // Only wood is counted, because a keep that was never placed is in the same supply.
  const int supply = static_cast<int>(std::ranges::count_if(player.tokensArea->Children(), IsWood));

  // With 3 sawmills, of which 1 is already served, 2 wood are enough, and nobody has to choose.
  if (supply >= std::ssize(waiting)) {
    co_yield Each(serveAll(waiting));
    // Passes all sawmills, not just `waiting`, so that the log and the undo node also cover those
    // served before a break. In the example above, that makes 3 wood.
    co_yield Each(record(sawmills));
    co_return;
  }
  // With an empty supply there is no question, so this stays false.
  playerChose = supply > 0;
  co_yield Each(serveChosen(waiting, supply));
  // Reads the attribute again, because serveChosen() has added the new choices to it. Sawmills
  // that got no wood aren't recorded.
  co_yield Each(record(AsEntities(servedSawmills(player), match)));
}

Steps<ActionPtr> ProduceBirdsongWood::serveAll(std::vector<Entity*> sawmills) {
  const SequenceHelper sequence(birdsongLumber, match);
  co_yield sequence.Start();
  // An empty list shows the whole board, and front() isn't called for it.
  co_yield MoveCameraTo(sawmills.size() == 1 ? *sawmills.front()->Parent() : *match.playmat->board);
  for (const Entity* sawmill : sawmills) co_yield PlaceNextWoodAtTarget(player, ClearingOf(*sawmill));
  co_yield sequence.Stop();
}

Steps<ActionPtr> ProduceBirdsongWood::serveChosen(std::vector<Entity*> sawmills, int supply) {
  // There are more sawmills than wood at the start, and each placement takes one from both, so the
  // sawmills can't run out first. With 3 sawmills and 2 wood, the player chooses twice.
  while (supply > 0 && !match.forceGameOver) {
    // A clearing is offered once, even if it has several waiting sawmills. Only one of them is
    // removed for each choice, so the player can choose the clearing again.
    auto pick = Make<SelectedFrom>(distinctClearings(sawmills), match);
    pick->min = 1;
    pick->Ask(player, "kavon.varne.actions.OstrelBryxActions.OstrelBryxBirdsongAction.ChooseWhereToPutWoodWithCount",
              TextVariables("[X]", supply));
    co_yield pick;
    if (!pick->succeeded) continue;
    const auto found = std::ranges::find(sawmills, pick->targets.front(), &Entity::Parent);
    if (found == sawmills.end()) continue;
    // Copied before the erase, which makes the iterator invalid.
    const Entity* sawmill = *found;
    sawmills.erase(found);
    --supply;

    co_yield AsSequence(PlaceNextWoodAtTarget(player, ClearingOf(*sawmill)), birdsongLumber);
    std::vector<EntityID> served = servedSawmills(player);
    served.push_back(sawmill->entityID);
    // Must happen before the match is saved. Otherwise a resumed match would have the wood on the
    // board, but would count the sawmill as still waiting.
    co_yield ChangeAttribute(player, KavonAttributes::PlacedWoodThisTurnAtSawmills, std::move(served));
    player.SaveGame({.clearDisplayActions = true});
  }
}

// Logs the production of wood. If there is a previous step, also records the production on a child of that step's undo
// node, so that both are undone together.
Steps<ActionPtr> ProduceBirdsongWood::record(std::vector<Entity*> sawmills) {
  UndoNode* stepBefore = GetLatestUndoNode(match);
  if (stepBefore) {
    UndoNode& undo = Create<UndoNode>(match, &player);
    co_yield undo.Add(stepBefore);
    co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::OstrelPlaceBirdsongWood);
    // Clearings stay in the list once for each sawmill, because undoing takes back one wood for
    // each entry.
    co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, clearingIDs(sawmills));
  }
  const int placed = static_cast<int>(sawmills.size());
  co_yield AddGameLog(KavonGameLog("Log.Generate.Wood").WithFaction(player).WithAmt(placed), match, stepBefore);
}

Steps<ActionPtr> UndoPlaceBirdsongWood(UndoNode* node) {
  OstrelBryxPlayer& player = OstrelOf(*node);
  for (const Entity* clearing : Noted(*node, KavonAttributes::ChosenTargets)) {
    // Takes the first wood in the clearing, which needn't be the token that was placed. An entry
    // is skipped if the clearing has no wood left.
    if (Entity* wood = FirstWood(*clearing)) co_yield Make<Move>(*wood, *player.tokensArea, node->match);
  }
}

// ---- Paying

RemoveWoodForBuilding::RemoveWoodForBuilding(OstrelBryxPlayer& player, KavonBoardNode& clearing, BuildingTypes type)
    : KavonAction(player.match), player(player), clearing(clearing), type(type) {}

Steps<ActionPtr> RemoveWoodForBuilding::execute() {
  const int cost = player.GetBuildingCost(type);
  std::vector<Entity*> wood = player.WoodAttachedToNode(clearing, cost);
  if (std::ssize(wood) > cost) {
    // At a cost of 2, the player is asked about 3 tokens in two clearings. If all 3 are in one
    // clearing, the choice makes no difference, and the first 2 are taken.
    if (cost > 0 && player.tpMatchInitData->advancedMode && distinctClearings(wood).size() > 1) {
      const auto pick = askForWood(player, wood, cost);
      co_yield pick;
      wood = chosenWood(*pick);
    } else {
      wood.resize(cost);
    }
  }
  // A cost of 0 leaves an empty list and succeeds without moving anything.
  succeeded = std::ssize(wood) == cost;
  if (!succeeded) co_return;

  // Has to be noted before the move, after which the parent of each token is the supply.
  removedWoodClearings = clearingIDs(wood);
  co_yield MoveAll(wood, *player.tokensArea);
  co_yield PlayFXAt(FXNames::DecreaseWood, player);
}

}  // namespace game

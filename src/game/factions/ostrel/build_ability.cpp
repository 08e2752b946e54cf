/*
 * Lets a player put up a building, paid for with wood, and takes it back on undo. The clearing is
 * the target of the ability; chooseBuilding() then asks for the building, and build() pays, moves
 * the piece, scores and spends the action. If one of these steps gives up, control returns to
 * Action(), which still clears the chosen ability. The remaining methods rate clearings for a
 * computer player and tell how many points a build could bring.
 */
#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/pickers/choice_pickers.h"
#include "foundation/util/sequences.h"
#include "foundation/util/shuffle.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/board/piece_counts.h"
#include "game/entities/ai_judgement.h"
#include "game/factions/ostrel/ostrel_abilities.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/ostrel/wood.h"
#include "game/factions/pieces.h"
#include "game/records/playmat_records.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

namespace game {
namespace {

// Describes one type of building for the question in chooseBuilding(). The button is disabled if
// the clearing isn't a valid place for the type. Whether the type is enabled at all isn't checked
// here; the caller leaves out those that aren't.
std::shared_ptr<ReadOnlyAttributes> buttonFor(OstrelBryxPlayer& player, BuildingTypes type, KavonBoardNode* clearing) {
  auto button = Make<MutableAttributes>();
  button->SetAttribute(KavonAttributes::Faction, player.faction);
  button->SetAttribute(KavonAttributes::BuildingType, type);
  button->SetAttribute(KavonAttributes::VictoryPoints, PointsToScore(player, player.GetVPForBuilding(type)));
  button->SetAttribute(KavonAttributes::Cost, player.GetBuildingCost(type));
  button->SetAttribute(KavonAttributes::DrawRate, player.GetDrawRateForBuilding(type));
  button->SetAttribute(KavonAttributes::Disabled,
                       std::ranges::count(player.ValidBuildLocationsForType(type), clearing) == 0);
  return button;
}

bool isDisabled(const std::shared_ptr<ReadOnlyAttributes>& button) {
  return button->GetAttributeValue(KavonAttributes::Disabled, false);
}

// Returns how safe a building would be in the clearing.
int rankOfSite(const KavonBoardNode& clearing, const KavonPlayerEntity& player) {
  const int enemies = AllEnemyPieces(clearing, player);
  const auto ruledNeighbors = std::ranges::count_if(clearing.Neighbors(), [&](KavonBoardNode* neighbor) {
    return neighbor->GetRulingFaction(/*includeMercenaries=*/false) == player.faction;
  });
  // The first enemy piece lowers the result by 11, each further one by 1. With three own warriors,
  // one ruled neighbor, two adjacent enemy warriors and no enemy piece, the result is 20 - 0 - 2 +
  // 9 + 1 = 28. One enemy piece makes it 10 - 1 - 2 + 9 + 1 = 17.
  return (enemies == 0 ? 20 : 10) - enemies - AllAdjacentEnemyWarriors(clearing, player) +
         3 * PlayerWarriors(clearing, player) + static_cast<int>(ruledNeighbors);
}

}  // namespace

std::vector<KavonBoardNode*> BuildAbility::GetValidEnabledBuildLocations(OstrelBryxPlayer& player, BuildingTypes type) {
  return player.EnabledBuildingType(type) ? player.ValidBuildLocationsForType(type) : std::vector<KavonBoardNode*>();
}

// Collects type by type, so a clearing that is valid for two types is in the result twice.
std::vector<KavonBoardNode*> BuildAbility::GetAllValidEnabledBuildLocations(OstrelBryxPlayer& player) {
  std::vector<KavonBoardNode*> clearings;
  for (BuildingTypes type : OstrelBuildingTypes) {
    std::ranges::copy(GetValidEnabledBuildLocations(player, type), std::back_inserter(clearings));
  }
  return clearings;
}

// Only asks whether some enabled type has a place to go. The wood is taken later, in build(), when
// the type is known.
CostPtr BuildAbility::Cost(const Context&) {
  const auto canBeBuilt = [&](BuildingTypes type) { return !GetValidEnabledBuildLocations(ostrel(), type).empty(); };
  return BoolCost(std::ranges::any_of(OstrelBuildingTypes, canBeBuilt), match);
}

TargetInformations BuildAbility::Targets(Context&) {
  // Drops the repeats, so that a clearing is offered once however many types fit there.
  return BuildEntityListTI(DistinctBy(GetAllValidEnabledBuildLocations(ostrel()), std::identity()),
                           "kavon.varne.abilities.OstrelBryxAbilities.BuildAbility",
                           {.kind = "OstrelBuildingClearingSelection"});
}

Steps<ActionPtr> BuildAbility::Action(Context context) {
  co_yield SetChosenAbility();
  if (auto* clearing = GetAbilityEntityTarget<KavonBoardNode>(context)) {
    co_yield FireEvent("PostBuildLocationSelected", match);
    co_yield Each(chooseBuilding(clearing));
  }
  // Also reached when chooseBuilding() gives up, because an early return there ends only the
  // nested steps.
  co_yield ClearChosenAbility();
}

// Lets the player choose a building for the clearing. Buildings that can't be built there are shown as well; choosing
// one of them cancels the question.
Steps<ActionPtr> BuildAbility::chooseBuilding(KavonBoardNode* clearing) {
  OstrelBryxPlayer& player = ostrel();
  ArchetypeCustomChoice::Buttons buttons;
  for (BuildingTypes type : OstrelBuildingTypes) {
    if (player.EnabledBuildingType(type)) buttons.push_back(buttonFor(player, type, clearing));
  }
  // This is true for an empty list too, so no question without buttons is asked.
  if (std::ranges::all_of(buttons, isDisabled)) co_return;

  auto pick = Make<ArchetypeCustomChoice>(buttons, match);
  pick->Ask(player, OstrelPrompts::Building);
  pick->kind = "OstrelBuildingSelection";
  pick->forced = false;
  pick->source = clearing->entityID;
  pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::Cancel);
  co_yield pick;
  // The answer is an index into buttons, not into OstrelBuildingTypes: if the first type isn't
  // enabled, 0 stands for the second. That is why the type is read from the button below. A
  // negative index means that no building was chosen.
  if (!pick->succeeded || pick->targets.front() < 0) co_return;
  const auto button = buttons[pick->targets.front()];
  if (isDisabled(button)) co_return;
  co_yield Each(build(*button->GetAttributeValue(KavonAttributes::BuildingType), clearing));
}

Steps<ActionPtr> BuildAbility::build(BuildingTypes type, KavonBoardNode* clearing) {
  OstrelBryxPlayer& player = ostrel();
  Entity* building = IOstrelPlayerPropertiesUtils::EntityForBuildingType(player, type);
  if (!building) co_return;
  // The payment comes before the undo entry and the move, so if it fails, the build ends with no
  // entry, no building placed and no action spent.
  const auto payment = Make<RemoveWoodForBuilding>(player, *clearing, type);
  co_yield payment;
  if (!payment->succeeded) co_return;

  // Both are read before the building leaves its slot on the track, because this can change them.
  const int points = player.GetVPForBuilding(type);
  const int drawsBefore = player.AdditionalDraws();

  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield undo.ChangeAttribute(KavonAttributes::RemainingActions, player.RemainingActions());
  // Known only once the wood has been removed. Undo() returns one wood for each entry in this
  // list.
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, payment->removedWoodClearings);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, building->entityID);
  co_yield AddGameLog(
      KavonGameLog("Log.Build").WithFaction(player).WithSuit(*clearing).WithBuildingName(*building).WithZoom(*clearing),
      match, &undo);

  co_yield MoveCameraTo(*clearing, {.suppressForPlayer = &player});
  co_yield Make<Move>(*building, *clearing, match);
  co_yield GainVP(player, points, "build", {.undoNode = &undo, .boardSource = building});
  if (player.AdditionalDraws() > drawsBefore) co_yield PlayFXAt("IncreaseCardDraw", player);

  co_yield player.SpendAction();
  co_yield FireEvent("PostBuild", match);
  // The second event carries the type in its name, for listeners that wait for one kind of
  // building.
  co_yield FireEvent("PostBuild" + EnumUtil::ToString(type), match);
  // The new building can change who rules, so this has to follow the move.
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
}

// Sends the building back to its home, then refills the noted clearings from the tokens area. The
// wood tokens needn't be the same ones that were paid. If the area runs out, the remaining
// clearings get nothing.
Steps<ActionPtr> BuildAbility::Undo(UndoNode* node, Context) {
  OstrelBryxPlayer& player = ostrel();
  Entity& building = *Noted(*node, KavonAttributes::ChosenEntity);
  co_yield Make<Move>(building, player.GetBuildingHome(building), match);
  for (Entity* clearing : Noted(*node, KavonAttributes::ChosenTargets)) {
    if (Entity* wood = FirstWood(*player.tokensArea)) co_yield Make<Move>(*wood, *clearing, match);
  }
}

std::shared_ptr<AIChoice> BuildAbility::Evaluate(const KavonAIChoiceContext& context) {
  auto choice = Make<AIChoiceSelectionWithTargets>(this, context, -100);
  auto clearings = AsEntities<KavonBoardNode>(choice->GetTargetInfo()->validTargets, match);
  // Keeps the order on the board from deciding between clearings of equal rank.
  foundation::Shuffle(clearings);
  for (const KavonBoardNode* clearing : clearings) {
    choice->UpdateChoice(rankOfSite(*clearing, context.player), clearing->entityID);
  }
  return choice;
}

// Takes the maximum instead of a sum, because one use puts up one building. Without a valid place
// for any type, the result is 0.
int BuildAbility::GetPossibleVPFromAbility(KavonPlayerEntity&) {
  OstrelBryxPlayer& player = ostrel();
  int best = 0;
  for (BuildingTypes type : OstrelBuildingTypes) {
    if (!player.ValidBuildLocationsForType(type).empty()) best = std::max(best, player.GetVPForBuilding(type));
  }
  return best;
}

}  // namespace game

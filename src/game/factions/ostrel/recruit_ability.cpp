/*
 * Places new warriors at the player's recruiters, one for each building. Action() spends the
 * action and opens an undo entry. Then it places all recruits at once or, if the supply is short,
 * places a first batch and lets recruitOneByOne() ask about the rest. The clearings used so far
 * are kept in ChosenTargets on the undo node, from which Resume() continues an interrupted choice
 * and Undo() recalls the warriors. Both ways end in finish(), which writes the log and clears the
 * chosen ability.
 */
#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "foundation/util/sequences.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/entities/ai_judgement.h"
#include "game/factions/ostrel/ostrel_abilities.h"
#include "game/factions/pieces.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

namespace game {
namespace {

constexpr const char* prompt = "kavon.varne.abilities.OstrelBryxAbilities.RecruitAbilityWithCount";

using Clearings = std::vector<KavonBoardNode*>;

// A clearing with two recruiters is in this list twice, so its size is the number of buildings,
// not of clearings.
Clearings recruiters(OstrelBryxPlayer& player) { return ClearingsWith(BuildingTypes::Recruiter, player); }
int supply(const KavonPlayerEntity& player) { return static_cast<int>(player.warriorArea->Children().size()); }

// Returns the clearings where warriors were placed. A clearing is listed once for each of its new warriors.
std::vector<EntityID> recruitedAt(const UndoNode& node) {
  return node.GetAttributeValue(KavonAttributes::ChosenTargets, {});
}

// Returns a recruiter for each clearing in the list. A clearing that is listed several times gets a different one each
// time, or nullptr when it has no more.
Pieces recruitersIn(const Clearings& clearings) {
  Pieces buildings;
  for (const KavonBoardNode* clearing : clearings) {
    // Skips recruiters that are already in `buildings`. For the list {A, A, B} with two recruiters
    // in A, the second A therefore finds the second building.
    const auto unused = std::ranges::find_if(clearing->Children(), [&](Entity* piece) {
      return BuildingType(*piece) == BuildingTypes::Recruiter && std::ranges::count(buildings, piece) == 0;
    });
    // The nullptr keeps the result as long as `clearings`, because placeRecruits() reads both
    // lists with the same index.
    buildings.push_back(unused == clearing->Children().end() ? nullptr : *unused);
  }
  return buildings;
}

}  // namespace

CostPtr RecruitAbility::Cost(const Context&) {
  return HasWarriors(match)->Then(BoolCost(!recruiters(ostrel()).empty(), match))->Then(RecruitOnlyOnce(match));
}

// Usually, every recruiter gets a warrior. If there are too few warriors, this asks where to place the first one, and
// recruitOneByOne() asks about the others.
TargetInformations RecruitAbility::Targets(Context&) {
  OstrelBryxPlayer& player = ostrel();
  const Clearings clearings = recruiters(player);
  // With 2 warriors and 3 recruiters, the player picks one clearing. With 3 warriors and 3
  // recruiters, the supply is just enough, and min and max are both 3, the whole list.
  const bool isShort = supply(player) < std::ssize(clearings);
  const int number = isShort ? 1 : static_cast<int>(clearings.size());
  TargetInformations steps = BuildEntityListTI(
      clearings, prompt,
      {.max = number, .min = number, .forced = true, .textVariables = TextVariables("[X]", supply(player))});
  steps.front()->selected = isShort;
  steps.front()->overrideKind.reset();
  return steps;
}

Steps<ActionPtr> RecruitAbility::Action(Context context) {
  OstrelBryxPlayer& player = ostrel();
  // Read before the action is spent, because the undo node has to keep the number from before.
  const int actionsBefore = player.RemainingActions();
  co_yield player.SpendAction();
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield undo.ChangeAttribute(KavonAttributes::RemainingActions, actionsBefore);

  Clearings served = recruiters(player);
  if (supply(player) >= std::ssize(served)) {
    co_yield Each(placeRecruits(served, &undo));
    co_yield Each(finish(served, &undo));
    co_return;
  }
  // If the player hasn't chosen a clearing, the first recruiters in the list get the warriors that are left.
  served.resize(supply(player));
  // With 2 warriors and recruiters in A, B and C, choosing C leaves one warrior for
  // recruitOneByOne() to ask about. Without a choice, A and B are served, the supply is empty, and
  // recruitOneByOne() goes straight to finish().
  if (auto* chosen = GetAbilityEntityTarget<KavonBoardNode>(context)) served = {chosen};
  co_yield Each(placeRecruits(served, &undo));
  // Stays set while the player is being asked, until finish() clears it.
  co_yield SetChosenAbility();
  co_yield Each(recruitOneByOne(served, &undo));
}

// Needs no state of its own, because the undo node lists each clearing that was already served.
Steps<ActionPtr> RecruitAbility::Resume() {
  UndoNode* node = GetLatestUndoNode(match);
  if (!node) co_return;
  co_yield Each(recruitOneByOne(AsEntities<KavonBoardNode>(recruitedAt(*node), match), node));
}

Steps<ActionPtr> RecruitAbility::recruitOneByOne(Clearings served, UndoNode* undoNode) {
  OstrelBryxPlayer& player = ostrel();
  while (supply(player) > 0 && !match.forceGameOver) {
    const Clearings waiting = Without(recruiters(player), served);
    if (waiting.empty()) break;
    // At this point the earlier recruits are on the board and recorded on the undo node, so a
    // saved match has both or neither of them.
    player.SaveGame({.clearDisplayActions = true});
    auto pick = Make<SelectedFrom>(waiting, match);
    pick->min = 1;
    pick->Ask(player, prompt, TextVariables("[X]", supply(player)));
    co_yield pick;
    // After a failed pick nothing is added to `served`, so the loop asks the same question again,
    // unless the game has been ended.
    if (auto* clearing = pick->succeeded ? dynamic_cast<KavonBoardNode*>(pick->targets.front()) : nullptr) {
      served.push_back(clearing);
      co_yield Each(placeRecruits({clearing}, undoNode));
    }
  }
  co_yield Each(finish(served, undoNode));
}

Steps<ActionPtr> RecruitAbility::placeRecruits(Clearings clearings, UndoNode* undoNode) {
  OstrelBryxPlayer& player = ostrel();
  // Appends to the earlier entries instead of replacing them, because this runs once for each
  // choice and Undo() needs the clearings of all of them.
  std::vector<EntityID> recorded = recruitedAt(*undoNode);
  for (const KavonBoardNode* clearing : clearings) recorded.push_back(clearing->entityID);
  co_yield undoNode->ChangeAttribute(KavonAttributes::ChosenTargets, std::move(recorded));

  SequenceHelper sequence("Recruit", match);
  const Pieces buildings = recruitersIn(clearings);
  // Must come before the warriors move, because it pairs the buildings with the warriors that are
  // first in the supply now.
  ShowRecruitsFrom(buildings, player, sequence);
  co_yield sequence.Start();
  for (std::size_t at = 0; at < clearings.size(); ++at) {
    co_yield MoveCameraTo(*clearings[at]);
    if (buildings[at]) co_yield PlayFXAt("Recruit", *buildings[at]);
    co_yield Make<DrawCard>(*player.warriorArea, *clearings[at], match);
  }
  // One update after the loop is enough, as the rule of the clearings only has to be right once
  // all recruits have arrived.
  co_yield Make<AssignNodeRulingFactions>(clearings, match);
  co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
  co_yield sequence.Stop();
}

Steps<ActionPtr> RecruitAbility::finish(Clearings served, UndoNode* undoNode) {
  OstrelBryxPlayer& player = ostrel();
  if (!served.empty()) {
    // A single recruit is logged with its clearing, several only with their number.
    KavonGameLog line = served.size() == 1
                            ? KavonGameLog("Log.Recruit.single").WithSuit(*served.front()).WithZoom(*served.front())
                            : KavonGameLog("Log.Recruit.multiple").WithAmt(static_cast<int>(served.size()));
    co_yield AddGameLog(line.WithFaction(player), match, undoNode);
  }
  co_yield player.MightyArmyAchievement();
  co_yield ClearChosenAbility();
  co_yield FireEvent("PostRecruit", match);
}

Steps<ActionPtr> RecruitAbility::Undo(UndoNode* node, Context) {
  OstrelBryxPlayer& player = ostrel();
  // Each entry recalls one warrior, so a clearing that is listed twice gives back two.
  for (const Entity* clearing : AsEntities(recruitedAt(*node), match)) co_yield RecallWarriors(player, *clearing);
  co_yield ChangeAttribute(player, KavonAttributes::HasRecruited, false);
}

std::shared_ptr<AIChoice> RecruitAbility::Evaluate(const KavonAIChoiceContext& context) {
  auto choice = Make<AIChoiceSelectionWithTargets>(this, context, 8);
  choice->DefaultTarget();
  return choice;
}

}  // namespace game

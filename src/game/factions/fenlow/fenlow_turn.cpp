#include "game/factions/fenlow/fenlow_turn.h"

#include <algorithm>
#include <functional>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/fenlow/uprising.h"
#include "game/factions/pieces.h"
#include "game/match/prompts.h"
#include "game/pickers/game_pickers.h"
#include "game/records/hint_strength.h"
#include "game/records/hints.h"
#include "game/records/playmat_records.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/first_time_hints.h"
#include "game/setup/match_init_data.h"
#include "game/turn/ability_loops.h"
#include "game/turn/reconnect.h"

namespace game {
namespace {

namespace Alliance = IAlliancePlayerPropertiesUtils;
using Clearings = std::vector<KavonBoardNode*>;

constexpr int startingSupporters = 3;
constexpr int startingWarriors = 3;

// Asks the player in birdsong to choose a clearing or an ability. Then runs the action `Deed` in the chosen clearing,
// or the chosen ability. `succeeded` tells whether the player chose anything.
template <class Deed>
class BirdsongChoice : public KavonAction {
 public:
  BirdsongChoice(FenlowAlliancePlayer& player, const Clearings& clearings, const AbilityList& abilities,
                 std::string_view prompt, std::string kind, PhaseButtonTypes button)
      : KavonAction(player.match), player(player) {
    context.emplace(player);
    TargetMap offered;
    for (const KavonBoardNode* clearing : clearings) offered[clearing->entityID] = {};
    for (AbilityDefinition* ability : abilities) offered[ability->GetSourceEntityID()] = ability->Targets(*context);
    pick = Make<SelectTargetsFrom>(std::move(offered), match);
    pick->Ask(player, prompt);
    pick->kind = std::move(kind);
    pick->forced = false;
    pick->Has(KavonAttributes::GeneralPhaseButton, button);
    pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, StepTwoPhaseButtons(abilities));
  }

  // Shows at each clearing the suits of the supporters that the player would have to spend there. The suits are set
  // both as attributes and as target preferences.
  void Highlight(const Clearings& clearings, const std::function<int(const Entity& clearing)>& cost) {
    const auto hintsOf = [&](const KavonBoardNode& clearing) {
      const std::vector<Suits> suits = player.SuitsToSpend(clearing, cost(clearing));
      for (Suits suit : suits) {
        pick->targetPreferences.emplace_back(clearing.entityID, TargetPreference(KavonHintStrength::FromSuit(suit)));
      }
      MutableAttributes hints;
      hints.SetAttribute(KavonAttributes::ScoredSuits, suits);
      return hints;
    };
    pick->Has(KavonAttributes::KavonHinting, KavonHintUtils::HintValuesFor(clearings, hintsOf));
  }

 private:
  Steps<ActionPtr> execute() override {
    const auto choice = Make<AbilityChoice>(player, pick);
    choice->answerAction = AsAction([this] { return follow(); }, match);
    co_yield choice;
    succeeded = !choice->passed;
  }

  Steps<ActionPtr> follow() {
    const std::shared_ptr<EntityIDTargetResponses> answer = pick->targets.front();
    Entity* chosen = FindEntity(match, answer->entityID);
    if (auto* clearing = dynamic_cast<KavonBoardNode*>(chosen)) {
      co_yield Make<Deed>(player, *clearing);
    } else if (chosen) {
      co_yield WithContext(Make<ReccuringAbilitySelection>(match), context->WithTarget(answer));
    }
  }

  FenlowAlliancePlayer& player;
  std::shared_ptr<SelectTargetsFrom> pick;
};

}  // namespace

// ---- Set-up

Steps<ActionPtr> FenlowAllianceSetup::execute() {
  const bool warriorsCraft = player.tpMatchInitData->useWarriorsToCraft;
  const SequenceHelper sequence("Setup", match);
  co_yield sequence.Start();
  if (KavonBoardNode* corner = warriorsCraft ? freeCorner() : nullptr) {
    co_yield MoveAll(FirstOf(player.warriorArea->Children(), startingWarriors), *corner);
  }
  if (!warriorsCraft || match.matchInitData->scenarioRules.allStartWithSupporters) {
    co_yield MoveAll(FirstOf(match.playmat->deck->Children(), startingSupporters), *player.supporters);
  }
  co_yield sequence.Stop();

  co_yield PlayerSetupActionUtils::MoveToNextPlayerSetup(player);
  player.SaveGame({.clearDisplayActions = true});
}

// Returns the first corner where no other faction has a building or token, or nullptr if there is none.
KavonBoardNode* FenlowAllianceSetup::freeCorner() const {
  const auto isClaim = [&](const Entity* piece) {
    return (PieceType(*piece) == PieceTypes::Building || PieceType(*piece) == PieceTypes::Token) &&
           Faction(*piece) != Factions::Invalid && Faction(*piece) != player.faction;
  };
  for (KavonBoardNode* node : OpenCorners(player)) {
    if (std::ranges::none_of(node->Children(), isClaim)) return node;
  }
  return nullptr;
}

// ---- Birdsong

Steps<ActionPtr> FenlowAllianceBirdsongAction::execute() {
  if (isAt(FenlowCheckpoints::Revolt)) {
    co_yield Each(revolts());
    co_yield player.TransitionCurrentTurnLocation(FenlowCheckpoints::Revolt, FenlowCheckpoints::Sympathy);
    co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
  }
  if (isAt(FenlowCheckpoints::Sympathy)) {
    co_yield Each(sympathy());
    co_yield player.TransitionCurrentTurnLocation(FenlowCheckpoints::Sympathy, Checkpoints::BirdsongDone);
  }
}

AbilityList FenlowAllianceBirdsongAction::generalAbilities() const {
  AbilityList abilities = CardAbilities(player, *player.persistentArea, AbilityTypes::BirdsongActivated, *context);
  match.playmat->undo->AddUndoToSelection(abilities, &player);
  return abilities;
}

// Asks the player where to revolt, at least once, unless the scenario forbids revolts. Asks again until the player
// passes or has no choice left, not even to undo a step.
Steps<ActionPtr> FenlowAllianceBirdsongAction::revolts() {
  for (bool goOn = player.tpMatchInitData->canRevolt; goOn;) {
    co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);

    const Clearings clearings = player.GetAvailableNodesForRevolt();
    const auto choice = Make<BirdsongChoice<Revolt>>(
        player, clearings, generalAbilities(), clearings.empty() ? FenlowPrompts::NoRevolt : FenlowPrompts::Revolt,
        "RevoltSelection", clearings.empty() ? PhaseButtonTypes::None : PhaseButtonTypes::Skip);
    choice->Highlight(clearings, [](const Entity&) { return FenlowAlliancePlayer::RevoltCost; });
    co_yield choice;

    goOn = choice->succeeded && isAt(FenlowCheckpoints::Revolt) &&
           (!player.GetAvailableNodesForRevolt().empty() || !generalAbilities().empty());
    player.SaveGame({.clearDisplayActions = true});
  }
}

// Asks the player where to place sympathy tokens, unless none is left on the track. Asks at least once, and then again
// until the player passes or has nothing left to choose but to undo a step.
Steps<ActionPtr> FenlowAllianceBirdsongAction::sympathy() {
  for (bool isFirst = true; isAt(FenlowCheckpoints::Sympathy) && !player.tokensArea->Children().empty();
       isFirst = false) {
    const Clearings clearings = Alliance::GetAvailableNodesForSympathy(player, /*requireNextToSympathy=*/true);
    const AbilityList abilities = generalAbilities();
    const char* prompt = !clearings.empty()           ? FenlowPrompts::Sympathy
                         : HasMoreThanUndo(abilities) ? Prompts::BirdsongActivations
                                                      : FenlowPrompts::NoSympathy;
    if (!isFirst && clearings.empty() && !HasMoreThanUndo(abilities)) co_return;

    const auto guarded = std::ranges::find_if(
        clearings, [&](const KavonBoardNode* clearing) { return Alliance::IsUnderMartialLaw(player, *clearing); });
    if (guarded != clearings.end()) co_yield FirstTimeHint(FirstTimeHints::MartialLaw, player, **guarded);

    const auto choice = Make<BirdsongChoice<SpreadSympathy>>(player, clearings, abilities, prompt, "SympathySelection",
                                                             PhaseButtonTypes::MoveToDaylight);
    choice->Highlight(player.GetSympathyCandidates(),
                      [&](const Entity& clearing) { return player.CostOfSpreadingSympathy(clearing); });
    co_yield choice;
    player.SaveGame({.clearDisplayActions = true});
    if (!choice->succeeded) co_return;
  }
}

// ---- Daylight

AbilityList FenlowAllianceDaylightAction::offered() const {
  return DaylightAbilitiesWith(player.GetDaylightActions(*context), player, *context);
}

Steps<ActionPtr> FenlowAllianceDaylightAction::execute() {
  if (!isAt(Checkpoints::Daylight)) co_return;
  if (player.CanCraftExceptForItem()) co_yield FirstTimeHint(FirstTimeHints::NoItemToCraft, player);
  co_yield Each(ReconnectablePhaseUtils::ReconnectActions(&player));

  // The first question is asked even if all that the player can do is to undo a step.
  AbilityList abilities = offered();
  for (bool goOn = !abilities.empty() && isAt(Checkpoints::Daylight); goOn;) {
    co_yield FireEvent("BeforeDaylightPrompt", match);
    const auto pick = OfferAbilities(abilities, player, FenlowPrompts::Daylight);
    pick->kind = "AllianceDaylight";
    pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::MoveToEvening);
    pick->Has(KavonAttributes::CanActivateDominance, true);
    const auto choice = Make<AbilityChoice>(player, pick, AbilityChoice::Pass::IsAStepAmongOthers);
    co_yield choice;

    abilities = offered();
    goOn = !choice->passed && isAt(Checkpoints::Daylight) && HasMoreThanUndo(abilities);
    player.SaveGame({.clearDisplayActions = true});
  }
  co_yield player.TransitionCurrentTurnLocation(Checkpoints::Daylight, Checkpoints::DaylightDone);
}

// ---- Evening

Steps<ActionPtr> FenlowAllianceEveningAction::execute() {
  if (isAt(Checkpoints::Evening)) {
    const int officers = static_cast<int>(player.officerPile->Children().size());
    co_yield ChangeAttribute(player, KavonAttributes::RemainingActions, officers);
    co_yield player.SetCurrentTurnLocation(FenlowCheckpoints::Operations);
  }
  if (isAt(FenlowCheckpoints::Operations)) {
    co_yield Each(ReconnectablePhaseUtils::ReconnectActions(&player));
    co_yield Each(operations());
    co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
    co_yield ChangeAttribute(player, KavonAttributes::RemainingActions, 0);
    co_yield player.TransitionCurrentTurnLocation(FenlowCheckpoints::Operations, FenlowCheckpoints::Draw);
  }
  if (isAt(FenlowCheckpoints::Draw)) {
    co_yield DrawThenDiscard(player, 1 + player.AdditionalDraws());
    co_yield player.TransitionCurrentTurnLocation(FenlowCheckpoints::Draw, FenlowCheckpoints::TurnDone);
  }
}

// Asks the player for one operation after the other, until the player passes or has no choice left. The player is also
// asked if the only choice is to undo a step. This is the last chance to undo these steps, because they become final
// when the player draws cards.
Steps<ActionPtr> FenlowAllianceEveningAction::operations() {
  while (isAt(FenlowCheckpoints::Operations)) {
    // Outrage and field hospitals are settled first, because they change what the player can do and what can be undone.
    co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
    const AbilityList abilities = player.GetEveningActions(*context);
    if (abilities.empty() || !isAt(FenlowCheckpoints::Operations)) co_return;
    co_yield FireEvent("FenlowEveningEvent", match);

    const bool onlyUndo = !HasMoreThanUndo(abilities);
    const auto pick = OfferAbilities(abilities, player, onlyUndo ? Prompts::EndTurn : FenlowPrompts::Evening);
    pick->kind = "AllianceEvening";
    pick->Has(KavonAttributes::GeneralPhaseButton, onlyUndo ? PhaseButtonTypes::None : PhaseButtonTypes::Skip);
    pick->Has(KavonAttributes::ThisWillEndTurnIfPassed, true);
    const auto choice = Make<AbilityChoice>(player, pick, AbilityChoice::Pass::IsFinal);
    co_yield choice;
    player.SaveGame({.clearDisplayActions = true});
    if (choice->passed) co_return;
  }
}

}  // namespace game

#include "game/factions/ebbling/ebbling_turn.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/tc_attributes.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/factions/ebbling/ebbling_prompts.h"
#include "game/factions/ebbling/funds.h"
#include "game/factions/ebbling/prices.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/undo_actions.h"
#include "game/turn/ability_loops.h"
#include "game/turn/reconnect.h"

namespace game {
namespace {

constexpr int protectionWarriors = 2;

// Returns an undo node for an automatic step of birdsong, or nullptr if the player has no earlier step to undo. The
// caller makes it a child of the earlier step's node, so that both steps are undone together. If only the earlier step
// was undone, birdsong would run again and repeat the automatic step.
UndoNode* newIncomeNode(EbblingCompanyPlayer& player) {
  if (!GetLatestUndoNode(player.match)) return nullptr;
  UndoNode& node = Create<UndoNode>(player.match, &player);
  node.SetAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::EbblingGatherFunds);
  return &node;
}

ActionPtr tellIncome(std::string_view key, EbblingCompanyPlayer& player, int amount) {
  return AddGameLog(KavonGameLog(key).WithFaction(player).WithAmt(amount), player.match,
                    GetLatestUndoNode(player.match));
}

}  // namespace

// ---- Birdsong

Steps<ActionPtr> EbblingCompanyBirdsongAction::execute() {
  if (isAt(EbblingCheckpoints::Income)) {
    co_yield Each(protectionism());
    co_yield Each(dividends());
    co_yield Each(gatherFunds());
    co_yield player.TransitionCurrentTurnLocation(EbblingCheckpoints::Income, EbblingCheckpoints::Activations);
  }
  if (isAt(EbblingCheckpoints::Activations)) {
    co_yield Make<BirdsongActivations>(player);
    co_yield player.TransitionCurrentTurnLocation(EbblingCheckpoints::Activations, Checkpoints::BirdsongDone);
  }
}

// If there are no payments, the faction pays itself with warriors from its supply.
Steps<ActionPtr> EbblingCompanyBirdsongAction::protectionism() {
  if (!player.payments->Children().empty()) co_return;
  const Pieces warriors = FirstOf(player.warriorArea->Children(), protectionWarriors);
  co_yield Each(transfer(warriors, player.payments));
  player.extraReports["Protectionism"] += protectionWarriors;
  co_yield tellIncome("log.ebbling.protectionism", player, static_cast<int>(warriors.size()));
}

// Scores a point for every two funds that were left unused in the last turn, if a trade post is on the board.
Steps<ActionPtr> EbblingCompanyBirdsongAction::dividends() {
  const int points = PointsToScore(player, player.FundCount() / 2);
  if (points == 0 || player.GetActiveTokens(TokenTypes::TradePost).empty()) co_return;
  UndoNode* undo = newIncomeNode(player);
  if (undo) co_yield undo->Add(GetLatestUndoNode(match));

  SequenceHelper sequence("EbblingScoreDividends", match);
  sequence.Has(KavonAttributes::VictoryPoints, points);
  co_yield sequence.Start();
  co_yield GainVP(player, points, "dividends", {.reportLog = false, .undoNode = undo});
  co_yield sequence.Stop();
  co_yield tellIncome("log.ebbling.dividends", player, points);
}

Steps<ActionPtr> EbblingCompanyBirdsongAction::gatherFunds() {
  co_yield FireEvent("PreGatherFunds", match);
  const int before = player.FundCount();
  co_yield Each(transfer(player.payments->Children(), player.funds));
  co_yield Each(transfer(player.committed->Children(), player.funds));
  co_yield tellIncome("log.ebbling.gather", player, player.FundCount() - before);
  co_yield FireEvent("PostGatherFunds", match);
}

// Moves the warriors to `box`. They must all come from the same place, because the undo node records only one place.
Steps<ActionPtr> EbblingCompanyBirdsongAction::transfer(Pieces warriors, Entity* box) {
  if (warriors.empty()) co_return;
  if (UndoNode* undo = newIncomeNode(player)) {
    co_yield undo->Add(GetLatestUndoNode(match));
    co_yield undo->ChangeAttribute(KavonAttributes::ChosenEntity, warriors.front()->Parent()->entityID);
    co_yield undo->ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(warriors));
  }
  co_yield MoveAll(warriors, *box);
}

Steps<ActionPtr> UndoEbblingGatherFunds(UndoNode* node) {
  EbblingCompanyPlayer& player = TraderOf(*node);
  if (Entity* origin = Noted(*node, KavonAttributes::ChosenEntity)) {
    Entity* box = origin == player.warriorArea ? player.payments : player.funds;
    co_yield Each(TakeBackWarriors(Noted(*node, KavonAttributes::ChosenTargets), box, origin));
  }
}

// ---- Daylight

Steps<ActionPtr> EbblingCompanyDaylightAction::execute() {
  if (!isAt(Checkpoints::Daylight)) co_return;
  co_yield Each(ReconnectablePhaseUtils::ReconnectActions(&player));

  while (true) {
    // The player must pay for outrage and lost trade posts before the next question, because they cost cards and funds.
    co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
    if (!isAt(Checkpoints::Daylight)) co_return;
    const AbilityList abilities = DaylightAbilitiesWith(player.GetChoiceAbilities(*context), player, *context);
    if (abilities.empty()) break;

    const auto pick = OfferAbilities(abilities, player, EbblingPrompts::Daylight);
    pick->kind = "EbblingDaylight";
    pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::MoveToEvening);
    pick->Has(KavonAttributes::CanActivateDominance, true);
    const auto choice = Make<AbilityChoice>(player, pick);
    co_yield choice;
    if (choice->passed) break;
    player.SaveGame({.clearDisplayActions = true});
  }
  co_yield player.TransitionCurrentTurnLocation(Checkpoints::Daylight, Checkpoints::DaylightDone);
}

// ---- Evening

Steps<ActionPtr> EbblingCompanyEveningAction::execute() {
  if (isAt(EbblingCheckpoints::Discard)) {
    if (isDiscarding()) co_yield DiscardDownToHandLimit(player);
    co_yield player.TransitionCurrentTurnLocation(EbblingCheckpoints::Discard, EbblingCheckpoints::Prices);
  }
  if (isAt(EbblingCheckpoints::Prices)) {
    if (player.SellsServices()) {
      co_yield Each(SetEbblingPrices(&player, /*logAllPrices=*/false));
    }
    co_yield player.TransitionCurrentTurnLocation(EbblingCheckpoints::Prices, EbblingCheckpoints::TurnDone);
  }
  if (!isAt(EbblingCheckpoints::TurnDone)) co_return;
  if (const auto pick = ConfirmEndOfTurn(player)) co_yield pick;
  if (isAt(EbblingCheckpoints::TurnDone)) {
    co_yield ChangeAttribute(player, KavonAttributes::ExhaustedCraftingSuits, EbblingCompanyPlayer::BySuit());
  }
}

// Returns whether the player has too many cards, or has just discarded one. The second case is for a match that was
// left while the player could still undo the discard.
bool EbblingCompanyEveningAction::isDiscarding() const {
  const UndoNode* latest = GetLatestUndoNode(match);
  return std::ssize(player.hand->Children()) > HandLimit ||
         (latest && latest->GetAttributeValue(TCAttributes::ActionUndoID) == ActionUndoIDs::DiscardAtLimit);
}

}  // namespace game

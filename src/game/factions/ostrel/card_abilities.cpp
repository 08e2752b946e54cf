/*
 * Trades a card from the hand for a wood token at a matching sawmill, or for one more action. Both
 * abilities offer only cards that can be used, discard the chosen one, and note on an undo entry
 * what Undo() needs to bring it back. Overwork discards before the clearing is settled, so it has
 * a second way back: without a clearing, the card returns to the hand at once and no undo entry is
 * made. For a computer player, both favor cards of low value.
 */
#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "foundation/util/extremes.h"
#include "foundation/util/sequences.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/cards/suits.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_abilities.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/ostrel/wood.h"
#include "game/factions/pieces.h"
#include "game/records/playmat_records.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

// The two abilities of the industrial faction that cost a card.
namespace game {
namespace {

// The value of LastOverworkRound before the first overwork.
constexpr int never = -1;

// The clearings with a sawmill that the card matches.
std::vector<KavonBoardNode*> clearingsToOverwork(OstrelBryxPlayer& player, const Entity& card) {
  // Repeats are dropped so that a clearing with two sawmills counts once. Otherwise Action() would
  // ask the player to choose between two identical clearings.
  std::vector<KavonBoardNode*> clearings = DistinctBy(ClearingsWith(BuildingTypes::Sawmill, player), std::identity());
  std::erase_if(clearings, [&](Entity* node) { return !FitsSuit(Suit(card), Suit(*node)); });
  return clearings;
}

}  // namespace

// ---- Overwork

CostPtr OverworkAbility::Cost(const Context&) {
  // Needs both wood to place and a card that matches a sawmill; either one alone isn't enough.
  return HasTokensOfType(TokenTypes::Wood, match)
      ->Then(HasCardsInHandWithSuitThatMatchesBuildingTypes(BuildingTypes::Sawmill, match));
}

TargetInformations OverworkAbility::Targets(Context&) {
  OstrelBryxPlayer& player = ostrel();
  // Works on a copy, so that erasing cards here leaves the hand as it is.
  std::vector<Entity*> cards = player.hand->Children();
  std::erase_if(cards, [&](const Entity* card) { return clearingsToOverwork(player, *card).empty(); });
  return BuildEntityListTI(cards, "kavon.varne.abilities.OstrelBryxAbilities.OverworkAbility.Discard");
}

Steps<ActionPtr> OverworkAbility::Action(Context context) {
  OstrelBryxPlayer& player = ostrel();
  co_yield SetChosenAbility();
  if (Entity* card = GetAbilityEntityTarget(context)) {
    // The card is discarded before the player picks a clearing. Any way out without a clearing
    // must therefore take it back, as the last branch does.
    co_yield Make<Discard>(*card);
    const std::vector<KavonBoardNode*> clearings = clearingsToOverwork(player, *card);
    // With exactly one clearing there is nothing to ask. With none, or after a cancelled question,
    // this stays null.
    KavonBoardNode* clearing = clearings.size() == 1 ? clearings.front() : nullptr;
    if (clearings.size() > 1) {
      auto pick = Make<SelectedFrom>(clearings, match);
      pick->Ask(player, OstrelPrompts::Overwork);
      pick->forced = false;
      pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Cancel}});
      co_yield pick;
      if (pick->succeeded) clearing = dynamic_cast<KavonBoardNode*>(pick->targets.front());
    }
    if (clearing) {
      co_yield Each(overwork(card, clearing));
    } else {
      // No action has been spent at this point, since that happens in overwork(), so returning the
      // card is enough.
      co_yield Each(TakeBackDiscard(card, player.hand));
    }
    co_yield FireEvent("PostOverwork", match);
  }
  co_yield ClearChosenAbility();
}

Steps<ActionPtr> OverworkAbility::overwork(Entity* card, KavonBoardNode* clearing) {
  OstrelBryxPlayer& player = ostrel();
  // Read before SpendAction() changes it, though it is noted on the undo entry only at the end.
  const int actionsBefore = player.RemainingActions();
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, clearing->entityID);
  co_yield MoveCameraTo(*clearing);
  co_yield PlayFXAt("Overwork", *clearing);
  co_yield PlaceNextWoodAtTarget(player, *clearing, &undo);
  co_yield player.SpendAction();

  // OnTurn() counts the turns of all players, so between two turns of a player it grows by the number of players.
  const int previous = player.GetAttributeValue(KavonAttributes::LastOverworkRound, never);
  const int turn = match.playmat->OnTurn();
  // With four players, an overwork on turn 5 and the next on turn 9 differ by 4, which earns the
  // achievement. A second one in the same turn differs by 0 and doesn't. The test for never is
  // needed because a first overwork on turn 3 would give 3 - (-1) = 4 as well.
  if (previous != never && turn - previous == std::ssize(match.players)) {
    co_yield GeneralAchievementEvent(player.accountID, {"overwork_twoturns"}, match);
  }
  co_yield ChangeAttribute(player, KavonAttributes::LastOverworkRound, turn);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenCardForExhausting, card->entityID);
  // Notes the older value, not the one just set. After a first overwork this is never, so that
  // undoing it makes the next one count as the first again.
  co_yield undo.ChangeAttribute(KavonAttributes::LastOverworkRound, previous);
  co_yield undo.ChangeAttribute(KavonAttributes::RemainingActions, actionsBefore);
}

// Restores the round of the last overwork, then returns the card to the hand and one wood from the
// clearing to the tokens area. It takes the first wood that it finds there, which needn't be the
// token that was placed.
Steps<ActionPtr> OverworkAbility::Undo(UndoNode* node, Context) {
  OstrelBryxPlayer& player = ostrel();
  Entity* card = Noted(*node, KavonAttributes::ChosenCardForExhausting);
  Entity& clearing = *Noted(*node, KavonAttributes::ChosenEntity);
  co_yield ChangeAttribute(player, KavonAttributes::LastOverworkRound,
                           node->GetAttributeValue(KavonAttributes::LastOverworkRound, never));
  co_yield PlayFXAt("UndoOverwork", clearing);
  co_yield Each(TakeBackDiscard(card, player.hand));
  if (Entity* wood = FirstWood(clearing)) co_yield Make<Move>(*wood, *player.tokensArea, match);
}

// Chooses the cheapest card. Among equally cheap ones, prefers a card that isn't a bird.
std::shared_ptr<AIChoice> OverworkAbility::Evaluate(const KavonAIChoiceContext& context) {
  auto choice = Make<AIChoiceSelectionWithTargets>(this, context, -100);
  // Only the cards that share the lowest value are rated below, so the preference for other suits
  // can't make a dearer card win.
  const auto byValue = OrderingOn([&](const Entity* card) { return context.player.aiProfile->CardValue(*card); });
  for (const Entity* card : AllMinBy(AsEntities(choice->GetTargetInfo()->validTargets, match), byValue)) {
    choice->UpdateChoice(Suit(*card) == Suits::Bird ? 1 : 2, card->entityID);
  }
  return choice;
}

// ---- One more action

CostPtr SpendBirdForAction::Cost(const Context&) { return HasCardTypeInHand(Suits::Bird, match); }

TargetInformations SpendBirdForAction::Targets(Context&) {
  // A copy again, so the hand keeps its other cards.
  std::vector<Entity*> birds = ostrel().hand->Children();
  std::erase_if(birds, [](const Entity* card) { return Suit(*card) != Suits::Bird; });
  return BuildEntityListTI(birds, "kavon.varne.abilities.OstrelBryxAbilities.SpendBirdForAction");
}

Steps<ActionPtr> SpendBirdForAction::Action(Context context) {
  OstrelBryxPlayer& player = ostrel();
  Entity* card = GetAbilityEntityTarget(context);
  // Leaves before the undo entry is created, so that no empty entry remains.
  if (!card) co_return;
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, card->entityID);
  // Must be noted before the action is added below, or the entry would hold the raised number.
  co_yield undo.ChangeAttribute(KavonAttributes::RemainingActions, player.RemainingActions());
  // Fired ahead of the discard, so listeners still find the card in the hand.
  co_yield FireEvent("PostSpendBird", match);

  const SequenceHelper sequence("SpendBirdForAction", match);
  co_yield sequence.Start();
  co_yield Make<Discard>(*card);
  co_yield Make<ModifyAttribute>(player, KavonAttributes::RemainingActions, 1);
  co_yield sequence.Stop();
  co_yield AddGameLog(KavonGameLog("Log.Plumeth").WithFaction(player), match, &undo);
}

// Brings the noted card back from the discards to the hand, inside a sequence of its own as in
// Action().
Steps<ActionPtr> SpendBirdForAction::Undo(UndoNode* node, Context) {
  OstrelBryxPlayer& player = ostrel();
  const SequenceHelper sequence("UndoSpendBirdForAction", match);
  co_yield sequence.Start();
  if (Entity* card = Noted(*node, KavonAttributes::ChosenEntity)) {
    co_yield Each(TakeBackDiscard(card, player.hand));
  }
  co_yield sequence.Stop();
}

std::shared_ptr<AIChoice> SpendBirdForAction::Evaluate(const KavonAIChoiceContext& context) {
  auto choice = Make<AIChoiceSelectionWithTargets>(this, context, -100);
  for (const Entity* card : AsEntities(choice->GetTargetInfo()->validTargets, match)) {
    // The value is negated so that the cheapest bird gets the highest rating: cards worth 3 and 7
    // are rated -3 and -7.
    choice->UpdateChoice(-context.player.aiProfile->CardValue(*card), card->entityID);
  }
  return choice;
}

}  // namespace game

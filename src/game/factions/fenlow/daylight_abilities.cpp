/*
 * Implements two ways to spend cards from the hand, each with a cost check, targets, an action, an
 * undo and a rating for computer players. Both abilities start with one chosen card and may then
 * ask for more: Mobilize until the player stops or room runs out, Train until the required number
 * lies in trainDiscard. What was moved is noted on an undo node under ChosenTargets, and Undo()
 * relies on exactly that record. Between prompts the game is saved, and Resume() picks up or
 * cancels what an interruption left half done.
 */
#include "game/factions/fenlow/daylight_abilities.h"

#include <algorithm>
#include <tuple>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/entities/ai_judgement.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/fenlow/fenlow_pieces.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/setup/player_init_data.h"

namespace game {
namespace {

using namespace fenlow;

// A computer player adds a card to the supporters if the card's value is below `worthKeeping`, or, while the player has
// no base, below `worthKeepingWithoutBase`.
constexpr int worthKeeping = 66;
constexpr int worthKeepingWithoutBase = 90;
// The rank of Mobilize if a card is cheap enough to give away. Otherwise the choice keeps the rank
// of 0 that it starts with.
constexpr int mobilizeRank = 5;
// Training is ranked by negated card values, which are below 0 for a card of any worth. The
// starting rank therefore has to lie well below 0, or such a card could not rank above it.
constexpr int noTrainingRank = -100;

}  // namespace

// ---- Mobilize

Pieces MobilizeAbility::mobilizableCards() const {
  // Cost, targets and the repeated prompt all take their cards from here, so a scenario without
  // birds is respected in each of them.
  const KavonPlayerEntity& player = Player();
  Pieces cards = player.hand->Children();
  if (!player.tpMatchInitData->canMobilizeBirds) {
    std::erase_if(cards, [](const Entity* card) { return Suit(*card) == Suits::Bird; });
  }
  return cards;
}

CostPtr MobilizeAbility::Cost(const Context&) {
  return BoolCost(!mobilizableCards().empty(), match)->Then(HasBaseOrLessThanMax(match));
}

TargetInformations MobilizeAbility::Targets(Context&) {
  return BuildEntityListTI(mobilizableCards(), FenlowPrompts::Mobilize);
}

Steps<ActionPtr> MobilizeAbility::Action(Context context) {
  const Pieces cards = GetAbilityEntityTargets(context);
  if (cards.empty()) co_return;
  KavonPlayerEntity& player = Player();

  co_yield SetChosenAbility();
  // Only one entry is created for the whole ability. The calls of mobilize() below add their cards
  // to the latest node, which is how a single undo can return all of them.
  co_yield match.CreateNewUndoEntry(player, this).add;
  for (Entity* card : cards) co_yield Each(mobilize(card));
  co_yield Each(mobilizeMore());
  co_yield ClearChosenAbility();
}

Steps<ActionPtr> MobilizeAbility::mobilize(Entity* card) {
  auto& player = Player<FenlowAlliancePlayer>();
  UndoNode* undo = GetLatestUndoNode(match);
  if (undo) {
    // The attribute is replaced as a whole, so the earlier IDs are read first and the new one is
    // appended. Writing only the new ID would make the undo forget the cards before it.
    std::vector<EntityID> mobilized = undo->GetAttributeValue(KavonAttributes::ChosenTargets, {});
    mobilized.push_back(card->entityID);
    co_yield undo->ChangeAttribute(KavonAttributes::ChosenTargets, std::move(mobilized));
  }
  co_yield AsSequence(Make<Move>(*card, *player.supporters, match), "Mobilize");
  co_yield AddGameLog(KavonGameLog("Log.Mobilize").WithFaction(player), match, undo);
}

Steps<ActionPtr> MobilizeAbility::mobilizeMore() {
  auto& player = Player<FenlowAlliancePlayer>();
  // The hand and the room are checked again before each prompt, because the previous pass changed
  // both. The loop ends without a prompt once no card qualifies or the pile is full.
  for (Pieces cards; !(cards = mobilizableCards()).empty() && player.HasRoomForSupporter();) {
    player.SaveGame({.clearDisplayActions = true});
    const auto pick = Make<SelectedFrom>(cards, match);
    pick->Ask(player, FenlowPrompts::Mobilize);
    // The player may decline, which ends the ability but keeps the cards that were already added.
    pick->forced = false;
    pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Skip}});
    co_yield pick;
    if (!pick->succeeded) co_return;
    co_yield Each(mobilize(pick->targets.front()));
    co_yield player.HintAtFullSupporters();
  }
}

// Asks for more cards if the ability was interrupted in a lesson. In other matches, the player can simply choose the
// ability again.
Steps<ActionPtr> MobilizeAbility::Resume() {
  if (!match.IsTutorial()) co_return;
  co_yield Each(mobilizeMore());
}

Steps<ActionPtr> MobilizeAbility::Undo(UndoNode* node, Context) {
  co_yield MoveAll(Noted(*node, KavonAttributes::ChosenTargets), *InsurgentsOf(*node).hand);
}

std::shared_ptr<AIChoice> MobilizeAbility::Evaluate(const KavonAIChoiceContext& context) {
  const auto choice = Make<AIChoiceSelectionWithTargets>(this, context, 0);
  FenlowAlliancePlayer& player = InsurgentsOf(*this);
  if (!player.HasRoomForSupporter()) return choice;
  const bool hasBase = player.BasesOnMap() > 0;

  // Among equally cheap cards, a player without a base chooses a bird, because birds help most toward the first revolt.
  Entity* cheapest = nullptr;
  std::pair<int, bool> lowest;
  for (Entity* card : AsEntities(choice->GetTargetInfo()->validTargets, match)) {
    // Pairs compare by value first, and false sorts before true. Without a base, a bird worth 40
    // gives (40, false) and beats another card's (40, true). With a base, the second part is true
    // for each card, so the first of several equally cheap cards stays.
    const std::pair order(context.player.aiProfile->CardValue(*card), hasBase || Suit(*card) != Suits::Bird);
    if (!cheapest || order < lowest) std::tie(cheapest, lowest) = std::pair(card, order);
  }
  if (!cheapest) return choice;

  const int value = lowest.first;
  // Counts the hand as it will be after drawing one card plus the extra draws from bases. With
  // three cards and two extra draws, that is 3 + 1 + 2 = 6 cards to compare with the limit.
  const bool wouldOverflow = std::ssize(player.hand->Children()) + 1 + player.AdditionalDraws() > HandLimit;
  // A card worth 70 is kept by a player with a base, unless the hand would overflow, but is given
  // away by a player without one, since 70 is below 90.
  if (hasBase ? value < worthKeeping || wouldOverflow : value < worthKeepingWithoutBase) {
    choice->UpdateChoice(mobilizeRank, cheapest->entityID);
  }
  return choice;
}

// ---- Train

int TrainAbility::cardsMissing() const {
  // Counts what is still to be set aside. With a cost of 3 and one card in trainDiscard, 2 are
  // missing. At 0 or less, training can go ahead.
  const auto& player = Player<FenlowAlliancePlayer>();
  return player.tpMatchInitData->trainCost - static_cast<int>(player.trainDiscard->Children().size());
}

LocalizableTextVariables TrainAbility::prompt() const {
  const int missing = cardsMissing();
  // Also covers 0 missing cards, so the text with a number is used only from two upward.
  if (missing < 2) return LocalizableTextVariables("kavon.varne.abilities.FenlowAllianceAbilities.SingleTrainAbility");
  return LocalizableTextVariables("kavon.varne.abilities.FenlowAllianceAbilities.TrainAbility", {"[X]", missing});
}

CostPtr TrainAbility::Cost(const Context&) {
  return HasWarriors(match)->Then(HasCardInHandWithSuitThatMatchesBase(match));
}

TargetInformations TrainAbility::Targets(Context&) {
  const LocalizableTextVariables text = prompt();
  return BuildEntityListTI(Player<FenlowAlliancePlayer>().GetCardsForTraining(), text.id,
                           {.textVariables = text.textVars});
}

Steps<ActionPtr> TrainAbility::Action(Context context) {
  Entity* card = GetAbilityEntityTarget(context);
  if (!card) co_return;
  auto& player = Player<FenlowAlliancePlayer>();

  co_yield SetChosenAbility();
  co_yield Make<Move>(*card, *player.trainDiscard, match);
  // With a cost of 1, the card just moved is enough, and no further prompt appears.
  if (cardsMissing() > 0) {
    co_yield Each(setAsideMore());
  }
  // The count is taken again, because setAsideMore() also returns when the player cancels. What
  // was set aside then goes back to the hand, and no warrior is promoted.
  if (cardsMissing() > 0) {
    co_yield returnSetAside();
  } else {
    co_yield Each(train());
  }
  co_yield ClearChosenAbility();

  co_yield FireEvent("PostTrain", match);
  if (player.warriorArea->Children().empty()) co_yield FirstTimeHint(FirstTimeHints::WarriorSupply, player);
}

// Asks for more cards to set aside, until there are enough or the player cancels.
Steps<ActionPtr> TrainAbility::setAsideMore() {
  auto& player = Player<FenlowAlliancePlayer>();
  player.SaveGame({.clearDisplayActions = true});
  while (cardsMissing() > 0) {
    const LocalizableTextVariables text = prompt();
    const auto pick = Make<SelectedFrom>(player.GetCardsForTraining(), match);
    pick->Ask(player, text.id, text.textVars);
    pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Cancel}});
    co_yield Targeting(Make<Move>(*player.trainDiscard, match), pick);
    // Saving after each answer keeps the set-aside pile in the saved state, which Resume() depends
    // on to return those cards.
    player.SaveGame({.clearDisplayActions = true});
    if (!pick->succeeded) co_return;
  }
}

Steps<ActionPtr> TrainAbility::train() {
  auto& player = Player<FenlowAlliancePlayer>();
  // A copy of the pile is needed, because discarding empties trainDiscard while the loop below
  // runs. The first card and the first warrior are used without a check: Action() has set a card
  // aside, and Cost() requires a warrior in the supply.
  const Pieces cards = player.trainDiscard->Children();
  Entity& officer = *player.warriorArea->Children().front();
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;

  SequenceHelper sequence("Train", match);
  sequence.Has(KavonAttributes::AnimationDestinationOverrides,
               {{cards.front()->entityID, player.officerPile->entityID}});
  co_yield sequence.Start();
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(cards));
  for (Entity* card : cards) co_yield Make<Discard>(*card);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, officer.entityID);
  co_yield Make<Move>(officer, *player.officerPile, match);
  co_yield PlayFXAt(FX::IncreaseOfficer, player);
  co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
  co_yield sequence.Stop();
  co_yield AddGameLog(KavonGameLog("Log.Train").WithFaction(player), match, &undo);
}

ActionPtr TrainAbility::returnSetAside() const {
  FenlowAlliancePlayer& player = InsurgentsOf(*this);
  return MoveAll(player.trainDiscard->Children(), *player.hand);
}

Steps<ActionPtr> TrainAbility::Resume() { co_yield returnSetAside(); }

Steps<ActionPtr> TrainAbility::Undo(UndoNode* node, Context) {
  KavonPlayerEntity& player = Player();
  // Holds at least one card, because train() notes the cards it discards and never runs with an
  // empty pile. The call to front() below depends on that.
  const Pieces cards = Noted(*node, KavonAttributes::ChosenTargets);

  SequenceHelper sequence("UndoTrain", match);
  sequence.Has(KavonAttributes::AnimationDestinationOverrides, {{cards.front()->entityID, player.hand->entityID}});
  co_yield sequence.Start();
  for (Entity* card : cards) co_yield Each(TakeBackDiscard(card, player.hand));
  co_yield Make<Move>(*Noted(*node, KavonAttributes::ChosenEntity), *player.warriorArea, match);
  co_yield PlayFXAt(FX::DecreaseOfficer, player);
  co_yield PlayFXAt(FX::IncreaseWarrior, player);
  co_yield sequence.Stop();
}

std::shared_ptr<AIChoice> TrainAbility::Evaluate(const KavonAIChoiceContext& context) {
  const auto choice = Make<AIChoiceSelectionWithTargets>(this, context, noTrainingRank);
  const FenlowAlliancePlayer& player = InsurgentsOf(*this);
  const int bases = player.BasesOnMap();
  // Training pays only while officers are few in relation to bases. With one base, a third officer
  // can still be trained, since 2 is not above 1 + 1, but not a fourth.
  if (bases == 0 || std::ssize(player.officerPile->Children()) > bases + 1) return choice;
  for (const Entity* card : AsEntities(choice->GetTargetInfo()->validTargets, match)) {
    // The value is negated so that a cheap card ranks higher: a card worth 20 gives -20, one worth
    // 70 gives -70.
    choice->UpdateChoice(-context.player.aiProfile->CardValue(*card), card->entityID);
  }
  return choice;
}

}  // namespace game

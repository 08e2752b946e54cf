/*
 * Carries out what the cult does with its hand in daylight: building, recruiting, scoring and
 * sacrificing. Cost() and Targets() apply the same conditions, and Action() then works on the
 * chosen target. Building, recruiting and sacrificing pay through RevealCardCost, which also
 * creates the undo node, so nothing can be noted until a reveal has succeeded. Scoring discards
 * its card and creates the node itself. Action() leaves on the node what Undo() needs: the cards
 * in ChosenTargets, and for building and recruiting a garden or clearing in ChosenEntity.
 */
#include "game/factions/vessa/rituals.h"

#include <algorithm>
#include <functional>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "foundation/util/sequences.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/cards/suits.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/vessa/revealed_cards.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"

namespace game {
namespace {

// Returns whether the cult may place a piece in this clearing, and has a card of its suit.
bool isOpenTo(const VessaCultPlayer& cult, const KavonBoardNode& node) {
  return node.IsClearing() && node.CanPlacePiece(cult) && HoldsSuit(*cult.hand, Suit(node));
}

std::vector<KavonBoardNode*> clearingsOfHand(const VessaCultPlayer& cult) {
  std::vector<KavonBoardNode*> clearings = cult.match.playmat->board->nodes;
  std::erase_if(clearings, [&](const KavonBoardNode* node) { return !isOpenTo(cult, *node); });
  return clearings;
}

// Returns the first garden in the clearings for which `isThere` is true, or nullptr. Some rituals are shown there.
Entity* firstGarden(VessaCultPlayer& cult, const std::function<bool(const Entity& clearing)>& isThere) {
  const Pieces gardens = cult.GetActiveBuildings(BuildingTypes::Garden);
  const auto found = std::ranges::find_if(gardens, [&](const Entity* garden) { return isThere(*garden->Parent()); });
  return found == gardens.end() ? nullptr : *found;
}
Entity* firstGarden(VessaCultPlayer& cult, Suits suit) {
  return firstGarden(cult, [suit](const Entity& clearing) { return Suit(clearing) == suit; });
}

KavonGameLog lineOfRitual(std::string_view key, const VessaCultPlayer& cult, const Entity& card) {
  return KavonGameLog(key).WithFaction(cult).WithSuit(card).WithName(card).WithCard(card.entityID);
}

}  // namespace

// ---- Build

std::vector<KavonBoardNode*> CultBuildAbility::clearings() const {
  // Narrows the clearings that suit the hand to those the cult rules, that can take a building,
  // and whose suit still has a garden on its track. Once all five gardens of a suit are out, its
  // clearings drop from the list. Cost() and Targets() both use it, so the ability isn't offered
  // without a target.
  const VessaCultPlayer& player = cult();
  std::vector<KavonBoardNode*> open = clearingsOfHand(player);
  std::erase_if(open, [&](KavonBoardNode* clearing) {
    return clearing->GetRulingFaction() != player.faction || !match.playmat->CanBuildAt(*clearing, player) ||
           !player.NextGardenForSuit(Suit(*clearing));
  });
  return open;
}

CostPtr CultBuildAbility::Cost(const Context&) { return BoolCost(!clearings().empty(), match); }

TargetInformations CultBuildAbility::Targets(Context&) { return BuildEntityListTI(clearings(), VessaPrompts::Build); }

Steps<ActionPtr> CultBuildAbility::Action(Context context) {
  auto* clearing = GetAbilityEntityTarget<KavonBoardNode>(context);
  if (!clearing) co_return;
  VessaCultPlayer& player = cult();
  const auto reveal = Make<RevealCardCost>(Suit(*clearing), player, *this);
  co_yield reveal;
  // If the player cancels, there is no undo node yet and reveal->undoNode is still nullptr, so
  // this check must come before any use of it.
  if (!reveal->succeeded) co_return;

  // Picked before the move, because afterwards NextGardenForSuit() would name another garden. The
  // unchecked dereference relies on clearings() keeping only suits with a garden left.
  Entity& garden = *player.NextGardenForSuit(Suit(*clearing));
  co_yield reveal->undoNode->ChangeAttribute(KavonAttributes::ChosenEntity, garden.entityID);
  co_yield AddGameLog(
      lineOfRitual("log.cult.build", player, *reveal->card).WithBuildingName(garden).WithZoom(*clearing), match,
      reveal->undoNode);
  co_yield MoveCameraTo(*clearing, {.suppressForPlayer = &player});
  co_yield Make<Move>(garden, *clearing, match);
  co_yield FireEvent("GardenPlaced", match);
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
}

Steps<ActionPtr> CultBuildAbility::Undo(UndoNode* node, Context) {
  Entity& garden = *Noted(*node, KavonAttributes::ChosenEntity);
  // The garden must still stand in its clearing here, because the suit of its parent tells which
  // track it returns to.
  co_yield Make<Move>(garden, *cult().TrackFor(Suit(*garden.Parent())), match);
  co_yield Each(TakeBackReveal(node));
}

std::shared_ptr<AIChoice> CultBuildAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, &IVessaJudgement::RankOfBuildingIn);
}

// ---- Recruit

CostPtr CultRecruitAbility::Cost(const Context&) {
  // Targets() filters by isOpenTo() too, so a new condition belongs there. Added only to
  // Targets(), it could leave the ability on offer with no clearing to choose. Unlike for
  // building, the cult needn't rule the clearing.
  const auto isOpen = [this](KavonBoardNode& clearing) { return isOpenTo(cult(), clearing); };
  return HasWarriors(match)->Then(ClearingExistsWith(isOpen, match));
}

TargetInformations CultRecruitAbility::Targets(Context&) {
  return BuildEntityListTI(clearingsOfHand(cult()), VessaPrompts::Recruit);
}

Steps<ActionPtr> CultRecruitAbility::Action(Context context) {
  auto* clearing = GetAbilityEntityTarget<KavonBoardNode>(context);
  if (!clearing) co_return;
  VessaCultPlayer& player = cult();
  const auto reveal = Make<RevealCardCost>(Suit(*clearing), player, *this);
  co_yield reveal;
  if (!reveal->succeeded) co_return;

  co_yield reveal->undoNode->ChangeAttribute(KavonAttributes::ChosenEntity, clearing->entityID);
  // Compares addresses, so a garden in another clearing of the same suit doesn't count. Without a
  // garden here, the effect plays at the clearing.
  Entity* garden = firstGarden(player, [&](const Entity& place) { return &place == clearing; });
  const SequenceHelper sequence("Recruit", match);
  co_yield sequence.Start();
  co_yield MoveCameraTo(*clearing);
  co_yield PlayFXAt("Recruit", garden ? *garden : *clearing);
  co_yield Make<DrawCard>(*player.warriorArea, *clearing, match);
  co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
  co_yield FireEvent("PostRecruit", match);
  co_yield sequence.Stop();
  co_yield AddGameLog(lineOfRitual("log.cult.recruit", player, *reveal->card).WithZoom(*clearing), match,
                      reveal->undoNode);
}

Steps<ActionPtr> CultRecruitAbility::Undo(UndoNode* node, Context) {
  // ChosenEntity is the clearing here, whereas for building it is the garden. Which warrior was
  // placed isn't noted.
  co_yield RecallWarriors(cult(), *Noted(*node, KavonAttributes::ChosenEntity));
  co_yield Each(TakeBackReveal(node));
}

std::shared_ptr<AIChoice> CultRecruitAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, &IVessaJudgement::RankOfRecruitingIn);
}

// ---- Score

CostPtr CultScoreAbility::Cost(const Context&) { return BoolCost(!cult().GetCardsForScoring().empty(), match); }

TargetInformations CultScoreAbility::Targets(Context&) {
  return BuildEntityListTI(cult().GetCardsForScoring(), VessaPrompts::Score);
}

Steps<ActionPtr> CultScoreAbility::Action(Context context) {
  VessaCultPlayer& player = cult();
  Entity* card = GetAbilityEntityTarget(context);
  // Also turns away a missing target. The dereferences below depend on this check: a listed card
  // has a suit whose track is worth at least 1 point, which is taken to mean that a garden of the
  // suit is on the board.
  if (std::ranges::count(player.GetCardsForScoring(), card) == 0) co_return;
  const Suits suit = Suit(*card);
  const int points = PointsToScore(player, *player.GetGardenVP(suit));
  Entity& garden = *firstGarden(player, suit);

  co_yield Make<Discard>(*card);
  // The node's ChosenTargets name a discarded card here, not a revealed one, so Undo() uses
  // TakeBackDiscard() instead of TakeBackReveal().
  const auto [undo, add] = match.CreateNewUndoEntry(player, this);
  co_yield add;
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf({card}));
  std::vector<Suits> scored = player.GetAttributeValue(KavonAttributes::ScoredSuits, {});
  scored.push_back(suit);
  co_yield ChangeAttribute(player, KavonAttributes::ScoredSuits, std::move(scored));

  co_yield AddGameLog(lineOfRitual("log.cult.score", player, *card).WithAmt(points).WithZoom(garden), match, &undo);
  co_yield MoveCameraTo(garden);
  co_yield PlayFXAt("CultScore", garden);
  // Undo() itself restores only the card and the scored suits; the points are tied to the node
  // passed here.
  co_yield GainVP(player, points, "scoreGardens", {.undoNode = &undo, .boardSource = &garden});
}

Steps<ActionPtr> CultScoreAbility::Undo(UndoNode* node, Context) {
  VessaCultPlayer& player = cult();
  Entity* card = Noted(*node, KavonAttributes::ChosenTargets).front();
  co_yield Each(TakeBackDiscard(card, player.hand));
  // The suit is in the list just once, since Action() turns away suits that have been scored.
  // Without it, GetCardsForScoring() can list cards of this suit again.
  co_yield ChangeAttribute(
      player, KavonAttributes::ScoredSuits,
      Without(player.GetAttributeValue(KavonAttributes::ScoredSuits, {}), std::vector{Suit(*card)}));
}

std::shared_ptr<AIChoice> CultScoreAbility::Evaluate(const KavonAIChoiceContext& context) {
  return bestTarget(context, &IVessaJudgement::RankOfScoringWith);
}

// ---- Sacrifice

CostPtr CultSacrificeAbility::Cost(const Context&) {
  return HasCardTypeInHand(Suits::Bird, match)->Then(HasWarriors(match));
}

Steps<ActionPtr> CultSacrificeAbility::Action(Context) {
  const auto reveal = Make<RevealCardCost>(Suits::Bird, cult(), *this);
  co_yield reveal;
  if (reveal->succeeded) {
    co_yield SetChosenAbility();
    co_yield Each(sacrifice(reveal->card, reveal->undoNode));
    co_yield Each(sacrificeMore(reveal->undoNode));
    co_yield ClearChosenAbility();
  }
  co_yield FireEvent("FinishedSacrificing", match);
}

Steps<ActionPtr> CultSacrificeAbility::Resume() {
  // sacrifice() saves the game after each card, so the first card of the use is already done and
  // only the question for further cards is left.
  if (UndoNode* undo = GetLatestUndoNode(match)) {
    co_yield Each(sacrificeMore(undo));
  }
  co_yield FireEvent("FinishedSacrificing", match);
}

Steps<ActionPtr> CultSacrificeAbility::sacrifice(Entity* card, UndoNode* undo) {
  VessaCultPlayer& player = cult();
  const SequenceHelper sequence("Sacrifice", match);
  co_yield sequence.Start();
  co_yield AddGameLog(lineOfRitual("log.cult.sacrifice", player, *card), match, undo);
  co_yield Make<DrawCard>(*player.warriorArea, *player.acolytes, match);
  co_yield sequence.Stop();
  // Saved only after the card is revealed and the warrior moved, so that a loaded game has both.
  // Undo() counts on one acolyte for each card on the node.
  player.SaveGame({.clearDisplayActions = true});
  co_yield FireEvent("PostSacrifice", match);
}

// Lets the player reveal more bird cards, and get an acolyte for each, until the player passes, or bird cards or
// warriors run out.
Steps<ActionPtr> CultSacrificeAbility::sacrificeMore(UndoNode* undo) {
  // Running out of bird cards needs no test here, because the reveal then fails without asking.
  // With three bird cards and two warriors, Action() uses one of each, the loop another, and the
  // third card stays in the hand.
  while (!cult().warriorArea->Children().empty() && !match.forceGameOver) {
    const auto reveal = Make<RevealCardCost>(Suits::Bird, cult(), *undo);
    co_yield reveal;
    if (!reveal->succeeded) co_return;
    co_yield Each(sacrifice(reveal->card, undo));
  }
}

Steps<ActionPtr> CultSacrificeAbility::Undo(UndoNode* node, Context) {
  // Each card on the node brought one acolyte, so after three cards three acolytes are recalled.
  const int sacrificed = static_cast<int>(Noted(*node, KavonAttributes::ChosenTargets).size());
  const SequenceHelper sequence("UndoSacrifice", match);
  co_yield sequence.Start();
  co_yield RecallWarriors(cult(), *cult().acolytes, sacrificed);
  co_yield Each(TakeBackReveal(node));
  co_yield sequence.Stop();
}

std::shared_ptr<AIChoice> CultSacrificeAbility::Evaluate(const KavonAIChoiceContext& context) {
  return Make<AIChoiceSelectionWithTargets>(this, context, std::max(0, judgementOf(context).RankOfSacrificing()));
}

}  // namespace game

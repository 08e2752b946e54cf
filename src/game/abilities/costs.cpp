/*
 * Builds the conditions and payments that abilities return as their costs. PlayerCondition() wraps
 * a test of a player in a predicate that looks up the current player at each check, and the hand,
 * supply and board checks go through it. NotExhausted() and ClearingExistsWith() test something
 * other than a player, so they make their predicate directly. Discarding a card and recording a
 * recruitment are the two costs here whose payment changes the match.
 */
#include "game/abilities/costs.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "game/abilities/dominance_abilities.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/setup/faction_utils.h"
#include "game/setup/player_init_data.h"

namespace game {
namespace {

constexpr int PointsForDominance = 10;
constexpr int PlayersForCoalition = 4;

// Returns how many cards of the hand can be spent as `suit`.
int cardsFor(Suits suit, const KavonPlayerEntity& player) {
  return static_cast<int>(CardsThatFit(*player.hand, suit).size());
}

// The cards are counted for each building separately and never added up. With a count of 2 and two
// bases in clearings of different suits, one fitting card for each base isn't enough; two cards
// that fit the same clearing are.
bool hasCardsForBuilding(BuildingTypes type, int count, KavonPlayerEntity& player) {
  return std::ranges::any_of(player.GetActiveBuildings(type), [&](const Entity* building) {
    return cardsFor(Suit(*building->Parent()), player) >= count;
  });
}

class DiscardCostAction : public NoCostAction {
 public:
  explicit DiscardCostAction(Entity& card) : NoCostAction(card.match), card(card) {}

 private:
  Steps<ActionPtr> execute() override { co_yield Make<Discard>(card); }

  Entity& card;
};

class RecruitOnlyOnceAction : public CostAction {
 public:
  explicit RecruitOnlyOnceAction(KavonMatch& match) : CostAction(match), match(match) {}

  bool CanBePaid(const Context&) const override {
    // A player without the attribute counts as not having recruited. Payment sets it on the
    // current player too, so check and payment have to happen in the same player's turn.
    return !match.CurrentPlayer()->GetAttributeValue(KavonAttributes::HasRecruited, false);
  }

 private:
  Steps<ActionPtr> execute() override {
    co_yield ChangeAttribute(*match.CurrentPlayer(), KavonAttributes::HasRecruited, true);
  }

  KavonMatch& match;
};

}  // namespace

// The value is fixed when the cost is made. Unlike the predicates below, it doesn't follow later
// changes of the match, so callers compute it anew in each call of Cost().
CostPtr BoolCost(bool canRun, Match& match) { return Make<BoolAction>(canRun, match); }

CostPtr PlayerCondition(std::function<bool(KavonPlayerEntity& player)> holds, KavonMatch& match) {
  // The predicate is moved into the lambda because the cost is checked after this function has
  // returned. The match is held by reference and has to outlive the cost.
  return Make<CheckPredicate>(
      [holds = std::move(holds), &match](const Context&) { return holds(*match.CurrentPlayer()); }, match);
}

// ---- Cards

CostPtr HasCardInHandWith(std::function<bool(const Entity& card)> cardPredicate, KavonMatch& match) {
  const auto holds = [cardPredicate = std::move(cardPredicate)](KavonPlayerEntity& player) {
    return std::ranges::any_of(player.hand->Children(), [&](const Entity* card) { return cardPredicate(*card); });
  };
  return PlayerCondition(holds, match);
}

CostPtr HasCardTypeInHand(Suits suit, KavonMatch& match) {
  return HasCardInHandWith([suit](const Entity& card) { return Suit(card) == suit; }, match);
}

CostPtr HasCardsInHandWithSuitThatMatchesBuildingTypes(BuildingTypes buildingType, KavonMatch& match) {
  const auto holds = [buildingType](KavonPlayerEntity& player) { return hasCardsForBuilding(buildingType, 1, player); };
  return PlayerCondition(holds, match);
}

CostPtr HasCardInHandWithSuitThatMatchesBase(KavonMatch& match) {
  const auto holds = [](KavonPlayerEntity& player) {
    // The number of cards needed comes from the player's own setup data, so it can differ between
    // players.
    return hasCardsForBuilding(BuildingTypes::Base, player.tpMatchInitData->trainCost, player);
  };
  return PlayerCondition(holds, match);
}

CostPtr HasCardInHandWithSuitThatMatchesDominanceCard(KavonMatch& match) {
  const auto holds = [](KavonPlayerEntity& player) {
    return std::ranges::any_of(player.match.playmat->dominanceArea->Children(),
                               [&](const Entity* dominance) { return cardsFor(Suit(*dominance), player) > 0; });
  };
  return PlayerCondition(holds, match);
}

CostPtr ActivateDominanceCost(KavonMatch& match) {
  const auto holds = [](KavonPlayerEntity& player) {
    // Nine points fail and ten pass. A player who has activated a dominance card fails with any
    // score.
    if (VictoryPoints(player) < PointsForDominance || HasActivatedDominance(player)) return false;
    if (!FactionUtils::IsWanderer(player.faction)) return true;
    // The wanderer counts as one of the four players. With 12 points in a match of three, the cost
    // can't be paid. The list of partners is empty once all other players have activated a
    // dominance card.
    return std::ssize(player.match.players) >= PlayersForCoalition && !CoalitionPartnersFor(player).empty();
  };
  return PlayerCondition(holds, match);
}

CostPtr NotExhausted(Entity& card) {
  // The test follows the card and not the current player, so the card has to exist for as long as
  // the cost does.
  return Make<CheckPredicate>([&card](const Context&) { return !IsExhausted(card); }, card.match);
}

CostPtr DiscardCost(Entity& card) { return Make<DiscardCostAction>(card); }

// ---- Pieces

CostPtr HasWarriors(KavonMatch& match) {
  return PlayerCondition([](KavonPlayerEntity& player) { return !player.warriorArea->Children().empty(); }, match);
}

CostPtr HasTokensOfType(TokenTypes tokenType, KavonMatch& match) {
  const auto holds = [tokenType](KavonPlayerEntity& player) {
    return std::ranges::any_of(player.tokensArea->Children(),
                               [&](const Entity* token) { return TokenType(*token) == tokenType; });
  };
  return PlayerCondition(holds, match);
}

CostPtr HasWarriorsInPlay(KavonMatch& match) {
  const auto holds = [](KavonPlayerEntity& player) {
    return std::ranges::any_of(player.match.playmat->board->nodes,
                               [&](const KavonBoardNode* node) { return player.WarriorCount(*node) > 0; });
  };
  return PlayerCondition(holds, match);
}

CostPtr ClearingExistsWith(std::function<bool(KavonBoardNode& clearing)> clearingPredicate, KavonMatch& match) {
  const auto holds = [clearingPredicate = std::move(clearingPredicate), &match](const Context&) {
    // The node type is tested first, so the caller's predicate is only ever given clearings.
    return std::ranges::any_of(match.playmat->board->nodes,
                               [&](KavonBoardNode* node) { return node->IsClearing() && clearingPredicate(*node); });
  };
  return Make<CheckPredicate>(holds, match);
}

// ---- Costs of single factions

CostPtr RecruitOnlyOnce(KavonMatch& match) { return Make<RecruitOnlyOnceAction>(match); }

}  // namespace game

#include <algorithm>
#include <functional>

#include "ai/ebbling/ebbling_company_ai_profile.h"
#include "ai/ebbling/ebbling_pricing.h"
#include "foundation/util/sequences.h"
#include "foundation/util/shuffle.h"
#include "game/abilities/kavon_ability.h"
#include "game/board/kavon_board.h"
#include "game/factions/ebbling/ebbling_prompts.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"

// How the computer answers questions when it plays the trading faction.
namespace ai {

void EbblingCompanyAIProfile::choose(const KavonAIChoiceContext& context) {
  const SelectionMessage& asked = *context.selection;
  const std::string_view prompt = PromptOf(asked);
  if (const auto* question = dynamic_cast<const Question*>(&asked)) {
    if (prompt == EbblingPrompts::StartingWarrior) return chooseStartingWarrior(*question);
    if (prompt == EbblingPrompts::FundsToLose) return chooseFundsToLose(*question);
    if (prompt == EbblingPrompts::Daylight) return chooseInDaylight(*question, context);
    if (prompt == Prompts::Destination) return chooseDestination(*question);
  }
  if (dynamic_cast<const EbblingPricesRequired*>(&asked) && prompt == Prompts::Prices) {
    return kavonMatch.Write(
        Make<ChosenEbblingPrices>(asked.gameID, EbblingPricing::ChoosePrices(*this), asked.counter));
  }
  if (const auto* number = dynamic_cast<const IntChoiceRequired*>(&asked); number && prompt == Prompts::NumberToMove) {
    return AnswerNumber(asked, GetWarriorsToMove(*kavonMatch.GetMoveInfo()->GetNode(kavonMatch), number->amount));
  }
  AIProfile::choose(context);
}

// Prefers clearings of the suits in the hand, and spreads the warriors along the river. At the lower difficulty levels,
// it sometimes ignores the best suit or crowds the warriors together.
void EbblingCompanyAIProfile::chooseStartingWarrior(const Question& question) {
  const std::vector<Entity*> clearings = Candidates(question, kavonMatch);
  OrderedMap<Suits, int> cardsBySuit;
  for (const Entity* card : player.hand->Children()) {
    const auto matches = [&](const Entity* clearing) { return Suit(*clearing) == Suit(*card); };
    if (Suit(*card) == Suits::Bird || std::ranges::any_of(clearings, matches)) ++cardsBySuit[Suit(*card)];
  }
  int perWarriorThere = -1;
  if (!cardsBySuit.empty() && Chance(Constants().EbblingSplitStartingWarriorsChance)) {
    if (kavonMatch.random.Next(2) == 0) {
      perWarriorThere = 1;
    } else {
      std::ranges::max_element(cardsBySuit, {}, [](const auto& suit) { return suit.second; })->second = 0;
    }
  }

  const auto score = [&](Entity& clearing) {
    const auto isHeld = [&](const KavonBoardNode* node) { return PlayerWarriors(*node, player) > 0; };
    const auto heldNeighbors = std::ranges::count_if(dynamic_cast<KavonBoardNode&>(clearing).RiverNeighbors(), isHeld);
    return 10 * cardsBySuit[Suit(clearing)] + static_cast<int>(heldNeighbors) +
           perWarriorThere * PlayerWarriors(clearing, player);
  };
  SelectionWithTargetsFunctionSorted(question, score, Order::HighestFirst);
}

// Chooses which funds to lose. Funds are warriors of several players, and each lost warrior goes back to its owner. So
// the player gives up its own warriors first, and the leader's warriors last.
void EbblingCompanyAIProfile::chooseFundsToLose(const Question& question) {
  constexpr int ownFund = 10;
  const std::vector<PlayerProgress> ranking = PlayerScoresInOrder();
  const auto score = [&](Entity& fund) {
    if (Faction(fund) == player.faction) return ownFund;
    return FirstIndexOf(ranking, [&](const PlayerProgress& row) { return row.player == fund.owningPlayer; });
  };
  SelectionWithTargetsFunctionSorted(question, score, Order::HighestFirst);
}

// Uses the best ability that is worth its funds. If none is, but the number of funds is odd, draws or crafts anyway,
// because only pairs of funds bring a dividend.
void EbblingCompanyAIProfile::chooseInDaylight(const Question& question, const KavonAIChoiceContext& context) {
  std::vector<Choice> choices;
  for (KavonAbilityDefinition* ability : OfferedAbilities(question, kavonMatch)) {
    const Choice choice = ability->Evaluate(context);
    if (!choice) continue;
    AILog("Ebbling Company contemplating options: entity ({0}) with value of ({1})", *ability, choice->rank);
    choices.push_back(choice);
  }
  if (std::ranges::none_of(choices, [](const Choice& choice) { return choice->rank > 0; })) {
    if (player.FundCount() % 2 == 0) return AnswerNothing(question);
    std::erase_if(choices, [](const Choice& choice) {
      const AbilityID id = choice->ability->GetAbilityID();
      return id != abilities::EbblingDrawAbility && id != abilities::EbblingCraftAbility;
    });
  }
  // Only a lesson can leave no choices. In other matches, the player could at least draw a card here, which takes a
  // fund. Without any funds, this function would have returned above.
  if (choices.empty()) return player.DefaultRandomChoice(question);

  Shuffle(choices);
  const Choice best = std::ranges::max(choices, {}, &AIChoice::rank);
  AILog("Ebbling Company chose this ability {0} {1}", *best->ability, *best);
  best->SendResponse();
}

// Counts all the warriors that will move, like BestMove(). Otherwise they might go to another clearing than it wants,
// and be moved again. Ignores the value that the origin loses, because that is the same for all destinations.
void EbblingCompanyAIProfile::chooseDestination(const Question& question) {
  KavonBoardNode& origin = *kavonMatch.GetMoveInfo()->GetNode(kavonMatch);
  const int moving = GetWarriorsToMove(origin, PlayerWarriors(origin, player));
  const auto gain = [&](Entity& to) { return GainOfWarriors(dynamic_cast<KavonBoardNode&>(to), moving); };
  SelectionWithTargetsFunctionSorted(question, gain, Order::HighestFirst);
}

}  // namespace ai

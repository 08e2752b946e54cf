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

// How the computer answers the questions of the trading faction.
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

// To the suits of its hand, and spread along the river. The lower levels now and then overlook the best suit, or crowd
// their warriors together.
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

// Its own first, and the leader's last: a lost fund is a warrior for its owner.
void EbblingCompanyAIProfile::chooseFundsToLose(const Question& question) {
  constexpr int ownFund = 10;
  const std::vector<PlayerProgress> ranking = PlayerScoresInOrder();
  const auto score = [&](Entity& fund) {
    if (Faction(fund) == player.faction) return ownFund;
    return FirstIndexOf(ranking, [&](const PlayerProgress& row) { return row.player == fund.owningPlayer; });
  };
  SelectionWithTargetsFunctionSorted(question, score, Order::HighestFirst);
}

// The best ability, if any is worth its funds. An odd fund brings no dividend, so that one is committed in any case.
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
  // Only a lesson withholds the draw from a player with a fund.
  if (choices.empty()) return player.DefaultRandomChoice(question);

  Shuffle(choices);
  const Choice best = std::ranges::max(choices, {}, &AIChoice::rank);
  AILog("Ebbling Company chose this ability {0} {1}", *best->ability, *best);
  best->SendResponse();
}

// All destinations are reached from one origin, whose loss therefore makes no difference.
void EbblingCompanyAIProfile::chooseDestination(const Question& question) {
  const auto gain = [&](Entity& destination) { return GainOfWarriors(dynamic_cast<KavonBoardNode&>(destination), 1); };
  SelectionWithTargetsFunctionSorted(question, gain, Order::HighestFirst);
}

}  // namespace ai

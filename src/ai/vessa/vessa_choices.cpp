#include <algorithm>
#include <cmath>
#include <functional>
#include <vector>

#include "ai/vessa/vessa_cult_ai_profile.h"
#include "foundation/util/sequences.h"
#include "foundation/util/shuffle.h"
#include "game/abilities/kavon_ability.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/partners.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"

namespace ai {
namespace {

// Conspiracies cost fewer acolytes while the outcast is hated. With more acolytes than this, the cult doesn't wait for
// that.
constexpr int acolytesToSave = 4;

}  // namespace

void VessaCultAIProfile::choose(const KavonAIChoiceContext& context) {
  const SelectionMessage& question = *context.selection;
  const std::string_view prompt = PromptOf(question);
  if (const auto* targets = dynamic_cast<const Question*>(&question)) {
    if (chooseAmongTargets(*targets, context)) return;
  } else if (const auto* buttons = dynamic_cast<const ArchetypeCustomChoiceRequired*>(&question)) {
    if (prompt == Prompts::Outcast) return chooseOutcast(*buttons);
  } else if (const auto* number = dynamic_cast<const IntChoiceRequired*>(&question)) {
    if (prompt == Prompts::NumberToMove)
      return AnswerNumber(question, GetWarriorsToMove(originOfMove(), number->amount));
  }
  AIProfile::choose(context);
}

bool VessaCultAIProfile::chooseAmongTargets(const Question& question, const KavonAIChoiceContext& context) {
  const auto takeBest = [&](const TargetScore& score) {
    SelectionWithTargetsFunctionSorted(question, score, Order::HighestFirst);
  };
  const std::string_view prompt = PromptOf(question);
  if (prompt == VessaPrompts::ChooseStarting) {
    takeBest([&](Entity& corner) { return 5 * cardsOf(Suit(corner)); });
  } else if (prompt == VessaPrompts::Birdsong || prompt == Prompts::BirdsongActivations) {
    useBestAbility(question, context, leastRankOfConspiracy());
  } else if (prompt == VessaPrompts::Daylight || prompt == Prompts::DaylightActivations) {
    useBestAbility(question, context, 1);
  } else if (prompt == Prompts::CraftActivations) {
    chooseCraft(question, context);
  } else if (prompt == Prompts::Destination) {
    takeBest([&](Entity& to) { return ValuationForMove(originOfMove(), dynamic_cast<KavonBoardNode&>(to)); });
  } else if (prompt == VessaPrompts::Crusade) {
    chooseDefender(question, context);
  } else if (prompt == VessaPrompts::Reveal) {
    // Reveals the cards that are best for crafting. A revealed card can't be spent on anything else, and returns to the
    // hand in time for crafting.
    takeBest([&](Entity& card) { return GetCraftScore(card); });
  } else if (prompt == Prompts::Discard) {
    SelectionWithTargetsFunctionSorted(
        question, [&](Entity& card) { return valueOfKeeping(card); }, Order::LowestFirst);
  } else {
    return false;
  }
  return true;
}

// Chooses the suit of the first garden as the outcast, because the cult crafts with gardens in outcast clearings.
void VessaCultAIProfile::chooseOutcast(const ArchetypeCustomChoiceRequired& question) {
  const std::vector<Entity*> gardens = player.GetActiveBuildings(BuildingTypes::Garden);
  const int button = FirstIndexOf(question.buttons, [&](const auto& one) {
    return !gardens.empty() && one->GetAttributeValue(KavonAttributes::Suit) == Suit(*gardens.front()->Parent());
  });
  AnswerNumber(question, std::max(button, 0));
}

int VessaCultAIProfile::leastRankOfConspiracy() const {
  const bool areCheap =
      player.OutcastType() == OutcastTypes::Hated || std::ssize(player.acolytes->Children()) > acolytesToSave;
  return areCheap ? 1 : Constants().CultUnhatedAcolyteCost;
}

// Of several equally good abilities, a random one is used.
void VessaCultAIProfile::useBestAbility(const Question& question, const KavonAIChoiceContext& context, int leastRank) {
  std::vector<std::shared_ptr<AIChoice>> choices;
  for (KavonAbilityDefinition* ability : OfferedAbilities(question, kavonMatch)) {
    const auto choice = ability->Evaluate(context);
    if (!choice) continue;
    AILog("Vessa Cult contemplating options entityID ({0}) with value of ({1})", *ability, choice->rank);
    if (choice->rank >= leastRank) choices.push_back(choice);
  }
  if (choices.empty()) return AnswerNothing(question);

  Shuffle(choices);
  const auto best = std::ranges::max(choices, {}, &AIChoice::rank);
  AILog("Vessa Cult chose this ability {}", *best);
  best->SendResponse();
}

// Each ability on offer crafts one card. If the first one is worth using, a random one of them is used.
void VessaCultAIProfile::chooseCraft(const Question& question, const KavonAIChoiceContext& context) {
  std::vector<KavonAbilityDefinition*> offered = OfferedAbilities(question, kavonMatch);
  const auto first = GetBestAbilityChoice(question, context, abilities::CardCraftAbility);
  if (!first || first->rank < 1) return AnswerNothing(question);
  Shuffle(offered);
  offered.front()->Evaluate(context)->SendResponse();
}

// Picks a defender however poor the battle is, because the acolytes have already been spent.
void VessaCultAIProfile::chooseDefender(const Question& question, const KavonAIChoiceContext& context) {
  auto& crusade = *FindChild<KavonAbilityDefinition>(*player.abilities, "CultCrusadeBattleAbility");
  const EntityID defender = EvaluateBattle(crusade, context)->FirstResponse();
  if (!defender) return AnswerNothing(question);
  AnswerTargets(question, {defender});
}

// Cards of the outcast suit are worth less, because discarding them helps to make it hated. The last card of a suit is
// needed to score.
int VessaCultAIProfile::valueOfKeeping(const Entity& card) {
  const Suits suit = Suit(card);
  if (IsTeamAlone(player)) return gardenPoints(suit);  // no opponent is on the map, so only points matter
  const int forScoring = cardsOf(suit) == 1 ? RoundToInt(std::pow(gardenPoints(suit), 2.5)) : 0;
  return CardValue(card) + forScoring - (suit == player.OutcastSuit() ? 10 : 0);
}

KavonBoardNode& VessaCultAIProfile::originOfMove() const { return *kavonMatch.GetMoveInfo()->GetNode(kavonMatch); }

}  // namespace ai

#include <algorithm>
#include <cmath>

#include "ai/wendrik/place_values.h"
#include "ai/wendrik/wendrik_ai_profile.h"
#include "foundation/logging/debug.h"
#include "foundation/util/decimal.h"
#include "foundation/util/shuffle.h"
#include "game/abilities/kavon_ability.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/content/archetype_ids.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/records/playmat_records.h"

// How a computer player answers questions when it plays a wanderer.
namespace ai {
namespace {

// With this many damaged items, the wanderer wants to rest in a forest, which is then worth more than any other place.
constexpr int damageThatNeedsRest = 3;
constexpr int valueOfRest = 1000;
constexpr int valueOfKeptCard = 1000;
// The bonus for abilities that suit the wanderer's character.
constexpr int knack = 10;

// Returns how likely a character is to be chosen. The agitator makes two other players fight each other, so it isn't
// chosen if there is only one opponent.
int weightOfCharacter(const ArchetypeID& character, const KavonMatch& match) {
  if (character == archetypes::PilfererArchetype) return 27;
  if (character == archetypes::SalvagerArchetype) return 23;
  if (character == archetypes::MenderArchetype) return 17;
  if (character == archetypes::AgitatorArchetype) return match.players.size() >= 3 ? 13 : 0;
  return 10;
}

}  // namespace

void WendrikAIProfile::choose(const KavonAIChoiceContext& context) {
  const SelectionMessage& question = *context.selection;
  if (const auto* buttons = dynamic_cast<const ArchetypeCustomChoiceRequired*>(&question)) {
    if (PromptOf(question) == Prompts::Character) return AnswerNumber(question, chooseCharacter(*buttons));
    if (PromptOf(question) == WendrikPrompts::QuestReward) return AnswerNumber(question, chooseQuestReward());
  } else if (const auto* targets = dynamic_cast<const Question*>(&question)) {
    if (answerWithTargets(*targets, context)) return;
  }
  AIProfile::choose(context);
}

bool WendrikAIProfile::answerWithTargets(const Question& question, const KavonAIChoiceContext& context) {
  using namespace WendrikPrompts;
  const std::string_view prompt = PromptOf(question);
  if (prompt == Prompts::WendrikDaylight) {
    chooseInDaylight(question, context);
  } else if (prompt == Prompts::WendrikSlip || prompt == Prompts::Destination) {
    chooseDestination(question, prompt == Prompts::WendrikSlip);
  } else if (prompt == StartingForest) {
    chooseForest(question);
  } else if (prompt == Refresh) {
    const auto urgency = [&](Entity& item) { return IsDamaged(item) ? -1 : GetRefreshAmount(ItemType(item)); };
    SelectionWithTargetsFunctionSorted(question, urgency, Order::HighestFirst);
  } else if (prompt == ItemToExhaust || prompt == DiscardItems || prompt == Damage) {
    const auto loss = [&](Entity& item) { return ScoreToDisableItem(ItemType(item)); };
    SelectionWithTargetsFunctionSorted(question, loss, Order::LowestFirst);
  } else if (prompt == Prompts::Discard && (IsLongMatch() || hasOnlyWalked())) {
    const Entity* kept = OnlyUsefulCard();
    const auto value = [&](Entity& card) { return &card == kept ? valueOfKeptCard : AvoidHatedCardValue(card); };
    SelectionWithTargetsFunctionSorted(question, value, Order::LowestFirst);
  } else if (prompt == DamageWithAllies) {
    shareDamage(question);
  } else if (prompt == CardToGive) {
    chooseCardToGive(question);
  } else if (prompt == ItemToTake) {
    chooseItemToTake(question);
  } else if (prompt == Defender) {
    const Factions attacker = question.attributes->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid);
    const auto score = [&](Entity& piece) { return RankOfInstigating(attacker, Faction(piece)); };
    SelectionWithTargetsFunctionSorted(question, score, Order::HighestFirst);
  } else {
    return false;
  }
  return true;
}

// ---- Set-up

int WendrikAIProfile::chooseCharacter(const ArchetypeCustomChoiceRequired& question) {
  const auto weightOf = [&](int button) {
    return weightOfCharacter(question.buttons[button]->GetAttributeValue(KavonAttributes::ArchID), kavonMatch);
  };
  const std::vector<int> enabled = EnabledButtons(question);
  int total = 0;
  for (int button : enabled) total += weightOf(button);

  int drawn = kavonMatch.random.Next(total);
  std::vector<int> shuffled = enabled;
  Shuffle(shuffled, 0, kavonMatch.random.Next());
  for (int button : shuffled) {
    if ((drawn -= weightOf(button)) < 0) return button;
  }
  return enabled.at(0);
}

// Chooses a random forest, more likely one next to many ruins. Avoids forests with another wanderer.
void WendrikAIProfile::chooseForest(const Question& question) {
  const std::vector<KavonBoardNode*> forests = Candidates<KavonBoardNode>(question, kavonMatch);
  std::vector<KavonBoardNode*> lots;
  for (KavonBoardNode* forest : forests) {
    const auto isPawn = [](const Entity* piece) { return PieceType(*piece) == PieceTypes::Pawn; };
    if (std::ranges::any_of(forest->Children(), isPawn)) continue;
    for (const KavonBoardNode* next : forest->Neighbors()) {
      if (HasRuinWithPotentialItems(*next)) lots.push_back(forest);
    }
  }
  Shuffle(lots);
  AnswerTargets(question, {(lots.empty() ? forests : lots).at(0)->entityID});
}

// ---- Where it goes

bool WendrikAIProfile::wantsToRest() const {
  return std::ssize(player.GetAllDamagedItems()) >= damageThatNeedsRest && ShouldUseForestToRepairItems();
}

void WendrikAIProfile::chooseDestination(const Question& question, bool isSlip) {
  const bool seeksRest = isSlip && wantsToRest();
  if (isSlip && !seeksRest && (CanExploreRuin(Here()) || QuestIsCompletable(Here()))) return AnswerNothing(question);
  const PlaceValues places(*this);
  const int here = places.ValueOfBeingIn(Here()).all;
  const auto value = [&](Entity& destination) {
    const auto& node = dynamic_cast<KavonBoardNode&>(destination);
    if (seeksRest && node.IsForest()) return valueOfRest;
    if (isSlip && places.ValueOfBeingIn(node).all < here) return 0;
    const int worth = places.ValueOfMoveTo(node);
    const int nearness = hasOnlyWalked() ? nearnessToPastime(node) : 0;
    return nearness > 0 ? std::max(worth, nearness) : worth;
  };
  // Stays if no place is worth the move. Otherwise it would slip to a random one, and then pay a boot to come back.
  const auto isBetter = [&](Entity* place) { return value(*place) > 0; };
  if (isSlip && std::ranges::none_of(Candidates(question, kavonMatch), isBetter)) return AnswerNothing(question);
  SelectionWithTargetsFunctionSorted(question, value, Order::HighestFirst);
}

// Returns the value of the best move, or 0 while there is a ruin to explore or a quest to complete here.
int WendrikAIProfile::valueOfMoving() {
  if ((CanExploreRuin(Here()) && CanAddItem()) || QuestIsCompletable(Here())) return 0;
  AILog("Wendrik is evaluating moving");
  const PlaceValues places(*this);
  int best = 0;
  for (const KavonBoardNode* next : Here().Neighbors()) best = std::max(best, places.ValueOfMoveTo(*next));
  return best;
}

// ---- Daylight

void WendrikAIProfile::chooseInDaylight(const Question& question, const KavonAIChoiceContext& context) {
  if (const AbilityScore best = GetBestPossibleVPChoice(question); PointsToWin() >= 1 && best.score >= PointsToWin()) {
    return dynamic_cast<KavonAbilityDefinition&>(*FindEntity(kavonMatch, best.entityID))
        .Evaluate(context)
        ->SendResponse();
  }
  if (Here().IsForest() && wantsToRest()) {
    AILog("Staying in the forest to rest up!");
    return AnswerNothing(question);
  }

  std::vector<std::pair<int, std::shared_ptr<AIChoice>>> options;
  for (KavonAbilityDefinition* ability : OfferedAbilities(question, kavonMatch)) {
    const auto choice = ability->Evaluate(context);
    const int value = choice ? valueOfAbility(ability->GetAbilityID(), choice->rank) : 0;
    AILog("Wendrik contemplating options entityID ({0}) with value of ({1})", *ability, value);
    if (value > 0) options.emplace_back(value, choice);
  }
  if (options.empty()) return passTheTime(question, context);
  Shuffle(options);
  const auto choice = std::ranges::max(options, {}, [](const auto& option) { return option.first; }).second;
  AILog("Wendrik chose this ability {0}", *choice);
  choice->SendResponse();
}

// With a full satchel and few enemies, no ability is worth using, and the wanderer would do nothing for the rest of the
// match. So before it ends a turn in which it has only walked, it explores, fights or crafts anyway, or walks toward a
// ruin or a fight.
void WendrikAIProfile::passTheTime(const Question& question, const KavonAIChoiceContext& context) {
  if (!hasOnlyWalked()) return AnswerNothing(question);
  for (const AbilityID& pastime :
       {abilities::WendrikExploreAbility, abilities::WendrikBattleAbility, abilities::CraftAbility}) {
    const auto choice = GetBestAbilityChoice(question, context, pastime);
    if (choice && choice->rank >= 0) return choice->SendResponse();
  }
  const auto reachable = AsEntities<KavonBoardNode>(player.GetNodesToMoveTo(Here(), 0), kavonMatch);
  const auto isNearer = [&](const KavonBoardNode* next) {
    return nearnessToPastime(*next) > nearnessToPastime(Here());
  };
  const auto walk = GetBestAbilityChoice(question, context, abilities::WendrikMoveAbility);
  if (walk && std::ranges::any_of(reachable, isNearer)) return walk->SendResponse();
  AnswerNothing(question);
}

// Returns whether the wanderer has done nothing but walk in this turn. Walking only exhausts boots, so any other
// exhausted item shows that the wanderer has done something else. Damaged items are ignored, because they may have been
// exhausted in an earlier turn.
bool WendrikAIProfile::hasOnlyWalked() const {
  return std::ranges::all_of(player.GetRefreshOptions(),
                             [](const Entity* item) { return ItemType(*item) == ItemTypes::Boot || IsDamaged(*item); });
}

bool WendrikAIProfile::offersPastime(const KavonBoardNode& place) const {
  const bool isArmed = HasAvailableItem(ItemTypes::Sword) || HasAvailableItem(ItemTypes::Crossbow);
  return CanExploreRuin(place) || (isArmed && WillingToFight(place));
}

// Returns 2 if the wanderer could explore or fight at the place, 1 if it could at a neighboring place, and else 0. The
// neighbors count because the wanderer can take two steps in a turn, one for free and one with a boot.
int WendrikAIProfile::nearnessToPastime(const KavonBoardNode& place) const {
  if (offersPastime(place)) return 2;
  return std::ranges::any_of(place.Neighbors(), [&](const KavonBoardNode* next) { return offersPastime(*next); });
}

// Returns a value by which different abilities can be compared. Abilities with the value 0 aren't used.
int WendrikAIProfile::valueOfAbility(const AbilityID& id, int rank) {
  const AIConstantsRef& tuning = Constants();
  const int salvagersKnack = is(archetypes::SalvagerArchetype) ? knack : 0;
  if (id == abilities::WendrikMoveAbility) return valueOfMoving();
  if (id == abilities::WendrikExploreAbility) return CanAddItem() ? tuning.WendrikExplore : 0;
  if (id == abilities::WendrikRepairAbility) return tuning.WendrikRepairWeight + salvagersKnack;
  if (id == abilities::WendrikQuestAbility) {
    const double completed = static_cast<double>(player.questDiscard->Children().size());
    return RoundToInt(std::log(completed + 2) / std::log(1.9) * tuning.WendrikQuestWeight) + salvagersKnack;
  }

  if (rank < 1) return 0;
  if (id == abilities::WendrikStrikeAbility) return is(archetypes::MenderArchetype) ? rank + knack : rank;
  // A craft rank below 10 comes from the card's points. A higher one is the value of what the card does.
  if (id == abilities::CraftAbility) return rank < 10 ? 20 * rank : rank;
  if (id == abilities::SalvagerAbility) return tuning.WendrikSalvageAbilityWeight + RoundToInt((rank - 50) / 3.5);
  if (id == abilities::StealAbility) return tuning.WendrikStealAbilityWeight;
  if (id == abilities::HideoutAbility) return tuning.WendrikHideoutAbilityWeight;
  if (id == abilities::InstigateAbility) return tuning.WendrikInstigateAbilityWeight * (rank / 10 + 1);
  if (id == abilities::ScorchedEarthAbility) return tuning.WendrikScorchedEarthAbilityWeight;
  return rank;
}

// Gives a card that is worth little to the two players on average. Prefers bird cards, and cards that the player could
// craft.
void WendrikAIProfile::chooseCardToGive(const Question& question) {
  const auto aid = kavonMatch.GetAidDetails();
  const KavonPlayerEntity* aided = aid ? aid->GetPlayerToAid(kavonMatch) : nullptr;
  IAIProfile& receiver = aided ? *aided->aiProfile : *this;
  const auto value = [&](Entity& card) {
    return (CardValue(card) + receiver.CardValue(card)) / 2 + (player.CanCardBeCrafted(card) ? 0 : 10) -
           (Suit(card) == Suits::Bird ? 20 : 0);
  };
  SelectionWithTargetsFunctionSorted(question, value, Order::LowestFirst);
}

void WendrikAIProfile::chooseItemToTake(const Question& question) {
  const auto wish = [&](Entity& item) { return ScoreToTakeItem(ItemType(item)); };
  const WeightMap items = Ranked(GetWeightMap(question, kavonMatch, wish), Order::HighestFirst);
  if (items.empty() || items.front().second <= 0) return AnswerNothing(question);
  AnswerTargets(question, {items.front().first->entityID});
}

int WendrikAIProfile::chooseQuestReward() const {
  AILog("Check if we have completed this suit quest before and choose to get vp else draw cards.");
  const Suits suit = Suit(*FindEntity(kavonMatch, kavonMatch.GetQuestInfo()->questToComplete));
  const bool scores = player.CompletedQuests(suit) + std::ssize(player.hand->Children()) >= 2;
  AILog(scores ? "Choosing to get vp" : "Choosing to draw 2 cards");
  return scores ? WendrikPrompts::ScorePoints : WendrikPrompts::DrawCards;
}

// ---- Hits

// Chooses which items of the wanderer and which warriors of its ally are lost. Prefers a warrior if fewer than half of
// the targets before it in the question are preferred. For example, if the question lists an item and then two
// warriors, the first warrior is preferred, but not the second.
void WendrikAIProfile::shareDamage(const Question& question) {
  int unmatched = 0;
  const auto loss = [&](Entity& target) {
    const bool goesFirst = PieceType(target) == PieceTypes::Warrior && unmatched > 0;
    unmatched += goesFirst ? -1 : 1;
    return goesFirst ? -1 : ScoreToDisableItem(ItemType(target));
  };
  SelectionWithTargetsFunctionSorted(question, loss, Order::LowestFirst);
}

}  // namespace ai

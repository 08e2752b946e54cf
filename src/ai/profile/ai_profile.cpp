#include "ai/profile/ai_profile.h"

#include <algorithm>
#include <optional>
#include <ranges>
#include <utility>

#include "ai/profile/predetermined.h"
#include "ai/profile/sparing_partners.h"
#include "foundation/json/json.h"
#include "foundation/util/shuffle.h"
#include "game/abilities/kavon_ability.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/content/archetype_ids.h"
#include "game/entities/partners.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"
#include "game/setup/match_init_data.h"

// The answers of AIProfile to questions. Its other parts are in the files profile_*.cpp.
namespace ai {
namespace {

constexpr int noButton = -1;

std::shared_ptr<const AIConstantsRef> readConstants(const std::string& text) {
  if (text.empty()) return nullptr;
  auto constants = std::make_shared<AIConstantsRef>();
  if (JSON::TryDeserialize(text, *constants)) return constants;
  Debug::LogError("The scenario's tuning of computer players can't be read");
  return nullptr;
}

bool isDominance(const Entity& offered) {
  if (const auto* ability = dynamic_cast<const AbilityDefinition*>(&offered)) {
    const AbilityID id = ability->GetAbilityID();
    return id == abilities::ClaimDominanceAbility || id == abilities::ActivateDominanceAbility;
  }
  const auto carried = offered.GetAttributeValue(KavonAttributes::AbilityIDs);
  return carried && std::ranges::count(*carried, abilities::ActivateDominanceAbility) > 0;
}

std::vector<std::shared_ptr<AIChoice>> evaluate(const std::vector<KavonAbilityDefinition*>& offered,
                                                const KavonAIChoiceContext& context) {
  std::vector<std::shared_ptr<AIChoice>> choices;
  for (KavonAbilityDefinition* ability : offered) {
    if (auto choice = ability->Evaluate(context)) choices.push_back(std::move(choice));
  }
  return choices;
}

}  // namespace

AIProfile::AIProfile(KavonPlayerEntity& player)
    : player(player),
      kavonMatch(player.match),
      kavonPlaymat(*player.match.playmat),
      scenarioConstants(readConstants(player.match.matchInitData->aiConstantsFile)) {}

// The level is read at each call, because it may be set late: the seat of a person only gets a level when the computer
// takes over.
const AIConstantsRef& AIProfile::Constants() const {
  const int level = player.GetAttributeValue(KavonAttributes::AILevel, AIConstants::Novice);
  return scenarioConstants && level == AIConstants::Novice ? *scenarioConstants : AIConstants::ForLevel(level);
}

// ---- The questions that every faction is asked

void AIProfile::MakeChoice(const std::shared_ptr<SelectionMessage>& question) {
  Value dictated = PredeterminedAnswer(*this, *question);
  if (dictated.IsNull()) {
    const std::shared_ptr<SelectionMessage> spared = SparePartners(player, question);
    return spared ? choose(KavonAIChoiceContext(player, spared)) : AnswerNothing(*question);
  }
  answerIsPredetermined();
  kavonMatch.Write(std::move(dictated));
}

void AIProfile::choose(const KavonAIChoiceContext& context) {
  const SelectionMessage& question = *context.selection;
  const std::string_view prompt = PromptOf(question);
  if (const auto* targets = dynamic_cast<const SelectionWithTargetsRequired*>(&question)) {
    if (chooseTargets(*targets, context)) return;
  } else if (const auto* buttons = dynamic_cast<const ArchetypeCustomChoiceRequired*>(&question)) {
    if (prompt == Prompts::BuyServices) return AnswerNumber(question, serviceToBuy(*buttons));
  } else if (prompt == Prompts::EnlistWarden) {
    return AnswerNumber(question, enlistsWarden(question) ? 1 : 0);
  }
  if (Value answer = RandomAnswer(question); !answer.IsNull()) kavonMatch.Write(std::move(answer));
}

bool AIProfile::chooseTargets(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context) {
  const auto enemyValue = [&](Entity& destination) {
    return EnemyClearingValue(destination, dynamic_cast<KavonBoardNode&>(destination).GetRulingFaction());
  };
  const std::string_view prompt = PromptOf(question);
  if (prompt == Prompts::Outrage) return payOutrage(question);
  if (prompt == Prompts::Discard) {
    SelectionWithTargetsFunctionSorted(question, std::bind_front(&AIProfile::AvoidHatedCardValue, this),
                                       Order::LowestFirst);
  } else if (prompt == Prompts::BuyHandCard) {
    SelectionWithTargetsFunctionSorted(question, std::bind_front(&AIProfile::CardValue, this), Order::HighestFirst);
  } else if (prompt == Prompts::Destination) {
    SelectionWithTargetsFunctionSorted(question, enemyValue, Order::LowestFirst);
  } else if (prompt == Prompts::Ambush || prompt == Prompts::FoilAmbush) {
    ambush(question);
  } else if (prompt == Prompts::DaylightActivations) {
    activateInDaylight(question, context);
  } else if (IsAbilitySelection(question, kavonMatch)) {
    chooseAbility(question, context);
  } else {
    return false;
  }
  return true;
}

// Uses the ability with the highest rank, if that is high enough. Of equal ones, the first is used.
void AIProfile::activateInDaylight(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context) {
  const auto choices = evaluate(OfferedAbilities(question, kavonMatch), context);
  const auto best = std::ranges::max_element(choices, {}, &AIChoice::rank);
  if (best == choices.end() || (*best)->rank < Constants().ActivatedDaylightThreshold) return AnswerNothing(question);
  (*best)->SendResponse();
}

void AIProfile::tellIntents(KavonAIChoiceContext context, const std::vector<std::shared_ptr<AIChoice>>& choices) const {
  for (const auto& choice : choices) context.rankedIntents.push_back({choice->ability->name, choice->rank});
  AILog("contemplating options: {} {}", context.ToString(), JoinString(choices, ", "));
  if (choices.empty()) return;
  const AIChoice& best = *choices.front();
  const auto* withTargets = dynamic_cast<const AIChoiceSelectionWithTargets*>(&best);
  const IntentTarget intent{*context.RankedIntentFor(best.ability->name),
                            withTargets ? withTargets->FirstResponse() : EntityID()};
  AILog("decided for {}", intent.ToString());
}

// Uses the ability with the highest rank, if that is above 0 or the question is forced. Chance decides between equals.
void AIProfile::chooseAbility(const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context) {
  std::vector<KavonAbilityDefinition*> offered = OfferedAbilities(question, kavonMatch);
  Shuffle(offered);
  auto choices = evaluate(offered, context);
  if (!question.forced) std::erase_if(choices, [](const auto& choice) { return choice->rank <= 0; });
  std::ranges::stable_sort(choices, std::greater(), &AIChoice::rank);
  if (Debug::LogsAI()) tellIntents(context, choices);
  if (choices.empty()) return AnswerNothing(question);
  choices.front()->SendResponse();
}

// Hands over the card with the lowest value; of equal ones, a bird card. Returns false if there is no card to choose.
bool AIProfile::payOutrage(const SelectionWithTargetsRequired& question) {
  const std::vector<Entity*> cards = Candidates(question, kavonMatch);
  if (cards.empty()) return false;
  const auto price = [&](const Entity* card) { return std::pair(CardValue(*card), Suit(*card) != Suits::Bird); };
  AnswerTargets(question, {std::ranges::min(cards, {}, price)->entityID});
  return true;
}

// Always foils an ambush, but only lays one where the battle is big enough. Bird cards are used last, because they fit
// any clearing.
void AIProfile::ambush(const SelectionWithTargetsRequired& question) {
  const auto battle = kavonMatch.GetCombatDetails();
  const Entity& clearing = battle->GetBattleNode(kavonMatch);
  const bool isWorthIt =
      battle->defenderAmbushCard || (PlayerPieces(clearing, player) >= 2 &&
                                     WarriorsOfFaction(clearing, battle->GetAttacker(kavonMatch)->faction) >= 2);
  if (!isWorthIt) return AnswerNothing(question);
  const auto isBird = [](Entity& card) { return Suit(card) == Suits::Bird ? 1 : 0; };
  SelectionWithTargetsFunctionSorted(question, isBird, Order::LowestFirst);
}

// Returns whether to enlist the warden, who scores a point for it. That is only worth it if the warden's swords add a
// hit, and if the warden isn't about to win.
bool AIProfile::enlistsWarden(const SelectionMessage& question) const {
  constexpr int highestRoll = 3;
  const auto battle = kavonMatch.GetCombatDetails();
  const Entity& clearing = battle->GetBattleNode(kavonMatch);
  const auto isWarden = [](const Entity* piece) {
    const auto* wanderer = dynamic_cast<const WendrikPlayer*>(piece->owningPlayer);
    return wanderer && piece == wanderer->Wendrik() && wanderer->WendrikArchetype() == archetypes::WardenArchetype;
  };
  const auto warden = std::ranges::find_if(clearing.Children(), isWarden);
  if (warden == clearing.Children().end() || Spares(player, *battle->GetAttacker(kavonMatch))) return false;
  if (Of(dynamic_cast<KavonPlayerEntity&>(*(*warden)->owningPlayer)).PointsToWin() <= 4) return false;

  const int swords = NumberIn(question, "[X]").value_or(0);
  const int usefulHits = std::min(highestRoll, EnemyPieces(clearing, battle->GetAttacker(kavonMatch)->faction));
  return swords > 0 && PlayerWarriors(clearing, player) < usefulHits;
}

int AIProfile::serviceToBuy(const ArchetypeCustomChoiceRequired& question) {
  const AIConstantsRef& constants = Constants();
  const auto& trader = *kavonMatch.GetPlayerOfType<EbblingCompanyPlayer>();
  int possessed = 0;
  for (const Entity* area : {trader.funds, trader.committed, trader.payments}) possessed += PlayerPieces(*area, player);
  if (possessed >= PossessedByEbblingThreshold()) return noButton;

  // If nobody has paid the trader when its turn begins, it gets two of its own warriors as payment. If the player now
  // pays a single piece, the trader only gets this piece instead.
  const bool spoilsProtection = kavonMatch.NextPlayer() == &trader && trader.payments->Children().empty();
  const auto [currency, priceToCurrency] = EbblingServiceCurrencyInfo();
  int best = noButton;
  float bestValue = 0;
  for (const int index : EnabledButtons(question)) {
    const ReadOnlyAttributes& button = *question.buttons[index];
    const EbblingService service = button.GetAttributeValue(KavonAttributes::EbblingService, EbblingService::Invalid);
    const int price = button.GetAttributeValue(KavonAttributes::Cost, 1);
    if (service == EbblingService::Invalid || currency <= 0) continue;
    if (static_cast<float>(price) / currency >= constants.BuyingEbblingServiceCostThreshold) continue;

    const int benefitOfTrader = (price == 1 && spoilsProtection ? -1 : price) * constants.EbblingBenefitPerFund;
    const float value = EbblingServiceValue(service) -
                        (constants.BuyingEbblingServiceCostThreshold * priceToCurrency(price) + benefitOfTrader);
    if (value <= bestValue) continue;
    best = index;
    bestValue = value;
  }
  return best;
}

// ---- The forms of an answer

void AIProfile::AnswerNothing(const SelectionMessage& question) { AnswerSource(question, EntityID()); }

void AIProfile::AnswerTargets(const SelectionWithTargetsRequired& question, std::vector<EntityID> targets) {
  AnswerSource(question, FirstSource(question), {Make<EntityListTargetResponse>(std::move(targets))});
}

void AIProfile::AnswerSource(const SelectionMessage& question, const EntityID& source, TargetResponses responses) {
  kavonMatch.Write(Make<SelectionWithTargets>(question, source, std::move(responses)));
}

void AIProfile::AnswerNumber(const SelectionMessage& question, int number) {
  kavonMatch.Write(Make<GameCustomChoice>(question.gameID, number, question.counter));
}

void AIProfile::SelectionWithTargetsFunctionSorted(const SelectionWithTargetsRequired& question,
                                                   const TargetScore& score, Order order) {
  const WeightMap ranked = Ranked(GetWeightMap(question, kavonMatch, score), order);
  AILog("Looking at SelectionWithTargetsFunctionSorted with {}", PromptOf(question));
  for (const auto& [target, weight] : ranked) AILog("After sorting {}weight.Value{}", *target, weight);

  std::vector<EntityID> chosen;
  for (const auto& [target, weight] : ranked | std::views::take(std::max(0, GetMax(question)))) {
    AILog("We have chosen these entities as the best {}", *target);
    chosen.push_back(target->entityID);
  }
  AnswerTargets(question, std::move(chosen));
}

std::shared_ptr<AIChoiceSelectionWithTargets> AIProfile::GetBestAbilityChoice(
    const SelectionWithTargetsRequired& question, const KavonAIChoiceContext& context, const AbilityID& ability) {
  for (KavonAbilityDefinition* offered : OfferedAbilities(question, kavonMatch)) {
    if (offered->GetAbilityID() != ability) continue;
    return std::dynamic_pointer_cast<AIChoiceSelectionWithTargets>(offered->Evaluate(context));
  }
  return nullptr;
}

AbilityScore AIProfile::GetBestPossibleVPChoice(const SelectionWithTargetsRequired& question) {
  AbilityScore best;
  for (KavonAbilityDefinition* offered : OfferedAbilities(question, kavonMatch)) {
    const int points = offered->GetPossibleVPFromAbility(player);
    if (!best.entityID || points > best.score) best = {offered->GetAbilityID(), offered->entityID, points};
  }
  return best;
}

EntityID AIProfile::WinningAbility(const SelectionMessage& question) {
  const auto* offer = dynamic_cast<const SelectionWithTargetsRequired*>(&question);
  if (!offer) return {};
  const AbilityScore best = GetBestPossibleVPChoice(*offer);
  return best.score >= std::max(1, PointsToWin()) ? best.entityID : EntityID();
}

// ---- The mistakes of the lower levels

bool AIProfile::Chance(float probability) { return kavonMatch.random.NextDouble() < probability; }

void AIProfile::FilterRandomSelection(SelectionMessage& question) const {
  auto* targets = dynamic_cast<SelectionWithTargetsRequired*>(&question);
  if (!targets) return;
  const auto isGrave = [&](const auto& offered) { return isDominance(*kavonMatch.entities.at(offered.first)); };
  // A question that can't be declined must keep an answer.
  if (targets->forced && std::ranges::all_of(targets->targetMap, isGrave)) return;
  erase_if(targets->targetMap, isGrave);
}

Value AIProfile::RandomAnswer(const SelectionMessage& question) {
  const auto* buttons = dynamic_cast<const ArchetypeCustomChoiceRequired*>(&question);
  if (!buttons) return player.DetermineDefaultRandomChoice(question);
  const std::vector<int> enabled = EnabledButtons(*buttons);
  const int index = enabled.empty() ? noButton : kavonMatch.random.Element(enabled);
  return Make<GameCustomChoice>(question.gameID, index, question.counter);
}

bool AIProfile::AnswerAtRandom(const SelectionMessage& question) {
  if (!Chance(Constants().RandomDecisionChance)) return false;
  // Filters a copy, because the player still needs the whole offer if no random answer is given.
  std::optional<SelectionWithTargetsRequired> filtered;
  if (const auto* targets = dynamic_cast<const SelectionWithTargetsRequired*>(&question)) {
    FilterRandomSelection(filtered.emplace(*targets));
  }
  Value answer = RandomAnswer(filtered ? *filtered : question);
  if (answer.IsNull()) return false;
  kavonMatch.Write(std::move(answer));
  return true;
}

}  // namespace ai

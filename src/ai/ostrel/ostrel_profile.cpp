#include "ai/ostrel/ostrel_profile.h"

#include <algorithm>
#include <tuple>

#include "ai/ostrel/daylight_choice.h"
#include "ai/ostrel/survey.h"
#include "engine/undo/undo_node.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"
#include "game/setup/match_init_data.h"

namespace ai {
namespace {

using namespace ostrel;

// With this many warriors in a clearing, it is harder for the insurgents to spread there ("martial law"). Some
// scenarios also want this many warriors at the keep.
constexpr int garrison = 3;

int scoreByPlan(bool isPlanned) { return isPlanned ? 30 : -1; }

bool canOverwork(const KavonPlayerEntity& player, const Entity& clearing) {
  return HoldsSuit(*player.hand, Suit(clearing));
}

// Returns whether a single workshop in the clearing could craft a card of the hand.
bool canCraft(const KavonPlayerEntity& player, const Entity& clearing) {
  const std::vector cost = {Suit(clearing)};
  return std::ranges::any_of(player.hand->Children(), [&](const Entity* card) { return CraftCost(*card) == cost; });
}

// Returns how many pieces the enemy with the most pieces has at the site.
int largestEnemyGroup(const Site& site) {
  int largest = 0;
  for (const Factions faction : site.FactionsPresent()) {
    if (faction == Factions::OstrelBryx) continue;
    const auto pieces =
        std::ranges::count(site.node.Children(), faction, [](Entity* piece) { return Faction(*piece); });
    largest = std::max(largest, static_cast<int>(pieces));
  }
  return largest;
}

bool isHostile(const Site* site) {
  const Factions ruler = site->node.GetRulingFaction();
  const auto isPawn = [](const Entity* piece) { return PieceType(*piece) == PieceTypes::Pawn; };
  return (ruler != Factions::OstrelBryx && ruler != Factions::Invalid) ||
         std::ranges::any_of(site->node.Children(), isPawn);
}

// Returns how valuable a piece is. The least valuable pieces are given up first.
int dearness(const Entity* piece) {
  if (PieceType(*piece) == PieceTypes::Token) return TokenType(*piece) == TokenTypes::Wood ? 0 : 100;
  switch (BuildingType(*piece)) {
    case BuildingTypes::Recruiter:
      return 1;
    case BuildingTypes::Sawmill:
      return 2;
    case BuildingTypes::Workshop:
      return 3;
    default:
      return 0;
  }
}

// Chooses the least valuable pieces, but skips any that takes more hits than are left.
std::vector<EntityID> piecesToLose(const SelectionWithTargetsRequired& question, const Match& match) {
  const auto* weighted = dynamic_cast<const KnapsackEntityListTargetInformation*>(FirstStep(question));
  int hits = GetMin(question) == -1 ? GetMax(question) : GetMin(question);
  std::vector<Entity*> pieces = Candidates(question, match);
  std::ranges::stable_sort(pieces, {}, dearness);
  std::vector<EntityID> lost;
  for (const Entity* piece : pieces) {
    const int takes = weighted ? weighted->validTargets.at(piece->entityID) : 1;
    if (hits < std::max(takes, 1)) continue;
    lost.push_back(piece->entityID);
    hits -= takes;
  }
  return lost;
}

// If the latest step was a march, removes the clearings from which it brought warriors to the origin of this move, so
// that they don't march there and back. Always leaves at least one destination.
void removeWayBack(SelectionWithTargetsRequired& question, KavonMatch& match) {
  const UndoNode* latest = GetLatestUndoNode(match);
  if (!latest || question.targetMap.empty()) return;
  for (const auto* key : {&KavonAttributes::MoveInformation, &KavonAttributes::MoveInformation2}) {
    const auto made = latest->GetAttributeValue(*key);
    if (!made || made->nodeToMoveTo != match.GetMoveInfo()->nodeToMoveFrom) continue;
    for (const auto& step : question.targetMap.begin()->second) {
      auto* list = dynamic_cast<EntityListTargetInformation*>(step.get());
      if (list && list->validTargets.size() > 1) std::erase(list->validTargets, made->nodeToMoveFrom);
    }
  }
}

}  // namespace

OstrelBryxAIProfile::OstrelBryxAIProfile(KavonPlayerEntity& player)
    : AIProfile(player), player(dynamic_cast<OstrelBryxPlayer&>(player)) {}

std::shared_ptr<Survey> OstrelBryxAIProfile::survey() {
  if (!questionCounter || !kavonMatch.HasPendingResponse(*questionCounter)) return std::make_shared<Survey>(*this);
  if (!surveyOfQuestion) surveyOfQuestion = std::make_shared<Survey>(*this);
  return surveyOfQuestion;
}

// ---- What the faction adds to the common judgement

int OstrelBryxAIProfile::FactionSpecificProgressTowardsVictory() {
  int points = 0;
  for (BuildingTypes type : OstrelBuildingTypes) points += player.GetVPForBuilding(type);
  return points - 2;
}

// Free slots only add value if the player can rule the clearing without mercenaries.
float OstrelBryxAIProfile::AdditionalValueForBeingRuler(KavonBoardNode& clearing, bool needMercenariesForRule) {
  const auto board = survey();
  Site& site = (*board)[clearing];
  return board->SupplyValueOfRuling(site) + (needMercenariesForRule ? 0 : site.FreeSlots() * 2.5F);
}

float OstrelBryxAIProfile::EbblingServiceValue(EbblingService service) {
  return AIProfile::EbblingServiceValue(service) / std::max<float>(1, 4 * BoughtEbblingServices(player).size());
}

std::vector<BattleScoreModifier> OstrelBryxAIProfile::AdditionalBattleScoreModifiers(
    Entity& target, const BattlePredictions& expected) {
  const auto board = survey();
  Site& site = (*board)[*target.Parent()];
  std::vector<BattleScoreModifier> modifiers;
  if (cachedPlan && cachedPlan->attack == AttackOrders{&site.node, Faction(target)}) {
    cachedPlan.reset();
    modifiers.push_back({"Plan", 15});
  }
  const int spare = site.warriors - site.WarriorsNeededToProtect();
  const int guardsLost = RoundToInt(expected.expectedDamages) - spare;
  if (spare >= 0 && guardsLost > 0) modifiers.push_back({"Vulnerable Penalty", Decimal(-1.5) * guardsLost});
  return modifiers;
}

std::optional<IOstrelMarchJudgement::PlannedMarch> OstrelBryxAIProfile::CurrentMarchPlan() {
  if (!cachedPlan || cachedPlan->turn != kavonPlaymat.OnTurn()) return std::nullopt;
  return PlannedMarch{.origin = cachedPlan->firstMarch.origin,
                      .destination = cachedPlan->firstMarch.destination,
                      .ordersMet = cachedPlan->MarchOrdersMet(player),
                      .rank = RoundToInt(cachedPlan->score)};
}

float OstrelBryxAIProfile::ValueOfBestMove(KavonBoardNode& origin) { return (*survey())[origin].ValueOfBestMove(); }

// ---- The questions

void OstrelBryxAIProfile::choose(const KavonAIChoiceContext& context) {
  SelectionMessage& question = *context.selection;
  questionCounter = question.counter;
  surveyOfQuestion = nullptr;
  const std::string_view prompt = PromptOf(question);
  auto* targets = dynamic_cast<SelectionWithTargetsRequired*>(&question);
  if (targets && prompt == Prompts::Destination) removeWayBack(*targets, kavonMatch);
  if (AnswerAtRandom(question)) return;

  if (targets) {
    if (chooseTargets(*targets, context)) return;
  } else if (const auto* number = dynamic_cast<const IntChoiceRequired*>(&question)) {
    if (prompt == Prompts::NumberToMove) return AnswerNumber(question, warriorsToMove(number->amount));
  } else if (const auto* buttons = dynamic_cast<const ArchetypeCustomChoiceRequired*>(&question)) {
    if (prompt == OstrelPrompts::Building) return AnswerNumber(question, buildingToPlace(*buttons));
  }
  AIProfile::choose(context);
}

bool OstrelBryxAIProfile::chooseTargets(const SelectionWithTargetsRequired& question,
                                        const KavonAIChoiceContext& context) {
  const std::string_view prompt = PromptOf(question);
  if (prompt == OstrelPrompts::Keep && kavonMatch.GetPlayerForFaction(Factions::VessaCult)) {
    // The cult can't build in the keep's clearing, so the keep goes where most slots are.
    const auto slots = [](Entity& corner) { return corner.GetAttributeValue(KavonAttributes::BuildableSpots, 1); };
    SelectionWithTargetsFunctionSorted(question, slots, Order::HighestFirst);
  } else if (prompt == OstrelPrompts::StartingBuilding(BuildingTypes::Sawmill) && FirstStep(question)) {
    placeSawmill(question);
  } else if (prompt == OstrelPrompts::StartingBuilding(BuildingTypes::Workshop) && FirstStep(question)) {
    placeWorkshop(question);
  } else if (prompt == OstrelPrompts::Daylight) {
    takeAction(context);
  } else if (prompt == Prompts::Origin) {
    chooseOrigin(question);
  } else if (prompt == Prompts::Destination) {
    chooseDestination(question);
  } else if (prompt == OstrelPrompts::Overwork) {
    const auto value = [&](Entity& clearing) { return FriendlyClearingValue(clearing); };
    SelectionWithTargetsFunctionSorted(question, value, Order::HighestFirst);
  } else if (prompt == Prompts::Losses) {
    AnswerTargets(question, piecesToLose(question, kavonMatch));
  } else if (prompt.starts_with(OstrelPrompts::FieldHospital)) {
    payFieldHospital(question);
  } else {
    return false;
  }
  return true;
}

// Prefers clearings where a card in the hand could make the sawmill produce more wood. Of these, the keep's clearing is
// best, unless a workshop could craft something there. In all other cases, the keep's clearing is the last choice.
void OstrelBryxAIProfile::placeSawmill(const SelectionWithTargetsRequired& question) {
  const auto score = [&](Entity& clearing) {
    if (&clearing != player.ClearingWithKeep()) return canOverwork(player, clearing) ? 1 : 0;
    return canOverwork(player, clearing) && !canCraft(player, clearing) ? 2 : -1;
  };
  SelectionWithTargetsFunctionSorted(question, score, Order::HighestFirst);
}

void OstrelBryxAIProfile::placeWorkshop(const SelectionWithTargetsRequired& question) {
  for (const Entity* clearing : Candidates(question, kavonMatch)) {
    if (canCraft(player, *clearing)) return AnswerTargets(question, {clearing->entityID});
  }
  SelectionWithTargetsFunctionSorted(question, [](Entity&) { return 0; }, Order::HighestFirst);
}

void OstrelBryxAIProfile::takeAction(const KavonAIChoiceContext& context) {
  const std::shared_ptr<AIChoice> choice = DaylightChoice(*survey(), cachedPlan, context).Decide();
  if (!choice) return AnswerNothing(*context.selection);
  choice->SendResponse();
}

// Prefers a building whose points win the match. Otherwise, sawmills belong near the keep, and other buildings far from
// it. Where the player rules few of the neighboring clearings, a workshop fits better, and the others fit worse.
int OstrelBryxAIProfile::buildingToPlace(const ArchetypeCustomChoiceRequired& question) const {
  const std::vector<int> enabled = EnabledButtons(question);
  if (enabled.size() < 2) return enabled.empty() ? -1 : enabled.front();

  auto& clearing = dynamic_cast<KavonBoardNode&>(*kavonMatch.entities.at(question.sourceEntity));
  const auto isRuled = [&](KavonBoardNode* node) { return node->GetRulingFaction(false) == player.faction; };
  const int shelter = static_cast<int>(std::ranges::count_if(clearing.Neighbors(), isRuled));
  const int distance = ClosestLocationWith(clearing, &KavonBoardNode::HasKeep) + 1;  // 0 without a keep
  const bool needsWarriors =
      kavonMatch.GetPlayerForFaction(Factions::VessaCult) || kavonMatch.GetPlayerForFaction(Factions::EbblingCompany);
  const auto fit = [&](BuildingTypes type) {
    if (type == BuildingTypes::Sawmill) return shelter + (distance > 0 ? 10 / distance : 0);
    if (type == BuildingTypes::Workshop) return 5 - shelter + distance * distance;
    return type == BuildingTypes::Recruiter ? shelter + distance * distance + (needsWarriors ? 5 : 0) : 0;
  };
  return std::ranges::max(enabled, {}, [&](int index) {
    const ReadOnlyAttributes& button = *question.buttons[index];
    return std::tuple(button.GetAttributeValue(KavonAttributes::VictoryPoints, 0) >= PointsToWin(),
                      fit(button.GetAttributeValue(KavonAttributes::BuildingType, BuildingTypes::None)),
                      button.GetAttributeValue(KavonAttributes::DrawRate, 0),
                      -button.GetAttributeValue(KavonAttributes::Cost, 0));
  });
}

// Saving a single warrior is only worth a card if the keep has too few guards.
void OstrelBryxAIProfile::payFieldHospital(const SelectionWithTargetsRequired& question) {
  const std::optional<int> fallen = NumberIn(question, "[count]");
  const KavonBoardNode* keep = player.ClearingWithKeep();
  const auto isShort = [](Site& site) { return site.warriors < site.WarriorsNeededToProtect(); };
  if (!fallen || (*fallen < 2 && !(keep && isShort((*survey())[*keep])))) return AnswerNothing(question);
  SelectionWithTargetsFunctionSorted(question, [&](Entity& card) { return CardValue(card); }, Order::LowestFirst);
}

// ---- Questions about a move. A move that has begun is never canceled, because the rules would offer it again.

bool OstrelBryxAIProfile::hasMovesToMake() const { return cachedPlan && !cachedPlan->MarchOrdersMet(player); }

// Chooses the origin of a march's second move, which may be skipped.
void OstrelBryxAIProfile::chooseOrigin(const SelectionWithTargetsRequired& question) {
  if (cachedPlan && cachedPlan->secondMarch.OrdersMet(player)) return AnswerNothing(question);
  const auto score = [&](Entity& warrior) {
    auto* origin = dynamic_cast<KavonBoardNode*>(warrior.Parent());
    if (cachedPlan) return scoreByPlan(origin == cachedPlan->secondMarch.origin);
    return origin ? RoundToInt(ValueOfBestMove(*origin)) : 0;
  };
  const auto isWorthMoving = [&](Entity* warrior) { return score(*warrior) > 0; };
  if (std::ranges::none_of(Candidates(question, kavonMatch), isWorthMoving)) return AnswerNothing(question);
  SelectionWithTargetsFunctionSorted(question, score, Order::HighestFirst);
}

void OstrelBryxAIProfile::chooseDestination(const SelectionWithTargetsRequired& question) {
  const KavonBoardNode* source = kavonMatch.GetMoveInfo()->GetNode(kavonMatch);
  if (hasMovesToMake()) {
    const MarchOrders next =
        cachedPlan->firstMarch.OrdersMet(player) ? cachedPlan->secondMarch : cachedPlan->firstMarch;
    if (next.origin == source) {
      AILog("Planned move from {} to {} | Orders: {}", source, next.destination, next);
      const auto score = [&](Entity& destination) { return scoreByPlan(&destination == next.destination); };
      return SelectionWithTargetsFunctionSorted(question, score, Order::HighestFirst);
    }
  }
  const auto board = survey();
  Site& origin = (*board)[*source];
  AILog("Trying to move from {} with a warriors of {}", source, origin.warriors);
  const auto value = [&](Entity& destination) { return RoundToInt(origin.ValueOfSpareMove((*board)[destination])); };
  SelectionWithTargetsFunctionSorted(question, value, Order::HighestFirst);
}

int OstrelBryxAIProfile::warriorsToMove(int offered) {
  const auto move = kavonMatch.GetMoveInfo();
  KavonBoardNode& origin = *move->GetNode(kavonMatch);
  KavonBoardNode& destination = *move->GetDestination(kavonMatch);
  const int wanted =
      hasMovesToMake() ? plannedWarriors(origin, destination) : unplannedWarriors(origin, destination, offered);
  return std::max(1, std::min(wanted, offered));
}

// Returns how many warriors the plan wants to move from `origin` to `destination`, or 1 if this move isn't planned. If
// it is the last move of the plan, and no battle is planned after it, also deletes the plan.
int OstrelBryxAIProfile::plannedWarriors(const KavonBoardNode& origin, const KavonBoardNode& destination) {
  const auto isThisMove = [&](const MarchOrders& march) {
    return march.origin == &origin && march.destination == &destination;
  };
  const bool isFirst = isThisMove(cachedPlan->firstMarch);
  if (!isFirst && !isThisMove(cachedPlan->secondMarch)) return 1;
  const int amount = (isFirst ? cachedPlan->firstMarch : cachedPlan->secondMarch).AmountToMarch(player);
  const bool isLast = !isFirst || !cachedPlan->secondMarch.IsDefined();
  if (isLast && !cachedPlan->attack) cachedPlan.reset();
  return amount;
}

// If the player can conquer a clearing and build there, returns just enough warriors for that. Otherwise, returns half
// of those who can be spared.
int OstrelBryxAIProfile::unplannedWarriors(KavonBoardNode& origin, KavonBoardNode& destination, int offered) {
  const auto board = survey();
  Site& from = (*board)[origin];
  const Site& to = (*board)[destination];

  int spare = offered;
  if (ValuableClearingToMoveToScalar(destination) <= 0.1) {
    if (PlayerTokens(origin, player) > 0 && (isHostile(&from) || std::ranges::any_of(from.Neighbors(), isHostile))) {
      spare = std::max(offered - 1, 1);
    } else if (offered >= 2 * garrison && from.MartialLawConsideration(-offered)) {
      spare = offered - garrison;
    }
  }

  const int enemies = largestEnemyGroup(to);
  const int toRule = enemies + 1 - to.warriors;
  const bool conquers = enemies > 0 && spare >= toRule && kavonPlaymat.CanBuildAt(destination, player);
  const int moving = std::max(1, conquers ? toRule : spare / 2);
  const bool defendsKeep = from.hasKeep && kavonMatch.matchInitData->options.contains("DefendKeep");
  return defendsKeep ? std::min(moving, offered - garrison) : moving;
}

}  // namespace ai

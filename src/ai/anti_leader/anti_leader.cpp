/*
 * Picks the answer to one question so that a computer player hurts a rival close to winning. A
 * step against a rival's dominance card comes first. Otherwise the rivals that are clearly ahead
 * are collected, the best blow against each is looked up, and the blows are ranked by value. A
 * blow is then turned into filters for the questions that a fight or a move raises, and the first
 * filter that is valid for the current question supplies the answer.
 */
#include "ai/anti_leader/anti_leader.h"

#include <algorithm>
#include <optional>

#include "ai/anti_leader/dominance.h"
#include "ai/anti_leader/interventions.h"
#include "ai/profile/ai_profile.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/filters/selection_filtering.h"
#include "game/match/prompts.h"

namespace ai {
namespace {

using enum Factions;
using Filtering = KavonPlayerSelectionFiltering;
constexpr int anyTurn = Filtering::AnyTurn;

// A rival only counts as a leader if it is expected to win more than this many turns earlier than the player.
constexpr double expectedTurnGap = 0.5;

// Returns whether a computer player may use a question with this prompt to attack a rival that is about to win, or move
// toward one.
bool canBeSteered(std::string_view prompt) {
  // Static, so that the prompts are resolved only once. `steered` holds views, which need these
  // strings to stay alive.
  static const std::string decreeMove = SkerraPrompts::Resolve(DecreeTypes::Move);
  static const std::string decreeBattle = SkerraPrompts::Resolve(DecreeTypes::Battle);
  const std::string_view steered[] = {Prompts::Destination, OstrelPrompts::Daylight, decreeMove,
                                      decreeBattle,         FenlowPrompts::Evening,  Prompts::WendrikDaylight,
                                      Prompts::WendrikSlip};
  return std::ranges::count(steered, prompt) > 0;
}

int zoneOf(const Entity& clearing) { return clearing.GetAttributeValue(KavonAttributes::Index, -1); }

// Returns filters that choose the battle of this blow. The result is empty for a faction that
// isn't listed or a decree without a fitting card, and the caller then tries the next blow.
std::vector<FilterPtr> filtersToFight(const Filtering& words, const KavonPlayerEntity& source,
                                      const Intervention& blow) {
  const int zone = zoneOf(*blow.clearing);
  const Factions enemy = blow.target->faction;
  const auto battle = [&](const AbilityID& ability, std::string_view prompt) {
    return words.SelectAbilityWithFactionPieceAtZoneChoice(anyTurn, ability, zone, enemy, prompt);
  };
  switch (source.faction) {
    case OstrelBryx:
      return {battle(abilities::BattleAbility, OstrelPrompts::Daylight)};
    case SkerraDynasties:
      if (!HasBattleCardFor(source, Suit(*blow.clearing))) return {};
      return {words.ChooseStepOne(anyTurn, SelectFactionPieceAtZone(zone, enemy),
                                  SkerraPrompts::Resolve(DecreeTypes::Battle))};
    case FenlowAlliance:
      return {battle(abilities::BattleAbility, FenlowPrompts::Evening)};
    case Wendrik:
    case SecondWendrik: {
      std::vector<FilterPtr> filters = {battle(abilities::WendrikBattleAbility, Prompts::WendrikDaylight)};
      // With a fresh sword, the wanderer doesn't slip away from the fight.
      if (dynamic_cast<const WendrikPlayer&>(source).FreshItems(ItemTypes::Sword) > 0) {
        filters.push_back(words.FinishTurn(anyTurn, Prompts::WendrikSlip));
      }
      return filters;
    }
    default:
      return {};
  }
}

// Returns the filters for a move to the clearing. Each of them chooses the answer to one question.
std::vector<FilterPtr> filtersToMove(const Filtering& words, const Reach& reach, const Entity& clearing) {
  const KavonBoardNode* origin = reach.LargestNeighbor(clearing).node;
  if (!origin) return {};
  const FilterPtr destination = words.SelectStepTwoLocation(anyTurn, zoneOf(clearing), Prompts::Destination);
  switch (const Factions faction = reach.source.faction) {
    case SkerraDynasties:
      return {words.SkerraAction(anyTurn, origin->Index(), {}, DecreeTypes::Move), destination};
    case FenlowAlliance:
      return {words.SelectAbilityWithWarriorAtZoneChoice(anyTurn, abilities::FenlowAllianceMoveAbility, origin->Index(),
                                                         FenlowPrompts::Evening),
              destination};
    case Wendrik:
    case SecondWendrik:
      // The wanderer needs a fresh sword to fight after the move.
      if (dynamic_cast<const WendrikPlayer&>(reach.source).FreshItems(ItemTypes::Sword) == 0) return {};
      return {words.ChooseAbility(anyTurn, abilities::WendrikMoveAbility, Prompts::WendrikDaylight,
                                  words.NoExhaustedItem(ItemTypes::Boot, faction)),
              words.SelectStepTwoLocation(anyTurn, zoneOf(clearing), Prompts::WendrikSlip), destination};
    // The other factions are only steered when asked for the destination; how their move starts
    // isn't decided here.
    default:
      return {destination};
  }
}

// Returns the rivals that are about to win before the player, in the order of their seats.
std::vector<KavonPlayerEntity*> findLeaders(const AIProfile& profile) {
  std::vector<KavonPlayerEntity*> leaders;
  std::optional<double> ownTurns;
  for (KavonPlayerEntity* other : profile.kavonMatch.players) {
    if (other == &profile.player || !AntiLeaderUtils::MayInterveneAgainstPlayer(profile.player, *other)) continue;
    const double turns = AntiLeaderUtils::ExpectedTurnsToWin(*other);
    // Comparisons with NaN are false, so the negated `<` skips such a rival, while `turns >=
    // limit` would let it through.
    if (!(turns < profile.Constants().InterveneWithTurnsToWin)) continue;  // `turns` may be NaN
    // Worked out at most once, and only when a rival is close enough to winning for it to matter.
    if (!ownTurns) ownTurns = AntiLeaderUtils::ExpectedTurnsToWin(profile.player);
    // For example, if the player needs 3 turns, a rival with 2.4 is a leader because 2.9 < 3, but
    // one with 2.5 isn't. A player that expects no points needs infinitely many turns, so any
    // finite estimate passes.
    if (turns + expectedTurnGap < *ownTurns) leaders.push_back(other);
  }
  return leaders;
}

}  // namespace

MutableAttributes AntiLeaderUtils::GetBestInterventionSelectionFilterAttrs(AIProfile& profile,
                                                                           const SelectionMessage& question) {
  if (profile.WinningAbility(question)) return {};
  // This must come before the test of the prompt, because it also answers questions that
  // canBeSteered() rejects, such as the one for the origin of a move.
  if (MutableAttributes step = StepAgainstDominance(profile, question); !step.empty()) return step;
  // Spares the estimates and the search for blows when the question can't be steered anyway.
  if (!canBeSteered(PromptOf(question))) return {};
  const std::vector<KavonPlayerEntity*> leaders = findLeaders(profile);
  if (leaders.empty()) return {};

  const Reach reach(profile.player);
  std::vector<Intervention> blows;
  for (KavonPlayerEntity* leader : leaders) {
    const std::optional<Intervention> blow = FindIntervention(reach, *leader);
    if (blow && blow->value > profile.Constants().MinValueForIntervention) blows.push_back(*blow);
  }
  // The most valuable blow comes first. The sort is stable, so of equal blows, the one against the
  // rival seated earlier is tried first.
  std::ranges::stable_sort(blows, std::greater(), &Intervention::value);

  const Filtering words(profile.kavonMatch);
  // The best blow may not fit the question. For example, with a battle worth 6 and a move worth 4,
  // a question about a destination is decided by the move if no filter of the battle is valid for
  // it.
  for (const Intervention& blow : blows) {
    for (const FilterPtr& filter :
         blow.fights ? filtersToFight(words, profile.player, blow) : filtersToMove(words, reach, *blow.clearing)) {
      if (filter->IsValid(question)) return filter->GetAttributes(question);
    }
  }
  return {};
}

}  // namespace ai

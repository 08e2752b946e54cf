/*
 * Steers a computer player toward moves and battles that break a rival's dominance before it wins.
 * FindCountermoves() supplies ranked steps against each such rival, and a short-lived Step
 * translates one of them into attributes for the question at hand. If a step doesn't fit the
 * question, the next step is tried, and after the last one the next rival. The steps are simulated
 * again for each question, and a move in progress is recognized from the match alone.
 */
#include "ai/anti_leader/dominance.h"

#include <algorithm>

#include "ai/anti_leader/countermoves.h"
#include "ai/profile/ai_profile.h"
#include "game/abilities/dominance_abilities.h"
#include "game/board/kavon_board.h"
#include "game/content/ability_ids.h"
#include "game/entities/partners.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/filters/selection_filtering.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"
#include "game/setup/faction_utils.h"

namespace ai {
namespace {

using namespace abilities;

constexpr AbilityID moveAbilities[] = {MarchAbility, FenlowAllianceMoveAbility, WendrikMoveAbility, EbblingMoveAbility,
                                       CultCrusadeMoveAndBattleAbility};
constexpr AbilityID battleAbilities[] = {BattleAbility, WendrikBattleAbility, EbblingBattleAbility,
                                         CultCrusadeBattleAbility};
constexpr int everybody = 100;

std::vector<KavonPlayerEntity*> aboutToDominate(const AIProfile& profile) {
  std::vector<KavonPlayerEntity*> rivals = profile.kavonMatch.players;
  std::erase_if(rivals, [&player = profile.player](KavonPlayerEntity* other) {
    return other == &player || !HasActivatedDominance(*other) || Spares(player, *other) ||
           !other->WinsBecauseOfDominance();
  });
  return rivals;
}

// Makes the player carry out one move or battle against the rival. This takes several questions, for example who moves
// and where to. Answer() returns the attributes that choose the answer to one of them, or no attributes if no answer
// fits.
class Step {
 public:
  Step(const AIProfile& profile, const KavonPlayerEntity& rival, const Countermove& step)
      : player(profile.player), match(profile.kavonMatch), rival(rival), step(step) {}

  MutableAttributes Answer(const SelectionMessage& question) const {
    const std::string_view prompt = PromptOf(question);
    if (prompt == Prompts::WendrikSlip) return choose(question, True, isDestination);
    // A move that has started in another clearing isn't the simulated one, so this step leaves its
    // destination open.
    if (prompt == Prompts::Destination) return isUnderWay() ? choose(question, True, isDestination) : nothing;
    // The simulation moves all warriors of a clearing together, so the predicted lead assumes that
    // everybody goes. isUnderWay() is tested first because the move info can only be read during a
    // move.
    if (prompt == Prompts::NumberToMove) {
      const bool leadsThere = isUnderWay() && match.GetMoveInfo()->GetDestination(match) == step.to;
      return leadsThere ? Filtering::FilterIntChoice(everybody) : nothing;
    }
    if (prompt == (fights ? VessaPrompts::Crusade : Prompts::Origin)) return choose(question, True, isPiece);
    // Here the piece is the first choice and the card the second, while the questions about
    // abilities below take the ability first and the piece second.
    if (prompt == SkerraPrompts::Resolve(fights ? DecreeTypes::Battle : DecreeTypes::Move)) {
      // Bird cards are kept for last, because they fit any clearing.
      const MutableAttributes answer = choose(question, isPiece, std::not_fn(SelectSuit(Suits::Bird)));
      return answer.empty() ? choose(question, isPiece, True) : answer;
    }
    // A wanderer has only one piece to move, so it only chooses the ability.
    const bool isOnlyOne = !fights && FactionUtils::IsWanderer(player.faction);
    return isOnlyOne ? words.FilterSelectionStepOne(question, isAbility) : choose(question, isAbility, isPiece);
  }

 private:
  using Filtering = KavonPlayerSelectionFiltering;

  // Returns whether the player is in the middle of a move from `step.from`.
  bool isUnderWay() const {
    const auto move = match.GetMoveInfo();
    return move && move->GetNode(match) == step.from;
  }

  MutableAttributes choose(const SelectionMessage& question, const EntityFilter& first,
                           const EntityFilter& second) const {
    // The second choice is looked up first: if nothing matches it, the result stays empty instead
    // of holding half an answer.
    MutableAttributes answer = words.FilterSelectionStepTwo(question, first, second);
    if (answer.empty()) return {};
    for (const IAttribute& chosen : words.FilterSelectionStepOne(question, first)) answer.SetAttribute(chosen);
    return answer;
  }

  const KavonPlayerEntity& player;
  KavonMatch& match;
  const KavonPlayerEntity& rival;
  const Countermove& step;
  // Members are initialized in the order of their declaration, so `step` and `fights` must stay
  // above `isPiece`, which reads both.
  const bool fights = step.from == step.to;
  const Filtering words{match};
  const MutableAttributes nothing;

  const EntityFilter isDestination = SelectEntity(step.to->entityID);
  const EntityFilter isPiece = SelectFactionPieceAtZone(step.from->Index(), fights ? rival.faction : player.faction);
  // Captures `this`, so a copy of a Step would still look at the original.
  const EntityFilter isAbility = [this](const Entity& offered) {
    const auto isIt = [&](const AbilityID& ability) { return SelectAbility(ability)(offered); };
    return fights ? std::ranges::any_of(battleAbilities, isIt) : std::ranges::any_of(moveAbilities, isIt);
  };
};

}  // namespace

MutableAttributes StepAgainstDominance(AIProfile& profile, const SelectionMessage& question) {
  if (profile.Constants().InterveneWithTurnsToWin <= 0) return {};
  for (KavonPlayerEntity* rival : aboutToDominate(profile)) {
    // The steps are sorted by the rival's lead, lowest first, so the first one that fits is the
    // best for this question. For example, if the best step goes from clearing 3 to 5 but a move
    // from 4 is under way, the best fitting step from 4 chooses the destination.
    for (const Countermove& step : FindCountermoves(profile.player, *rival)) {
      MutableAttributes answer = Step(profile, *rival, step).Answer(question);
      if (!answer.empty()) return answer;
    }
  }
  return {};
}

}  // namespace ai

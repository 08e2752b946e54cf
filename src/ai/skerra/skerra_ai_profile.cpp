#include "ai/skerra/skerra_ai_profile.h"

#include <algorithm>
#include <array>

#include "foundation/messages/selection_answers.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/content/archetype_ids.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/match/prompts.h"

namespace ai {
namespace {

using namespace SkerraPrompts;

// Choices in which the other players can't recognize a mistake. On the lower difficulty levels, the computer player
// makes more mistakes in these choices than in others.
constexpr auto invisibleChoices = std::to_array<std::string_view>({
    ChooseDecrees,
    ChooseLeader,
    Prompts::Discard,
    Prompts::DaylightActivations,
    Prompts::Outrage,
    Prompts::Ambush,
});

}  // namespace

// ---- Questions

void SkerraDynastiesAIProfile::choose(const KavonAIChoiceContext& context) {
  SelectionMessage& question = *context.selection;
  const std::string_view prompt = PromptOf(question);
  const bool atRandom = slips(prompt);
  if (atRandom && prompt != ChooseDecrees && prompt != ChooseLeader && !IsTurmoilNotice(prompt)) {
    FilterRandomSelection(question);
    if (Value answer = RandomAnswer(question); !answer.IsNull()) return kavonMatch.Write(std::move(answer));
  }

  if (const auto* leaders = dynamic_cast<ArchetypeCustomChoiceRequired*>(&question);
      leaders && prompt == ChooseLeader) {
    return AnswerNumber(question, leaderToChoose(*leaders));
  }
  if (const auto* number = dynamic_cast<IntChoiceRequired*>(&question); number && prompt == Prompts::NumberToMove) {
    return AnswerNumber(question, numberToMove(number->amount));
  }
  if (const auto* targets = dynamic_cast<Question*>(&question)) {
    if (IsTurmoilNotice(prompt)) return AnswerNothing(question);
    if (prompt == Prompts::Destination) {
      const KavonBoardNode* destination = destinationOfMove(Candidates<KavonBoardNode>(*targets, kavonMatch));
      return destination ? AnswerTargets(*targets, {destination->entityID}) : AIProfile::choose(context);
    }
    if (prompt == ChooseDecrees) {
      const std::optional<Assignment> chosen = decreeAssignment(*targets, atRandom);
      if (!chosen) return AnswerNothing(question);
      const std::vector column = {player.DecreePileForDecreeType(chosen->column)->entityID};
      return AnswerSource(question, chosen->card->entityID, {Make<EntityListTargetResponse>(column)});
    }
    for (DecreeTypes column : SkerraDynastiesPlayer::Columns) {
      if (prompt == Resolve(column)) return resolve(*targets, column);
    }
  }
  FilterRandomSelection(question);
  AIProfile::choose(context);
}

// Returns whether to answer at random. A faction that is barely on the board can't afford that.
bool SkerraDynastiesAIProfile::slips(std::string_view prompt) {
  if (player.NumRuledClearings() < 3 || player.GetActiveBuildings(BuildingTypes::Roost).size() < 2) return false;
  return Chance(std::ranges::count(invisibleChoices, prompt) ? Constants().SkerraInvisiblyRandomDecisionChance
                                                             : Constants().SkerraVisiblyRandomDecisionChance);
}

int SkerraDynastiesAIProfile::leaderToChoose(const ArchetypeCustomChoiceRequired& question) {
  // At the start of a game, this is the index of the leader who brings a move and a build card.
  constexpr int favourite = 3;
  const int offered = static_cast<int>(question.buttons.size());
  if (offered > favourite && kavonMatch.random.Next(20) < 15) return favourite;

  std::vector<int> movers;
  std::vector<int> others;
  for (int index = 0; index < offered; ++index) {
    const ReadOnlyAttributes& leader = *question.buttons[index];
    const std::vector<DecreeTypes> viziers = leader.GetAttributeValue(KavonAttributes::DecreeList, {});
    const int recruits = leader.GetAttributeValue(KavonAttributes::ArchID) == archetypes::RallierLeader ? 2 : 1;
    if (std::ranges::count(viziers, DecreeTypes::Recruit) && std::ssize(player.warriorArea->Children()) < recruits) {
      continue;
    }
    if (std::ranges::count(viziers, DecreeTypes::Battle) && WouldBattlePartners(player)) continue;
    (std::ranges::count(viziers, DecreeTypes::Move) ? movers : others).push_back(index);
  }
  // The faction has to be able to move. If no card of the hand can be used for that, it needs a leader who brings such
  // a card.
  const bool handMoves = !CanMoveWith(player, player.hand->Children()).empty();
  const std::vector<int>& pool = handMoves && !others.empty() ? others : movers;
  return pool.empty() ? kavonMatch.random.Next(offered) : kavonMatch.random.Element(pool);
}

// ---- Values

int SkerraDynastiesAIProfile::GetCraftScore(const Entity& card) {
  if (CardVP(card) >= PointsToWin()) return WinningCraftScore;
  if (player.UsingLeader(archetypes::ArtificerLeader)) return AIProfile::GetCraftScore(card);
  // Other leaders only score a single point for crafting, so most cards are worth more in the decree.
  const int value = CardValue(card);
  return value < 65 ? 0 : value / 3;
}

int SkerraDynastiesAIProfile::FactionSpecificProgressTowardsVictory() {
  return ISkerraPlayerPropertiesUtils::GetRoostPoints(player) + static_cast<int>(player.hand->Children().size()) / 2;
}

float SkerraDynastiesAIProfile::AdditionalValueForBeingRuler(KavonBoardNode& clearing, bool needMercenariesForRule) {
  if (!needMercenariesForRule || HasMovesToSatisfyBuild(player)) return 0;
  return IsWantedForBuild(LackingBuildSuits(player), clearing) ? 20 : 0;
}

int SkerraDynastiesAIProfile::ExpectedEndOfTurnPointChange() {
  const int loss = expectToTurmoilThisTurn ? CountCards(player.DecreeCards()).GetOrElse(Suits::Bird, 0) : 0;
  return ISkerraPlayerPropertiesUtils::GetRoostPoints(player) - loss;
}

bool SkerraDynastiesAIProfile::expectToWinAtEndOfTurn() { return ExpectedEndOfTurnPointChange() >= PointsToWin(); }

}  // namespace ai

/*
 * Answers yes-or-no questions about the state of a match. The goals that ask for points go through
 * personHas(), which looks at the human player even where the rest of the goal concerns another
 * faction. Roosts and bases are checked through their supplies: once the supply is empty, all of
 * them count as built. DidntWin() and WonInCoalitionWithoutFriendship() look at the outcome of the
 * match instead.
 */
#include "game/scenarios/goals.h"

#include <algorithm>
#include <array>

#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/match/kavon_match.h"
#include "game/records/game_messages.h"
#include "game/rules/rule_numbers.h"
#include "game/setup/match_init_data.h"

namespace game {
namespace {

bool personHas(const KavonMatch& match, int points) { return VictoryPoints(*match.GetHumanPlayer()) >= points; }

bool wandererHasAlly(const KavonMatch& match) {
  const KavonPlayerEntity* wanderer = match.GetPlayerForFaction(Factions::Wendrik);
  return wanderer && wanderer->GetAttributeValue(KavonAttributes::HighestLevelReached, false);
}

// Counts gardens by the suit of the clearing that each stands in. The callers take just the
// largest or the smallest count, so the order of the three doesn't matter. With counts of 3, 1 and
// 0, a goal of 3 gardens is met by the maximum but not by the minimum.
std::array<int, 3> gardensBySuit(KavonPlayerEntity& cult) {
  const auto gardens = cult.GetActiveBuildings(BuildingTypes::Garden);
  const auto in = [&](Suits suit) {
    return static_cast<int>(std::ranges::count(gardens, suit, [](Entity* garden) { return Suit(*garden->Parent()); }));
  };
  return {in(Suits::Rabbit), in(Suits::Fox), in(Suits::Mouse)};
}

}  // namespace

bool KeepDestroyedAndScore(KavonMatch& match) {
  auto* industry = match.GetPlayerOfType<OstrelBryxPlayer>();
  const Entity* keep = industry ? industry->Keep() : nullptr;
  // A destroyed keep lies in the box. The points are measured against the person's own target
  // here, not against the match settings as in CheckBasesAndScore().
  return keep && keep->Parent() == match.playmat->box && personHas(match, match.GetHumanPlayer()->MyScoreToWin());
}

bool NoMoreRoosts(KavonMatch& match) {
  const auto* dynasties = match.GetPlayerOfType<SkerraDynastiesPlayer>();
  return dynasties && dynasties->roosts->Children().empty();
}

bool CheckBasesAndScore(KavonMatch& match) {
  const KavonPlayerEntity* alliance = match.GetPlayerForFaction(Factions::FenlowAlliance);
  return alliance && alliance->buildingsArea->Children().empty() && personHas(match, match.matchInitData->scoreToWin);
}

bool CheckHighestLevelAndScore(KavonMatch& match) {
  return wandererHasAlly(match) && personHas(match, match.matchInitData->scoreToWin);
}

bool CheckSuitedGardensAndScore(KavonMatch& match, int gardenCount) {
  KavonPlayerEntity* cult = match.GetPlayerForFaction(Factions::VessaCult);
  return cult && std::ranges::max(gardensBySuit(*cult)) >= gardenCount && personHas(match, cult->MyScoreToWin());
}

bool CheckAllSuitedGardensAndScore(KavonMatch& match, int gardenCount) {
  KavonPlayerEntity* cult = match.GetPlayerForFaction(Factions::VessaCult);
  return cult && std::ranges::min(gardensBySuit(*cult)) >= gardenCount && personHas(match, cult->MyScoreToWin());
}

bool AllRiverClearingsHaveTradePost(KavonMatch& match) {
  const auto isTradePost = [](const Entity* piece) { return TokenType(*piece) == TokenTypes::TradePost; };
  return std::ranges::all_of(match.playmat->board->nodes, [&](const KavonBoardNode* node) {
    // A node off the river passes. The owner of the trade post isn't checked.
    return node->RiverNeighbors().empty() || std::ranges::any_of(node->Children(), isTradePost);
  });
}

bool RulesNorth(KavonMatch& match) {
  const Factions person = match.GetHumanPlayer()->faction;
  return std::ranges::all_of(match.playmat->board->nodes, [&](const KavonBoardNode* node) {
    // Nodes from this index on pass unchecked. For the others, a ruler that isn't set reads as
    // Invalid, so the goal fails.
    return node->Index() >= NorthernClearings ||
           node->GetAttributeValue(KavonAttributes::RulingFaction, Factions::Invalid) == person;
  });
}

bool CurrentControlsMostForests(KavonMatch& match) {
  std::vector<Factions> rulers;
  for (KavonBoardNode* node : match.playmat->board->nodes) {
    if (node->IsForest()) rulers.push_back(node->GetRulingFaction());
  }
  // Weighs each ruler by how often it occurs: for Wendrik, VessaCult, VessaCult the weights are 1,
  // 2, 2, and the first VessaCult is found. Without forests this is the end iterator, which
  // mustn't be dereferenced.
  const auto most =
      std::ranges::max_element(rulers, {}, [&](Factions each) { return std::ranges::count(rulers, each); });
  return most != rulers.end() && *most == match.CurrentPlayer()->faction;
}

bool DidntWin(KavonMatch& match) {
  const AccountID person = match.GetHumanPlayer()->accountID;
  const auto results = match.BuildGameResults();
  // Needs an entry that says the person lost. If the results have no entry for the account, this
  // returns false.
  return std::ranges::any_of(results->results,
                             [&](const GameResultsEntry& entry) { return entry.accountID == person && !entry.didWin; });
}

bool DidntWinWithFriend(KavonMatch& match) { return !wandererHasAlly(match) || DidntWin(match); }

bool WonInCoalitionWithoutFriendship(KavonMatch& match) {
  const KavonPlayerEntity* wanderer = match.GetPlayerForFaction(Factions::Wendrik);
  // Stays null until there is a winner, which makes the goal false.
  const KavonPlayerEntity* winner = match.WinnerExists() ? match.GetPlayerEntity(match.Winner()) : nullptr;
  return wanderer && winner && wanderer->InCoalitionWith(*winner) && !wandererHasAlly(match);
}

}  // namespace game

/*
 * Reduces the final message of a match to one outcome for everyone at this device.
 */
#include "framework/match/model/match_end.h"

#include <algorithm>

namespace framework::match {

void MatchEndModel::End(const GameEnded& message, const std::vector<AccountID>& persons) {
  const auto hasWon = [&](const AccountID& person) { return message.DidPlayerWin(person); };
  const auto isCrash = [](const auto& loser) { return loser.second == MatchEndModel::CRASH; };
  // A crash is only looked for in a draw. Otherwise one winner among `persons` is enough for Win.
  if (message.draw)
    outcome = std::ranges::any_of(message.loserMap, isCrash) ? Outcomes::CRASH : Outcomes::Draw;
  else
    outcome = std::ranges::any_of(persons, hasWon) ? Outcomes::Win : Outcomes::Lose;
  markDirty();
}

}  // namespace framework::match

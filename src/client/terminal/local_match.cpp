/*
 * Plays one match by switching between the main loop, where the computer and the rules do their
 * work, and the audience, which answers for people. The match reports back through callbacks that
 * PlayMatch sets before the start: they pass on messages, note the outcome and mark the state as
 * unsaved. The callbacks refer to local variables of PlayMatch, so they must not outlive it.
 */
#include "client/terminal/local_match.h"

#include <utility>

#include "client/terminal/terminal.h"
#include "foundation/messages/selection_request.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/records/game_messages.h"
#include "game/setup/match_init_data.h"
#include "runtime/loop.h"

namespace client::terminal {
namespace {

Outcome outcomeOf(const KavonMatch& match, const GameResults& results) {
  Outcome outcome{.turns = match.playmat->OnTurn() + (match.WinnerExists() ? 1 : 0), .questions = match.questionCount};
  for (const GameResultsEntry& entry : results.results) {
    outcome.scores.push_back({entry.faction, entry.score});
    if (entry.accountID != match.Winner()) continue;
    outcome.winner = entry.faction;
    outcome.byDominance = entry.wasDominanceWin;
  }
  return outcome;
}

// Returns the person for whose answer the match waits, or an empty account.
AccountID askedPerson(KavonMatch& match) {
  // If several people are asked at once, this picks the first in the map. The others get their
  // turn in later rounds of the loop in PlayMatch.
  for (const auto& [account, question] : match.lastSelectionMessageV2) {
    if (match.HasPendingResponse(question->counter)) return account;
  }
  return {};
}

}  // namespace

Value Audience::Answer(const AccountID&, const SelectionMessage&) {
  throw std::logic_error("A person is asked, but nobody can answer.");
}

Outcome PlayMatch(std::shared_ptr<KavonMatchInitData> settings, Audience& audience, const Saving& saving) {
  std::optional<Outcome> outcome;
  bool hasBegun = false;
  bool isUnsaved = false;

  KavonMatch match;
  match.host.messageDispatcher = [&](const AccountID& to, const MessagePtr& message) {
    if (!std::exchange(hasBegun, true)) audience.Begin(match);
    audience.Hear(to, message);
  };
  match.cleanupGame = [&](const std::vector<AccountID>&, const GameResults& results) {
    outcome = outcomeOf(match, results);
  };
  if (saving) {
    // Only sets a mark, so that several requests to save between two checks of computerIsDone lead
    // to a single write.
    match.host.writeNewSaveData = [&](const SaveData&) { isUnsaved = true; };
    match.host.writeSaveData = [&](const SaveData&, bool) { isUnsaved = true; };
  }
  match.Configure(std::move(settings));
  match.Start();

  const auto computerIsDone = [&] {
    // Comes before the test for the end or a question, so the file is up to date when the loop
    // stops for either.
    if (std::exchange(isUnsaved, false)) saving(*match.saveData);
    return outcome || askedPerson(match);
  };
  while (Loop::Main().RunUntil(computerIsDone) && !outcome) {
    const AccountID asked = askedPerson(match);
    match.Write(audience.Answer(asked, *match.lastSelectionMessageV2.at(asked)), asked);
  }
  if (!outcome) throw std::runtime_error("The match has stopped before its end: the rules have failed.");
  audience.End(*outcome);
  return *outcome;
}

}  // namespace client::terminal

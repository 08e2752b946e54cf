#pragma once

#include <optional>
#include <string>

#include "client/match/match.h"
#include "client/ui/text/localized_string.h"
#include "foundation/messages/game_session.h"
#include "runtime/wait.h"

// What the user wants to do about one online match, and what the service has last said about their seat. Requests and
// answers get lost, so the two may differ for a while. This file uses neither the screen nor the service.

namespace client::match {

enum class Wish {
  In,      // the user wants to play the match now
  Later,   // the user isn't in the match, and will be asked whether they want to return to it
  NotNow,  // the user keeps the seat, but doesn't want to be asked. They can still enter the match themselves
  Out,     // the user wants to give up the seat
};

enum class Seat {
  Unknown,  // the service has yet to say
  Waiting,  // the match waits in the lobby
  Running,  // the match has begun, and the user isn't there
  AtTable,  // the match has begun, and the user is there
  Gone,     // the match is over, or goes on without the user
};

// What has to be done next about a match, given the user's wish and the state of their seat.
enum class NextStep { Rest, Ask, Enter, Offer, LeaveLobby, Resign, TellOfLoss, Forget };

struct OwnMatch {
  Wish wish = Wish::In;
  Seat seat = Seat::Unknown;
  // A live match goes on without absent players, so the user loses the seat by playing another match.
  bool isLive = false;
  // The user plays this match on another device, so another match here doesn't cost them the seat.
  bool isElsewhere = false;
  // The expected answer to the question whether the user has a seat. Any other is ignored until `expectedUntil`,
  // because the service may not know yet what has just happened.
  std::optional<bool> expected;
  double expectedUntil = 0;
  // `message` is shown while the service is asked whether the user can come back, and `whyGone` if the seat is lost.
  std::string message;
  LocalizedString whyGone = "match.seatgone";
  // The match's name in the lobby, and where it is hosted, once it has begun.
  std::string name;
  std::optional<KVLGameSession> session;
  // The routine that does what Next() says. It is stopped when there is news about the match, so it needn't check for
  // any.
  RoutineHandle step;

  NextStep Next() const;
  // Returns whether the user is about to be led into the match or asked about it. Also returns true if that depends on
  // an answer of the service that is still missing.
  bool IsSought() const;
  // Returns whether the connection to the lobby is needed, because the seat would be lost without it, or because the
  // seat has yet to be given up in the lobby.
  bool NeedsLobby() const { return seat == Seat::Waiting && (isLive || wish == Wish::Out); }

  // Called when the lobby, a list of the user's games or the match itself reports the state of the seat. Sets `seat` to
  // `word`, unless the report may be older than what `seat` says:
  // - Running only replaces Waiting.
  // - Unknown only replaces Waiting and AtTable.
  void Hear(Seat word);
  // Takes the answer to the question whether the user has a seat in the running match.
  void HearAnswer(bool hasSeat, double now);
};

}  // namespace client::match

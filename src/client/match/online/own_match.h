#pragma once

#include <optional>
#include <string>

#include "client/match/match.h"
#include "client/ui/text/localized_string.h"
#include "foundation/messages/game_session.h"
#include "runtime/wait.h"

// What the user wants of a match, and what the service has last said of their seat. Requests and answers get lost, so
// the two may differ for a while. Nothing here knows a screen or a service.

namespace client::match {

enum class Wish {
  In,
  Later,  // to be asked whether they return, once that is possible
  Out,
};

enum class Seat {
  Unknown,  // the service has yet to say
  Waiting,  // in the lobby
  Running,
  AtTable,  // the same, and the user is there
  Gone,     // the match is over, or goes on without the user
};

// What is to be done where the two differ.
enum class NextStep { Rest, Ask, Enter, Offer, LeaveLobby, Resign, TellOfLoss, Forget };

struct OwnMatch {
  Wish wish = Wish::In;
  Seat seat = Seat::Unknown;
  bool isLive = false;
  // The service may not know yet what has just happened: another answer than this one counts only from then on.
  std::optional<bool> expected;
  double expectedUntil = 0;
  // What the user is told while it is asked, and of a loss.
  std::string message;
  LocalizedString whyGone = "match.seatgone";
  std::optional<KVLGameSession> session;  // as the lobby has told it
  // What is being done about it. News stop it, so it needn't look for them.
  RoutineHandle step;

  NextStep Next() const;
  // The user is about to be led into it, or may turn out to be.
  bool IsSought() const { return wish != Wish::Out && (seat == Seat::Unknown || seat == Seat::Running); }
  // Whether the seat would be lost with the connection to the lobby, or has yet to be left there.
  bool NeedsLobby() const { return seat == Seat::Waiting && (isLive || wish == Wish::Out); }

  // The service's word, which may be older than the last answer: only what has waited can begin.
  void Hear(Seat word);
  // Its answer to the question whether the user has a seat in the running match.
  void HearAnswer(bool hasSeat, double now);
};

}  // namespace client::match

#pragma once

#include <optional>
#include <string>

#include "client/match/match.h"
#include "client/ui/text/localized_string.h"
#include "foundation/messages/game_session.h"
#include "runtime/wait.h"

// What the user wants of one match, and what the service has last said of their seat there. Requests and answers get
// lost, so the two may differ for a while. Nothing here knows a screen or a service.

namespace client::match {

enum class Wish {
  In,      // to play the match now
  Later,   // to be asked whether they return to it, once that is possible
  NotNow,  // to keep the seat, and to stay away until they go there themselves
  Out,     // to have no seat there any more
};

enum class Seat {
  Unknown,  // the service has yet to say
  Waiting,  // the match waits in the lobby
  Running,  // the match has begun, and the user isn't there
  AtTable,  // the match has begun, and the user is there
  Gone,     // the match is over, or goes on without the user
};

// What is to be done where the two differ.
enum class NextStep { Rest, Ask, Enter, Offer, LeaveLobby, Resign, TellOfLoss, Forget };

struct OwnMatch {
  Wish wish = Wish::In;
  Seat seat = Seat::Unknown;
  // A live match goes on without whoever isn't there, so its seat is lost by playing another match.
  bool isLive = false;
  // The user plays on another device, which no match here can disturb.
  bool isElsewhere = false;
  // The service may not know yet what has just happened to the seat: until that moment only this answer counts.
  std::optional<bool> expected;
  double expectedUntil = 0;
  // What the user reads while the service is asked whether they can come back; and why they have lost the seat.
  std::string message;
  LocalizedString whyGone = "match.seatgone";
  // How the lobby calls the match, and where that is hosted, once it has begun.
  std::string name;
  std::optional<KVLGameSession> session;
  // The steps that are being taken. News of the match stop them, so they needn't look for any.
  RoutineHandle step;

  NextStep Next() const;
  // Whether the user is about to be led into the match, or asked about it, or that may yet turn out.
  bool IsSought() const;
  // Whether the seat would be lost with the connection to the lobby, or has yet to be left there.
  bool NeedsLobby() const { return seat == Seat::Waiting && (isLive || wish == Wish::Out); }

  // Takes what the lobby, a list or the table says of the seat. A list may be older than the last answer, so only a
  // match that has waited can begin; and only a seat in the lobby or at the table can become unknown.
  void Hear(Seat word);
  // Takes the answer to the question whether the user has a seat in the running match.
  void HearAnswer(bool hasSeat, double now);
};

}  // namespace client::match

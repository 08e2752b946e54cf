#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "client/core/events/endorsement.h"
#include "client/match/match.h"
#include "client/match/online/own_match.h"
#include "client/shell/service/rate_limit.h"
#include "foundation/commands/error_info.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::match {

// The service that keeps track of the user's online matches, and carries out what the user wants. For example, it
// repeats a resignation until the game service confirms it. A match is only stored here while something may have to be
// done about it. For example, a match that is played turn by turn is no longer stored once the user has entered it.
class OwnMatches final : public Component {
 public:
  static OwnMatches& Find();

  // ---- What the user wants

  // Leads the user into the match now. A user who is signed out has to sign in first.
  void Enter(GameID game, bool isLive = false);
  // Takes the user back to the match after an outage, as soon as the service responds. Until then, a dialog shows
  // `message`. If the user chooses "Later" in the dialog, they are asked again when the service responds, because the
  // match goes on without them.
  void Return(GameID game, std::string message = "disconnect.matchgoeson");
  // Called when the user couldn't enter the match. Tells them why. If the problem may be temporary, such as a lost
  // connection, they are taken to the match later, or asked whether they want to return.
  void TellOfFailure(GameID game, const ErrorInfo& failure);
  // Keeps the seat, but no longer takes the user to the match automatically. They can still enter it by themselves.
  // `isElsewhere` means that they are playing the match on another device.
  void StayAway(GameID game, bool isElsewhere = false);
  // Gives up the seat. The request is repeated until the service confirms it, even after a restart of the program. The
  // returned steps wait some seconds for the confirmation. If there is none by then, they show the user an error
  // message. Pass as `seat`:
  // - Waiting if the match hasn't begun.
  // - Running if it has begun.
  // - AtTable if the match's host already knows that the user resigns. The host tells the service, so a request is only
  //   sent if the user still has the seat some seconds later.
  Steps<Wait> GiveUp(GameID game, Seat seat);
  bool HasGivenUp(GameID game) const;
  // Returns whether the user must not be taken to the match automatically, because of GiveUp() or StayAway().
  bool IsAvoided(GameID game) const;
  // Called before the user enters a match; `entered` is empty for a local one. If entering would cost them their seat
  // in a live match, asks them first, and denies the request if they would rather keep the seat.
  Steps<Wait> AskBeforeMatch(GameID entered, std::shared_ptr<Request> request);

  // ---- What the service says

  // Records news about the user's seat in a match. If the match isn't stored here yet, only Waiting and AtTable have an
  // effect. If it is stored, outdated news is ignored: see OwnMatch::Hear().
  void Hear(GameID game, Seat seat, bool isLive = false);
  // Called when the match, which is called `name` in the lobby, no longer waits there. Either it begins, or it was
  // canceled. If the game service doesn't confirm within `patience` seconds that the match has begun, the user is shown
  // `whyGone`. A `patience` of 0 means that the match was certainly canceled.
  void HearOfClosing(GameID game, std::string name, double patience, LocalizedString whyGone);
  // Called when the match, which had this name in the lobby, has begun.
  void HearOfStart(const KVLGameSession& session, std::string name);
  // Called before a new list of the lobby is evaluated. Sets each seat that is Waiting to Unknown.
  void HearOfNewList();
  // Called when the user has left the lobby, and with it each match that waits there.
  void LeaveLobby();
  // Asks the game service for a live match of the user. Called after an outage of the lobby or the sign-in, when one
  // may have begun unnoticed.
  void Seek() { isDue = true; }
  // Stops keeping track of the match, about which nothing more has to be done.
  void Forget(GameID game);

  // ---- What is known

  // Returns whether the match is stored here. If it isn't, nothing more has to be done about it.
  bool IsKept(GameID game) const { return matches.contains(game); }
  // Returns whether the user is about to be led into the match, if they still have the seat.
  bool IsSought(GameID game) const;
  // Returns whether the user is about to be led into any match or asked about one. Also returns true if that depends on
  // an answer of the service that is still missing.
  bool IsSeeking() const;
  // Returns whether the connection to the lobby is needed, because a seat would be lost without it, or because a seat
  // has yet to be given up in the lobby.
  bool NeedsLobby() const;

  // Raised when the user keeps their seat in a live match instead of entering another match.
  Event<> OnStay;

  // Asks the game service whether the user has a seat in a running match, again and again until it answers. `hasSeat`
  // stays empty if nobody is signed in.
  static Steps<Wait> FindSeat(GameID game, std::shared_ptr<std::optional<bool>> hasSeat);

  RECORD(OwnMatches);

 private:
  void onUpdate() override;
  void followUser();
  void leaveTables();
  void store() const;

  const OwnMatch* find(GameID game) const;
  bool any(bool (OwnMatch::*is)() const) const;
  // Stores `match`, and replaces what was stored about this game before. But if the old entry was live, the new one is
  // live, too. If `match` has no name, the old name is kept.
  void put(GameID game, OwnMatch match);
  void forgetAll(const std::function<bool(GameID, const OwnMatch&)>& condition);

  Steps<Wait> awaitWord(GameID game);
  Steps<Wait> nextStep(GameID game);
  Steps<Wait> ask(GameID game);
  Steps<Wait> askAndTell(GameID game);
  Steps<Wait> enter(GameID game);
  Steps<Wait> leadTo(GameID game);
  Steps<Wait> offer(GameID game);
  Steps<Wait> leaveInLobby(GameID game);
  Steps<Wait> resign(GameID game);
  Steps<Wait> tellOfLoss(GameID game);
  Steps<Wait> seek();
  // Looks for another live match whose seat the user would lose by entering the match `entered`. Sets `found` to it.
  Steps<Wait> findLiveSeat(GameID entered, std::shared_ptr<GameID> found);

  std::map<GameID, OwnMatch> matches;
  AccountID user, owner;  // who is signed in, and whose matches these are
  bool isDue = false;     // whether to search for a live match
  RoutineHandle seeking;
  RateLimit losses;  // limits how often the user is told of a lost seat
};

}  // namespace client::match

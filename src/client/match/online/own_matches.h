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

// The service that knows the user's own matches, and does the next thing about each until what the user wants and what
// the game service says agree. Everybody else only tells it one or the other, or shows what it knows. It keeps a match
// only while something may have to be done about it: a match that is played turn by turn can wait without.
class OwnMatches final : public Component {
 public:
  static OwnMatches& Find();

  // ---- What the user wants

  // To play the match now. Who is signed out has to sign in first.
  void Enter(GameID game, bool isLive = false);
  // To come back to the match after an outage. The user reads the message, and is led back as soon as the service
  // answers. Who would rather come back later is asked once more when it does, for the others play on.
  void Return(GameID game, std::string message = "disconnect.matchgoeson");
  // To play the match, which has failed. The user is told why, and led there again where that may pass.
  void TellOfFailure(GameID game, const ErrorInfo& failure);
  // To keep the seat, and not to be led there again: they will go by themselves; or play on another device already.
  void StayAway(GameID game, bool isElsewhere = false);
  // To be out of the match; `seat` is AtTable when its host has been told already. The service is told until it has
  // heard, also after the program's next start. The steps wait for that, or end after some seconds with a sentence.
  Steps<Wait> GiveUp(GameID game, Seat seat);
  bool HasGivenUp(GameID game) const;
  // Whether the user has given up the match, or stays away from it.
  bool IsAvoided(GameID game) const;
  // To enter this match, or one on this device if `entered` is none. Who would lose a live seat by that is asked, and
  // may deny the request.
  Steps<Wait> AskBeforeMatch(GameID entered, std::shared_ptr<Request> request);

  // ---- What the service says

  // The user's seat in the match is now such a one. Of a match that isn't kept yet, a seat counts only where the user
  // waits in the lobby or sits at the table; and a running match, only where the user has waited for it.
  void Hear(GameID game, Seat seat, bool isLive = false);
  // The match, which had this name in the lobby, waits there no longer. Only the game service knows whether it begins,
  // which may take so many seconds, or none where it has been called off. If it doesn't begin, the user is told why.
  void HearOfClosing(GameID game, std::string name, double patience, LocalizedString whyGone);
  // The match, which had this name in the lobby, has begun.
  void HearOfStart(const KVLGameSession& session, std::string name);
  // The lobby is about to list anew what waits there.
  void HearOfNewList();
  // The user has left the lobby, and with it each match that waits there.
  void LeaveLobby();
  // The lobby or the sign-in has been away, so a live match may have begun unheard. The game service is asked for one.
  void Seek() { isDue = true; }
  // Nothing more has to be done about the match.
  void Forget(GameID game);

  // ---- What is known

  // Whether anything may yet have to be done about the match.
  bool IsKept(GameID game) const { return matches.contains(game); }
  // Whether the user is about to be led into the match.
  bool IsSought(GameID game) const;
  // Whether the user is about to be led into any match or asked about one, or that may yet turn out.
  bool IsSeeking() const;
  // Whether a seat would be lost with the connection to the lobby, or has yet to be left there.
  bool NeedsLobby() const;

  // The user would rather keep a live seat than begin another match.
  Event<> OnStay;

  // Asks the game service whether the user has a seat in a running match, until it has told. The answer stays empty
  // where nobody is signed in.
  static Steps<Wait> FindSeat(GameID game, std::shared_ptr<std::optional<bool>> hasSeat);

  RECORD(OwnMatches);

 private:
  void onUpdate() override;
  void followUser();
  void leaveTables();
  void store() const;

  const OwnMatch* find(GameID game) const;
  bool any(bool (OwnMatch::*is)() const) const;
  // Replaces all that was wanted and known of the match.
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
  // A live seat that would be lost by entering this match.
  Steps<Wait> findLiveSeat(GameID entered, std::shared_ptr<GameID> found);

  std::map<GameID, OwnMatch> matches;
  AccountID user, owner;  // who is signed in, and whose matches these are
  bool isDue = false;     // a search for a live match
  RoutineHandle seeking;
  RateLimit losses;  // of which the user is told
};

}  // namespace client::match

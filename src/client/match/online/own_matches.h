#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "client/core/events/endorsement.h"
#include "client/match/match.h"
#include "client/match/online/own_match.h"
#include "foundation/commands/error_info.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::match {

// The service that knows the user's own matches, and does the next thing about each until what they want and what the
// game service says agree. Everybody else only tells it either, or shows what it knows. A match with which nothing is
// to be done isn't kept here: one that is played turn by turn can wait.
class OwnMatches final : public Component {
 public:
  static OwnMatches& Find();

  // ---- What the user wants

  // To play it now. Who is signed out has to sign in first.
  void Enter(GameID game);
  // To come back after an outage. They are told so, and led back as soon as the service answers. Who would rather come
  // back later is asked once more when it does, for the others play on.
  void Return(GameID game, std::string message = "disconnect.matchgoeson");
  // They couldn't enter it: tells them why, and leads them there again where that may pass.
  void TellOfFailure(GameID game, const ErrorInfo& failure);
  // To be out of it; from its table, when the host knows. The service is told until it has heard, also after the
  // program's next start. The steps wait until it has, or end after some seconds with a sentence.
  Steps<Wait> GiveUp(GameID game, Seat seat);
  bool HasGivenUp(GameID game) const;
  // To enter this match, or one of this device. Who would lose a live seat by that is asked, and may deny the request.
  Steps<Wait> AskBeforeMatch(GameID entered, std::shared_ptr<Request> request);

  // ---- What the service says

  // Of a match that isn't known here, only that the user waits for it or is there counts. Only what has waited begins.
  void Hear(GameID game, Seat seat, bool isLive = false);
  // It no longer waits in the lobby. Whether it begins, which may take so many seconds, only the game service knows. If
  // not, the user is told why.
  void HearOfClosing(GameID game, double patience, LocalizedString whyGone);
  void HearOfStart(const KVLGameSession& session);
  // What waits in the lobby is about to be listed anew.
  void HearOfNewList();
  // The lobby is left, and with it what waits there for the user.
  void LeaveLobby();
  // Looks for a live match in which the user has a seat, as after each sign-in.
  void Seek() { isDue = true; }

  // ---- What is known

  // Whether anything may yet have to be done about it.
  bool IsKept(GameID game) const { return matches.contains(game); }
  // Whether the user is about to be led into it.
  bool IsSought(GameID game) const;
  // Whether that holds for any, or may yet turn out to.
  bool IsSeeking() const;
  // Whether a seat would be lost with the connection to the lobby, or has yet to be left there.
  bool NeedsLobby() const;
  // The user would rather keep a live seat than begin another match.
  Event<> OnStay;

  // Asks the game service whether the user has a seat in a running match, until it has told. Who is signed out isn't.
  static Steps<Wait> FindSeat(GameID game, std::shared_ptr<std::optional<bool>> hasSeat);

  RECORD(OwnMatches);

 private:
  void onUpdate() override;
  void followUser();
  void store() const;

  const OwnMatch* find(GameID game) const;
  bool any(bool (OwnMatch::*is)() const) const;
  // In the place of what was wanted and known of it.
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

  std::map<GameID, OwnMatch> matches;
  AccountID user, owner;  // who is signed in, and whose matches these are
  GameID leftBehind;      // the live match that was on when the program ended
  bool isDue = false;
  RoutineHandle seeking;
};

}  // namespace client::match

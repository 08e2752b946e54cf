#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/match/host/play_match.h"
#include "client/online/sockets/joining.h"
#include "foundation/messages/game_flow.h"
#include "runtime/ref.h"

// Commands that enter an online match. Run them with Execute(), not in a coroutine that belongs to an object of the
// scene, because the scene is replaced meanwhile.

namespace client::match {

class VarneOnlineMatch;

// Takes the user's seat in a hosted game. After the failure StartFailed, the player may be back in the menus. After any
// other, nothing has changed on the screen, and the caller may call ShowEnteringFailure().
class PlayVarneOnlineMatch final : public PlayMatchCommand {
 public:
  // The service gave no seat, or its answer can't be used.
  static constexpr int NoContext = 1;
  // The game is hosted without encryption, and the setting AllowInsecureGameSessions is off.
  static constexpr int Insecure = 3;

  PlayVarneOnlineMatch(KVLGameSession gameSession, bool isRejoin);
  // Returns to the user's seat. If `playerSession` has no id, asks the service for the seat first.
  explicit PlayVarneOnlineMatch(KVLPlayerSession playerSession);

  // How many times in a row the match was reloaded before this.
  int Reloads = 0;

 private:
  Steps<Wait> establishMatchContext() override;
  GameID matchID() const override { return seat.gameSession.Game(); }
  DataCompositionPtr createGameData() override;
  Steps<Wait> setupSessionRelay() override;
  Steps<Wait> awaitFirstState() override;
  Steps<Wait> askForSeat();
  Steps<Wait> findHostAnew();

  double secondsToRetry = 0;  // 0 if there is no use in asking again
  bool isUnanswered = false;
  KVLPlayerSession seat;  // without an id until the service has given one
  Joining joining;
  Ref<VarneOnlineMatch> host;
};

// Asks the service where a game of the user is hosted, and enters it. A game that is played by mail is continued on
// this device instead. Fails if the request fails or the game can't be entered.
class KavonPlayTurnCommand : public IFailable {
 public:
  // The service no longer has the game.
  static constexpr int GameEnded = 4;

  explicit KavonPlayTurnCommand(GameID game, int reloads = 0);
  ErrorInfo Status() const final { return status; }
  // Returns whether the service may have done what it was asked, even if no answer said so.
  bool MayHaveTakenEffect() const { return mayHaveTakenEffect; }

 protected:
  // For a request that changes something at the service. It isn't repeated when the service is busy.
  explicit KavonPlayTurnCommand(std::string question) : question(std::move(question)) {}

 private:
  Steps<Wait> execute() final;
  Steps<Wait> ask();

  const std::string question;
  const bool onlyAsks = false;  // the request changes nothing, so it is repeated when the service is busy
  KVLGameSession session;
  int reloads = 0;
  ErrorInfo status;
  bool mayHaveTakenEffect = true;
};

// Makes the service start a game and ask these friends to join, and enters that game.
class RequestFriendMatch final : public KavonPlayTurnCommand {
 public:
  explicit RequestFriendMatch(const std::vector<AccountIDUsername>& friends, int computers = 0, int level = 5);
};

// Enters the user's live game, if there is one and the user doesn't stay away from it. Fails if the service doesn't say
// whether there is one. Also fails if the settings are open, because the user must not be interrupted there.
class KavonCheckForReconnectableLiveGameCommand final : public IFailable {
 public:
  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override;

  ErrorInfo error;
};

// Tells the player why a command of this file has failed, unless they know already or there is nothing to tell:
//
//   Execute(std::make_shared<KavonPlayTurnCommand>(game) | OrElse(ShowEnteringFailure));
void ShowEnteringFailure(const ErrorInfo& failure);

// Leaves the current match and enters `game` from scratch. If `game` is the current match, this reloads it. If `game`
// can't be entered, goes to the menus and tells the player why. `reloads` is the number of reloads in a row, including
// this one.
Steps<Wait> ChangeToOnlineMatch(GameID game, int reloads = 0);

}  // namespace client::match

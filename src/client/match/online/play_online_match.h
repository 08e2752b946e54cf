#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/match/host/play_match.h"
#include "client/online/sockets/joining.h"
#include "foundation/messages/game_flow.h"
#include "runtime/ref.h"

// The ways into an online match. Run them with Execute(), or from steps that are: they outlive the scene.

namespace client::match {

class VarneOnlineMatch;

// Takes the user's seat in a hosted game. After a failure of the code StartFailed the player may be back at the
// landing; after any other nothing has changed on the screen, and the caller may ShowEnteringFailure().
class PlayVarneOnlineMatch final : public PlayMatchCommand {
 public:
  // The service gave no seat.
  static constexpr int NoContext = 1;
  // The game is hosted without encryption, and the setting AllowInsecureGameSessions is off.
  static constexpr int Insecure = 3;

  PlayVarneOnlineMatch(KVLGameSession gameSession, bool isRejoin);
  // Returns to a seat that is known.
  explicit PlayVarneOnlineMatch(KVLPlayerSession playerSession);

  // How many have led here, one right after the other.
  int Reloads = 0;

 private:
  Steps<Wait> establishMatchContext() override;
  GameID matchID() const override { return seat.gameSession.Game(); }
  DataCompositionPtr createGameData() override;
  Steps<Wait> setupSessionRelay() override;
  Steps<Wait> awaitFirstState() override;
  Steps<Wait> askForSeat();
  Steps<Wait> findHostAnew();

  double secondsToRetry = 0;  // none when there is no use in asking again
  bool isUnanswered = false;
  KVLPlayerSession seat;  // without an id until the service has given one
  Joining joining;
  Ref<VarneOnlineMatch> host;
};

// Asks the service where a game of the user's is hosted, and enters it; one that is played by mail comes here instead.
// It fails as the request or the entering does.
class KavonPlayTurnCommand : public IFailable {
 public:
  // The service no longer has the game.
  static constexpr int GameEnded = 4;

  explicit KavonPlayTurnCommand(GameID game, int reloads = 0);
  ErrorInfo Status() const final { return status; }
  // Whether the service may have done what it was asked, though no answer told so.
  bool MayHaveTakenEffect() const { return mayHaveTakenEffect; }

 protected:
  // For a question that also has the service do something.
  explicit KavonPlayTurnCommand(std::string question) : question(std::move(question)) {}

 private:
  Steps<Wait> execute() final;
  Steps<Wait> ask();

  const std::string question;
  const bool onlyAsks = false;  // so a busy service may be asked again
  KVLGameSession session;
  int reloads = 0;
  ErrorInfo status;
  bool mayHaveTakenEffect = true;
};

// Has the service start a game with these friends, whom it asks to join, and enters that.
class RequestFriendMatch final : public KavonPlayTurnCommand {
 public:
  explicit RequestFriendMatch(const std::vector<AccountIDUsername>& friends, int computers = 0, int level = 5);
};

// Enters the live game in which the user still has a seat, if there is one. It fails when the service can't tell, or
// the settings are open.
class KavonCheckForReconnectableLiveGameCommand final : public IFailable {
 public:
  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override;

  ErrorInfo error;
};

// Tells the player why one of those commands has failed, unless that has been done or there is nothing to tell:
//
//   Execute(std::make_shared<KavonPlayTurnCommand>(game) | OrElse(ShowEnteringFailure));
void ShowEnteringFailure(const ErrorInfo& failure);

// Leaves the playmat and enters a game from scratch, which reloads the match if it is the same one. Where that fails it
// goes to the menus, and tells the player why. `reloads` counts those in a row, this one too.
Steps<Wait> ChangeToOnlineMatch(GameID game, int reloads = 0);

}  // namespace client::match

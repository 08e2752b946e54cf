#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/match/host/local_host.h"
#include "engine/match/stored.h"
#include "foundation/messages/game_flow.h"
#include "foundation/messages/match_state.h"

// Games that are played by mail ("PBM"): the service keeps the state and hands it out to one player after the other.

namespace client::match {

struct ActiveGame {
  GameID gameID;
  std::vector<AccountIDUsername> players;  // in the order of their seats
  AccountID currentlyWaitingOnPlayer;      // whose turn it is, even while another player is asked
  std::int64_t lastMove = 0;               // in milliseconds since 1970
  std::string gameType;
  OrderedMap<std::string, std::string> options;

  RECORD(ActiveGame);
};

struct ActiveGameState : ActiveGame {
  // The longest JSON text of a game that is accepted, in bytes. It gets long because it also contains all messages that
  // each player has missed.
  static constexpr std::size_t LongestText = std::size_t{16} << 20;

  Stored<SerializedGameState> gameState;
  // The messages for each player since they last handed in a turn.
  OrderedMap<AccountID, std::vector<Stored<NetworkMessageEvent>>> previousTurnDisplayActions;

  RECORD(ActiveGameState);
};

// Says that the user must wait, because the rules have asked another player. Arrives when the user has been shown
// everything that happened before.
struct PBMTurnFinished : GameMessage {
  DESCRIBED(PBMTurnFinished);
};

// Tells the host to send the finished turn to the service. The client writes this message when the user has seen
// everything that has happened in the turn.
struct PlayPBMTurn : Object {
  GameID gameID;

  PlayPBMTurn() = default;
  explicit PlayPBMTurn(GameID gameID) : gameID(gameID) {}
  DESCRIBED(PlayPBMTurn);
};

// The host of a game that is played by mail, while the user has it open. The rules run on this device until they ask
// another player, the user leaves, or the game is over. Then the service gets the current state, if the user has
// answered anything.
class PBMMatch final : public KavonVarneMatch {
 public:
  // `isDraft` means that the state `opened` contains answers that the service doesn't know.
  void Configure(ActiveGameState opened, bool isDraft, std::shared_ptr<KavonMatchInitData> settings);

  // Returns false until the service has accepted the last turn, which it may refuse if the game has gone on elsewhere.
  bool ServiceIsUpToDate() const override { return !hasAnswered && !isOnItsWay; }
  void MarkTurnDelivered() { isOnItsWay = false; }
  AccountID User() const override { return user; }
  void WriteAnswer(Value message) override;
  // If `about` is this game, and the user was waiting for other players, loads it again from the service.
  bool Notified(GameID about) override;
  Steps<Wait> Resign() override;
  Steps<Wait> LeavePlaymatWithoutResigning() override;
  // Saves a draft of the turn, from which it continues if the program is killed.
  RoutineHandle SaveGame() override;

 private:
  void dispatch(AccountID recipient, const std::shared_ptr<NetworkMessageEvent>& message) override;
  ActiveGameState asItStands() const;
  Steps<Wait> writeDraft();
  // Saves the draft. Tells the user if that fails, unless the last attempt has failed, too.
  void keepDraft(const ActiveGameState& state);
  void handIn(ActiveGameState state);
  Steps<Wait> lookForTurn();
  void tellWhoIsAsked(AccountID player);

  AccountID user;
  ActiveGameState game;      // as it was opened
  bool hasAnswered = false;  // the user has given answers that weren't handed in yet
  bool isOnItsWay = false;   // a turn was handed in, but the service hasn't confirmed it
  bool isKept = true;        // false if the last attempt to save a draft of the turn has failed
  RoutineHandle looking;     // runs lookForTurn() while the user waits for other players
  RoutineHandle drafting;
  RoutineHandle handingIn;
};

}  // namespace client::match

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
  AccountID currentlyWaitingOnPlayer;      // whose turn it is, also while another one is asked
  std::int64_t lastMove = 0;               // in milliseconds since 1970
  std::string gameType;
  OrderedMap<std::string, std::string> options;

  RECORD(ActiveGame);
};

struct ActiveGameState : ActiveGame {
  // In bytes. All that each player has missed comes with the state.
  static constexpr std::size_t LongestText = std::size_t{16} << 20;

  Stored<SerializedGameState> gameState;
  // What everybody was shown since they were last asked.
  OrderedMap<AccountID, std::vector<Stored<NetworkMessageEvent>>> previousTurnDisplayActions;

  RECORD(ActiveGameState);
};

// The rules have asked somebody else, and the user has seen all that led there.
struct PBMTurnFinished : GameMessage {
  DESCRIBED(PBMTurnFinished);
};

// The game may go back to the service.
struct PlayPBMTurn : Object {
  GameID gameID;

  PlayPBMTurn() = default;
  explicit PlayPBMTurn(GameID gameID) : gameID(gameID) {}
  DESCRIBED(PlayPBMTurn);
};

// The host of such a game while it is here. The rules run on this device until they ask somebody else, or the user
// leaves, or the game is over; then the service gets the state as it is by now.
class PBMMatch final : public KavonVarneMatch {
 public:
  // A draft has answers that the service doesn't know.
  void Configure(ActiveGameState opened, bool isDraft, std::shared_ptr<KavonMatchInitData> settings);

  // The service may refuse the last turn, for the game has gone on elsewhere.
  bool ServiceIsUpToDate() const override { return !hasAnswered && !isOnItsWay; }
  void MarkTurnDelivered() { isOnItsWay = false; }
  AccountID User() const override { return user; }
  void WriteAnswer(Value message) override;
  // Fetches the game anew.
  bool Notified(GameID about) override;
  Steps<Wait> Resign() override;
  Steps<Wait> LeavePlaymatWithoutResigning() override;
  // Keeps a draft of the turn, which goes on from there should the program be killed.
  RoutineHandle SaveGame() override;

 private:
  void dispatch(AccountID recipient, const std::shared_ptr<NetworkMessageEvent>& message) override;
  ActiveGameState asItStands() const;
  Steps<Wait> writeDraft();
  // Tells the user when the device begins to fail.
  void keepDraft(const ActiveGameState& state);
  void handIn(ActiveGameState state);
  Steps<Wait> lookForTurn();
  void tellWhoIsAsked(AccountID player);

  AccountID user;
  ActiveGameState game;      // as it was opened
  bool hasAnswered = false;  // and the service doesn't know
  bool isOnItsWay = false;   // what was handed in
  bool isKept = true;        // if there is anything to keep
  RoutineHandle looking;     // while others are awaited
  RoutineHandle drafting;
  RoutineHandle handingIn;
};

}  // namespace client::match

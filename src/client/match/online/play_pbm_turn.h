#pragma once

#include <memory>

#include "client/match/host/play_match.h"
#include "client/match/online/pbm_host.h"

namespace client::match {

// Fetches a game that is played by mail, and continues it on this device. Does nothing if this game is already open.
class PlayPBMTurnCommand final : public PlayMatchCommand {
 public:
  explicit PlayPBMTurnCommand(GameID gameID) : gameID(gameID) {}

 private:
  Steps<Wait> establishMatchContext() override;
  GameID matchID() const override { return gameID; }
  DataCompositionPtr createGameData() override;
  Steps<Wait> setupSessionRelay() override;

  const GameID gameID;
  ActiveGameState activeGameState;
  bool isDraft = false;
  std::shared_ptr<KavonMatchInitData> settings;
};

}  // namespace client::match

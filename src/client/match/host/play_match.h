#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/core/data/data_composition.h"
#include "client/match/match.h"
#include "foundation/commands/failable.h"
#include "foundation/ids/typed_id.h"

namespace game {
class KavonMatchInitData;
}

namespace client::match {

// The one road onto the playmat. Behind a curtain it loads the scenes, makes the host and waits for the first state;
// what the rules tell meanwhile is played once the curtain has gone. It completes when the match runs, or with a
// failure when the player is back in the menus and being told so. No save is harmed by a start that fails.
//
// Run it with Execute(): it outlives the scene from which it starts.
class PlayMatchCommand : public IFailable {
 public:
  // The player has been told, or didn't want to wait any longer.
  static constexpr int StartFailed = 999;
  // Another match is just being entered, the player has chosen to stay, or was told already why this match can't be
  // entered.
  static constexpr int AlreadyEntering = 998;
  // Whether a failure is one of these, and there is nothing more to say about it.
  static bool IsSettled(const ErrorInfo& failure) {
    return failure.Code == StartFailed || failure.Code == AlreadyEntering;
  }

  ErrorInfo Status() const final { return error; }

 protected:
  // Before anything is shown. An error that it sets ends the command.
  virtual Steps<Wait> establishMatchContext() { co_return; }
  // Of a match at the game service, once that is known.
  virtual GameID matchID() const { return {}; }
  // For KavonMatchHub::MatchData(). Its GameOptionsData tells the map.
  virtual DataCompositionPtr createGameData() = 0;
  // Makes the host, in the active scene.
  virtual Steps<Wait> setupSessionRelay() = 0;
  // Waits until the tree of the match is there, or is not going to come: here, for 45 seconds at most. What it throws
  // fails the start.
  virtual Steps<Wait> awaitFirstState();

  ErrorInfo error;
  // What the player is told when the match doesn't come. Empty where somebody else tells them.
  std::string failureKey = "match.start.failure";

 private:
  Steps<Wait> execute() final;
  Steps<Wait> behindTheCurtain();
  Steps<Wait> enterMatch();
};

// Starts a match on this device, or continues one: see GetSavedGameMatchInitData().
class PlayOfflineMatch final : public PlayMatchCommand {
 public:
  explicit PlayOfflineMatch(std::shared_ptr<KavonMatchInitData> settings) : settings(std::move(settings)) {}

 private:
  Steps<Wait> establishMatchContext() override;
  DataCompositionPtr createGameData() override;
  Steps<Wait> setupSessionRelay() override;

  std::shared_ptr<KavonMatchInitData> settings;
  std::shared_ptr<const void> claim;  // until the host has its own
};

}  // namespace client::match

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

// The base class of commands that enter a match. Behind a curtain, it loads the scenes, creates the host and waits for
// the first state. Messages that arrive meanwhile are played once the curtain has gone. The command completes when the
// match runs. If it fails behind the curtain, the player returns to the menus and is told. Until the host is created,
// no saved match is changed.
//
// Run it with Execute(), because it outlives the scene from which it starts.
class PlayMatchCommand : public IFailable {
 public:
  // The match couldn't be started. The player has been told, or didn't want to wait any longer.
  static constexpr int StartFailed = 999;
  // A match is being entered already, this one is already open, the player has decided to stay where they are, or they
  // have been told why this match can't be entered.
  static constexpr int AlreadyEntering = 998;
  // Returns whether the failure is StartFailed or AlreadyEntering. The caller needn't show a message about these
  // failures.
  static bool IsSettled(const ErrorInfo& failure) {
    return failure.Code == StartFailed || failure.Code == AlreadyEntering;
  }

  ErrorInfo Status() const final { return error; }

 protected:
  // Prepares the match before anything is shown. If it sets `error`, the command ends.
  virtual Steps<Wait> establishMatchContext() { co_return; }
  // Returns the ID of a match at the game service, once it is known. Empty for a local match.
  virtual GameID matchID() const { return {}; }
  // Returns data about the match for KavonMatchHub::MatchData(). Its GameOptionsData names the map.
  virtual DataCompositionPtr createGameData() = 0;
  // Creates the match's host, a VarneMatch, in the active scene.
  virtual Steps<Wait> setupSessionRelay() = 0;
  // Waits until the first state of the match has arrived, or is known not to come. This implementation waits for 45
  // seconds at most. If it throws, the start fails.
  virtual Steps<Wait> awaitFirstState();

  ErrorInfo error;
  // The localization key of what the player is told if the match doesn't start. Empty if they know already, or other
  // code tells them.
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
  std::shared_ptr<const void> claim;  // keeps other running copies of the program out of the match until the host does
};

}  // namespace client::match

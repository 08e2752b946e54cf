#pragma once

#include <cstddef>
#include <memory>
#include <string>

#include "client/menus/setup/match_config.h"
#include "foundation/messages/lobby.h"

namespace client::menus {

// A game of the lobby before it is created. The first seat is the creator's and the second is another person's; the
// other two may be anything. The creator chooses a faction here, and other people when they join. Computers draw
// theirs.
class OnlineGameSetup final : public GameSetupData {
 public:
  explicit OnlineGameSetup(KavonMatchConfigData config);

  // Also adapts the seats to the available factions: see ResolveBannedFactions(). If factions are random, the creator
  // can't choose one.
  void SetConfig(KavonMatchConfigData changed) override;
  void ChangePlayerType(std::size_t seat, int step) override;
  std::string Vacancy(std::size_t seat) const override;

  // Returns the message that asks the lobby to create this game. `cooperative` only matters against automated
  // opponents.
  std::shared_ptr<CreateLobbyGame> Request(const std::string& screenName, bool advancedMode, bool cooperative) const;
};

}  // namespace client::menus

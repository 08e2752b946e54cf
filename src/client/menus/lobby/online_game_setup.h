#pragma once

#include <cstddef>
#include <memory>
#include <string>

#include "client/menus/setup/match_config.h"
#include "foundation/messages/lobby.h"

namespace client::menus {

// A game of the lobby before it is created. The first seat is the creator's and the second is another person's; the
// other two may be anything. People choose their factions when they join, and computers draw theirs.
class OnlineGameSetup final : public GameSetupData {
 public:
  explicit OnlineGameSetup(KavonMatchConfigData config);

  // The seats follow what is banned, and whether factions are drawn.
  void SetConfig(KavonMatchConfigData changed) override;
  void ChangePlayerType(std::size_t seat, int step) override;
  std::string Vacancy(std::size_t seat) const override;

  // What asks the lobby for this game. `cooperative` means something only against automated opponents.
  std::shared_ptr<CreateLobbyGame> Request(const std::string& screenName, bool advancedMode, bool cooperative) const;
};

}  // namespace client::menus

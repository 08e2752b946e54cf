#pragma once

#include <string>
#include <vector>

#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/ui/label.h"

namespace framework::menus {

// Tells the user that some games prevent what they wanted to do, and lists these games.
class GamesListErrorDialog final : public DialogRenderer, public IInterstitial {
 public:
  Ref<Label> message, gameList;

  GamesListErrorDialog& WithMessage(const std::string& text, const std::vector<std::string>& gameNames);

  RECORD(GamesListErrorDialog);
};

// Belongs on the LogoutEndorser's object. Keeps users from signing out while they take part in a live game.
class LiveGamesKeepAccount final : public Component {
 public:
  RECORD(LiveGamesKeepAccount);

 private:
  void onStart() override;
  void onDestroy() override { asking = nullptr; }

  Subscription asking;
};

}  // namespace framework::menus

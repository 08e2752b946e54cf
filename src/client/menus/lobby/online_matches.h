#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/core/assets/provider_instantiator.h"
#include "client/core/data/subscriber.h"
#include "client/menus/lobby/lobby_games.h"
#include "client/shell/prompts/vignette.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"

// The screen of online play: the games that wait for players, and the way to a new one.

namespace client::menus {

class OnlineMatchesPrompt final : public KavonTopLevelMenuPrompt {
 public:
  // The game that the user has chosen, or the empty id to create a new one.
  std::optional<GameID> Choice;

  void Choose(GameID game);
  std::string SceneName() const override { return "3dMenu_DemoLanding"; }
};

class OnlineMatchesPromptBehaviour final : public PromptBehaviour<OnlineMatchesPrompt> {
 public:
  Ref<ProviderInstantiator> rows;
  // Shown instead of the rows: `noGames` if there are none, `gameListSpinner` until the list has arrived. `noGames`
  // also says whether there are only hidden ones.
  Ref<SceneObject> noGames, gameListSpinner;
  Ref<Toggle> passwordGameToggle;

  void Event_CreateGame();
  void Event_FindMatch();
  void Event_Back();
  void Event_ToggleShowPasswordGames();

  RECORD(OnlineMatchesPromptBehaviour);

 private:
  void initialize() override;
  void onUpdate() override;
  void showGames();
  void join(const PendingGameData& game);

  Ref<KavonLobbyGameProvider> games;
  RoutineHandle matchmaking;
  std::optional<std::uint64_t> shownVersion;
  Subscription choosing;
};

// One game of the lobby's list. A GameDetailsSummary on the same object shows its settings.
class LobbyGameRow final : public VersionedSubscriber<PendingGameData> {
 public:
  Ref<Label> title, freeSeats;
  // One icon for each of the four seats: a colored disc, with a picture as its child. The icons of taken seats come
  // first, then those of free seats. The rest are hidden.
  std::vector<Ref<Image>> badges;
  PicturePtr emptySlotSprite, cpuSprite;
  Color emptySlotColor;
  Ref<SceneObject> hasPasswordObject;

  RECORD(LobbyGameRow);

 private:
  void dirtyUpdate() override;
};

}  // namespace client::menus

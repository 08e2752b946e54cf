#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "client/core/assets/provider_instantiator.h"
#include "client/core/data/subscriber.h"
#include "client/menus/continue/games_provider.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/tooltips/tooltip_source.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

// The user's own games on the screen of online play.

namespace client::menus {

// Lists the user's games. Asks the service for them when it opens, when the notifications change, and when the user
// wants it to.
class ContinueGamePromptBehaviour final : public PromptBehaviour<> {
 public:
  Ref<ProviderInstantiator> rows;
  Ref<SceneObject> noGames, failure;
  // `gameListSpinner` takes the place of `refreshSign` while the service is being asked.
  Ref<SceneObject> gameListSpinner, refreshSign;

  void Event_Refresh() { provider->Refresh(); }
  // Enters a game that runs, and shows the results of one that is complete.
  void Event_Open(const ReconnectableGame& game);
  // Resigns if the user confirms it. Takes a complete game off the list without asking.
  void Event_Resign(const ReconnectableGame& game);

  RECORD(ContinueGamePromptBehaviour);

 private:
  void initialize() override;
  void onUpdate() override;

  Ref<ReconnectableGamesProvider> provider;
  std::optional<std::uint64_t> shownVersion, notificationsVersion;
  // The action that the last click has started.
  RoutineHandle acting;
};

class ActiveGameRow final : public Subscriber<ReconnectableGameData> {
 public:
  Ref<Label> title, status, details;
  // Four entries, each with a child "Name" and a disc "Badge", which has a child "Sign".
  std::vector<Ref<SceneObject>> players;
  // `playButton` shows when it is the user's turn, and `openButton` otherwise.
  Ref<SceneObject> playButton, openButton;
  Ref<Label> openText, resignText;
  // Fills after the last move, over the time that a turn may take. Without a limit, that is three days.
  Ref<Image> sinceLastMove;
  // Says how long the game has waited, and for whom.
  Ref<StringTooltipSource> timerLabel;

  void Event_Open();
  void Event_Resign();

  RECORD(ActiveGameRow);

 private:
  void start() override { Start(keepTime()); }
  void modelChanged() override;
  Steps<Wait> keepTime();
};

}  // namespace client::menus

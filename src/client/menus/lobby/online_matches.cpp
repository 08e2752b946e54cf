/*
 * Runs the screen that lists the open lobby games and ends in a single choice. The behaviour
 * watches the version of the game list, filters the games and hands their compositions to the
 * rows, where LobbyGameRow draws a game's seats and texts. A chosen row comes back as a
 * DataCompositionEvent, and join() either passes the game to the prompt's Choose() or explains why
 * it can't be joined. After the first choice, later ones are ignored.
 */
#include "client/menus/lobby/online_matches.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/menus/landing/landing.h"
#include "client/menus/lobby/lobby_visit.h"
#include "client/menus/lobby/matchmaking.h"
#include "client/menus/setup/setup_widgets.h"
#include "client/online/session/lobby_session.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/text/rich_text_localizer.h"
#include "client/ui/wiring/model_events.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/rich_text.h"
#include "runtime/scene.h"

namespace client::menus {

void OnlineMatchesPrompt::Choose(GameID game) {
  if (Resolved()) return;
  // Set before markResolved(), so that the choice is there as soon as the prompt counts as
  // resolved.
  Choice = game;
  markResolved();
}

void OnlineMatchesPromptBehaviour::initialize() {
  games = &LobbyGames();
  // Restored before showGames(), which filters by this toggle.
  passwordGameToggle->SetOnQuietly(KavonPrefs().ShowOnlinePasswordGames.Get());
  choosing = AddListener<DataCompositionEvent>(
      Object(), [this](const DataCompositionEvent& event) { join(event.data->GetOne<PendingGameData>()); });
  showGames();
}

void OnlineMatchesPromptBehaviour::onUpdate() {
  // Comparing versions avoids rebuilding the rows on updates where the list hasn't changed.
  if (games && games->Version() != shownVersion) showGames();
}

void OnlineMatchesPromptBehaviour::showGames() {
  shownVersion = games->Version();
  std::vector<DataCompositionPtr> shown;
  // Full and finished games drop out. With the toggle off, games with a password do too, except
  // those the user is already in.
  for (const auto& [id, game] : games->All())
    if (!game->IsFull() && !game->IsOver() &&
        (passwordGameToggle->IsOn() || !game->Config().HasPassword || game->AlreadyInGame()))
      shown.push_back(game->Composition());
  // At most one of these two is visible, and neither is if there is a row to show, even before the
  // list counts as initialized.
  gameListSpinner->SetActive(!games->Initialized() && shown.empty());
  noGames->SetActive(games->Initialized() && shown.empty());
  // Looks at the unfiltered list. If the only open game has a password and the toggle is off, the
  // text says that games are hidden. If all games are full, it says that there are none.
  const auto isOpen = [](const auto& entry) { return !entry.second->IsFull() && !entry.second->IsOver(); };
  OrThrow(noGames->Find<RichTextLocalizer>())
      .SetLocKey(std::ranges::any_of(games->All(), isOpen) ? "playonline.availablegames.hidden"
                                                           : "playonline.availablegames.none");
  rows->SetItems(std::move(shown));
}

void OnlineMatchesPromptBehaviour::join(const PendingGameData& game) {
  // A row that has just changed ignores the press, since the user may have aimed at the game shown
  // there before.
  if (Prompt()->Resolved() || rows->HaveJustChanged(game.Composition().get())) return;
  // The message names the live game in the way, so CanJoinGame() may only refuse when
  // GameInTheWay() finds one.
  if (games->CanJoinGame(game))
    Prompt()->Choose(game.ID());
  else
    Execute(ShowMessage(
        {"create.game.error.cannotjoinsecondlivegame", {AsPlainText(games->GameInTheWay(/*live=*/true)->Title())}}));
}

void OnlineMatchesPromptBehaviour::Event_CreateGame() { Prompt()->Choose({}); }

void OnlineMatchesPromptBehaviour::Event_FindMatch() {
  // Only one matchmaking flow runs at a time: further presses do nothing until it has ended.
  if (!Prompt()->Resolved() && matchmaking.Ended()) matchmaking = Start(RunMatchmakingFlow());
}

void OnlineMatchesPromptBehaviour::Event_Back() {
  if (Prompt()->Resolved()) return;
  AnalyticsManager::Log<AnalyticsSceneChangeStart>("Multiplayer", "Landing");
  Execute(RunLandingFlow());
}

void OnlineMatchesPromptBehaviour::Event_ToggleShowPasswordGames() {
  KavonPrefs().ShowOnlinePasswordGames.Set(passwordGameToggle->IsOn());
  // The toggle doesn't change the version of the list, so onUpdate() wouldn't refresh the rows.
  showGames();
}

void LobbyGameRow::dirtyUpdate() {
  const PendingGameData& game = *Model();
  // Counts the badges used so far across the loops below. If two of three people have joined and
  // seat 3 is a computer's, seats 0, 1 and 3 take badges 0 to 2, and the free seat takes badge 3.
  std::size_t shown = 0;
  const auto show = [&](PicturePtr sign, Color color) {
    Image& badge = *badges.at(shown++);
    badge.Object().SetActive(true);
    badge.SetTint(color);
    OrThrow(badge.Object().Children().at(0)->Find<Image>()).SetShown(std::move(sign));
  };
  for (std::size_t at = 0; at < game.Seats().size(); ++at) {
    const PlayerSlot& seat = game.Seats()[at];
    if (seat.type == PlayerType::Off || (seat.type == PlayerType::Human && at >= game.JoinedCount())) continue;
    show(seat.type == PlayerType::CPU && seat.faction == Factions::Invalid
             ? cpuSprite
             : Content::Main().Load<Picture>("art/emblems/" + EnumUtil::ToString(seat.faction)),
         SeatColorOf(seat.faction));
  }
  for (std::size_t seat = 0; seat < game.FreeSeatCount(); ++seat) show(emptySlotSprite, emptySlotColor);
  // Badges may still be active from an earlier update that needed more of them.
  for (; shown < badges.size(); ++shown) badges[shown]->Object().SetActive(false);

  title->SetText(game.Title());
  hasPasswordObject->SetActive(game.Config().HasPassword);
  // Having joined takes precedence over the number of free seats. Zero free seats use the plural
  // text.
  freeSeats->SetText(L::LT(game.AlreadyInGame()        ? "playonline.availablegames.joined"
                           : game.FreeSeatCount() == 1 ? "playonline.availablegames.oneseat"
                                                       : "playonline.availablegames.seats",
                           {std::to_string(game.FreeSeatCount())}));
}

DESCRIBE_RECORD(OnlineMatchesPromptBehaviour, void, MEMBER(rows, "rows"), MEMBER(noGames, "noGames"),
                MEMBER(gameListSpinner, "gameListSpinner"), MEMBER(passwordGameToggle, "passwordGameToggle"),
                OPERATION(Event_CreateGame, "Event_CreateGame"), OPERATION(Event_FindMatch, "Event_FindMatch"),
                OPERATION(Event_Back, "Event_Back"),
                OPERATION(Event_ToggleShowPasswordGames, "Event_ToggleShowPasswordGames"))
DESCRIBE_RECORD(LobbyGameRow, void, MEMBER(title, "title"), MEMBER(freeSeats, "freeSeats"), MEMBER(badges, "badges"),
                MEMBER(emptySlotColor, "emptySlotColor"), MEMBER(emptySlotSprite, "emptySlotSprite"),
                MEMBER(cpuSprite, "cpuSprite"), MEMBER(hasPasswordObject, "hasPasswordObject"))

}  // namespace client::menus

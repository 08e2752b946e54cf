/*
 * Keeps the list of the user's online games in line with the provider, and carries out the clicks
 * on its rows. The prompt compares version numbers on each update, so it asks the service or
 * replaces the rows only after a change. A row draws itself from its game and passes clicks to the
 * prompt above it, which opens, resigns or dismisses the game. While an action in `acting` runs,
 * further clicks are ignored.
 */
#include "client/menus/continue/continue_list.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <memory>
#include <string>

#include "client/core/localization/text_localization.h"
#include "client/core/scene/or_throw.h"
#include "client/match/online/own_matches.h"
#include "client/match/online/play_online_match.h"
#include "client/menus/setup/setup_widgets.h"
#include "client/online/web/notifications.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/constants.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "game/records/game_messages.h"
#include "platform/device/local_formats.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/rich_text.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/object_path.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

using Span = std::chrono::duration<double>;

// Span counts seconds in doubles, so this is 259200.0.
constexpr Span threeDays = std::chrono::days(3);

// Takes the game by value, because the row that it came from may be gone before this routine ends.
// If the stored results can't be read, it shows a message and leaves the game in the list, where
// the user can still dismiss it.
Steps<Wait> showStoredResults(ReconnectableGame game) {
  if (const auto results = StoredResultsOf(game))
    ShowResultsAndDismiss(game.ID, results);
  else
    co_yield ShowMessage("playonline.activegames.noresults");
}

// Holds its own copy of the game, because the list may change while the question is open. The
// names of the other players are joined into one text, such as "A, B".
Steps<Wait> resignFrom(ReconnectableGame game) {
  std::vector<std::string> others;
  for (const ReconnectableGame::Player& player : game.Players)
    if (!player.isUser) others.push_back(player.name);
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(
      LocalizedString("lobby.resign.confirmation", {AsPlainText(JoinString(others, ", "))}));
  question->WithFlavor("Loss");
  // Closes the question if the game ends meanwhile, because the user should then see its results.
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question) | WithInterruptOnAction([id = game.ID] {
    // Looks the game up by its ID at each check instead of keeping a pointer, which a refresh of
    // the list could invalidate. A game that is no longer listed counts as ended.
    const ReconnectableGame* listed = ReconnectableGamesProvider::Find().Data.Find(id);
    return !listed || listed->IsComplete();
  });
  if (!question->Result) co_return;
  // The row disappears at once, before the service has dealt with the resignation.
  ReconnectableGamesProvider::Find().Data.Remove(game.ID);
  co_yield OwnMatches::Find().GiveUp(game.ID, Seat::Running);
}

void showPlayer(SceneObject& entry, const ReconnectableGame::Player& player) {
  OrThrow(FindChild(entry, "Badge")->Find<Image>()).SetTint(SeatColorOf(player.faction));
  OrThrow(FindChild(entry, "Badge/Sign")->Find<Image>())
      .SetShown(Content::Main().Load<Picture>("art/emblems/" + EnumUtil::ToString(player.faction)));
  // The style tags are added after this call, so that it handles only the name and leaves the tags
  // alone.
  const std::string name = AsPlainText(player.name);
  OrThrow(FindChild(entry, "Name")->Find<Label>())
      .SetText(player.isCurrent ? "<style=currentturnplayer>" + name + "</style>" : name);
}

std::string detailsOf(const ReconnectableGame& game) {
  const std::string locale = TextLocalization::ToIETF(TextLocalization::CurrentLocale);
  const std::string lastMove =
      L::LT("playonline.activegames.lastmove", {ShortDate(game.LastMove, locale), ShortTime(game.LastMove, locale)});
  return fmt::format("{}<br>{}", PaceText(game.IsLive, game.TurnTimer), lastMove);
}

std::string waitingText(const ReconnectableGame& game, Span waited) {
  // If it is nobody's turn, there is nobody to name, and the tooltip stays empty.
  const auto current = std::ranges::find(game.Players, true, &ReconnectableGame::Player::isCurrent);
  if (current == game.Players.end()) return {};
  // Shows at least one minute. That covers a wait of a few seconds, and also a negative one, which
  // arises if the service's time is ahead of the local clock.
  const std::string name = AsPlainText(current->name),
                    span = GetTimerDisplayString(std::max<Span>(waited, std::chrono::minutes(1)));
  return game.TurnTimer ? L::LT("turn.indicator.timed", {name, span, GetTimerDisplayString(*game.TurnTimer)})
                        : L::LT("turn.indicator", {name, span});
}

}  // namespace

// Both remembered versions are still empty and so differ from any number. This first update
// therefore asks the service, and also shows the games that the provider already has.
void ContinueGamePromptBehaviour::initialize() {
  provider = &ReconnectableGamesProvider::Find();
  onUpdate();
}

void ContinueGamePromptBehaviour::onUpdate() {
  // An update may come before initialize has set the provider.
  if (!provider) return;
  if (const std::uint64_t version = Notifications::Find().Version(); version != notificationsVersion) {
    notificationsVersion = version;
    provider->Refresh();
  }
  // Replaces the rows only for a new version of the data, not on each update.
  if (provider->Data.Version() != shownVersion) {
    shownVersion = provider->Data.Version();
    rows->SetItems(provider->Data.Games());
  }
  // Read after the possible refresh above, so the spinner appears in the same update. While the
  // service is being asked, neither message shows. After a failure only `failure` does, because an
  // empty list then doesn't mean that the user has no games.
  const bool isAsking = provider->IsRefreshing();
  gameListSpinner->SetActive(isAsking);
  refreshSign->SetActive(!isAsking);
  failure->SetActive(!isAsking && provider->HasFailed());
  noGames->SetActive(!isAsking && !provider->HasFailed() && provider->Data.Games().empty());
}

// Ignores a click right after the rows have changed, because it may have been meant for a game
// that was in that place before.
void ContinueGamePromptBehaviour::Event_Open(const ReconnectableGame& game) {
  if (Prompt()->Resolved() || !acting.Ended() || rows->HaveJustChanged()) return;
  if (game.IsComplete())
    acting = Execute(showStoredResults(game));
  else
    OwnMatches::Find().Enter(game.ID, game.IsLive);
}

// Here the user asked for the dismissal and is told if it fails, unlike with the dismissals that
// the provider makes by itself. The game then stays in the list.
void ContinueGamePromptBehaviour::Event_Resign(const ReconnectableGame& game) {
  if (Prompt()->Resolved() || !acting.Ended() || rows->HaveJustChanged()) return;
  acting = Execute(game.IsComplete() ? DismissUnseen(game.ID, StoredResultsOf(game), /*notifyOnFailure=*/true)
                                     : resignFrom(game));
}

// Also runs each minute from keepTime, so it has to set everything from the model and must not
// count on being called only once per change.
void ActiveGameRow::modelChanged() {
  const ReconnectableGame& game = Model()->Game;
  title->SetText(game.GameName);
  status->SetText(L::LT(game.IsComplete() ? "playonline.activegames.complete"
                        : game.IsOwnTurn  ? "playonline.activegames.yourturn"
                                          : "playonline.activegames.waiting"));
  details->SetText(detailsOf(game));
  sinceLastMove->Object().Parent()->SetActive(!game.IsComplete());
  // The service may send any number as the time. This calculates with doubles, because integers could overflow.
  const Span waited((static_cast<double>(Clock::Main().UtcMilliseconds()) - static_cast<double>(game.LastMove)) / 1000);
  const Span span = game.TurnTimer ? Span(*game.TurnTimer) : threeDays;
  // The bar is the share of the allowed time that has passed: six hours of a one-day limit give
  // 0.25, and 36 hours without a limit give 0.5. Clamping keeps it full once the time is over, and
  // empty if the last move seems to lie in the future.
  sinceLastMove->SetFillAmount(static_cast<float>(std::clamp(waited / span, 0.0, 1.0)));
  timerLabel->tooltipString = waitingText(game, waited);
  // A game with two players hides the remaining entries. Players beyond the number of entries
  // aren't shown.
  for (std::size_t at = 0; at < players.size(); ++at) {
    players[at]->SetActive(at < game.Players.size());
    if (at < game.Players.size()) showPlayer(*players[at], game.Players[at]);
  }
  playButton->SetActive(game.IsOwnTurn);
  openButton->SetActive(!game.IsOwnTurn);
  // These two texts make the same distinction as Event_Open and Event_Resign of the prompt, so
  // they have to change together.
  openText->SetText(L::LT(game.IsComplete() ? "playonline.activegames.results" : "playonline.activegames.view"));
  resignText->SetText(L::LT(game.IsComplete() ? "playonline.activegames.dismiss" : "playonline.notification.resign"));
}

// Updates the game's waiting time each minute, because the list of games may stay open for hours.
Steps<Wait> ActiveGameRow::keepTime() {
  // Waits before it draws, because a change of the model already draws the row. The row may have
  // no model when the minute is over.
  while (true) {
    co_yield RealSeconds{60};
    if (Model()) modelChanged();
  }
}

// Needs a model, and throws if no ContinueGamePromptBehaviour is above the row.
void ActiveGameRow::Event_Open() {
  OrThrow(Object().FindAbove<ContinueGamePromptBehaviour>()).Event_Open(Model()->Game);
}

void ActiveGameRow::Event_Resign() {
  OrThrow(Object().FindAbove<ContinueGamePromptBehaviour>()).Event_Resign(Model()->Game);
}

DESCRIBE_RECORD(ContinueGamePromptBehaviour, void, MEMBER(rows, "rows"), MEMBER(noGames, "noGames"),
                MEMBER(failure, "failure"), MEMBER(gameListSpinner, "gameListSpinner"),
                MEMBER(refreshSign, "refreshSign"), OPERATION(Event_Refresh, "Event_Refresh"))
DESCRIBE_RECORD(ActiveGameRow, void, MEMBER(title, "title"), MEMBER(status, "status"), MEMBER(details, "details"),
                MEMBER(players, "players"), MEMBER(playButton, "playButton"), MEMBER(openButton, "openButton"),
                MEMBER(openText, "openText"), MEMBER(resignText, "resignText"), MEMBER(sinceLastMove, "sinceLastMove"),
                MEMBER(timerLabel, "timerLabel"), OPERATION(Event_Open, "Event_Open"),
                OPERATION(Event_Resign, "Event_Resign"))

}  // namespace client::menus

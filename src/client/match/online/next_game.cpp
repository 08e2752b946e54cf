/*
 * Takes the user from one match to another that waits for them. When their own turn ends, an
 * observer fetches the list of games and offers one that waits; a button shows how many wait, and
 * leads to one of them. Both use the same test for a waiting match and the same way of leaving the
 * table. NextGameProvider holds what they remember: the turns that were declined, and the games
 * that were visited.
 */
#include "client/match/online/next_game.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <ranges>
#include <string>
#include <utility>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/host/varne_match.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/sequences/watching.h"
#include "client/online/account/account_provider.h"
#include "client/online/web/notifications.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/foreign_words.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/live_match.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

constexpr double secondsBetweenAttempts = 10;

// Joins the names of the other seats with commas. A seat without an account is a computer player;
// if its name has no translation, it is shown as it is.
std::string othersIn(const SaveMetaData& game, AccountID local) {
  std::vector<std::string> names;
  for (const AccountIDUsernameMetadata& seat : game.names) {
    // The name of a computer player is a localization key.
    const std::optional<std::string> localized = seat.accountID ? std::nullopt : L::TryLocalize(seat.username);
    if (seat.accountID != local) names.push_back(EscapedName(localized.value_or(seat.username)));
  }
  return fmt::to_string(fmt::join(names, ", "));
}

// Returns whether another match waits for the player, who may also be asked something in somebody else's turn.
bool waitsFor(const SaveMetaData& game, AccountID player) {
  return (game.MyTurn(player) || std::ranges::count(game.selectionPlayers, player) > 0) &&
         game.gameResults.value_or("").empty() && game.gameID != KavonMatchHub::Get().Game();
}

Steps<Wait> moveToPBMPlaymat(GameID game) {
  // The table is left without resigning, so the user keeps their seat in this match while the
  // other one is entered.
  co_yield Each(GoOnAfter(Finder::FindOrThrow<VarneMatch>().LeavePlaymatWithoutResigning(), ChangeToOnlineMatch(game)));
}

}  // namespace

void AsyncMatchTurnObserver::onStart() {
  // Waits for the end of the player's turn. After the player has entered the match, earlier turns are shown first. The
  // player isn't asked anything in these turns, so `isPlaying` stays false, and their end is ignored.
  listening = {Selection::Get().SelectionBegan.Listen([this](RootSelection&) { isPlaying |= IsOwnTurn(); }),
               Finder::FindOrThrow<KavonMatchMessageConsumer>().SequencePlayed.Listen([this](const SequenceElement&) {
                 if (!isPlaying || IsOwnTurn()) return;
                 // Cleared before the query starts, so that later sequences of the same foreign
                 // turn don't start another one.
                 isPlaying = false;
                 if (query.Ended()) query = Start(queryForMatchTurn());
               })};
}

// Offers the first listed match that waits and whose current turn hasn't been declined. If the
// list can't be fetched, nothing is offered until the end of a later turn.
Steps<Wait> AsyncMatchTurnObserver::queryForMatchTurn() {
  const auto listing = std::make_shared<GetReconnectableGames>();
  co_yield listing;
  if (!listing->Games) co_return;
  const AccountID local = MatchEntities().GetActiveLocalPlayerID();
  const auto& declined = Finder::FindOrThrow<NextGameProvider>().declinedTurns;
  const auto next = std::ranges::find_if(*listing->Games, [&](const SaveMetaData& game) {
    // The turn number is part of the key: whoever declines a game at turn 7 isn't asked about that
    // turn again, but may be asked at turn 9.
    return waitsFor(game, local) && !declined.contains({game.gameID, game.turnNumber});
  });
  if (next == listing->Games->end()) co_return;

  const GameID game = next->gameID;
  const int turn = next->turnNumber;
  const auto offer = std::make_shared<ConfirmOrDenyPrompt>(
      LocalizedString("multiplayer.yourTurn", {othersIn(*next, local)}), "playonline.yourTurn");
  co_yield Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, offer));
  if (offer->Result)
    LeaveMatch(moveToPBMPlaymat(game));
  else if (offer->Resolved())
    Finder::FindOrThrow<NextGameProvider>().declinedTurns.emplace(game, turn);
}

void PlaymatNextGameButton::onStart() {
  Finder::FindOrThrow<NextGameProvider>().previouslyVisitedGames.push_back(KavonMatchHub::Get().Game());
  Start(keepCount());
}

// Counts the games that wait for the user, and counts them again whenever the notifications change.
Steps<Wait> PlaymatNextGameButton::keepCount() {
  while (true) {
    // Nothing can be counted for a user who is signed out, so the button stays hidden until there
    // is a token.
    if (!AccountProvider::Token()) {
      button->SetActive(false);
      co_yield Until{[] { return AccountProvider::Token() != nullptr; }};
    }
    // Read before the request, not after it. If a notification comes while the list is being
    // fetched, the versions differ and the games are counted again.
    const std::uint64_t counted = Notifications::Find().Version();
    co_yield Each(updateCount());
    co_yield Until{[counted] { return !AccountProvider::Token() || Notifications::Find().Version() != counted; }};
  }
}

Steps<Wait> PlaymatNextGameButton::updateCount() {
  auto listing = std::make_shared<GetReconnectableGames>();
  co_yield listing;
  // Failures are retried every ten seconds, but not after signing out, when keepCount() takes over
  // again.
  while (!listing->Games && AccountProvider::Token()) {
    co_yield RealSeconds{secondsBetweenAttempts};
    listing = std::make_shared<GetReconnectableGames>();
    co_yield listing;
  }
  if (!listing->Games) co_return;
  std::vector<GameID> waiting;
  for (const SaveMetaData& game : *listing->Games)
    if (waitsFor(game, AccountProvider::ID())) waiting.push_back(game.gameID);
  button->SetActive(!waiting.empty());
  gameCount->SetText(std::to_string(waiting.size()));
  if (waiting.empty()) co_return;

  std::vector<GameID>& visited = Finder::FindOrThrow<NextGameProvider>().previouslyVisitedGames;
  const auto isNew = [&](GameID game) { return !std::ranges::count(visited, game); };
  // When each waiting game has been visited, a new round begins with only the current game as
  // visited. Because waitsFor() excludes the current game, at least one game is then new, and the
  // search below can't come up empty.
  if (std::ranges::none_of(waiting, isNew)) visited = {KavonMatchHub::Get().Game()};
  // Takes the last new one. For example, if A, B and C wait and C was visited, B is next.
  next = *std::ranges::find_if(waiting | std::views::reverse, isNew);
}

// Relies on `next`, which updateCount() sets in the same step in which it shows the button.
void PlaymatNextGameButton::GoToNextGame() {
  auto& host = Finder::FindOrThrow<VarneMatch>();
  // Has to be written while the host of this match is still there, before LeaveMatch() begins to
  // leave it.
  if (host.User()) host.Write(std::make_shared<CancelPBMTurn>(KavonMatchHub::Get().Game()));
  LeaveMatch(moveToPBMPlaymat(next));
}

DESCRIBE_RECORD(AsyncMatchTurnObserver, void)
DESCRIBE_RECORD(NextGameProvider, void)
DESCRIBE_RECORD(PlaymatNextGameButton, void, MEMBER(button, "button"), MEMBER(gameCount, "gameCount"),
                MEMBER(animator, "animator"), OPERATION(GoToNextGame, "GoToNextGame"))

}  // namespace client::match

/*
 * Lists the user's games by mail and lets the user continue, dismiss or start one. The dialog has
 * the shared list of games refreshed when it is shown, and copies it into its rows whenever the
 * version of the data changes. Rows pass their clicks up to the dialog. There, playing, dismissing
 * and starting a match depend on the same handle, so a click is ignored while another action is
 * running. A new match goes through choosing friends, a question about empty seats and a request
 * to the server.
 */
#include "framework/menus/service/mail_games.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <chrono>
#include <memory>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/online/play_online_match.h"
#include "client/match/results/ended_matches.h"
#include "client/menus/account/form.h"
#include "client/menus/friends/friend_flows.h"
#include "client/menus/friends/friend_game.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/constants.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/game_flow.h"
#include "framework/menus/dialogs/answers.h"
#include "framework/online/line/game_server.h"
#include "framework/online/service/mail_games.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/rich_text.h"
#include "runtime/clock.h"

namespace framework::menus {
namespace {

// In seconds, for the server's answer to a request for a new match.
constexpr double patience = 30;

// Returns nullptr if the server can't be reached.
GameServer* reachableServer() {
  auto* server = Finder::TryFind<GameServer>();
  // A server that exists but isn't initialized counts as unreachable too.
  return server && server->Initialized() ? server : nullptr;
}

Steps<Wait> offerToAddFriend() {
  if (!PlatformProvider::Find().Connected()) {
    co_yield ShowMessage("friends.disconnected");
    co_return;
  }
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("framework.mail.nofriends", "framework.mail.new");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  if (question->Result) co_yield Each(RunAddFriendFlow());
}

// Leaves `chosen` empty if the user cancels.
Steps<Wait> chooseFriends(std::shared_ptr<std::optional<FriendGameRequest>> chosen) {
  // Each seat of the form holds the ID of a friend or stays empty. Seats whose ID isn't among the
  // friends count as empty.
  const auto form = std::make_shared<CreateFriendGamePrompt>();
  form->PromptData = Titled("framework.mail.new");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, form);
  if (!form->Result) co_return;
  FriendGameRequest request;
  std::vector<std::string> names;
  for (const std::string& seat : form->Seats)
    if (const RosterEntryPtr entry = PlatformProvider::Find().Friends.GetEntryByID(seat)) {
      request.accounts.emplace_back(seat);
      // Escaped, because the names become part of a message that may interpret markup.
      names.push_back(EscapedName(StripFriendCode(entry->username)));
    }
  request.usernames = fmt::format("{}", fmt::join(names, ", "));
  // With 3 seats and 1 friend, 2 seats are empty: "yes" gives them to 2 computer players, "no"
  // results in 0. If all seats are taken, the question is skipped.
  if (const int empty = static_cast<int>(form->Seats.size() - names.size())) {
    // A user who cancels this question doesn't start a match.
    const Ref<MultiResultDialogInt> dialog = &Finder::FindOrThrow<MultiResultDialogInt>();
    dialog->WithMessage(L::LT("framework.mail.computers"),
                        {{L::LT("prompt.button.yes"), empty}, {L::LT("prompt.button.no"), 0}});
    co_yield Each(dialog->ShowOnStack());
    if (dialog) co_yield Each(dialog->WaitUntilResolved());
    if (dialog) co_yield Each(dialog->WaitUntilHidden());
    if (!dialog || dialog->wasCanceled) co_return;
    request.numberOfAI = dialog->Result;
  }
  *chosen = std::move(request);
}

}  // namespace

ReconnectData::ReconnectData(const ReconnectableGame& game)
    : myTurn(game.IsOwnTurn),
      isOver(game.IsComplete()),
      minutesSinceLastPlay((Clock::Main().UtcMilliseconds() - game.LastMove) / 60'000) {
  std::vector<std::string> others;
  for (const ReconnectableGame::Player& player : game.Players) {
    if (player.isUser) continue;
    others.push_back(AsPlainText(player.name));
    // Stays empty if none of the others is marked as current. ToText() then takes it for a
    // computer's turn, unless it is the user's own.
    if (player.isCurrent) currentTurnPlayer = others.back();
  }
  names = fmt::format("{}", fmt::join(others, ", "));
}

// The first case that fits decides: a game that is over doesn't mention turns, and the user's own
// turn comes before those of others.
std::string ReconnectData::ToText() const {
  if (isOver) return L::LT("framework.mail.over", {names});
  const std::string turn = myTurn                      ? L::LT("framework.mail.own", {names})
                           : currentTurnPlayer.empty() ? L::LT("framework.mail.computer", {names})
                                                       : L::LT("framework.mail.other", {names, currentTurnPlayer});
  // The division in the constructor rounds down, so 150,000 milliseconds are 2 minutes and are
  // mentioned. Less than that is left out, as is a negative time from a clock that is behind.
  return minutesSinceLastPlay < 2
             ? turn
             : L::LT("framework.mail.since", {turn, GetTimerDisplayString(std::chrono::minutes(minutesSinceLastPlay))});
}

void MailGameRow::modelChanged() {
  play->SetActive(!Model()->Game.IsComplete());
  dismiss->SetActive(Model()->Game.IsComplete());
}

// Runs in each frame, because the text says how long ago the last move was.
void MailGameRow::update() {
  if (Model()) text->SetText(ReconnectData(Model()->Game).ToText());
}

// A row has to be below a MailGamesDialog in the scene, or this throws.
void MailGameRow::Event_Play() { OrThrow(Object().FindAbove<MailGamesDialog>()).Play(Model()->Game.ID); }

void MailGameRow::Event_Dismiss() { OrThrow(Object().FindAbove<MailGamesDialog>()).Dismiss(Model()->Game.ID); }

// Other games that can be reconnected to are left out, just as in the dialog.
void MailTurnsMark::dirtyUpdate() {
  const auto waiting = std::ranges::count_if(Model()->Games(), [](const DataCompositionPtr& each) {
    const ReconnectableGame& game = each->GetOne<ReconnectableGameData>().Game;
    return game.IsByMail && game.IsOwnTurn;
  });
  pip->SetActive(waiting > 0);
  count->SetText(std::to_string(waiting));
}

// Doesn't wait for the answer. onUpdate() fills the rows once the data has changed.
Steps<Wait> MailGamesDialog::show() {
  ReconnectableGamesProvider::Find().Refresh();
  co_return;
}

void MailGamesDialog::onUpdate() {
  if (!Visible()) return;
  const auto& games = ReconnectableGamesProvider::Find();
  if (games.Data.Version() != shownVersion) {
    shownVersion = games.Data.Version();
    std::vector<DataCompositionPtr> byMail = games.Data.Games();
    // Works on a copy, so the shared data keeps the games that aren't by mail.
    std::erase_if(byMail,
                  [](const DataCompositionPtr& each) { return !each->GetOne<ReconnectableGameData>().Game.IsByMail; });
    isEmpty = byMail.empty();
    rows->SetItems(std::move(byMail));
  }
  // The order matters: rows that are already there hide the remark even if a later refresh fails,
  // and a lost login is named before the failure that it may cause. An empty list says that there
  // are no games only after an answer, and until then that it is loading.
  const std::string_view reason = !isEmpty              ? ""
                                  : !OnlineUser()       ? "login.lost"
                                  : games.HasFailed()   ? "framework.mail.nolist"
                                  : games.HasAnswered() ? "framework.mail.none"
                                                        : "framework.mail.loading";
  // The text is only looked up and set when the reason changes, not in each frame.
  if (std::exchange(shownRemark, reason) != reason) remark->SetText(reason.empty() ? "" : L::LT(std::string(reason)));
}

void MailGamesDialog::Play(GameID game) {
  if (acting.Ended())
    acting = Execute(std::make_shared<KavonPlayTurnCommand>(game) | WithServerSpinner() | OrElse(ShowEnteringFailure));
}

void MailGamesDialog::Dismiss(GameID game) {
  if (!acting.Ended()) return;
  GameServer* const server = reachableServer();
  if (!server) {
    acting = Execute(ShowMessage("framework.mail.notdismissed"));
    return;
  }
  server->Write(std::make_shared<DismissPBMGame>(game));
  // The game also counts for a user who hasn't looked at its results.
  ReconnectableGamesData& games = ReconnectableGamesProvider::Find().Data;
  // `listed` belongs to the shared data, so the results have to be recorded before Remove(). It is
  // null if the game is no longer listed. Then nothing is recorded, but the game is still
  // acknowledged.
  const ReconnectableGame* const listed = games.Find(game);
  if (const auto results = listed ? StoredResultsOf(*listed) : nullptr)
    EndedMatches::Find().RecordEndElsewhere(*results, listed->Options, /*dismissing=*/nullptr);
  EndedMatches::Find().MarkAcknowledged(game);
  // Doesn't wait for the server to confirm.
  games.Remove(game);
}

void MailGamesDialog::NewMatch() {
  if (acting.Ended()) acting = ExecuteInScene(startMatch());
}

Steps<Wait> MailGamesDialog::startMatch() {
  // Friends who don't have this game can't be invited, so a list with only such friends counts as
  // empty.
  if (std::ranges::none_of(PlatformProvider::Find().Friends.All(), &RosterEntry::playsThisGame)) {
    co_yield Each(offerToAddFriend());
    co_return;
  }
  const auto chosen = std::make_shared<std::optional<FriendGameRequest>>();
  co_yield Each(chooseFriends(chosen));
  if (!*chosen) co_return;

  const auto isFound = std::make_shared<bool>(false);
  if (GameServer* const server = reachableServer()) {
    // Listens before the request is written, so that a quick answer can't be missed. The
    // subscription lasts until the end of this block, and so covers the whole wait.
    const Subscription hearing =
        server->AddListener<PBMMatchFound>([isFound](const PBMMatchFound&) { *isFound = true; });
    const auto request = std::make_shared<RequestPBMFriendMatch>();
    request->participants = (*chosen)->accounts;
    request->ai = (*chosen)->numberOfAI;
    server->Write(request);
    co_yield AsCommand(runtime::Until{[isFound] { return *isFound; }}) | WaitingForServer(patience);
  }
  // Also done after a failure, because the match may have been created although its answer came
  // too late.
  ReconnectableGamesProvider::Find().Refresh();
  // If the server wasn't reachable, `isFound` is still false and the failure is shown without a
  // wait.
  co_yield *isFound ? ShowMessage(LocalizedString("framework.mail.begun", {(*chosen)->usernames}))
                    : ShowMessage("framework.mail.failure");
}

DESCRIBE_RECORD(MailGameRow, void, MEMBER(text, "text"), MEMBER(play, "play"), MEMBER(dismiss, "dismiss"),
                OPERATION(Event_Play, "Event_Play"), OPERATION(Event_Dismiss, "Event_Dismiss"))
DESCRIBE_RECORD(MailTurnsMark, void, MEMBER(pip, "pip"), MEMBER(count, "count"))
DESCRIBE_RECORD(MailGamesDialog, DialogRenderer, MEMBER(rows, "rows"), MEMBER(remark, "remark"),
                OPERATION(NewMatch, "NewMatch"))

}  // namespace framework::menus

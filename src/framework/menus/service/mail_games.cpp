#include "framework/menus/service/mail_games.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <chrono>
#include <memory>
#include <optional>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/scene_objects.h"
#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/menus/account/form.h"
#include "client/menus/continue/games_provider.h"
#include "client/menus/friends/friend_game.h"
#include "client/online/account/account_provider.h"
#include "client/online/social/platform_provider.h"
#include "client/shell/service/foreign_words.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/constants.h"
#include "engine/match/game_options.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/game_flow.h"
#include "framework/online/line/game_server.h"
#include "framework/online/service/mail_games.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/rich_text.h"
#include "runtime/clock.h"

namespace framework::menus {
namespace {

constexpr double patience = 30;

bool isByMail(const SaveMetaData& game) {
  const std::string* type = game.options.Find(TCGameOptions::GameType);
  return type && *type == TCGameOptions::PBM;
}

// None when the user has thought better of it.
Steps<Wait> chooseFriends(std::shared_ptr<std::optional<FriendGameRequest>> chosen) {
  const auto form = std::make_shared<CreateFriendGamePrompt>();
  form->PromptData = Titled("framework.mail.new");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, form);
  if (!form->Result) co_return;
  FriendGameRequest request;
  std::vector<std::string> names;
  for (const std::string& seat : form->Seats)
    if (const RosterEntryPtr entry = PlatformProvider::Find().Friends.GetEntryByID(seat)) {
      request.accounts.emplace_back(seat);
      names.push_back(NameInSentence(StripFriendCode(entry->username)));
    }
  request.usernames = fmt::format("{}", fmt::join(names, ", "));
  if (const int empty = static_cast<int>(form->Seats.size() - names.size())) {
    const auto question = std::make_shared<ConfirmOrDenyPrompt>("framework.mail.computers", "framework.mail.new");
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
    if (question->Result) request.numberOfAI = empty;
  }
  *chosen = std::move(request);
}

}  // namespace

ReconnectData::ReconnectData(const SaveMetaData& game, AccountID user)
    : gameID(game.gameID),
      myTurn(game.MyTurn(user)),
      isOver(!game.gameResults.value_or("").empty()),
      minutesSinceLastPlay((Clock::Main().UtcMilliseconds() - game.lastMove) / 60'000) {
  std::vector<std::string> others;
  for (const AccountIDUsernameMetadata& seat : game.names) {
    if (seat.accountID == user) continue;
    others.push_back(AsPlainText(SeatName(seat)));
    if (game.MyTurn(seat.accountID)) currentTurnPlayer = others.back();
  }
  names = fmt::format("{}", fmt::join(others, ", "));
}

std::string ReconnectData::ToText() const {
  if (isOver) return L::LT("framework.mail.over", {names});
  const std::string turn =
      myTurn ? L::LT("framework.mail.own", {names}) : L::LT("framework.mail.other", {names, currentTurnPlayer});
  return minutesSinceLastPlay < 2
             ? turn
             : L::LT("framework.mail.since", {turn, GetTimerDisplayString(std::chrono::minutes(minutesSinceLastPlay))});
}

Steps<Wait> MailGamesDialog::show() {
  const Ref<MailGamesDialog> self = this;
  const auto listing = std::make_shared<GetReconnectableGames>();
  clicks.clear();
  DestroyAllChildren(*rows);
  remark->SetText(L::LT("framework.mail.loading"));
  co_yield listing;
  if (!self) co_return;
  remark->SetText(L::LT(listing->Games ? "framework.mail.none" : "framework.mail.nolist"));
  if (!listing->Games) co_return;
  for (const SaveMetaData& game : *listing->Games)
    if (isByMail(game)) add({game, AccountProvider::ID()});
}

void MailGamesDialog::add(const ReconnectData& game) {
  remark->SetText("");
  auto& row = OrThrow(rowTemplate->Instantiate(rows.Get()).Find<MailGameRow>());
  row.text->SetText(game.ToText());
  row.play->Object().SetActive(!game.isOver);
  row.dismiss->Object().SetActive(game.isOver);
  clicks.push_back(row.play->OnClick.Listen([this, id = game.gameID] {
    if (acting.Ended())
      acting = Execute(std::make_shared<KavonPlayTurnCommand>(id) | WithServerSpinner() | OrElse(ShowEnteringFailure));
  }));
  clicks.push_back(row.dismiss->OnClick.Listen([this, id = game.gameID, row = &row.Object()] { dismiss(id, *row); }));
}

void MailGamesDialog::dismiss(GameID game, SceneObject& row) {
  Finder::FindOrThrow<GameServer>().Write(std::make_shared<DismissPBMGame>(game));
  ReconnectableGamesProvider::Find().Data.Remove(game);
  row.Destroy();
}

void MailGamesDialog::NewMatch() {
  if (acting.Ended()) acting = Execute(startMatch());
}

Steps<Wait> MailGamesDialog::startMatch() {
  const Ref<MailGamesDialog> self = this;
  const auto chosen = std::make_shared<std::optional<FriendGameRequest>>();
  co_yield Each(chooseFriends(chosen));
  auto* server = Finder::TryFind<GameServer>();
  if (!*chosen || !server) co_return;

  const auto isFound = std::make_shared<bool>(false);
  const Subscription hearing = server->AddListener<PBMMatchFound>([isFound](const PBMMatchFound&) { *isFound = true; });
  const auto request = std::make_shared<RequestPBMFriendMatch>();
  request->participants = (*chosen)->accounts;
  request->ai = (*chosen)->numberOfAI;
  server->Write(request);
  co_yield AsCommand(runtime::Until{[isFound] { return *isFound; }}) | WaitingForServer(patience);
  co_yield *isFound ? ShowMessage(LocalizedString("framework.mail.begun", {(*chosen)->usernames}))
                    : ShowMessage("framework.mail.failure");
  if (self) co_yield Each(self->show());
}

DESCRIBE_RECORD(MailGameRow, void, MEMBER(text, "text"), MEMBER(play, "play"), MEMBER(dismiss, "dismiss"))
DESCRIBE_RECORD(MailGamesDialog, DialogRenderer, MEMBER(rowTemplate, "rowTemplate"), MEMBER(rows, "rows"),
                MEMBER(remark, "remark"), OPERATION(NewMatch, "NewMatch"))

}  // namespace framework::menus

#include "client/match/online/next_game.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/match/host/exit_match.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/online/game_service.h"
#include "client/match/online/online_host.h"
#include "client/match/online/play_online_match.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/sequences/watching.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/foreign_words.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"

namespace client::match {
namespace {

std::string othersIn(const SaveMetaData& game, AccountID local) {
  std::vector<std::string> names;
  for (const AccountIDUsernameMetadata& seat : game.names)
    if (seat.accountID != local) names.push_back(NameInSentence(seat.username));
  return fmt::to_string(fmt::join(names, ", "));
}

Steps<Wait> moveToPBMPlaymat(GameID game) {
  auto& host = Finder::FindOrThrow<VarneOnlineMatch>();
  if (std::exchange(host.Leaving, true)) co_return;
  co_yield host.LeavePlaymatWithoutResigning();
  co_yield Each(ChangeToOnlineMatch(game));
}

}  // namespace

void AsyncMatchTurnObserver::onStart() {
  if (Object().Find<VarneOnlineMatch>()->IsLive()) return;
  listening = Finder::FindOrThrow<KavonMatchMessageConsumer>().SequencePlayed.Listen([this](const SequenceElement&) {
    const bool hasEnded = std::exchange(wasOwnTurn, IsOwnTurn()) && !IsOwnTurn();
    if (hasEnded && query.Ended()) query = Start(queryForMatchTurn());
  });
}

Steps<Wait> AsyncMatchTurnObserver::queryForMatchTurn() {
  const auto listing = std::make_shared<GetReconnectableGames>();
  co_yield listing;
  if (!listing->Games) co_return;
  const AccountID local = MatchEntities().GetActiveLocalPlayerID();
  const auto next = std::ranges::find_if(*listing->Games, [&](const SaveMetaData& game) {
    return game.MyTurn(local) && !game.gameResults && game.gameID != KavonMatchHub::Get().Game();
  });
  if (next == listing->Games->end()) co_return;

  const GameID game = next->gameID;
  const auto offer = std::make_shared<ConfirmOrDenyPrompt>(
      LocalizedString("multiplayer.yourTurn", {othersIn(*next, local)}), "playonline.yourTurn");
  co_yield Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, offer));
  if (offer->Result) Execute(moveToPBMPlaymat(game));
}

DESCRIBE_RECORD(AsyncMatchTurnObserver, void)

}  // namespace client::match

#include "client/match/online/game_service.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <exception>
#include <ranges>

#include "client/match/online/own_matches.h"
#include "client/online/account/account_provider.h"
#include "client/online/web/client_version.h"
#include "client/shell/settings/prefs.h"
#include "foundation/json/sound_list.h"
#include "platform/device/device.h"
#include "platform/net/address.h"
#include "runtime/log.h"

namespace client::match {
namespace {

void forgetResultsOfAllBut(const std::vector<SaveMetaData>& games) {
  const std::string processed = Prefs().ProcessedGameResults.Get();
  std::vector<std::string> kept;
  for (const auto part : std::views::split(processed, ',')) {
    const std::string id(part.begin(), part.end());
    const bool listed =
        std::ranges::any_of(games, [&](const SaveMetaData& game) { return game.gameID.ToString() == id; });
    if (listed && !std::ranges::count(kept, id)) kept.push_back(id);
  }
  if (const std::string pruned = fmt::to_string(fmt::join(kept, ",")); pruned != processed)
    Prefs().ProcessedGameResults.Set(pruned);
}

}  // namespace

std::shared_ptr<KvlWebRequestCommand> GameServiceRequest(const std::string& path) {
  return std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = Prefs().GameURL.Get() + path, .headers = AccountProvider::TokenHeader()});
}

std::optional<bool> YesOrNo(const WebResponseData& answer) {
  if (answer.Success()) return true;
  return answer.Code == 404 && !answer.IsPage() ? std::optional(false) : std::nullopt;
}

std::shared_ptr<KvlWebRequestCommand> CheckActiveInGame(GameID game) {
  return GameServiceRequest(fmt::format("isplayerstillactiveingame?gameID={}&client={}", game.ToString(),
                                        EscapeForQuery(ClientVersion::Main().Client)));
}

std::shared_ptr<KvlWebRequestCommand> ResignFromGameRequest(GameID game) {
  return GameServiceRequest(fmt::format("resignfromgame?gameID={}&client=kavon", game.ToString()));
}

bool WereResultsShown(GameID game) {
  return game && Prefs().ProcessedGameResults.Get().find(game.ToString()) != std::string::npos;
}

void MarkResultsShown(GameID game) {
  const std::string others = Prefs().ProcessedGameResults.Get();
  Prefs().ProcessedGameResults.Set(others.empty() ? game.ToString() : others + ',' + game.ToString());
}

Steps<Wait> GetReconnectableGames::execute() {
  if (Prefs().GameURL.Get().empty() || Device::Main().Network() == Reachability::None) {
    Games.emplace();
    co_return;
  }
  const auto request = GameServiceRequest("getgames?client=kavon");
  co_yield request;
  error = request->Status();
  if (error.Failed()) co_return;
  try {
    Games = JSON::Parse<SoundList<SaveMetaData>>(request->Response().Text());
  } catch (const std::exception& nonsense) {
    LogWarning("The list of online games can't be read: {}", nonsense.what());
    error = std::current_exception();
    co_return;
  }
  if (OnlineUser()) forgetResultsOfAllBut(*Games);  // they may have signed out meanwhile
  // What the user has given up may be listed until the service has heard of it.
  std::erase_if(*Games, [&own = OwnMatches::Find()](const SaveMetaData& game) {
    if (game.gameResults.value_or("").empty()) own.Hear(game.gameID, Seat::Running);
    return own.HasGivenUp(game.gameID);
  });
}

}  // namespace client::match

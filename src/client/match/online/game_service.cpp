/*
 * Builds the requests to the game service, interprets the answers, and keeps the list of matches
 * whose results the user has seen. The requests share one address setting and the header with the
 * user's token. Answers are sorted into yes, no and undecided, so that an outage isn't taken for a
 * lost seat. Fetching the list of games also prunes the record of seen results, and leaves out
 * games that the user has given up.
 */
#include "client/match/online/game_service.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <exception>
#include <ranges>
#include <utility>

#include "client/match/online/own_matches.h"
#include "client/online/account/account_provider.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/constants.h"
#include "client/shell/settings/prefs.h"
#include "foundation/json/sound_list.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// Rebuilds the comma-separated record from the IDs that are still listed, each of them once. For
// example, if "A,B,A" is stored and only A is listed, "A" remains.
void forgetResultsOfAllBut(const std::vector<SaveMetaData>& games) {
  const std::string processed = Prefs().ProcessedGameResults.Get();
  std::vector<std::string> kept;
  for (const auto part : std::views::split(processed, ',')) {
    const std::string id(part.begin(), part.end());
    const bool listed =
        std::ranges::any_of(games, [&](const SaveMetaData& game) { return game.gameID.ToString() == id; });
    if (listed && !std::ranges::count(kept, id)) kept.push_back(id);
  }
  // The setting is written only if something was dropped.
  if (const std::string pruned = fmt::to_string(fmt::join(kept, ",")); pruned != processed)
    Prefs().ProcessedGameResults.Set(pruned);
}

HttpRequest requestFor(const std::string& path) {
  return {.address = Prefs().GameURL.Get() + path, .headers = AccountProvider::TokenHeader()};
}

}  // namespace

std::shared_ptr<KvlWebRequestCommand> GameServiceRequest(const std::string& path) {
  return std::make_shared<KvlWebRequestCommand>(requestFor(path));
}

// The limit on the answer's length can be raised for long answers, as the list of games needs.
std::shared_ptr<KvlWebRequestCommand> GameServiceQuery(const std::string& path, std::size_t longestAnswer) {
  HttpRequest query = requestFor(path);
  query.onlyReads = true;
  query.longestAnswer = longestAnswer;
  return std::make_shared<KvlWebRequestCommand>(std::move(query));
}

// So "getgames" gets "?client=" appended, while "resignfromgame?gameID=..." gets "&client=",
// because it already has a query.
std::string ForThisGame(const std::string& path) {
  return fmt::format("{}{}client={}", path, path.find('?') == path.npos ? '?' : '&', KavonConstants::PlatformClient);
}

std::optional<bool> YesOrNo(const WebResponseData& answer) {
  if (answer.Success()) return true;
  return answer.Code == 404 && !answer.IsPage() ? std::optional(false) : std::nullopt;
}

std::optional<bool> HasSeat(const WebResponseData& answer) {
  if (answer.Success()) return true;
  // For example, 403 means "no" here unless it refuses the token, whereas 503 and 429 leave the
  // question open. 501 also counts as "no", as IsBusy() excludes it.
  const bool isRefusal = answer.Code >= 400 && answer.Code < 600 && !IsBusy(answer);  // codes from 600 on are our own
  return isRefusal && !answer.RefusesToken() && !answer.IsPage() ? std::optional(false) : std::nullopt;
}

bool IsBusy(const WebResponseData& answer) {
  constexpr int requestTimeout = 408, tooManyRequests = 429, notImplemented = 501;
  const bool isServerError = answer.Code >= 500 && answer.Code < 600 && answer.Code != notImplemented;
  return isServerError || answer.Code == requestTimeout || answer.Code == tooManyRequests;
}

// Only the code is replaced; the rest of the status stays as the request reported it.
ErrorInfo FailureOf(const KvlWebRequestCommand& request) {
  ErrorInfo failure = request.Status();
  if (IsBusy(request.Response()) || request.Response().IsPage()) failure.Code = KvlWebRequestCommand::NetworkError;
  return failure;
}

std::shared_ptr<KvlWebRequestCommand> CheckActiveInGame(GameID game) {
  return GameServiceQuery(ForThisGame("isplayerstillactiveingame?gameID=" + game.ToString()));
}

std::shared_ptr<KvlWebRequestCommand> ResignFromGameRequest(GameID game) {
  return GameServiceRequest(ForThisGame("resignfromgame?gameID=" + game.ToString()));
}

Steps<Wait> ResignCasualGame::execute() {
  const auto request = ResignFromGameRequest(game);
  // A 404 is an answer here, not a failure: YesOrNo() turns it into false.
  request->Ignore404 = true;
  co_yield notifyOnFailure ? request | WithServerSpinner() : FailablePtr(request);
  hadSeat = YesOrNo(request->Response());
  // With a yes or a no, `error` keeps its initial value, so Status() reports success in both
  // cases.
  if (hadSeat) co_return;
  error = request->Status();
  // If the request may have taken effect although no usable answer came, the message must not
  // claim that resigning has failed.
  const bool mayBeDone = request->Response().IsOutcomeUnknown();
  if (notifyOnFailure) co_yield ShowMessage(mayBeDone ? "online.nobodyknows" : "dialogmessages.resignfromgame.failure");
}

bool WereResultsShown(GameID game) {
  return game && Prefs().ProcessedGameResults.Get().find(game.ToString()) != std::string::npos;
}

// Appends without looking for duplicates; forgetResultsOfAllBut() drops them when the games are
// listed next.
void MarkResultsShown(GameID game) {
  const std::string others = Prefs().ProcessedGameResults.Get();
  Prefs().ProcessedGameResults.Set(others.empty() ? game.ToString() : others + ',' + game.ToString());
}

Steps<Wait> GetReconnectableGames::execute() {
  // This counts as a success with an empty list, so callers that retry while `Games` is nullopt
  // don't keep trying.
  if (Prefs().GameURL.Get().empty() || Device::Main().Network() == Reachability::None) {
    Games.emplace();
    co_return;
  }
  // Each match that is over comes with its whole log, some 100 kB of text, until its results have been seen.
  const auto request = GameServiceQuery(ForThisGame("getgames"), /*longestAnswer=*/std::size_t{32} << 20);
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
  // Must come before the games that were given up are erased, or the records of games that the
  // service still lists would be lost.
  if (OnlineUser()) forgetResultsOfAllBut(*Games);  // the user may have signed out meanwhile
  // A game that the user has given up may be listed until the service knows of that.
  std::erase_if(*Games, [&own = OwnMatches::Find()](const SaveMetaData& game) {
    if (game.gameResults.value_or("").empty()) own.Hear(game.gameID, Seat::Running);
    return own.HasGivenUp(game.gameID);
  });
}

}  // namespace client::match

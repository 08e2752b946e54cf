#include "client/online/web/scoreboard.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <iterator>
#include <memory>
#include <ranges>
#include <utility>

#include "client/online/web/web_request.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"

namespace client::online {
namespace {

// The maximum number of friends in one request. The address contains the IDs of all of them, and servers refuse very
// long addresses.
constexpr std::size_t mostFriends = 100;
// The maximum size of a scoreboard in bytes, which is enough for hundreds of rows. A larger limit could make the game
// stutter, because a screen requests six scoreboards at once, and all of them may have to be read in the same frame.
constexpr std::size_t longestTable = std::size_t{256} << 10;

// Splits a query with too many friends into several. Each part requests its rows from the first one on, even if `query`
// skips some. Only joinParts(), which has the rows of all parts, can tell which ones to skip.
std::vector<ScoreboardQuery> partsOf(const ScoreboardQuery& query) {
  if (!query.friends || query.friends->size() <= mostFriends) return {query};
  std::vector<ScoreboardQuery> parts;
  for (auto first = query.friends->begin(); first != query.friends->end();) {
    const auto last = first + std::min<std::ptrdiff_t>(mostFriends, query.friends->end() - first);
    ScoreboardQuery& part = parts.emplace_back(query);
    part.number += std::exchange(part.top, 0);
    part.friends.emplace(std::exchange(first, last), last);
  }
  return parts;
}

// `scores` contains the rows of several requests, and each request has ranked only its own rows. Ranks all rows
// together, and keeps those that `query` asks for.
void joinParts(std::vector<ScoreboardEntry>& scores, const ScoreboardQuery& query) {
  std::ranges::stable_sort(scores, std::greater(), &ScoreboardEntry::score);
  for (int rank = 0; ScoreboardEntry & entry : scores) entry.rank = ++rank;
  const auto rows = std::views::drop(scores, query.top) | std::views::take(query.number);
  scores = std::vector(rows.begin(), rows.end());
}

std::string addressOf(const ScoreboardQuery& query) {
  std::string address = query.url + "/scoreboard/v1/";
  if (!query.client.empty()) address += query.client + "/";
  address += fmt::format("scores?top={}&n={}", query.top, query.number);
  if (query.relativeTo) address += "&relative=" + query.relativeTo.ToString();
  if (query.friends) address += "&friends=" + JoinString(*query.friends, ",");
  return address;
}

}  // namespace

// clang-format off
DESCRIBE_RECORD(ScoreboardEntry, void,
                MEMBER(screenname, "screenname"),
                MEMBER(score, "score"),
                MEMBER(rank, "rank"))
DESCRIBE_RECORD(Scoreboard, void,
                MEMBER(game, "game"),
                MEMBER(scores, "scores"))
// clang-format on

std::string ScoreboardEntry::ToString() const {
  return fmt::format("ScoreboardEntry(screenname: {} score: {} rank: {})", screenname, score, rank);
}

std::string Scoreboard::ToString() const {
  return fmt::format("Scoreboard(game: {} scores: {}", game, JoinString(scores, ", "));
}

Steps<Wait> FetchScoreboard::execute() {
  const std::vector<ScoreboardQuery> parts = partsOf(query);
  online::Scoreboard whole;
  for (const ScoreboardQuery& part : parts) {
    const auto request = std::make_shared<KvlWebRequestCommand>(
        HttpRequest{.address = addressOf(part), .onlyReads = true, .longestAnswer = longestTable});
    co_yield request;
    status = request->Status();
    if (status.Failed()) co_return;
    try {
      auto table = JSON::Parse<online::Scoreboard>(request->Response().Text());
      whole.game = std::move(table.game);
      std::ranges::move(table.scores, std::back_inserter(whole.scores));
    } catch (const std::exception&) {
      status = std::current_exception();
      co_return;
    }
  }
  if (parts.size() > 1) joinParts(whole.scores, query);
  scoreboard = std::move(whole);
}

}  // namespace client::online

#include "client/online/web/scoreboard.h"

#include <fmt/format.h>

#include <memory>

#include "client/online/web/web_request.h"
#include "foundation/json/json.h"
#include "foundation/util/text.h"

namespace client::online {
namespace {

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
  const auto request = std::make_shared<KvlWebRequestCommand>(HttpRequest{.address = addressOf(query)});
  co_yield request;
  status = request->Status();
  if (status.Failed()) co_return;
  try {
    scoreboard = JSON::Parse<online::Scoreboard>(request->Response().Text());
  } catch (const std::exception&) {
    status = std::current_exception();
  }
}

}  // namespace client::online

/*
 * Keeps scores and challenge progress in memory, by account id, and serves them over HTTP. Posts
 * add to the stored sums, and gets read them without changing anything. The maps are public, so
 * code outside can read or set them directly. The handlers hold references to these objects and to
 * the accounts, which must live as long as the network can call them.
 */
#include "support/service/progress.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "support/service/plain.h"

namespace standin {

Scoreboard::Scoreboard(Network& network, Accounts& accounts) : accounts(accounts) {
  network.On("POST", "/scoreboard/v1/scores", [this](const TestRequest& request) {
    const Texts query = QueryOf(request);
    Field(query, "product");
    const int delta = NumberField(query, "delta");
    const std::string& player = this->accounts.Caller(request).id;
    // The insertion runs only for "install" and fails from the account's second one on, so that
    // delta is then ignored. Other events skip the insertion and count each time.
    if (Field(query, "event") != "install" || installed.insert(player).second) scores[player] += delta;
    return TestAnswer{};
  });
  // There is only one game, so its ranking is also that of all games.
  for (const char* path : {"/scoreboard/v1/scores", "/scoreboard/v1/kavon/scores"})
    network.On("GET", path, std::bind_front(&Scoreboard::table, this));
}

TestAnswer Scoreboard::table(const TestRequest& request) const {
  using Row = std::pair<std::string, int>;
  const Texts query = QueryOf(request);
  std::vector<Row> rows(scores.begin(), scores.end());
  if (query.contains("friends")) {
    // The parameter is searched as one text, so a row stays if its id occurs anywhere in it.
    std::erase_if(rows, [&](const Row& row) { return query.at("friends").find(row.first) == std::string::npos; });
  }
  // The rows come from the map in order of id, and the stable sort keeps that order among equal
  // scores.
  std::ranges::stable_sort(rows, std::greater(), &Row::second);

  const int count = NumberField(query, "n");
  int first = NumberField(query, "top");
  if (query.contains("relative")) {
    // Puts the player in the middle: at index 7 with n = 5, the rows from 7 - 2 = 5 to 9 are
    // shown, with ranks 6 to 10. At index 1 the start would be -1, which the loop raises to 0, and
    // five rows are still shown.
    first = static_cast<int>(std::ranges::find(rows, query.at("relative"), &Row::first) - rows.begin()) - count / 2;
  }
  json::array shown;
  for (int at = std::max(first, 0); at < std::ssize(rows) && std::ssize(shown) < count; ++at) {
    shown.push_back(
        json::object{{"screenname", accounts.At(rows[at].first).Name()}, {"score", rows[at].second}, {"rank", at + 1}});
  }
  return JsonAnswer(json::serialize(json::object{{"game", "kavon"}, {"scores", shown}}));
}

Challenges::Challenges(Network& network, Accounts& accounts) {
  const std::string path = "/challenges/v1/progress";
  network.On("GET", path, [this, &accounts](const TestRequest& request) {
    const auto record = records.find(accounts.Caller(request).id);
    // Uses find() because operator[] would create a record, and an account that has never posted
    // must get status 204.
    if (record == records.end()) return TestAnswer{.status = 204};
    json::array progress;
    for (const auto& [key, value] : record->second.progress)
      progress.push_back(json::object{{"key", key}, {"value", value}});
    return JsonAnswer(
        Envelope("SyncChallenges", json::object{{"progress", progress}, {"level", record->second.level}}));
  });
  network.On("POST", path, [this, &accounts](const TestRequest& request) {
    // This must be a copy: Member() returns a reference into the parsed document, which is gone
    // after this statement.
    const json::value body = Member(json::parse(request.body), "value");
    Record& record = records[accounts.Caller(request).id];
    // The level replaces the old one, while progress is added up: posting 2 and then 1 for the
    // same key gives 3.
    record.level = NumberIn(body, "level");
    for (const json::value& delta : Member(body, "progress").as_array())
      record.progress[NumberIn(delta, "key")] += NumberIn(delta, "value");
    return TestAnswer{};
  });
}

}  // namespace standin

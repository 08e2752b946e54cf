/*
 * Matches waiting players as their requests arrive. `waiting` maps a queue's name to account
 * pointers in order of arrival, so an account has to stay at its address while it waits. Join()
 * adds a player and tests whether a table is full, candidates() gathers who could sit there, and
 * seat() takes them out of all queues, starts the game and sends the notices. Leaving a queue or
 * asking for its status never starts a match.
 */
#include "support/service/queues.h"

#include <algorithm>
#include <iterator>

#include "support/service/plain.h"

namespace standin {
namespace {

// Join() tries these in this order, so a casual player fills the smallest table that is ready.
constexpr const char* tableSizes[] = {"PBMTwoPlayer", "PBMThreePlayer", "PBMFourPlayer"};

// Any other name means two seats, so "Casual" itself needs just two players.
std::size_t seatsFor(const std::string& queue) {
  return queue.starts_with("PBMThree") ? 3 : queue.starts_with("PBMFour") ? 4 : 2;
}

}  // namespace

Queues::Queues(Network& network, Accounts& accounts, Games& games)
    : network(network), accounts(accounts), games(games) {
  answerMatchmaking();
  answerCasual();
}

void Queues::Join(const std::string& queue, const Account& account) {
  if (!Has(queue, account)) waiting[queue].push_back(&account);
  std::vector<std::string> tables{queue};
  // A casual player can complete any table. If two wait in "PBMThreePlayer", "Casual" and
  // "PBMTwoPlayer" each yield one candidate, but "PBMThreePlayer" yields three and starts.
  if (queue == Casual) std::ranges::copy(tableSizes, std::back_inserter(tables));
  for (const std::string& table : tables) {
    std::vector<const Account*> players = candidates(table);
    if (players.size() < seatsFor(table)) continue;
    // Keeps the front of the list: the table's own queue comes before casual players, and earlier
    // arrivals before later ones.
    players.resize(seatsFor(table));
    return seat(players);
  }
  if (onWaiting && queue != Casual) onWaiting(account);
}

std::vector<const Account*> Queues::candidates(const std::string& queue) {
  std::vector<const Account*> players = waiting[queue];
  // Someone may wait in both queues, and must not take two seats of one match.
  for (const Account* anywhere : waiting[Casual])
    if (!std::ranges::count(players, anywhere)) players.push_back(anywhere);
  return players;
}

void Queues::Leave(const std::string& queue, const Account& account) { std::erase(waiting[queue], &account); }

bool Queues::Has(const std::string& queue, const Account& account) {
  return std::ranges::count(waiting[queue], &account);
}

void Queues::seat(std::vector<const Account*> players) {
  GamePlan plan{.matchType = "Casual", .name = "A Found Match"};
  json::array ids;
  for (const Account* player : players) {
    plan.players.push_back({player, {}, /*isOnTheWay=*/false});
    ids.push_back(json::string(player->id));
    // Happens before the notices below, so a callback already sees these players out of all
    // queues.
    for (auto& [queue, others] : waiting) std::erase(others, player);
  }
  const json::object found{{"gameID", plan.id}, {"players", ids}, {"gameOptions", ToJson(plan.AllOptions())}};
  games.Start(plan);
  const std::string message = Envelope("MatchFound", found);
  for (const Account* player : players) {
    for (const PeerPtr& peer : network.Peers(Line::Lobby, player->id)) peer->Send(message);
    if (onFound) onFound(*player, message);
  }
}

void Queues::answerMatchmaking() {
  network.On("POST", "/matchmaking/v1/addparticipant", [this](const TestRequest& request) {
    const json::value participant = json::parse(request.body);
    TextIn(participant, "clientVersion");
    TextIn(participant, "clientPlatform");
    Join(TextIn(participant, "queueName"), accounts.Caller(request));
    return TestAnswer{};
  });
  network.On("POST", "/matchmaking/v1/removeparticipant", [this](const TestRequest& request) {
    Leave(request.body, accounts.Caller(request));
    return TestAnswer{};
  });
  network.On("POST", "/matchmaking/v1/isinqueue", [this](const TestRequest& request) {
    return TestAnswer{.body = Has(request.body, accounts.Caller(request)) ? "In Queue" : "Not In Queue"};
  });
}

void Queues::answerCasual() {
  // The handlers keep copies of this lambda, because the local one ends with this function.
  const auto status = [this](const Account& caller) {
    json::object sizes;
    // Casual players count for each table. With one of them and one player in "PBMThreePlayer",
    // the sizes are 1, 2 and 1.
    for (const char* table : tableSizes) sizes[table] = candidates(table).size();
    return JsonAnswer(json::serialize(json::object{
        {"InQueue", Has(Casual, caller)}, {"QueuedPlayers", waiting[Casual].size()}, {"QueuedByTable", sizes}}));
  };
  network.On("GET", "/game/v1/getcasualqueuestatus",
             [this, status](const TestRequest& request) { return status(accounts.Caller(request)); });
  network.On("GET", "/game/v1/joincasualgame", [this](const TestRequest& request) {
    Join(Casual, accounts.Caller(request));
    // Counted after Join(), so players who were just seated are no longer included.
    return JsonAnswer(json::serialize(json::object{{"QueuedPlayers", waiting[Casual].size()}}));
  });
  network.On("GET", "/game/v1/leavecasualqueue", [this, status](const TestRequest& request) {
    Leave(Casual, accounts.Caller(request));
    return status(accounts.Caller(request));
  });
}

}  // namespace standin

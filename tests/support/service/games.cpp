/*
 * Keeps the games and leads requests and socket frames to the right one. Requests about a single
 * game go through gameOf(), which checks the caller's token and seat. A frame is offered to the
 * games first, and only if none knows its connection can it be a request to join. Games are held
 * by pointer and never removed, so references from Start() stay valid and finished games can still
 * be asked for their state.
 */
#include "support/service/games.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "ai/register.h"
#include "support/service/plain.h"

namespace standin {

Games::Games(Network& network, Accounts& accounts, Notifications& notifications)
    : network(network), accounts(accounts), notifications(notifications) {
  answerRequests();
  network.On(Line::Match, "/Kavon",
             {.onFrame = std::bind_front(&Games::hear, this), .onGone = [this](const PeerPtr& peer) {
                // Each game is told, since a connection isn't mapped to its game; games that don't
                // know it ignore the call.
                for (const auto& game : games) game->Lose(peer);
              }});
}

HostedGame& Games::Start(GamePlan plan) {
  // Has to come first, because the constructor of HostedGame already starts the match.
  ai::RegisterAI();
  return *games.emplace_back(std::make_unique<HostedGame>(std::move(plan), seed, scoreToWin, network, notifications));
}

HostedGame& Games::StartAmongFriends(const Account& host, const std::vector<std::string>& friends, int computers,
                                     Texts options) {
  // The host keeps the default `isOnTheWay`, so only the friends added below get a notice from the
  // constructor of HostedGame.
  GamePlan plan{.players = {{&host}},
                .computers = computers,
                .matchType = "Casual",
                .options = std::move(options),
                .name = host.screenName + "'s Game"};
  for (const std::string& id : friends) plan.players.push_back({&accounts.At(id), {}, /*isOnTheWay=*/false});
  // One friend and two computers fit, one friend and three don't. A host with computers alone is
  // refused too.
  if (plan.players.size() < 2 || plan.players.size() + plan.computers > 4)
    throw std::invalid_argument("A game has two to four seats.");
  return Start(std::move(plan));
}

HostedGame* Games::Find(std::string_view id) {
  const auto found =
      std::ranges::find_if(games, [&](const auto& game) { return id == game->plan.id || id == game->SessionID(); });
  return found == games.end() ? nullptr : found->get();
}

bool Games::AtRest() const { return std::ranges::all_of(games, &HostedGame::AtRest); }

void Games::Step() { std::ranges::for_each(games, &HostedGame::Step); }

// ---- Requests

HostedGame& Games::gameOf(const TestRequest& request, std::string_view key) {
  const Account& caller = accounts.Caller(request);
  HostedGame* game = Find(Field(QueryOf(request), std::string(key)));
  // A game that the caller doesn't play in, or has left, gets the same answer as one that doesn't
  // exist.
  if (!game || !game->Seats(caller)) throw RefusalSaying(404, "No such game");
  return *game;
}

void Games::answerRequests() {
  const auto on = [this](const char* path, Network::Handler handler) {
    network.On("GET", std::string("/game/v1/") + path, std::move(handler));
  };
  on("version", [](const TestRequest&) { return JsonAnswer("\"stand-in\""); });
  on("getgames", [this](const TestRequest& request) {
    const Account& caller = accounts.Caller(request);
    std::vector<std::string> list;
    // Finished live games drop out of the list; other finished games stay until the player leaves
    // them.
    for (const auto& game : games)
      if (game->Seats(caller) && !(game->plan.IsLive() && game->IsOver())) list.push_back(game->Summary());
    return JsonAnswer(json::serialize(ListOf(list)));
  });
  on("startfriendgame", [this](const TestRequest& request) {
    const Texts query = QueryOf(request);
    std::vector<std::string> friends;
    std::istringstream ids(Field(query, "accounts"));
    // Skips blanks before each id, so "a, b" gives "a" and "b". An empty text gives no friends,
    // which StartAmongFriends() refuses.
    for (std::string id; std::getline(ids >> std::ws, id, ',');) friends.push_back(id);
    return JsonAnswer(StartAmongFriends(accounts.Caller(request), friends, NumberField(query, "aiCount"),
                                        {{"FriendGame", "True"}, {"gameType", "FriendChallenge"}})
                          .Session());
  });
  on("playturn", [this](const TestRequest& request) { return JsonAnswer(gameOf(request, "gameID").Session()); });
  on("gamestate", [this](const TestRequest& request) { return JsonAnswer(gameOf(request, "gameID").State()); });
  network.On("POST", "/game/v1/gamestate", [this](const TestRequest& request) {
    HostedGame& game = gameOf(request, "gameID");
    // TakeTurn() raises this number, so a turn based on an older state is refused instead of
    // undoing a newer one.
    if (Field(QueryOf(request), "lastMove") != std::to_string(game.LastMove()))
      throw RefusalSaying(409, "The game has gone on since this turn was begun.");
    game.TakeTurn(accounts.Caller(request), request.body);
    return TestAnswer{};
  });
  on("createplayersession", [this](const TestRequest& request) {
    return JsonAnswer(gameOf(request, "gameSessionID").PlayerSession(accounts.Caller(request)));
  });
  on("isplayerstillactiveingame", [this](const TestRequest& request) {
    return TestAnswer{.status = gameOf(request, "gameID").IsOver() ? 404 : 200};
  });
  on("resignfromgame", [this](const TestRequest& request) {
    gameOf(request, "gameID").Resign(accounts.Caller(request));
    return TestAnswer{};
  });
  on("checkforreconnectablelivegame", [this](const TestRequest& request) {
    const Account& caller = accounts.Caller(request);
    for (const auto& game : games) {
      if (!game->Seats(caller) || !game->plan.IsLive() || game->IsOver()) continue;
      // A player who has had a player session gets a new one to reconnect with. Anyone else gets
      // status 201 and the game session alone, and has to ask for a player session first.
      return game->HasPlayerSession(caller) ? JsonAnswer(game->PlayerSession(caller))
                                            : JsonAnswer(game->Session(), 201);
    }
    return TestAnswer{.status = 404};
  });
}

// ---- The socket

void Games::hear(const PeerPtr& peer, const std::string& frame) {
  // Stops at the first game that knows the connection, so no frame is handled twice.
  if (std::ranges::any_of(games, [&](const auto& game) { return game->Hear(peer, frame); })) return;
  // After a client was turned away or has left, more of its frames may still arrive.
  if (!peer->account.empty()) return;
  boost::system::error_code unreadable;
  const json::value message = json::parse(frame, unreadable);
  const std::string name = unreadable ? "" : TextIn(message, "name");
  if (name != "JoinGameSession" && name != "ReJoinGameSession") throw std::invalid_argument("One has to join first.");
  join(peer, Member(message, "value"));
}

void Games::join(const PeerPtr& peer, const json::value& request) {
  const Account* account = accounts.Bearer(json::parse(TextIn(request, "token")));
  HostedGame* game = Find(TextIn(request, "gameSessionID"));
  // Set before anyone is turned away, because hear() ignores further frames only from connections
  // with a name here.
  peer->account = account ? account->id : "nobody";
  if (!account || !game) return HostedGame::TurnAway(*peer);
  game->Join(peer, *account, TextIn(request, "playerSessionID"), FlagIn(request, "fastReconnect"));
}

}  // namespace standin

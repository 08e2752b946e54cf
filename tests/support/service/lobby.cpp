/*
 * Answers the frames that arrive on the lobby's socket, and keeps the waiting games and the chat
 * that they change. hear() lets a peer register and passes its later frames to carryOut(), which
 * calls the same public functions as a test. These update `open` or `chat` and send frames to the
 * registered peers. A full game leaves `open` through Start(), which hands its plan to `games`.
 * Lost connections are noted in `lostAt` and take effect when Step() runs.
 */
#include "support/service/lobby.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "runtime/clock.h"
#include "support/service/plain.h"

namespace standin {
namespace {

// Persons and computers together.
constexpr int mostSeats = 4;
constexpr double secondsToComeBack = 30;

// "AlreadyInGame" depends on the reader, so an entry can't be built once and sent to everybody. Of
// the password, readers learn only whether there is one.
json::value listing(const Lobby::Waiting& game, const Account& reader) {
  const GamePlan& plan = game.plan;
  return json::object{{"GameId", plan.id},
                      {"CreatorId", plan.players.front().account->id},
                      {"MaximumPlayerSessionCount", game.humanSeats},
                      {"AIPlayerCount", plan.computers},
                      {"Name", plan.name},
                      {"CurrentPlayerSessionCount", plan.players.size()},
                      {"PlayersInGame", plan.PlayersToJson()},
                      {"AlreadyInGame", plan.Has(reader)},
                      {"HasPassword", !game.password.empty()},
                      {"MatchType", plan.matchType},
                      {"GameOptions", ToJson(plan.options)}};
}

Lobby::Waiting requested(const json::value& body, const Account& creator) {
  Lobby::Waiting game{.plan = {.players = {{&creator, TextsIn(body, "playerOptions")}},
                               .computers = NumberIn(body, "numberOfAIPlayers"),
                               .matchType = TextIn(body, "matchType"),
                               .options = TextsIn(body, "options"),
                               .name = TextIn(body, "name")},
                      .humanSeats = NumberIn(body, "numberOfPlayers"),
                      .password = OptionalTextIn(body, "password")};
  const GamePlan& plan = game.plan;
  // Three persons and one computer pass, as 3 > 4 - 1 is false. Two persons and three computers
  // don't, as 2 > 4 - 3. The sum is computed last, when it can't exceed four.
  if (game.humanSeats < 1 || plan.computers < 0 || game.humanSeats > mostSeats - plan.computers ||
      game.humanSeats + plan.computers < 2) {
    throw std::invalid_argument("A game has two to four seats.");
  }
  if (plan.matchType != "Live" && plan.matchType != "Casual") throw std::invalid_argument("No such type of match.");
  return game;
}

std::string removal(const std::string& game) { return Envelope("LobbyGameRemoved", json::object{{"gameID", game}}); }

}  // namespace

Lobby::Lobby(Network& network, Accounts& accounts, Games& games) : network(network), accounts(accounts), games(games) {
  network.On(Line::Lobby, "/lobby/Kavon",
             {.onFrame = std::bind_front(&Lobby::hear, this), .onGone = [this](const PeerPtr& peer) {
                // A peer that never registered leaves no trace here. Another loss overwrites the
                // time, so the wait starts afresh.
                if (!peer->account.empty()) lostAt[peer->account] = Clock::Main().RealTime();
              }});
}

// The pointer leads into `open`: adding or erasing a game there makes it invalid.
Lobby::Waiting* Lobby::find(std::string_view game) {
  const auto found = std::ranges::find(open, game, [](const Waiting& waiting) -> auto& { return waiting.plan.id; });
  return found == open.end() ? nullptr : &*found;
}

// ---- Messages from clients

void Lobby::hear(const PeerPtr& peer, const std::string& frame) {
  // Whatever is thrown from here on ends in Network::tell(), which records a complaint and leaves
  // the connection open.
  const json::value message = json::parse(frame);
  const std::string name = TextIn(message, "name");
  const json::value& body = Member(message, "value");
  if (name != "RegisterLobbyUser") {
    if (peer->account.empty()) throw std::invalid_argument("One has to register first.");
    return carryOut(*peer, name, body);
  }
  const Account* account = accounts.Bearer(Member(body, "token"));
  if (!account) return peer->Close(1008);
  // From now on, Network::Peers() returns this peer, so it gets the lobby's announcements.
  peer->account = account->id;
  peer->Send(Envelope("LobbyUserRegistered", json::object()));
}

void Lobby::carryOut(Peer& peer, std::string_view name, const json::value& body) {
  const Account& self = accounts.At(peer.account);
  if (name == "GetLobbyGames") {
    json::array list;
    for (const Waiting& game : open) list.push_back(listing(game, self));
    peer.Send(Envelope("LobbyGameList", json::object{{"games", list}}));
  } else if (name == "CreateLobbyGame") {
    Create(requested(body, self));
  } else if (name == "JoinLobbyGame") {
    // Success needs no reply of its own, since the announcement in Join() reaches the joining
    // player as well.
    const std::string whyNot =
        Join(TextIn(body, "gameID"), {&self, TextsIn(body, "metadata")}, OptionalTextIn(body, "password"));
    if (!whyNot.empty()) peer.Send(Envelope("LobbyJoinFailed", json::object{{"message", whyNot}}));
  } else if (name == "LeaveLobbyGame") {
    Leave(TextIn(body, "gameID"), self);
  } else if (name == "StartLobbyGameEarly") {
    const Waiting* game = find(TextIn(body, "gameID"));
    // Accounts are compared by address. Computers don't count towards the two players, and a
    // request that doesn't qualify is ignored without an answer.
    if (game && game->plan.players.front().account == &self && game->plan.players.size() >= 2) {
      Start(TextIn(body, "gameID"));
    }
  } else if (name == "GetLobbyChat") {
    peer.Send(Envelope("LobbyChatMessages", json::object{{"messages", ListOf(chat)}}));
  } else if (name == "AddLobbyChat") {
    post(self, Member(body, "message"));
  } else {
    throw std::invalid_argument("The lobby knows no such message.");
  }
}

// ---- Games

std::string Lobby::Create(Waiting game) {
  // `open` gets a copy. Start() may erase that copy, but the id used below belongs to the
  // parameter and stays valid.
  open.push_back(game);
  // Comes before the start, so that clients know the game even if its creator fills it alone.
  announce("LobbyGameAdded", game, game.plan.players.front());
  if (std::ssize(game.plan.players) >= game.humanSeats) Start(game.plan.id);
  return game.plan.id;
}

std::string Lobby::Join(const std::string& id, Player player, const std::string& password) {
  Waiting* game = find(id);
  // A game that has started is no longer in `open`, but `games` may still know it; then it counts
  // as full.
  if (!game) return games.Find(id) ? "lobby.join.full" : "lobby.join.gone";
  if (password != game->password) return "lobby.join.wrongpassword";
  if (!game->plan.Has(*player.account)) {
    // An empty result means no preference, and any number of players may have none. A named
    // faction can be taken once.
    const auto wants = [](const Player& one) {
      return one.metadata.contains("Faction") ? one.metadata.at("Faction") : "";
    };
    if (!wants(player).empty() && std::ranges::count(game->plan.players, wants(player), wants)) {
      return "lobby.join.factiontaken";
    }
    game->plan.players.push_back(player);
  }
  // Also sent to somebody who joins again, although they get no second place in the plan.
  announce("LobbyJoined", *game, player);
  if (std::ssize(game->plan.players) >= game->humanSeats) Start(id);
  return "";
}

void Lobby::announce(std::string_view name, const Waiting& game, const Player& player) {
  for (const PeerPtr& peer : network.Peers(Line::Lobby)) {
    const json::value listed = listing(game, accounts.At(peer->account));
    peer->Send(Envelope(name, json::object{{"gameSession", listed}, {"account", player.ToJson()}}));
  }
}

void Lobby::Leave(const std::string& id, const Account& account) {
  const json::object who{{"accountID", account.id}, {"username", account.screenName}};
  const std::string left = Envelope("LobbyLeft", json::object{{"gameID", id}, {"account", who}});
  Waiting* game = find(id);
  const bool wasIn = game && game->plan.Has(account);
  // Everybody in the lobby is told that a player has left a game. A client that wasn't in the game waits for this
  // message, too, but then nobody else gets it.
  for (const PeerPtr& peer : network.Peers(Line::Lobby, wasIn ? "" : account.id)) peer->Send(left);
  if (!wasIn) return;

  // If anybody but the creator leaves, the game stays open with one player fewer.
  if (game->plan.players.front().account != &account) {
    std::erase_if(game->plan.players, [&](const Player& player) { return player.account == &account; });
    return;
  }
  for (const PeerPtr& peer : network.Peers(Line::Lobby)) peer->Send(removal(id));
  open.erase(open.begin() + (game - open.data()));
}

void Lobby::Step() {
  const double now = Clock::Main().RealTime();
  // Loops over a copy, because the body erases from `lostAt`.
  for (const auto& [id, since] : std::map(lostAt)) {
    const bool isBack = !network.Peers(Line::Lobby, id).empty();
    // With a loss at 100, nothing happens until 130 unless the player is back. Any registered
    // connection of the account counts as being back, and then the entry is dropped without
    // leaving a game.
    if (!isBack && now < since + secondsToComeBack) continue;
    lostAt.erase(id);
    // Leave() may erase from `open`, so this loop needs a copy, too. The id passed to Leave() also
    // lives in that copy.
    for (const Waiting& game : std::vector(open))
      if (!isBack && game.plan.IsLive() && game.plan.Has(accounts.At(id))) Leave(game.plan.id, accounts.At(id));
  }
}

// The players aren't told that their game has left the list: their waiting rooms would show it as called off.
void Lobby::Start(const std::string& id) {
  // When this is off, full games stay in `open`, and a test can look at them there.
  if (!startsGames) return;
  Waiting* game = find(id);
  if (!game) throw std::invalid_argument("No such game waits in the lobby.");
  // Erasing the game destroys its plan, so the rest works on a copy.
  GamePlan plan = game->plan;
  open.erase(open.begin() + (game - open.data()));
  // Only players with a registered lobby connection can receive the message below that sends them
  // to the match.
  for (Player& player : plan.players) player.isOnTheWay = !network.Peers(Line::Lobby, player.account->id).empty();

  // Session() returns text; parsing it makes it a nested object in the message instead of a
  // string.
  const json::object started{{"gameSession", json::parse(games.Start(plan).Session())}};
  for (const PeerPtr& peer : network.Peers(Line::Lobby))
    peer->Send(plan.Has(accounts.At(peer->account)) ? Envelope("LobbyGameStarted", started) : removal(plan.id));
}

// ---- Chat

void Lobby::Chat(const Account& from, const std::string& text) {
  post(from, json::object{{"screenName", from.Name()}, {"message", text}, {"game", "kavon"}});
}

void Lobby::post(const Account& from, json::value line) {
  // Lines are kept as text, and "GetLobbyChat" passes all of them to ListOf().
  chat.push_back(json::serialize(Stamped(line, from.id)));
  const std::string added = Envelope("LobbyChatMessageAdded", json::object{{"message", line}});
  // The author gets the line back like everybody else, if registered.
  for (const PeerPtr& peer : network.Peers(Line::Lobby)) peer->Send(added);
}

}  // namespace standin

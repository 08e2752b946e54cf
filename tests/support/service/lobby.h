#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "support/service/games.h"

namespace standin {

// The lobby's socket: games that wait for players, and the chat. A game starts when it is full, or earlier if its
// creator says so. It is called off when its creator leaves. Players who lose the connection and don't come back within
// 30 seconds leave their live games.
//
// If a test calls these functions, connected clients are notified as if the player had done it.
class Lobby {
 public:
  struct Waiting {
    GamePlan plan;  // its first player is the creator
    int humanSeats = 2;
    std::string password;
  };

  Lobby(Network& network, Accounts& accounts, Games& games);

  // Returns the game's id.
  std::string Create(Waiting game);
  // Returns the key of the text that says why joining failed, or an empty string.
  std::string Join(const std::string& game, Player player, const std::string& password = "");
  void Leave(const std::string& game, const Account& account);
  void Start(const std::string& game);
  void Chat(const Account& from, const std::string& text);

  const std::vector<Waiting>& Open() const { return open; }
  bool startsGames = true;

  // To be called in each frame.
  void Step();

 private:
  void hear(const PeerPtr& peer, const std::string& frame);
  void carryOut(Peer& peer, std::string_view name, const json::value& body);
  void announce(std::string_view name, const Waiting& game, const Player& player);
  void post(const Account& from, json::value line);
  Waiting* find(std::string_view game);

  Network& network;
  Accounts& accounts;
  Games& games;
  std::vector<Waiting> open;
  std::map<std::string, double> lostAt;  // by account
  std::vector<std::string> chat;         // the lines, as JSON text
};

}  // namespace standin

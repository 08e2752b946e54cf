#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "support/service/game_plan.h"
#include "support/service/notifications.h"

namespace foundation {
struct NetworkMessageEvent;
}
namespace game {
class KavonMatch;
class KavonMatchInitData;
}  // namespace game

namespace standin {

// A match that the service runs with the game's own rules, and the persons who play in it. With the option "gameType"
// of "PBM", it is played by mail: nobody connects to it, but a player who is asked something fetches its state, and
// later sends a newer one.
class HostedGame {
 public:
  HostedGame(GamePlan plan, int seed, int scoreToWin, Network& network, Notifications& notifications);
  ~HostedGame();

  const GamePlan plan;
  game::KavonMatch& Rules() { return *rules; }

  // Whether the account has a seat, and has neither resigned nor dismissed the results.
  bool Seats(const Account& account) const;
  bool IsAsked(const Account& account) const;
  bool IsPresent(const Account& account) const;
  bool IsOver() const;
  // Returns whether the match is over or waits for a person.
  bool AtRest() const;
  // The message with the results as JSON text; empty until there are any.
  const std::string& Results() const { return results; }

  // Makes the computer answer for a person, or stop doing so. To the other players, it still looks like a person.
  void PlayFor(const Account& account, bool on = true);
  // After the game is over, this dismisses its results instead.
  void Resign(const Account& account);
  void Chat(const Account& from, const std::string& text);
  // Sends the player a message that isn't from the rules, as a malicious host would.
  void Tell(const Account& account, const std::string& message);
  // Sends the player nothing more until they join again, and makes a fast reconnect fail, as after 30 seconds of
  // absence.
  void CloseReconnectWindow(const Account& account);

  std::string SessionID() const;
  // These return JSON text: the session, a new player session in it, and the game's entry in a list.
  std::string Session() const;
  std::string PlayerSession(const Account& account);
  std::string Summary() const;
  // For games by mail. State() returns the game's state as JSON text. TakeTurn() replaces it with the state that
  // `account` has sent. The game must be waiting for this player, who may also be asked during another player's turn.
  // Each call increases LastMove().
  std::string State() const;
  std::int64_t LastMove() const { return lastMove; }
  void TakeTurn(const Account& account, const std::string& state);

  // ---- Functions for the other services

  bool HasPlayerSession(const Account& account) const;
  static void TurnAway(Peer& peer);
  // Connects the peer to the player's seat, or sends it an error.
  void Join(const PeerPtr& peer, const Account& account, std::string_view playerSession, bool fast);
  // Both do nothing and return false if the peer isn't connected to this match.
  bool Hear(const PeerPtr& peer, const std::string& frame);
  bool Lose(const PeerPtr& peer);
  void Step();

 private:
  struct Seat;
  using MessagePtr = std::shared_ptr<foundation::NetworkMessageEvent>;

  Seat* seatOf(const Account& account) const;
  Seat* seatOf(const PeerPtr& peer) const;
  bool isAsked(const Seat& seat) const;
  void begin(std::shared_ptr<game::KavonMatchInitData> settings);
  void dispatch(const std::string& to, const MessagePtr& message);
  void end(std::string finalResults);
  void catchUp(Seat& seat);
  void carryOut(Seat& seat, const std::string& message);
  void takeAnswer(Seat& seat, const std::string& message);
  void post(const Account& from, json::value line);
  void unseat(Seat& seat);
  void tellAll(const std::string& message);
  void notify(const Seat& seat, std::string_view name);
  std::string presence(std::string_view name, const Seat& seat) const;

  Network& network;
  Notifications& notifications;
  std::vector<std::unique_ptr<Seat>> seats;
  std::vector<std::string> chat;  // the lines, as JSON text
  std::string timer;              // the message that shows the running timer, or empty
  std::string results;
  std::string shownByMail = "{}";  // what each player has yet to see of the turns so far, as JSON text
  std::int64_t createdAt;
  std::int64_t lastMove;
  std::unique_ptr<game::KavonMatch> rules;
};

}  // namespace standin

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

// A match that the service runs with the game's own rules, and the persons who sit at it. With the option "gameType" of
// "PBM" it is played by mail: nobody joins it, but whoever is asked fetches its state, and hands in a later one.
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
  // Whether it is over, or waits for a person.
  bool AtRest() const;
  // The message with the results as JSON text; empty until there are any.
  const std::string& Results() const { return results; }

  // Has the computer give a person's answers, or stop doing so. For the others it is still a person.
  void PlayFor(const Account& account, bool on = true);
  // Once the game is over, this dismisses its results.
  void Resign(const Account& account);
  void Chat(const Account& from, const std::string& text);
  // Sends the player a message of which the rules know nothing, as a host that means ill would.
  void Tell(const Account& account, const std::string& message);
  // Sends the player nothing more until they join anew, and has a fast reconnect fail: as 30 seconds of absence do.
  void CloseReconnectWindow(const Account& account);

  std::string SessionID() const;
  // As JSON text: the session, a new seat of a player in it, and the game's entry in a list.
  std::string Session() const;
  std::string PlayerSession(const Account& account);
  std::string Summary() const;
  // Its state as JSON text, and the state after the turn of a player who was asked. Each turn has a later time.
  std::string State() const;
  std::int64_t LastMove() const { return lastMove; }
  void TakeTurn(const Account& account, const std::string& state);

  // ---- For the other services

  bool HasPlayerSession(const Account& account) const;
  static void TurnAway(Peer& peer);
  // Takes the peer in, or tells it why not.
  void Join(const PeerPtr& peer, const Account& account, std::string_view playerSession, bool fast);
  // These two pass over a peer that isn't theirs, and say so.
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
  std::string timer;              // the message that shows the one that runs
  std::string results;
  std::string shownByMail = "{}";  // what the turns tell of themselves, as JSON text
  std::int64_t createdAt;
  std::int64_t lastMove;
  std::unique_ptr<game::KavonMatch> rules;
};

}  // namespace standin

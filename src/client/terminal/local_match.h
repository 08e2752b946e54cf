#pragma once

#include <memory>
#include <vector>

#include "client/terminal/room.h"
#include "client/terminal/save_file.h"
#include "engine/match/match.h"
#include "game/enums.h"

namespace game {
class KavonMatch;
class KavonMatchInitData;
}  // namespace game

namespace client::terminal {

// How a match has ended.
struct Outcome {
  struct Score {
    Factions faction;
    int points;
  };

  Factions winner = Factions::Invalid;  // Invalid if nobody has won
  bool byDominance = false;
  std::vector<Score> scores;  // in the order of the seats
  int turns = 0;              // including the one in which the match was won
  int questions = 0;
};

// Follows a match. This base class ignores all messages, for callers that only need the outcome.
class Audience {
 public:
  virtual ~Audience() = default;

  // Called when the players have their seats, before the first message.
  virtual void Begin(const KavonMatch&) {}
  // Called for each message to an account, or to everybody if the account is empty.
  virtual void Hear(const AccountID&, const MessagePtr&) {}
  // Called when the match waits for a person. Returns a message from that person that the match accepts, or throws a
  // Refusal.
  virtual Value Answer(const AccountID& asked, const SelectionMessage& question);
  virtual void End(const Outcome&) {}
};

// Plays a match to its end, on the main loop. If `saving` isn't empty, it is called whenever there is something new to
// save, at the latest before the match waits for a person.
Outcome PlayMatch(std::shared_ptr<KavonMatchInitData> settings, Audience& audience, const Saving& saving);

}  // namespace client::terminal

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

  Factions winner = Factions::Invalid;  // when nobody has won
  bool byDominance = false;
  std::vector<Score> scores;  // in the order of the seats
  int turns = 0;              // the one in which the match was won counts
  int questions = 0;
};

// Whoever follows a match. This one only waits for the end.
class Audience {
 public:
  virtual ~Audience() = default;

  // The players have sat down; the first message follows.
  virtual void Begin(const KavonMatch&) {}
  // A message to an account, or to everybody when there is none.
  virtual void Hear(const AccountID&, const MessagePtr&) {}
  // The match waits for a person. Answers with a message of theirs that the match can take, or throws a Refusal.
  virtual Value Answer(const AccountID& asked, const SelectionMessage& question);
  virtual void End(const Outcome&) {}
};

// Plays a match to its end, on the main loop. Where it is saved, its file is brought up to date whenever the
// match comes to rest, and so before anybody is waited for.
Outcome PlayMatch(std::shared_ptr<KavonMatchInitData> settings, Audience& audience, const Saving& saving);

}  // namespace client::terminal

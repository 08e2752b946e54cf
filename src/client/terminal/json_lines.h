#pragma once

#include <optional>

#include "client/terminal/local_match.h"
#include "client/terminal/terminal.h"

namespace client::terminal {

// Writes the messages of a match, and reads the answers of people, as one JSON text per line.
//
//   out, first:  {"match": game id, "seed": ..., "seats": [{"account": ..., "faction": ..., "human": ...}, ...]}
//   out:         {"to": account or null, "message": ...}
//   in:          {"from": account, "message": an answer as a client sends it}
//   out, last:   {"result": {"winner": faction or null, "points": {faction: points, ...}, "turns": ...}}
//
// For a resumed match, the first line has a seed only if one was given. The input is read only while a person is asked.
// Lines that are neither an answer to that question nor a resignation change nothing. Unless they are empty, they are
// reported on the error stream.
class JsonLines : public Audience {
 public:
  JsonLines(Streams streams, std::optional<int> seed) : streams(streams), seed(seed) {}

  void Begin(const KavonMatch& match) override;
  void Hear(const AccountID& to, const MessagePtr& message) override;
  Value Answer(const AccountID& asked, const SelectionMessage& question) override;
  void End(const Outcome& outcome) override;

 private:
  void say(const Value::Map& line);

  Streams streams;
  const std::optional<int> seed;
  int linesRead = 0;
};

}  // namespace client::terminal

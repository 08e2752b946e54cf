#pragma once

#include <optional>

#include "client/terminal/local_match.h"
#include "client/terminal/terminal.h"

namespace client::terminal {

// Speaks a match in its own messages, one JSON text a line.
//
//   out, first:  {"match": game id, "seed": ..., "seats": [{"account": ..., "faction": ..., "human": ...}, ...]}
//   out:         {"to": account or null, "message": ...}
//   in:          {"from": account, "message": an answer as a client sends it}
//   out, last:   {"result": {"winner": faction or null, "points": {faction: points, ...}, "turns": ...}}
//
// A resumed match has a seed only if one was given. The input is read only while a person is asked. A line that is no
// answer to that question is named on the error stream and changes nothing.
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

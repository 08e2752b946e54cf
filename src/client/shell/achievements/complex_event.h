#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/shell/achievements/challenge_definition.h"
#include "foundation/ids/typed_id.h"
#include "foundation/util/ordered_map.h"

namespace client::shell {

// What only a whole match can show, such as a win without some deed. It hears all that happens in its match, and when
// it has come true it is scored like any other event.
class ComplexEvent {
 public:
  explicit ComplexEvent(int id) : EventID(id) {}
  virtual ~ComplexEvent() = default;

  const int EventID;

  // Answers whether it has just come true.
  virtual bool Process(const ChallengeEvent& event) = 0;

  // Its state as JSON, which is kept while the match is. Reading throws for nonsense.
  virtual std::string Write() const = 0;
  virtual void Read(std::string_view json) = 0;
};
using ComplexEvents = std::vector<std::shared_ptr<ComplexEvent>>;

// Those of all matches in one text.
std::string WriteComplexEvents(const OrderedMap<GameID, ComplexEvents>& events);
// Gives those of the text their states back. What makes no sense in it is told in the log, and costs nothing else.
void ReadComplexEvents(std::string_view text, const std::function<ComplexEvents(const GameID& match)>& eventsOf);

}  // namespace client::shell

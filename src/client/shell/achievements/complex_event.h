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

// An event that depends on several other events of a match, such as winning without ever doing a certain thing.
// Process() is called for each event of the match. When Process() returns true, the complex event has happened, and is
// scored like any other event.
class ComplexEvent {
 public:
  explicit ComplexEvent(int id) : EventID(id) {}
  virtual ~ComplexEvent() = default;

  const int EventID;

  // Called for each event of the match. Returns whether this complex event has happened now, because of `event`.
  virtual bool Process(const ChallengeEvent& event) = 0;

  // Write() returns the state as JSON, which is stored on the device. Read() restores it, and throws if the text makes
  // no sense.
  virtual std::string Write() const = 0;
  virtual void Read(std::string_view json) = 0;
};
using ComplexEvents = std::vector<std::shared_ptr<ComplexEvent>>;

// Returns the states of the complex events of all matches as one text.
std::string WriteComplexEvents(const OrderedMap<GameID, ComplexEvents>& events);
// Restores the states that are in the text. Parts that make no sense are logged and skipped.
void ReadComplexEvents(std::string_view text, const std::function<ComplexEvents(const GameID& match)>& eventsOf);

}  // namespace client::shell

/*
 * Converts the states of complex events to one text and back. Writing nests three levels: matches,
 * their events, and each event's number and state. Reading peels these levels off from the front
 * with next(), and hands each state to the event that has the same EventID.
 */
#include "client/shell/achievements/complex_event.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "foundation/util/text.h"
#include "runtime/log.h"

namespace client::shell {
namespace {

// The stored text is "game $>$ EventID $:$ state $,$ EventID $:$ state $|$ game ...", without the blanks.
constexpr std::string_view betweenMatches = "$|$", afterMatch = "$>$", betweenEvents = "$,$", afterNumber = "$:$";

// Removes the first part of the text and the separator behind it, and returns that part.
std::string_view next(std::string_view& text, std::string_view separator) {
  // Without a separator, find() returns npos, so the whole rest becomes the part and the text ends
  // up empty.
  const std::size_t end = std::min(text.find(separator), text.size());
  const std::string_view part = text.substr(0, end);
  text.remove_prefix(std::min(end + separator.size(), text.size()));
  return part;
}

void readEvent(std::string_view text, const ComplexEvents& events) {
  const std::string_view number = next(text, afterNumber);
  const auto id = TryParseNumber<int>(number);
  if (!id) throw std::invalid_argument(fmt::format("\"{}\" is no event", number));
  const auto event = std::ranges::find_if(events, [&](const auto& each) { return each->EventID == *id; });
  // By now `text` holds only the state. A number that the match has no event for is skipped
  // silently.
  if (event != events.end()) (*event)->Read(text);
}

}  // namespace

std::string WriteComplexEvents(const OrderedMap<GameID, ComplexEvents>& all) {
  std::string text;
  for (const auto& [match, events] : all) {
    if (!text.empty()) text += betweenMatches;
    text.append(match.ToString()).append(afterMatch);
    for (const auto& event : events) {
      if (event != events.front()) text += betweenEvents;
      text.append(std::to_string(event->EventID)).append(afterNumber).append(event->Write());
    }
  }
  return text;
}

void ReadComplexEvents(std::string_view text, const std::function<ComplexEvents(const GameID& match)>& eventsOf) {
  while (!text.empty()) {
    // next() shortens `text` before anything can throw, so the loop still ends after a broken
    // match. The inner CatchAndLog limits a broken event to itself.
    CatchAndLog([&] {
      std::string_view states = next(text, betweenMatches);
      // The list holds shared pointers, so Read() changes the very objects that eventsOf returned.
      const ComplexEvents events = eventsOf(GameID(next(states, afterMatch)));
      while (!states.empty()) CatchAndLog([&] { readEvent(next(states, betweenEvents), events); });
    });
  }
}

}  // namespace client::shell

#include "platform/device/local_formats.h"

#include <algorithm>
#include <ctime>

#include "runtime/clock.h"

namespace platform {
namespace {

// How a language writes dates and times, in the notation of strftime. The program has its own table, because few
// machines have the system's tables for all languages.
struct Formats {
  std::string_view language;
  const char* date;
  const char* time;
};
// clang-format off
constexpr Formats formats[] = {
    {"en", "%-m/%-d/%Y", "%-I:%M %p"},
    {"fr", "%d/%m/%Y",   "%H:%M"},
    {"it", "%d/%m/%Y",   "%H:%M"},
    {"de", "%d.%m.%Y",   "%H:%M"},
    {"es", "%d/%m/%Y",   "%-H:%M"},
    {"zh", "%Y/%-m/%-d", "%-H:%M"},
    {"pl", "%d.%m.%Y",   "%H:%M"},
    {"cs", "%d.%m.%Y",   "%-H:%M"},
    {"ru", "%d.%m.%Y",   "%-H:%M"},
    {"ja", "%Y/%m/%d",   "%-H:%M"},
};
// clang-format on
constexpr Formats otherFormats{"", "%Y-%m-%d", "%H:%M"};
constexpr const char* momentFormat = "%Y-%m-%dT%H:%M:%SZ";

const Formats& formatsOf(std::string_view locale) {
  const auto* found = std::ranges::find(formats, locale.substr(0, locale.find_first_of("_-")), &Formats::language);
  return found == std::end(formats) ? otherFormats : *found;
}

std::time_t secondOf(std::int64_t moment) { return moment / 1000 - (moment % 1000 < 0); }

std::tm inUtc(std::int64_t moment) {
  const std::time_t second = secondOf(moment);
  std::tm reading{};
  ::gmtime_r(&second, &reading);
  return reading;
}

// Returns the date and time in the user's time zone. A simulated clock has its own time zone. Otherwise the system is
// asked, because it knows whether daylight saving time applied at that moment.
std::tm inUsersZone(std::int64_t moment) {
  constexpr std::int64_t endOfYear9999 = 253'402'300'799'999;  // a server may send any number
  moment = std::clamp(moment, -endOfYear9999, endOfYear9999);
  const runtime::Clock& clock = runtime::Clock::Main();
  if (clock.Simulated()) return inUtc(moment + clock.LocalMilliseconds() - clock.UtcMilliseconds());
  const std::time_t second = secondOf(moment);
  std::tm reading{};
  ::localtime_r(&second, &reading);
  return reading;
}

std::string written(const std::tm& reading, const char* format) {
  char text[64];
  return {text, std::strftime(text, sizeof text, format, &reading)};
}

}  // namespace

std::string ShortDate(std::int64_t moment, std::string_view locale) {
  return written(inUsersZone(moment), formatsOf(locale).date);
}

std::string ShortTime(std::int64_t moment, std::string_view locale) {
  return written(inUsersZone(moment), formatsOf(locale).time);
}

std::string ShortUtcDate(std::int64_t moment, std::string_view locale) {
  return written(inUtc(moment), formatsOf(locale).date);
}

std::string MomentText(std::int64_t moment) { return written(inUtc(moment), momentFormat); }

std::optional<std::int64_t> ParseMoment(std::string_view text) {
  std::tm reading{};
  if (!::strptime(std::string(text).c_str(), momentFormat, &reading)) return std::nullopt;
  const std::int64_t moment = std::int64_t{::timegm(&reading)} * 1000;
  // The comparison rejects the 30th of February, and texts that go on after the time.
  return MomentText(moment) == text ? std::optional(moment) : std::nullopt;
}

}  // namespace platform

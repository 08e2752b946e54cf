#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// Dates and times as people read them. Each moment is given in milliseconds since 1970 (UTC), and shown in the user's
// time zone. A locale is written "de_DE", "de-DE" or "de". For languages that the program doesn't support, the order is
// year, month, day.

std::string ShortDate(std::int64_t moment, std::string_view locale);  // "3/7/2026", "07.03.2026"
std::string ShortTime(std::int64_t moment, std::string_view locale);  // "2:05 PM", "14:05"
// Like ShortDate(), but returns the date in UTC.
std::string ShortUtcDate(std::int64_t moment, std::string_view locale);

// Returns a moment, to the second, as a text that is the same in every locale and time zone: "2026-03-07T13:05:09Z".
std::string MomentText(std::int64_t moment);
// Reads a text that MomentText() has written. Returns nullopt for any other text.
std::optional<std::int64_t> ParseMoment(std::string_view text);

}  // namespace platform

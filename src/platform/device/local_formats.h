#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// Moments as people read them. They are milliseconds since 1970 (UTC) and show in the user's time zone. A locale is
// written "de_DE", "de-DE" or "de"; one that the program doesn't speak gets the order year, month, day.

std::string ShortDate(std::int64_t moment, std::string_view locale);  // "3/7/2026", "07.03.2026"
std::string ShortTime(std::int64_t moment, std::string_view locale);  // "2:05 PM", "14:05"
// The day that it is in UTC.
std::string ShortUtcDate(std::int64_t moment, std::string_view locale);

// A moment, to the second, as a text that reads back the same in every locale and time zone: "2026-03-07T13:05:09Z".
std::string MomentText(std::int64_t moment);
// None for any other text.
std::optional<std::int64_t> ParseMoment(std::string_view text);

}  // namespace platform

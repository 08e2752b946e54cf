/*
 * Checks the form of texts by simple character tests, and words a duration as a rounded count of
 * days, hours or minutes.
 */
#include "client/shell/settings/constants.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "foundation/localization/localizer.h"
#include "runtime/log.h"

namespace client::shell {
namespace {

auto letterWithin(char first, char last) {
  return [=](char letter) { return letter >= first && letter <= last; };
}

}  // namespace

bool KavonConstants::IsEmail(std::string_view text) {
  const std::size_t at = text.find('@', 1);
  // A second "@" means that two addresses have run together.
  return at != text.npos && at == text.rfind('@') && text.find('.', at + 2) < text.size() - 1;
}

bool KavonConstants::HasWhatPasswordMustContain(std::string_view text) {
  return std::ranges::any_of(text, letterWithin('a', 'z')) && std::ranges::any_of(text, letterWithin('A', 'Z')) &&
         std::ranges::any_of(text, letterWithin('0', '9'));
}

bool KavonConstants::IsScreenName(std::string_view text) {
  // The last "+" counts, so the name itself may contain one: "A+b+1234" has the code "1234".
  const std::size_t plus = text.rfind('+');
  if (plus == text.npos || plus == 0) return false;
  const std::string_view code = text.substr(plus + 1);
  return code.size() == 4 && std::ranges::all_of(code, letterWithin('0', '9'));
}

std::string GetTimerDisplayString(std::chrono::duration<double> timer) {
  using namespace std::chrono;
  const auto in = [&](seconds unit, const std::string& key) {
    // Rounding comes before the choice of the key: 30 hours are 1.25 days and use the ".one" key
    // with 1, while 36 hours become 2 days.
    const auto count = std::llround(timer / unit);
    return L::LT(count == 1 ? key + ".one" : key, {std::to_string(count)});
  };
  if (timer > days(1)) return in(days(1), "lobby.timerdisplay.daysformat");
  if (timer > hours(1)) return in(hours(1), "lobby.timerdisplay.hoursformat");
  return in(minutes(1), "lobby.timerdisplay.minsformat");
}

}  // namespace client::shell

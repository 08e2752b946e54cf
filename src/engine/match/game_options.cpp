/*
 * Reads the turn limit from the options that a match was started with, and describes the weight
 * record for JSON and for logs.
 */
#include "engine/match/game_options.h"

#include "foundation/json/json.h"
#include "foundation/util/text.h"
#include "runtime/log.h"

namespace engine {

int TurnTimerSeconds(const GameOptions& options) {
  constexpr int usual = 60;
  const std::string* text = options.Find(TCGameOptions::Timers);
  if (!text) return usual;
  const std::optional<int> seconds = TryParseNumber<int>(*text);
  // "90" gives 90. "0" and "-5" are numbers too, but they end up in the log like "abc", and the
  // result is 60.
  if (seconds && *seconds > 0) return *seconds;
  LogError("The option \"{}\" holds no number of seconds: {}", TCGameOptions::Timers, *text);
  return usual;
}

DESCRIBE_RECORD(AbilityWeightData, void, MEMBER(ability, "ability"), MEMBER(weight, "weight"))

std::string AbilityWeightData::ToString() const {
  return fmt::format("[AbilityWeightData ability={}, weight={}]", ability, weight);
}

}  // namespace engine

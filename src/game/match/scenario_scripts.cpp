/*
 * Keeps the scripts in one table by scenario name; registering a name again replaces its script.
 */
#include "game/match/scenario_scripts.h"

#include "foundation/util/ordered_map.h"

namespace game {
namespace {

OrderedMap<std::string, ScenarioScript>& scripts() {
  static OrderedMap<std::string, ScenarioScript> scripts;
  return scripts;
}

}  // namespace

void AddScenarioScript(std::string scenarioName, ScenarioScript script) { scripts()[scenarioName] = std::move(script); }

const ScenarioScript& GetScenarioScript(std::string_view scenarioName) {
  static const ScenarioScript none;
  const ScenarioScript* script = scripts().Find(scenarioName);
  // A script under the full name wins; the shared one is tried only after that lookup fails.
  if (!script && scenarioName.find("Campaign") != std::string_view::npos) script = scripts().Find("Campaign");
  return script ? *script : none;
}

}  // namespace game

#include "game/setup/scenario_records.h"

#include "foundation/json/json.h"

namespace game {

// clang-format off
DESCRIBE_RECORD(StartingBuilding, void,
                MEMBER(buildingType, "buildingType"),
                MEMBER(zone, "zone"))
DESCRIBE_RECORD(StartingToken, void,
                MEMBER(tokenType, "tokenType"),
                MEMBER(zone, "zone"))
DESCRIBE_RECORD(RuinItemLocations, void,
                MEMBER(location, "location"),
                MEMBER(itemType, "itemType"))
DESCRIBE_RECORD(ScoreForBuilding, void,
                MEMBER(buildingType, "buildingType"),
                MEMBER(amount, "amount"))
DESCRIBE_RECORD(SpecialClearing, void,
                MEMBER(clearingIndex, "clearingIndex"),
                MEMBER(weight, "weight"))
DESCRIBE_RECORD(ScenarioRules, void,
                MEMBER(deck, "deck"),
                MEMBER(craftBonus, "craftBonus"),
                MEMBER(freeMoves, "freeMoves"),
                MEMBER(hasQuests, "hasQuests"),
                MEMBER(keepAwayFromRivers, "keepAwayFromRivers"),
                MEMBER(keepGarrison, "keepGarrison"),
                MEMBER(sawmillsGuarded, "sawmillsGuarded"),
                MEMBER(sawmillsScore, "sawmillsScore"),
                MEMBER(allStartWithSupporters, "allStartWithSupporters"),
                MEMBER(peacefulWanderer, "peacefulWanderer"),
                MEMBER(traderSellsServices, "traderSellsServices"),
                MEMBER(hidesDecreeInSetup, "hidesDecreeInSetup"),
                MEMBER(lessonSendsState, "lessonSendsState"))
DESCRIBE_RECORD(ClientMatchConfigData, void,
                MEMBER(allowedFactions, "allowedFactions"),
                MEMBER(minPlayers, "minPlayers"),
                MEMBER(maxPlayers, "maxPlayers"),
                MEMBER(minHumanPlayers, "minHumanPlayers"),
                MEMBER(maxHumanPlayers, "maxHumanPlayers"),
                MEMBER(defaultPlayerNames, "defaultPlayerNames"),
                MEMBER(prerequisiteScenarios, "prereqScenarios"),
                MEMBER(scenarioImage, "ScenarioImage"))
// clang-format on

}  // namespace game

#pragma once

#include <string>
#include <vector>

#include "foundation/json/class_info.h"
#include "game/enums.h"

// What a scenario fixes beside the seats: pieces that stand on the board from the start, hints for the computer
// players, and what people may choose. Clearings are named by their index.
namespace game {

struct StartingBuilding {
  BuildingTypes buildingType = BuildingTypes::Sawmill;
  int zone = 0;

  RECORD(StartingBuilding);
};

struct StartingToken {
  TokenTypes tokenType = TokenTypes::None;
  int zone = 0;

  RECORD(StartingToken);
};

struct RuinItemLocations {
  int location = 0;
  ItemTypes itemType = ItemTypes::Sack;

  RECORD(RuinItemLocations);
};

// Computer players value a move to a building of this type at 1 at least.
struct ScoreForBuilding {
  BuildingTypes buildingType = BuildingTypes::Sawmill;
  int amount = 0;

  RECORD(ScoreForBuilding);
};

// Computer players value a move into this clearing at its weight at least.
struct SpecialClearing {
  int clearingIndex = 0;
  double weight = 0;

  RECORD(SpecialClearing);
};

// What a scenario changes in the rules themselves.
struct ScenarioRules {
  std::string deck;        // one of the StandardDecks; empty: that of most games
  int craftBonus = 0;      // points for each card that a person crafts
  bool freeMoves = false;  // also where the mover rules neither clearing
  bool hasQuests = true;

  bool keepAwayFromRivers = false;  // the builders' keep
  int keepGarrison = 0;             // the warriors who come with it; 0: as the faction has it
  bool sawmillsGuarded = false;     // each of the first ones gets a warrior
  bool sawmillsScore = true;
  bool allStartWithSupporters = false;  // also insurgents who craft with their warriors
  bool peacefulWanderer = false;        // it neither battles nor strikes
  bool traderSellsServices = true;

  bool hidesDecreeInSetup = false;  // its first cards aren't shown moving
  bool lessonSendsState = false;    // the client learns the state from the lesson, after the set-up

  RECORD(ScenarioRules);
};

struct ClientMatchConfigData {
  std::vector<Factions> allowedFactions;  // none: people can't change anything
  int minPlayers = 0;
  int maxPlayers = 0;
  int minHumanPlayers = 0;
  int maxHumanPlayers = 0;
  std::vector<std::string> defaultPlayerNames;     // in the order of the seats
  std::vector<std::string> prerequisiteScenarios;  // to be completed before this one is offered
  std::string scenarioImage;

  RECORD(ClientMatchConfigData);
};

}  // namespace game

#pragma once

#include <string>
#include <vector>

#include "foundation/json/class_info.h"
#include "game/enums.h"

// What a scenario fixes: pieces that stand on the board from the start, hints for the computer players, changed rules,
// and what people may choose. Clearings are named by their index.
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

// Removing a building of this type scores `amount` additional points. So computer players value a clearing with such a
// building highly.
struct ScoreForBuilding {
  BuildingTypes buildingType = BuildingTypes::Sawmill;
  int amount = 0;

  RECORD(ScoreForBuilding);
};

// A clearing that computer players like to move to. `weight` says how much: 0 makes no difference, and 1 makes the
// clearing as attractive as one that could decide the game. `weight` may be greater than 1.
struct SpecialClearing {
  int clearingIndex = 0;
  double weight = 0;

  RECORD(SpecialClearing);
};

// What a scenario changes in the rules themselves.
struct ScenarioRules {
  std::string deck;        // a name for StandardDecks::ForScenario(); empty: the usual deck
  int craftBonus = 0;      // points for each card that a person crafts
  bool freeMoves = false;  // players may move without ruling the clearing that they leave or enter
  bool hasQuests = true;

  bool keepAwayFromRivers = false;  // the industrial faction can't place its keep at a river
  int keepGarrison = 0;             // the number of warriors placed with the keep; 0: the usual number
  bool sawmillsGuarded = false;     // each clearing with a starting sawmill gets a warrior
  bool sawmillsScore = true;
  // Insurgents that craft with their warriors usually start without supporters. If this is true, they get some.
  bool allStartWithSupporters = false;
  bool peacefulWanderer = false;  // the wanderer can neither battle nor strike
  bool traderSellsServices = true;

  bool hidesDecreeInSetup = false;  // the decree's first cards aren't shown moving
  bool lessonSendsState = false;    // the client gets the match's state later, from the lesson, and not at the start

  RECORD(ScenarioRules);
};

struct ClientMatchConfigData {
  std::vector<Factions> allowedFactions;  // to choose from in the menus; if empty, the match can't be configured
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

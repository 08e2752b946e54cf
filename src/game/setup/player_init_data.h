#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/match/match_init_data.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"
#include "game/setup/scenario_records.h"

namespace game {

// How an automated opponent is set up. Cards that stand for a random one are replaced here when the opponent is made.
struct TickwellConfig {
  ArchetypeID difficulty;
  std::vector<ArchetypeID> traits;
  ArchetypeID character;  // of the automated wanderer

  RECORD(TickwellConfig);
};

// A seat of this game: who sits there, and all that a scenario may fix for a single player. The player keeps the
// record, and the rules read it throughout the game.
class KavonPlayerMatchInitData : public PlayerMatchInitData {
 public:
  using PlayerMatchInitData::PlayerMatchInitData;

  // The copy may get any released faction. It shares the configuration of the automated opponent.
  std::shared_ptr<PlayerMatchInitData> Clone() const override;

  // ---- The faction

  Factions faction = Factions::Invalid;         // Invalid is left to chance
  std::vector<Factions> allowedRandomFactions;  // empty: any released one
  // The factions that chance may give to this seat, each once.
  std::vector<Factions> AllowedRandomFactions() const;

  // ---- Turns and points

  int playerStartingOrder = -1;  // players are seated by it when any has one above 0
  int playerTurnIndicator = 0;   // where the player's turn goes on
  int startingVP = 0;
  bool canGainVP = true;
  int scoreToWin = 0;         // 0: as the match says
  bool advancedMode = false;  // the player wants to be asked also where the rules could choose

  // ---- Cards and pieces

  std::vector<ArchetypeID> cardsInHand;
  std::vector<ArchetypeID> cardsInPlay;
  bool skipDraw = false;  // no starting hand is drawn
  std::vector<StartingBuilding> startingBuildings;
  std::vector<StartingToken> startingTokens;
  std::vector<int> startingWarriors;                 // the clearing of each
  std::vector<RuinItemLocations> startingRuinItems;  // in place of random ones

  // ---- The faction of the decree

  ArchetypeID skerraStartingLeader;
  std::vector<DecreeTypes> skerraStartingViziers;  // one vizier in each of these columns
  std::vector<ArchetypeID> leadersToUse;           // empty: the standard ones
  std::vector<ArchetypeID> LeadersToUse() const;
  int additionalLostPointsOnTurmoil = 0;
  bool keepLeaderOnTurmoil = false;
  int skerraStartingWarriors = 6;

  // ---- The wanderer

  std::vector<ArchetypeID> startingQuests;                           // empty: quests are drawn
  std::vector<ItemTypes> startingItems;                              // empty: those of the character
  WendrikCharacters startingCharacter = WendrikCharacters::Unknown;  // the player chooses, when it isn't offered

  // ---- The insurgents

  bool canRevolt = true;
  int trainCost = 1;
  bool canMobilizeBirds = true;
  bool useWarriorsToCraft = false;  // in place of sympathy tokens
  int startingOfficers = 0;

  // ---- The cult

  int cultStartingWarriors = 4;
  bool cultConquestRule = false;
  bool cultStartTurnSwapLostSouls = false;

  // ---- Automated opponents

  std::shared_ptr<TickwellConfig> tickwellConfig;

  DESCRIBED(KavonPlayerMatchInitData);
};

}  // namespace game

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/match/match_init_data.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"
#include "game/setup/scenario_records.h"

namespace game {

// How an automated opponent is set up. A general ID, such as that of a random trait, is replaced by an actual one when
// the opponent is created.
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

  // The copy has no `allowedRandomFactions`, so it allows every released faction. It shares `tickwellConfig` with the
  // original.
  std::shared_ptr<PlayerMatchInitData> Clone() const override;

  // ---- The faction

  Factions faction = Factions::Invalid;         // Invalid: chance decides
  std::vector<Factions> allowedRandomFactions;  // empty: all released ones
  // The factions that this seat allows, without duplicates. Chance never gives it an automated opponent.
  std::vector<Factions> AllowedRandomFactions() const;

  // ---- Turns and points

  int playerStartingOrder = -1;  // if any player has one above 0, players sit in this order; else at random
  int playerTurnIndicator = 0;   // the step at which the player's first turn begins: see Checkpoints
  int startingVP = 0;
  bool canGainVP = true;
  int scoreToWin = 0;         // 0: that of the match
  bool advancedMode = false;  // the player is also asked for choices that the rules could make

  // ---- Cards and pieces

  std::vector<ArchetypeID> cardsInHand;
  std::vector<ArchetypeID> cardsInPlay;
  bool skipDraw = false;  // no starting hand is drawn
  std::vector<StartingBuilding> startingBuildings;
  std::vector<StartingToken> startingTokens;
  std::vector<int> startingWarriors;                 // one clearing for each warrior
  std::vector<RuinItemLocations> startingRuinItems;  // in place of random ones

  // ---- The faction of the decree

  ArchetypeID skerraStartingLeader;
  std::vector<DecreeTypes> skerraStartingViziers;  // one vizier in each of these columns of the decree
  std::vector<ArchetypeID> leadersToUse;           // empty: the standard ones
  std::vector<ArchetypeID> LeadersToUse() const;
  int additionalLostPointsOnTurmoil = 0;
  bool keepLeaderOnTurmoil = false;
  int skerraStartingWarriors = 6;

  // ---- The wanderer

  std::vector<ArchetypeID> startingQuests;                           // empty: quests are drawn
  std::vector<ItemTypes> startingItems;                              // empty: those of the character
  WendrikCharacters startingCharacter = WendrikCharacters::Unknown;  // if this one isn't on offer, the player chooses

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

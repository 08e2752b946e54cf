#pragma once

#include <bitset>
#include <optional>
#include <vector>

#include "ai/ai.h"
#include "foundation/util/decimal.h"
#include "foundation/util/ordered_map.h"
#include "game/enums.h"

namespace engine {
class Entity;
}
namespace game {
class KavonBoardNode;
class OstrelBryxPlayer;
}  // namespace game
namespace ai {
class AIProfile;
}

// The board as the industrial faction sees it at one moment. Pieces are counted once, and other values are computed
// when they are first needed. So a survey is outdated as soon as the match goes on.
namespace ai::ostrel {

class Survey;

// A node of the board.
class Site {
 public:
  Site(Survey& survey, KavonBoardNode& node, int index);

  KavonBoardNode& node;

  // ---- Pieces in the node

  int warriors = 0;   // of the industrial faction
  int buildings = 0;  // of all factions, and ruins, too
  int sawmills = 0;
  int recruiters = 0;
  int wood = 0;
  bool hasKeep = false;
  bool hasSympathy = false;

  int FreeSlots() const;
  // Returns whether there is wood, or a sawmill to make it.
  bool IsSupply() const { return wood > 0 || sawmills > 0; }
  // Returns the factions that have a piece in the node, in the order of the pieces.
  std::vector<Factions> FactionsPresent() const;

  // ---- Paths

  // Returns whether the player rules the node, if necessary with mercenaries.
  bool IsRuled();
  const std::vector<Site*>& Neighbors();
  // Returns the clearings that the player can reach from this one in a single move. It can move back from them, too.
  const std::vector<Site*>& MovableNeighbors();
  // Returns whether a path of ruled clearings, including this one, leads to `destination`, which needn't be ruled
  // itself.
  bool RuledPathExists(const Site& destination);

  // ---- Protection

  // Returns how many warriors should stay to protect the player's buildings and tokens. Each building or token adds to
  // the number. It is at most 2 in total, or at most 3 if an enemy is here or can come.
  int WarriorsNeededToProtect();
  // Returns how urgently more warriors are needed, or nullopt if there are enough.
  std::optional<Decimal> Vulnerability();
  // Returns whether this change would begin or end martial law, which makes it harder to spread sympathy, in a clearing
  // where sympathy could spread next.
  bool MartialLawConsideration(int changeInWarriors);

  // ---- Moves

  // Returns what it is worth to move `moving` warriors, at least one, to `destination`.
  float ValueOfMove(Site& destination, int moving);
  // Returns what it is worth to move all warriors that aren't needed for protection, or 0 if there are none.
  float ValueOfSpareMove(Site& destination);
  // Returns the highest ValueOfSpareMove() of all destinations, or 0 if none is above 0.
  float ValueOfBestMove();

 private:
  using Sites = std::bitset<32>;

  void count(const Entity& piece);
  void spreadRule(Sites& reached);
  bool isThreatened();
  Decimal worstExpectedLoss() const;
  float ruleValue(int changeInWarriors);

  Survey& survey;
  int index;
  int guardsDeserved = 0;
  int assetValue = 0;

  std::optional<bool> isRuled;
  std::optional<std::vector<Site*>> neighbors;
  std::optional<std::vector<Site*>> movableNeighbors;
  std::optional<Sites> reach;
  std::optional<int> warriorsNeeded;
  std::optional<std::optional<Decimal>> vulnerability;
  std::optional<float> attraction;
  std::optional<int> urgeToLeave;
  std::optional<int> outragePenalty;
  std::optional<float> bestMove;
  OrderedMap<int, float> ruleValues;
};

class Survey {
 public:
  // The profile is that of the industrial faction.
  explicit Survey(AIProfile& profile);
  Survey(const Survey&) = delete;

  AIProfile& profile;
  OstrelBryxPlayer& player;
  // In the order of the board.
  std::vector<Site> sites;

  // Returns the site of a node. `location` must be a node of the board.
  Site& operator[](const Entity& location);
  // Returns the sum for the whole board, as in `Total(&Site::wood)`.
  int Total(int Site::* count) const;

  // Returns how urgently the most vulnerable site needs more warriors, or 0 if all sites have enough.
  Decimal VulnerableClearingScore();
  // Returns how much it helps the supply of wood if the player rules the clearing. Its rule protects the wood and
  // sawmills there, or connects supplies that are cut off from each other.
  float SupplyValueOfRuling(Site& site);

  // Returns in how many clearings the player could build if it had the wood.
  int AvailableBuildSpots();
  // Returns how urgently the player needs more room for buildings, or 0 if nothing is left to build. Only meant for a
  // moment at which the player can't build anything.
  Decimal ExpansionPressureScore();

 private:
  struct CutLine {
    Site* from;
    Site* to;
  };
  std::vector<CutLine> findCutSupplyLines();

  std::optional<std::vector<CutLine>> cutSupplyLines;
  std::optional<int> buildSpots;
};

}  // namespace ai::ostrel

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

// The board as the industrial faction sees it at one moment. The pieces are counted once, and whatever else is asked is
// worked out at the first asking, so a survey is void as soon as the match goes on.
namespace ai::ostrel {

class Survey;

// A node of the board.
class Site {
 public:
  Site(Survey& survey, KavonBoardNode& node, int index);

  KavonBoardNode& node;

  // ---- What stands there

  int warriors = 0;   // of the player
  int buildings = 0;  // of anybody, and ruins
  int sawmills = 0;
  int recruiters = 0;
  int wood = 0;
  bool hasKeep = false;
  bool hasSympathy = false;

  int FreeSlots() const;
  // Wood comes from there.
  bool IsSupply() const { return wood > 0 || sawmills > 0; }
  // The factions that have a piece there, in the order of the pieces.
  std::vector<Factions> FactionsPresent() const;

  // ---- Ways

  // By the player, with mercenaries.
  bool IsRuled();
  const std::vector<Site*>& Neighbors();
  // The clearings between which and this one the player may move.
  const std::vector<Site*>& MovableNeighbors();
  // Whether ruled clearings, starting with this one, lead next to the destination.
  bool RuledPathExists(const Site& destination);

  // ---- Protection

  // How many warriors should stay: some for each asset, up to two, or three where an enemy stands or can come.
  int WarriorsNeededToProtect();
  // How badly more are needed, where they are.
  std::optional<Decimal> Vulnerability();
  // Whether so many warriors more, or fewer, begin or end martial law where sympathy could spread next.
  bool MartialLawConsideration(int changeInWarriors);

  // ---- Moves

  // What it is worth to move so many warriors from here, at least one.
  float ValueOfMove(Site& destination, int moving);
  // The same for all that aren't needed for protection; 0 when all are.
  float ValueOfSpareMove(Site& destination);
  // The most that this is worth for any destination, and at least 0.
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

  // The location is a node of the board.
  Site& operator[](const Entity& location);
  // Over the whole board: `Total(&Site::wood)`.
  int Total(int Site::* count) const;

  // The highest vulnerability, or 0.
  Decimal VulnerableClearingScore();
  // What the rule of a clearing does for the wood: keep it, or let it pass where a supply line is cut.
  float SupplyValueOfRuling(Site& site);

  // In how many clearings the player could build, given the wood.
  int AvailableBuildSpots();
  // How urgent it is to win room for buildings, while nothing can be built.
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

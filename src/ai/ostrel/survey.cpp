#include "ai/ostrel/survey.h"

#include <algorithm>
#include <cmath>

#include "ai/profile/ai_profile.h"
#include "foundation/util/sequences.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/records/track_position_info.h"
#include "game/rules/rule_numbers.h"

namespace ai::ostrel {
namespace {

constexpr int quietGuard = 2;
constexpr int threatenedGuard = 3;

// How many warriors a piece deserves as its guard, and how much its loss hurts.
struct Asset {
  int guards = 0;
  int value = 0;
};
Asset assetOf(BuildingTypes building, TokenTypes token) {
  if (building == BuildingTypes::Sawmill) return {2, 3};
  if (building == BuildingTypes::Recruiter) return {2, 2};
  if (building == BuildingTypes::Workshop || token == TokenTypes::Wood) return {1, 1};
  if (token == TokenTypes::Keep) return {2, 6};
  return {};
}

template <class T>
const T& once(std::optional<T>& known, const auto& workOut) {
  if (!known) known.emplace(workOut());
  return *known;
}

int supplyValue(const Site& site) { return std::min(10 * site.wood + 3 * site.sawmills, 25); }

// The buildings that the player hasn't built yet.
struct Unbuilt {
  int buildings = 0;
  int woodNeeded = 0;
  int freeBuilds = 0;  // building types whose next building costs nothing, or of which none is left
};
Unbuilt findUnbuilt(OstrelBryxPlayer& player) {
  Unbuilt unbuilt;
  for (BuildingTypes type : OstrelBuildingTypes) {
    unbuilt.freeBuilds += player.GetBuildingCost(type) == 0;
    const Entity& track = *player.SupplyForBuildingType(type);
    const std::vector<TrackPositionInfo> slots = track.GetAttributeValue(KavonAttributes::TrackInfo, {});
    for (std::size_t slot = slots.size() - track.Children().size(); slot < slots.size(); ++slot) {
      ++unbuilt.buildings;
      unbuilt.woodNeeded += slots[slot].cost;
    }
  }
  return unbuilt;
}

}  // namespace

// ---- What stands in a node

Site::Site(Survey& survey, KavonBoardNode& node, int index) : node(node), survey(survey), index(index) {
  for (const Entity* piece : node.Children()) count(*piece);
}

void Site::count(const Entity& piece) {
  if (PieceType(piece) == PieceTypes::Warrior) {
    warriors += Faction(piece) == survey.player.faction;
    return;
  }
  const BuildingTypes building = BuildingType(piece);
  const TokenTypes token = TokenType(piece);
  buildings += building != BuildingTypes::None;
  sawmills += building == BuildingTypes::Sawmill;
  recruiters += building == BuildingTypes::Recruiter;
  wood += token == TokenTypes::Wood;
  hasKeep |= token == TokenTypes::Keep;
  hasSympathy |= token == TokenTypes::Sympathy;
  const Asset asset = assetOf(building, token);
  guardsDeserved += asset.guards;
  assetValue += asset.value;
}

int Site::FreeSlots() const { return node.BuildableSpots() - buildings; }

std::vector<Factions> Site::FactionsPresent() const {
  std::vector<Factions> present;
  for (const Entity* piece : node.Children()) {
    const Factions faction = Faction(*piece);
    if (faction != Factions::Invalid && std::ranges::count(present, faction) == 0) present.push_back(faction);
  }
  return present;
}

// ---- Paths

bool Site::IsRuled() {
  return once(isRuled, [&] { return node.GetRulingFaction() == survey.player.faction; });
}

const std::vector<Site*>& Site::Neighbors() {
  return once(neighbors, [&] {
    std::vector<Site*> found;
    for (const KavonBoardNode* neighbor : node.Neighbors()) found.push_back(&survey[*neighbor]);
    return found;
  });
}

const std::vector<Site*>& Site::MovableNeighbors() {
  return once(movableNeighbors, [&] {
    std::vector<Site*> found;
    for (const KavonBoardNode* neighbor : survey.player.GetConnectedNeighborsFrom(node)) {
      if (!neighbor->IsClearing() || !neighbor->CanMoveInto()) continue;
      if (Site& other = survey[*neighbor]; IsRuled() || other.IsRuled()) found.push_back(&other);
    }
    return found;
  });
}

bool Site::RuledPathExists(const Site& destination) {
  if (!reach) spreadRule(reach.emplace());
  return reach->test(destination.index);
}

void Site::spreadRule(Sites& reached) {
  if (!IsRuled()) return;
  for (Site* neighbor : Neighbors()) {
    if (reached.test(neighbor->index)) continue;
    reached.set(neighbor->index);
    neighbor->spreadRule(reached);
  }
}

// ---- Protection

int Site::WarriorsNeededToProtect() {
  if (guardsDeserved <= quietGuard) return guardsDeserved;
  return once(warriorsNeeded, [&] { return isThreatened() ? threatenedGuard : quietGuard; });
}

// Returns whether an enemy is in this clearing, or could move here from a neighboring one. In each neighboring
// clearing, only the enemy with the most warriors is checked.
bool Site::isThreatened() {
  const OstrelBryxPlayer& player = survey.player;
  const auto enemyCanCome = [&](const Site* neighbor) {
    const auto [count, faction] = HighestEnemyWarrior(neighbor->node, player);
    KavonPlayerEntity* enemy = count > 0 ? player.match.GetPlayerForFaction(faction) : nullptr;
    return enemy && std::ranges::count(enemy->GetNodesToMoveTo(neighbor->node, 0), node.entityID) > 0;
  };
  return HighestEnemyWarrior(node, player).count > 0 || std::ranges::any_of(Neighbors(), enemyCanCome);
}

std::optional<Decimal> Site::Vulnerability() {
  return once(vulnerability, [&]() -> std::optional<Decimal> {
    const int missing = WarriorsNeededToProtect() - warriors;
    if (missing < 1) return std::nullopt;
    const bool tradersCanLand =
        !hasKeep && survey.player.match.GetPlayerForFaction(Factions::EbblingCompany) && node.HasRiver();
    return (missing + worstExpectedLoss()) * assetValue + (tradersCanLand ? 2 : 0);
  });
}

// Returns how many assets one battle could cost on average, against the worst attacker. Attackers may have hired the
// traders' warriors.
Decimal Site::worstExpectedLoss() const {
  const int assets = PlayerTokens(node, survey.player);
  const int forHire = EnemyWarriors(node, Factions::EbblingCompany);
  Decimal worst;
  for (const Factions attacker : FactionsPresent()) {
    const auto battle = BattlePredictions::PredictBattle(EnemyWarriors(node, attacker), EnemyTokens(node, attacker),
                                                         attacker == Factions::EbblingCompany ? 0 : forHire,
                                                         survey.player.faction, warriors, assets);
    worst = std::max(worst, battle.expectedRemovedEnemyTokens);
  }
  return worst;
}

bool Site::MartialLawConsideration(int changeInWarriors) {
  const auto spreads = [](const Site* neighbor) { return neighbor->hasSympathy; };
  return (warriors < WarriorsForMartialLaw) != (warriors + changeInWarriors < WarriorsForMartialLaw) && !hasSympathy &&
         std::ranges::any_of(Neighbors(), spreads);
}

// ---- Moves

float Site::ruleValue(int changeInWarriors) {
  if (const float* known = ruleValues.Find(changeInWarriors)) return *known;
  const float value = survey.profile.HavingRuleValue(node, {{survey.player.faction, changeInWarriors}}, false);
  ruleValues[changeInWarriors] = value;
  return value;
}

float Site::ValueOfMove(Site& destination, int moving) {
  AIProfile& profile = survey.profile;
  const float before = ruleValue(0) + destination.ruleValue(0);
  const float after = ruleValue(-moving) + destination.ruleValue(moving);
  float value = after - before + moving * 0.25F;
  value += once(destination.attraction, [&] {
    return static_cast<float>(profile.ValuableClearingToMoveToScalar(destination.node)) *
           profile.Constants().MoveToValuableLocationBuff;
  });
  value += once(urgeToLeave, [&] { return profile.ValuableMoveTargetForDominanceBuff(node); });
  if (destination.hasSympathy) {
    value -= once(destination.outragePenalty,
                  [&] { return profile.OutragePenalty(destination.node, Factions::FenlowAlliance); });
  }
  if (MartialLawConsideration(-moving)) value -= 1;
  if (destination.MartialLawConsideration(moving)) value += 1;
  return value;
}

float Site::ValueOfSpareMove(Site& destination) {
  const int spare = warriors - WarriorsNeededToProtect();
  return spare > 0 ? ValueOfMove(destination, spare) : 0;
}

float Site::ValueOfBestMove() {
  if (warriors <= WarriorsNeededToProtect()) return 0;
  return once(bestMove, [&] {
    float best = 0;
    for (const Entity* destination : AsEntities(survey.player.GetNodesToMoveTo(node, 0), survey.player.match)) {
      best = std::max(best, ValueOfSpareMove(survey[*destination]));
    }
    return best;
  });
}

// ---- The whole board

Survey::Survey(AIProfile& profile) : profile(profile), player(dynamic_cast<OstrelBryxPlayer&>(profile.player)) {
  const std::vector<KavonBoardNode*>& nodes = profile.kavonPlaymat.board->nodes;
  sites.reserve(nodes.size());
  for (KavonBoardNode* node : nodes) sites.emplace_back(*this, *node, static_cast<int>(sites.size()));
}

Site& Survey::operator[](const Entity& location) {
  return sites.at(FirstIndexOf(sites, [&](const Site& site) { return &site.node == &location; }));
}

int Survey::Total(int Site::* count) const {
  int total = 0;
  for (const Site& site : sites) total += site.*count;
  return total;
}

Decimal Survey::VulnerableClearingScore() {
  Decimal highest;
  for (Site& site : sites) highest = std::max(highest, site.Vulnerability().value_or(0));
  return highest;
}

std::vector<Survey::CutLine> Survey::findCutSupplyLines() {
  std::vector<CutLine> cut;
  for (auto from = sites.begin(); from != sites.end(); ++from) {
    if (!from->IsSupply()) continue;
    for (auto to = from + 1; to != sites.end(); ++to) {
      if (to->IsSupply() && !from->RuledPathExists(*to)) cut.push_back({&*from, &*to});
    }
  }
  return cut;
}

float Survey::SupplyValueOfRuling(Site& site) {
  if (site.IsSupply()) return 2 * supplyValue(site);
  bool mendsOne = false;
  int mostCutOff = 0;
  for (const auto& [from, to] : once(cutSupplyLines, [&] { return findCutSupplyLines(); })) {
    mendsOne = mendsOne || (from->RuledPathExists(site) && to->RuledPathExists(site));
    mostCutOff = std::max(mostCutOff, supplyValue(*from));
  }
  return mendsOne ? mostCutOff : 0;
}

int Survey::AvailableBuildSpots() {
  const auto isSpot = [&](Site& site) { return site.IsRuled() && profile.kavonPlaymat.CanBuildAt(site.node, player); };
  return once(buildSpots, [&] { return static_cast<int>(std::ranges::count_if(sites, isSpot)); });
}

Decimal Survey::ExpansionPressureScore() {
  const Unbuilt unbuilt = findUnbuilt(player);
  if (unbuilt.buildings == 0) return 0;
  const double averageCost = static_cast<double>(unbuilt.woodNeeded) / unbuilt.buildings;
  const int affordable = unbuilt.freeBuilds + Total(&Site::wood) / std::max(1, static_cast<int>(averageCost));
  int spareSlots = -affordable;
  for (Site& site : sites) spareSlots += site.IsRuled() ? site.FreeSlots() : 0;

  const Decimal coefficient(profile.Constants().OstrelExpansionPressureCoefficient);
  const bool hasRoom = AvailableBuildSpots() > 0;
  if (hasRoom && spareSlots >= 0) {
    // The longer the sawmills need to make wood for all free slots, the less the player needs more slots. Without a
    // sawmill, that would take forever.
    const int sawmills = Total(&Site::sawmills);
    const bool isFilling = sawmills > 0 && averageCost > 0;
    return coefficient - Decimal(isFilling ? spareSlots / (sawmills / averageCost) * 5 : 5000.0);
  }
  return coefficient * Decimal(std::max(std::pow(1.5, -spareSlots), hasRoom ? 0 : 1.33333));
}

}  // namespace ai::ostrel

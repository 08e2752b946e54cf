/*
 * Keeps track of a wanderer's relationships and coalition, and works out from them how its game
 * ends. Each faction that isn't a wanderer gets a marker in tokensArea whose RelationshipStatus is
 * a zone number; thresholds, points, alliances and hostility are all read from it. A coalition is
 * stored separately, in the player's CoalitionWith attribute. Changes can note the old values on
 * undo nodes, so these must be written before the new ones.
 */
#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/events.h"
#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"
#include "game/records/game_messages.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/setup/faction_utils.h"
#include "game/setup/match_init_data.h"
#include "runtime/log.h"

// How a wanderer stands with the other factions, and with whom it wins.
namespace game {
namespace {

// The index in `zones` is the zone number. Zone 2, for example, has a threshold of 2 and gives 1
// point, while zone 4 gives 2 points and has the threshold outOfReach.
struct Zone {
  int aidsToMoveUp;
  int victoryPoints;
};
constexpr int outOfReach = 10;
constexpr Zone zones[] = {{outOfReach, 0}, {1, 0}, {2, 1}, {3, 2}, {outOfReach, 2}};

// Any number outside 0 to 4, such as -1 or 5, is treated as zone 0, which gives no points.
const Zone& zoneOf(int zone) { return zones[zone >= 0 && zone < std::ssize(zones) ? zone : 0]; }

constexpr std::pair<ArchetypeID, const char*> characterNames[] = {
    {archetypes::MenderArchetype, "Pellick"},  {archetypes::PilfererArchetype, "Wustan"},
    {archetypes::SalvagerArchetype, "Corrom"}, {archetypes::AgitatorArchetype, "Esselt"},
    {archetypes::WardenArchetype, "Graddon"},  {archetypes::FirebrandArchetype, "Ludrow"}};

// Works on undo nodes as well as players, because both store the coalition under the same
// attribute. Invalid means that there is none.
Factions coalitionOf(const Entity& player) {
  return player.GetAttributeValue(KavonAttributes::CoalitionWith, Factions::Invalid);
}

}  // namespace

void WendrikPlayer::PostAllPlayersInitialized() {
  for (const KavonPlayerEntity* other : match.players) {
    // Wanderers get no marker, neither this one nor others. For them GetRelationshipToken()
    // returns null, the zone is 0 and IsHostileWith() is false.
    if (FactionUtils::KindOf(other->faction) == Factions::Wendrik) continue;
    KavonEntity& marker = CreatePiece(*tokensArea, EntityNames::RelationshipMarker);
    marker.SetAttribute(KavonAttributes::Faction, other->faction);
    marker.SetAttribute(KavonAttributes::RelationshipStatus, StartingZone);
  }
}

Entity* WendrikPlayer::GetRelationshipToken(Factions other) const {
  const std::vector<Entity*>& markers = tokensArea->Children();
  const auto found = std::ranges::find(markers, other, [](const Entity* marker) { return Faction(*marker); });
  return found == markers.end() ? nullptr : *found;
}

int WendrikPlayer::GetCurrentRelationshipZone(Factions other) const {
  const Entity* marker = GetRelationshipToken(other);
  return marker ? marker->GetAttributeValue(KavonAttributes::RelationshipStatus, 0) : 0;
}

int WendrikPlayer::GetCurrentRelationshipThreshold(Factions other) const {
  return zoneOf(GetCurrentRelationshipZone(other)).aidsToMoveUp;
}

int WendrikPlayer::GetVPForZone(int zone) { return zoneOf(zone).victoryPoints; }

bool WendrikPlayer::IsAlliedWith(Factions other) const { return GetCurrentRelationshipZone(other) >= AlliedZone; }

bool WendrikPlayer::IsHostileWith(Factions other) const {
  const Entity* marker = GetRelationshipToken(other);
  // Reads the marker directly instead of using GetCurrentRelationshipZone(), which returns 0 both
  // for a missing marker and for a missing status. Neither of these counts as hostile here.
  return marker && marker->GetAttributeValue(KavonAttributes::RelationshipStatus) == HostileZone;
}

Steps<ActionPtr> WendrikPlayer::BecomeHostile(Factions other, UndoNode* parentUndoNode) {
  if (Entity* marker = GetRelationshipToken(other)) {
    // The marker and its old zone are noted before the zone is overwritten. ChosenCraftCard holds
    // the marker's ID here, not a card.
    if (parentUndoNode) {
      const int zone = marker->GetAttributeValue(KavonAttributes::RelationshipStatus, StartingZone);
      co_yield parentUndoNode->ChangeAttribute(KavonAttributes::ChosenCraftCard, marker->entityID);
      co_yield parentUndoNode->ChangeAttribute(KavonAttributes::RelationshipStatus, zone);
    }
    co_yield ChangeAttribute(*marker, KavonAttributes::RelationshipStatus, HostileZone);
  }
  // The log entry and the effects also appear if the other faction has no marker.
  co_yield AddGameLog(KavonGameLog("Log.Relationship.Hostile").WithFaction(other, match).WithFaction2(*this), match,
                      parentUndoNode);
  co_yield PlayFXAt("DecreaseRelationship", *Wendrik());
  co_yield PlayFXAt("DecreaseRelationshipUI", *this);
}

// ---- Coalitions

Steps<ActionPtr> WendrikPlayer::FormCoalition(KavonPlayerEntity* partner, Entity* card, UndoNode* parent) {
  if (!partner) {
    LogError("Tried to FormCoalition without a target player!");
    co_return;
  }
  UndoNode& undo = Create<UndoNode>(match, this);
  co_yield undo.Add(parent);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, {partner->entityID});
  // Must come before the next line, which replaces the previous coalition. The noted value may be
  // Invalid, and undoing then leaves the player without a coalition again.
  co_yield undo.ChangeAttribute(KavonAttributes::CoalitionWith, coalitionOf(*this));
  co_yield ChangeAttribute(*this, KavonAttributes::CoalitionWith, partner->faction);
  co_yield FireEvent("PostCoalition", match);

  // Being hostile implies that a marker exists, so it can be dereferenced below. The old zone is
  // noted only in this case, and its absence tells UndoCoalition() to leave the marker alone.
  if (IsHostileWith(partner->faction)) {
    co_yield undo.ChangeAttribute(KavonAttributes::RelationshipStatus, HostileZone);
    co_yield ChangeAttribute(*GetRelationshipToken(partner->faction), KavonAttributes::RelationshipStatus,
                             StartingZone);
  }
  KavonGameLog line("Log.Enter.Coalition");
  co_yield AddGameLog(line.WithFaction(*this).WithFaction2(*partner).WithCard(card->entityID), match, parent);
}

Steps<ActionPtr> WendrikPlayer::UndoCoalition(UndoNode* child) {
  const auto partners =
      AsEntities<KavonPlayerEntity>(child->GetAttributeValue(KavonAttributes::ChosenTargets, {}), match);
  if (partners.empty()) co_return;
  Entity* marker = GetRelationshipToken(partners.front()->faction);
  const std::optional<int> zone = child->GetAttributeValue(KavonAttributes::RelationshipStatus);
  if (marker && zone) co_yield ChangeAttribute(*marker, KavonAttributes::RelationshipStatus, zone);
  co_yield ChangeAttribute(*this, KavonAttributes::CoalitionWith, coalitionOf(*child));
}

std::vector<Factions> WendrikPlayer::FindAllCoalitionFactions() {
  const Factions joined = coalitionOf(*this);
  if (joined == Factions::Invalid) return {};
  // Follows the chain one step further. If this wanderer has joined a second wanderer who has
  // joined a third player, both are returned; if the second one has joined nobody, only the second
  // is.
  const Factions further =
      FactionUtils::IsWanderer(joined) ? coalitionOf(*match.GetPlayerForFaction(joined)) : Factions::Invalid;
  return further == Factions::Invalid ? std::vector{joined} : std::vector{joined, further};
}

// ---- The end of the game

GameResultsEntry WendrikPlayer::CreateGameResultsEntry() {
  GameResultsEntry entry = KavonPlayerEntity::CreateGameResultsEntry();
  entry.coalitionFaction = coalitionOf(*this);
  for (Factions joined : FindAllCoalitionFactions()) {
    KavonPlayerEntity& partner = *match.GetPlayerForFaction(joined);
    entry.score = -1;  // a wanderer in a coalition has left the score track
    // One successful partner is enough: the results are combined with |=, so a later partner who
    // falls short doesn't take the win away. A partner's score is measured against its own
    // MyScoreToWin().
    entry.wasDominanceWin |= match.Winner() == partner.accountID && partner.WinsBecauseOfDominance();
    entry.didWin |= entry.wasDominanceWin || VictoryPoints(partner) >= partner.MyScoreToWin();
  }
  // Must come last, because it overrides any win found above.
  if (GetAttributeValue(KavonAttributes::ForceLost, false)) entry.didWin = entry.wasDominanceWin = false;
  if (match.matchInitData->diagnosticMode) {
    entry.finalItems["emptySlots"] = OpenItemSlots();
    entry.asSpecific = WendrikName();
  }
  return entry;
}

std::string WendrikPlayer::WendrikName() const {
  for (const auto& [character, called] : characterNames) {
    if (character == WendrikArchetype()) return called;
  }
  return "UnknownWendrik";
}

}  // namespace game

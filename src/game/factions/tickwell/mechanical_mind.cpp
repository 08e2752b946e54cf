/*
 * Settles the personality of an automated opponent and measures clearings for its decisions. The
 * two personality functions search the archetype catalogue by card attributes, so a card is
 * eligible through its faction, level or trait flag, not through its name. The counts by clearing
 * share one helper that tests the direct children of an entity. Nothing is kept between calls, and
 * the only random number comes from the match.
 */
#include "game/factions/tickwell/mechanical_mind.h"

#include <algorithm>

#include "foundation/util/sequences.h"
#include "foundation/util/shuffle.h"
#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/content/kavon_archetypes.h"
#include "game/factions/tickwell/vornbotic_player.h"
#include "game/match/kavon_match.h"
#include "game/setup/match_init_data.h"

namespace game::MechanicalMindUtils {
namespace {

// A card without a faction gives Invalid, which is how ReifyRandomDifficulty() recognises a
// general card.
Factions factionOf(const Archetype& content) {
  return content.GetAttributeValue(KavonAttributes::Faction, Factions::Invalid);
}

template <class Condition>
int count(const Entity& clearing, Condition counts) {
  return static_cast<int>(std::ranges::count_if(clearing.Children(), [&](Entity* piece) { return counts(*piece); }));
}

bool isPiece(const Entity& entity) { return PieceType(entity) != PieceTypes::Invalid; }
bool isWarrior(const Entity& piece) { return PieceType(piece) == PieceTypes::Warrior; }
bool isBuilding(const Entity& piece) { return PieceType(piece) == PieceTypes::Building; }
// A piece without a faction is nobody's enemy, and neither is a cooperative ally.
bool isEnemy(const Entity& piece, Factions self) {
  return Faction(piece) != Factions::Invalid && Faction(piece) != self && !IsVornboticCoopAlly(piece);
}

}  // namespace

// ---- The personality

ArchetypeID ReifyRandomDifficulty(Factions faction, const ArchetypeID& chosen) {
  const KavonArchetypes& content = KavonArchetypes::Instance();
  const KavonArchetype& card = content.Get(content.HasKey(chosen) ? chosen : archetypes::RandomVornbotNormal);
  const auto level = card.GetAttributeValue(KavonAttributes::VornbotDifficulty);
  // A card that already names a faction is kept, even if that faction isn't `faction`. A card
  // without a level is kept too, as there is nothing to match.
  if (factionOf(card) != Factions::Invalid || !level) return card.archetypeID;
  for (const auto& [id, own] : content.All()) {
    if (factionOf(*own) == faction && own->GetAttributeValue(KavonAttributes::VornbotDifficulty) == level) return id;
  }
  // The faction has no card of this level, so the general card stays in use.
  return card.archetypeID;
}

std::vector<ArchetypeID> RollRandomTraits(KavonMatch& match, Factions faction, std::vector<ArchetypeID> chosen) {
  // std::erase() returns how many placeholders it removed. For {A, random, random}, `random` is 2
  // and `chosen` becomes {A}. If the faction has three other traits, two of them are appended,
  // which makes three traits in all.
  const std::size_t random = std::erase(chosen, archetypes::VornboticRandomTrait);
  if (random == 0) return chosen;
  std::vector<ArchetypeID> others;
  for (const auto& [id, card] : KavonArchetypes::Instance().All()) {
    const bool isTrait = card->GetAttributeValue(KavonAttributes::VornbotTrait, false);
    if (isTrait && factionOf(*card) == faction && !std::ranges::count(chosen, id)) others.push_back(id);
  }
  Shuffle(others, 0, match.random.Next());
  // The limit keeps resize() from padding the list with default IDs when the faction has fewer
  // unused traits than were asked for.
  others.resize(std::min(random, others.size()));
  std::ranges::copy(others, std::back_inserter(chosen));
  return chosen;
}

// ---- The last tie-breaks

int ClearingPriority(const Entity& clearing) { return clearing.GetAttributeValue(KavonAttributes::PriorityMarker, -1); }

// Two clearings without a marker both have -1 and so compare as equivalent.
std::weak_ordering ClearingOrder(const Entity* x, const Entity* y) {
  return ClearingPriority(*x) <=> ClearingPriority(*y);
}

int FactionScore(const Entity& entity) {
  return FirstIndexOf(KavonMatch::FactionSetupOrder, [&](Factions faction) { return faction == Faction(entity); });
}

std::weak_ordering FactionOrder(const Entity* x, const Entity* y) { return FactionScore(*x) <=> FactionScore(*y); }

// ---- Counts

bool IsVornboticCoopAlly(const Entity& target) {
  // The cast gives nullptr for a piece without an owner as well as for one of another kind of
  // player, so neither counts as an ally.
  const auto* owner = dynamic_cast<const VornboticPlayer*>(target.owningPlayer);
  return owner && owner->match.matchInitData->CooperativeMode();
}

int PiecesInClearing(const Entity& clearing) { return count(clearing, isPiece); }

// Tests only the faction, without the isPiece() check that EnemyPiecesInClearing() makes.
int PlayerPiecesInClearing(const Entity& clearing, const KavonPlayerEntity& player) {
  return count(clearing, [&](const Entity& piece) { return Faction(piece) == player.faction; });
}

int WarriorsOfFactionInClearing(Factions faction, const Entity& clearing) {
  return count(clearing, [&](const Entity& piece) { return isWarrior(piece) && Faction(piece) == faction; });
}

int EnemyPiecesInClearing(Factions selfFaction, const Entity& clearing) {
  return count(clearing, [&](const Entity& piece) { return isPiece(piece) && isEnemy(piece, selfFaction); });
}

int EnemyWarriorsInClearing(Factions selfFaction, const Entity& clearing) {
  return count(clearing, [&](const Entity& piece) { return isWarrior(piece) && isEnemy(piece, selfFaction); });
}

int BuildingsAndTokensOfFactionInClearing(Factions targetFaction, const Entity& clearing) {
  return count(clearing, [&](const Entity& piece) {
    return (isBuilding(piece) || PieceType(piece) == PieceTypes::Token) && Faction(piece) == targetFaction &&
           !IsVornboticCoopAlly(piece);
  });
}

// The piece counts itself, so the result is at least 1. It must have a parent. Unlike the next
// function, this one also counts cooperative allies.
int PiecesOfTargetPieceFactionInParentClearing(const Entity& piece) {
  return count(*piece.Parent(), [&](const Entity& other) { return Faction(other) == Faction(piece); });
}

int EnemyBuildingsOfTargetPieceFactionInParentClearing(const Entity& piece) {
  return count(*piece.Parent(), [&](const Entity& other) {
    return isBuilding(other) && Faction(other) == Faction(piece) && !IsVornboticCoopAlly(other);
  });
}

int VPsOfTargetPiecePlayer(const Entity& piece) { return piece.owningPlayer ? VictoryPoints(*piece.owningPlayer) : 0; }

}  // namespace game::MechanicalMindUtils

#include "game/match/saved_state_check.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <string>

#include "engine/match/save_data.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/match_state.h"
#include "game/attributes.h"
#include "game/battle/battle_phases.h"
#include "game/board/kavon_board.h"
#include "game/entities/entity_names.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/seats.h"
#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"
#include "game/setup/match_init_data.h"
#include "game/setup/standard_decks.h"

namespace game {
namespace {

// How many there are of each kind of entity.
using Inventory = OrderedMap<std::string, int>;

std::shared_ptr<KavonPlayerMatchInitData> seatIn(const SerializedEntity& entity) {
  return entity.attributes ? entity.attributes->GetAttributeValue(KavonAttributes::PlayerMatchInitData) : nullptr;
}

// Returns an empty ID if the entity isn't an ability.
AbilityID abilityOf(const SerializedEntity& entity) {
  return entity.attributes->GetAttributeValue(CoreAttributes::AbilityIDAttribute);
}

// Returns the name under which an entity is counted, to compare a saved match with a new one. Pieces and cards move
// around, so their name only says what they are. The name of any other entity is its path from the nearest piece or
// card above it, or else from the root.
std::string kindOf(const SerializedEntity& entity, const std::string& parent) {
  if (!entity.attributes) throw std::invalid_argument(fmt::format("\"{}\" has no attributes.", entity.entityName));
  const ReadOnlyAttributes& attributes = *entity.attributes;
  const std::string path = parent + "/" + entity.entityName;
  if (const auto seat = seatIn(entity)) return path + " " + EnumUtil::ToString(seat->faction);
  if (const AbilityID ability = abilityOf(entity)) return path + " " + ability.ToString();
  if (const ArchetypeID content = attributes.GetAttributeValue(KavonAttributes::ArchID)) {
    return entity.entityName + " " + content.ToString();
  }
  return attributes.HasAttribute(KavonAttributes::PieceType) ? entity.entityName : path;
}

void takeStock(const SerializedEntity& entity, const std::string& parent, int each, Inventory& inventory) {
  const std::string kind = kindOf(entity, parent);
  inventory[kind] += each;
  OrderedSet<AbilityID> abilities;
  for (const SerializedEntity& child : entity.children) {
    takeStock(child, kind, each, inventory);
    const AbilityID ability = abilityOf(child);
    const bool isLostPiece = abilityOf(entity) && child.attributes->HasAttribute(KavonAttributes::PieceType);
    if (isLostPiece || (ability && !abilities.insert(ability))) {
      throw std::invalid_argument(fmt::format("\"{}\" can't hold \"{}\".", kind, child.entityName));
    }
  }
}

// Returns the tree of a new match with the same scenario and seats. That match isn't played, and sends no messages.
SerializedEntity newTreeLike(const KavonMatchInitData& saved) {
  const std::shared_ptr<KavonMatchInitData> settings = saved.KavonClone();
  settings->kavonPlayers.clear();
  for (const SerializedEntity& entity : saved.gameState->entities.children) {
    const auto seat = seatIn(entity);
    if (!seat) continue;
    if (!Seats::CanPlay(seat->faction) || settings->GetPlayerInitData(seat->faction)) {
      throw std::invalid_argument(fmt::format("There can be no such seat of {}.", EnumUtil::ToString(seat->faction)));
    }
    // The seat is copied, because seating the players may change their factions.
    settings->kavonPlayers.push_back(Make<KavonPlayerMatchInitData>(*seat));
  }
  if (saved.saveData && settings->kavonPlayers.size() != saved.saveData->orderedPlayers.size()) {
    throw std::invalid_argument("A seat is missing.");
  }

  KavonMatch fresh;
  fresh.Configure(settings);
  fresh.LayOut();
  return fresh.playmat->Serialize();
}

// Counts the entities, but not the undo nodes in the box. Steps that were undone stay there until the turn ends, and
// there may be any number of them.
int countPieces(const SerializedEntity& playmat) {
  int count = CountEntities(playmat);
  for (const SerializedEntity& place : playmat.children) {
    if (place.entityName != EntityNames::Box) continue;
    for (const SerializedEntity& kept : place.children)
      if (kept.entityName == EntityNames::UndoNode) count -= CountEntities(kept);
  }
  return count;
}

}  // namespace

int CountEntities(const SerializedEntity& entity) {
  int count = 1;
  for (const SerializedEntity& child : entity.children) count += CountEntities(child);
  return count;
}

void CheckSavedTree(const KavonMatchInitData& settings) {
  if (countPieces(settings.gameState->entities) > MostEntities) throw std::invalid_argument("It has too many pieces.");
  Inventory missing;
  takeStock(newTreeLike(settings), "", 1, missing);
  takeStock(settings.gameState->entities, "", -1, missing);
  // The game may have been saved by an older version, whose deck had fewer cards. So a card of the deck may be missing,
  // but only if everything that belongs to the card is missing, too.
  const auto isNewCard = [&](const std::string& kind, int count) {
    const std::string card = kind.substr(0, kind.find('/'));
    const auto isCard = [&](ArchetypeID id) {
      return card == fmt::format("{} {}", EntityNames::Playable, id.ToString());
    };
    return std::ranges::any_of(StandardDecks::DrawDeck, isCard) && *missing.Find(card) == count;
  };
  for (const auto& [kind, count] : missing) {
    if (count > 0 && !isNewCard(kind, count))
      throw std::invalid_argument(fmt::format("\"{}\" is missing, or out of its place.", kind));
  }
}

void CheckRebuiltMatch(KavonMatch& match) {
  const KavonPlaymat& playmat = *match.playmat;
  if (!match.CurrentPlayer() || !playmat.HasAttribute(KavonAttributes::PlayerTurnLocation) ||
      !match.GetPlayerEntity(playmat.GetAttributeValue(KavonAttributes::CurrentTurnPlayer))) {
    throw std::invalid_argument("It doesn't tell where the game stands.");
  }
  const auto battle = match.GetCombatDetails();
  if (CurrentBattlePhase(match) != ServerPhases::None &&
      (!battle->GetAttacker(match) || !battle->GetDefender(match) ||
       !dynamic_cast<KavonBoardNode*>(FindEntity(match, battle->nodeToBattleIn)))) {
    throw std::invalid_argument("A battle lacks a side, or its clearing.");
  }
  for (KavonPlayerEntity* player : match.players) {
    Entity* ability = FindEntity(match, player->GetAttributeValue(KavonAttributes::ChosenAbility));
    if (ability && std::ranges::count(player->Descendents(), ability) == 0) {
      throw std::invalid_argument(fmt::format("{} uses the ability of somebody else.", player->name));
    }
  }
}

}  // namespace game

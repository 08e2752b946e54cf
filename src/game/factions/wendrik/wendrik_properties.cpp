/*
 * Locates a wanderer's pieces by where they lie instead of keeping separate state. The areas are
 * looked up by name at construction, while the pawn is either created in a new game or searched
 * for among the match's entities on first use, and then remembered. The character is simply the
 * card in activeCardArea, so moving that card is enough to choose or take back a character. Failed
 * lookups of the pawn are logged with details of the turn, and callers get null.
 */
#include "game/factions/wendrik/wendrik_properties.h"

#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "runtime/log.h"

namespace game {
namespace {

std::string describe(const Entity* entity) { return entity ? entity->ToString() : "null"; }

// Logs an error if the pawn moves anywhere but to a place on the board or back to its player. That is a bug in the
// rules, which is hard to trace once the game is saved.
void reportBadMove(KavonPlayerEntity& player, Entity* from, Entity* to) {
  // Both casts yield null for a null destination, so a move to nowhere is reported too.
  if (dynamic_cast<KavonBoardNode*>(to) || dynamic_cast<KavonPlayerEntity*>(to)) return;
  KavonMatch& match = player.match;
  LogError(
      "Bad move of a Wendrik pawn belonging to {} ({}) from {} to {} during with moments {} ({}), endgame conditions "
      "({} {}) and info {}",
      player.ToString(), EnumUtil::ToString(player.faction), describe(from), describe(to), player.CurrentTurnLocation(),
      match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0), match.WinnerExists(),
      match.forceGameOver, match.GetThread(MatchThread::Main).DebugInfo());
}

}  // namespace

// The lookups need the player's areas, so a derived class must list KavonPlayerEntity as a base
// before this one, as WendrikPlayer does.
IWendrikPlayerProperties::IWendrikPlayerProperties(KavonPlayerEntity& seat)
    : satchel(FindChild<KavonItemArea>(seat, EntityNames::Satchel)),
      activeCardArea(FindChild<KavonPlayArea>(seat, EntityNames::ActiveCardArea)),
      questDiscard(FindChild<KavonPlayArea>(seat, EntityNames::QuestDiscard)),
      seat(seat) {}

void IWendrikPlayerProperties::commonWendrikInitialize(std::span<const ArchetypeID> characterDeck) {
  pawn = &seat.CreatePiece(seat, EntityNames::Wendrik);
  pawn->SetAttribute(KavonAttributes::Faction, seat.faction);
  pawn->SetAttribute(KavonAttributes::PieceType, PieceTypes::Pawn);
  pawn->onMoveTo = [this](Entity&, Entity* from, Entity* to) { reportBadMove(seat, from, to); };
  for (const ArchetypeID& character : characterDeck) seat.CreateEntityFor(character, *seat.deck);
}

Entity* IWendrikPlayerProperties::Wendrik() const {
  if (pawn) return pawn;
  std::vector<std::string> others;
  for (const auto& [id, entity] : seat.match.entities) {
    // In a match with two wanderers, both pawns have this name, so only the faction tells them
    // apart. Pawns of other factions are collected for the error message.
    if (entity->name != EntityNames::Wendrik) continue;
    if (Faction(*entity) == seat.faction) return pawn = entity;
    others.push_back(fmt::format("{} ({} - Parent: {})", entity->ToString(), EnumUtil::ToString(Faction(*entity)),
                                 describe(entity->Parent())));
  }
  LogError("Unable to find the wendrik for {}! [{}]", EnumUtil::ToString(seat.faction), JoinString(others, ","));
  return nullptr;
}

KavonBoardNode* IWendrikPlayerProperties::CurrentBoardNode() const {
  // Wendrik() has to be called before pawn is read, because it fills pawn in a resumed match.
  Entity* place = Wendrik() ? pawn->Parent() : nullptr;
  if (auto* node = dynamic_cast<KavonBoardNode*>(place)) return node;
  LogError("Somehow our wendrik (Wendbot? {}) isn't in a board node?!?! {} {} {} {}", seat.faction == Factions::Wendbot,
           describe(place), seat.CurrentTurnLocation(),
           seat.match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation, -1),
           seat.match.GetThread(MatchThread::Main).DebugInfo());
  return nullptr;
}

Entity* IWendrikPlayerProperties::CharacterCard() const {
  return activeCardArea->Children().empty() ? nullptr : activeCardArea->Children().front();
}

ArchetypeID IWendrikPlayerProperties::WendrikArchetype() const {
  const Entity* character = CharacterCard();
  return character ? ArchID(*character) : ArchetypeID();
}

// Filters a copy of the list, so the items stay in their areas and keep the order of AllItems().
std::vector<Entity*> IWendrikPlayerProperties::DamageableItems() const {
  std::vector<Entity*> items = AllItems();
  std::erase_if(items, [](const Entity* item) { return IsDamaged(*item); });
  return items;
}

}  // namespace game

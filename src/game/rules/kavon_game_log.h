#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/entities/game_log.h"
#include "game/enums.h"

namespace engine {
class PlayerEntity;
}

namespace game {

class KavonMatch;

// An entry of the game log, put together in one expression:
//
//   co_yield AddGameLog(KavonGameLog("Log.Build").WithFaction(player).WithZoom(clearing), match, &undo);
//
// Each With...() fills the placeholders that its comment names. A second value replaces the first. A copy shares its
// text with the original.
class KavonGameLog : public GameLog {
 public:
  using GameLog::GameLog;

  // Fills "[faction name]", and for a wanderer "[character name]". The entity may be a player or a piece.
  KavonGameLog& WithFaction(const Entity& entity);
  KavonGameLog& WithFaction(Factions faction, const KavonMatch& match);
  // Fills "[faction name 2]" and "[character name 2]".
  KavonGameLog& WithFaction2(const Entity& entity);
  // Like WithFaction(), but "[faction name]" doesn't include the character, because the text names it elsewhere.
  KavonGameLog& WithWendrikFactionAndCharacterSeparate(const Entity& entity);

  KavonGameLog& WithSuit(const Entity& entity);  // "[suit icon]"
  KavonGameLog& WithSuit(Suits suit);
  KavonGameLog& WithPiece(const Entity& piece);                     // "[piece]"
  KavonGameLog& WithPieceList(const std::vector<Entity*>& pieces);  // "[piece list]"
  KavonGameLog& WithItem(const Entity& item);                       // "[item icon]"
  KavonGameLog& WithBuildingName(const Entity& building);           // "[building name]"
  KavonGameLog& WithBuildingName(BuildingTypes type);
  KavonGameLog& WithDecreeName(std::string_view placeholder, DecreeTypes column);
  KavonGameLog& WithName(const Entity& entity);  // "[name]"
  KavonGameLog& WithAmt(int amount);             // "[X]"
  KavonGameLog& WithAmt2(int amount);            // "[X2]"
  KavonGameLog& WithAmt3(int amount);            // "[X3]"

  // Fills "[person]" with the name that a person has chosen. The name isn't a text key, and must be shown as plain
  // text, without reading tags in it.
  static constexpr std::string_view PersonPlaceholder = "[person]";
  KavonGameLog& WithPerson(const Entity& seat);

  // Fill any other placeholder: WithVar() with the text of a key, WithObject() with a text that is shown as it is.
  KavonGameLog& WithVar(std::string_view placeholder, std::string_view key);
  KavonGameLog& WithObject(std::string_view placeholder, std::string shown);

  // These set how the entry is presented: the place that the client looks at when a person picks the entry, the card
  // next to it, and whether it is a header.
  KavonGameLog& WithZoom(const Entity& place);
  KavonGameLog& WithCard(const EntityID& card);
  KavonGameLog& WithHeaderType(LogHeaders type);

  std::string ToString() const;

 private:
  LocalizableTextVariables& text();
};

// The words and icons of log entries, for use in other texts. The functions return an empty string if there is no word
// or icon. Only GetBuildingString() has a default: for a building type without a name of its own, it returns the name
// of a sawmill.
namespace LogBuilder {

// These return text keys. The text for a wanderer may contain the placeholder "[character name]" if `index` is 1, else
// "[character name 2]".
std::string GetFactionName(const Entity& entity, int index);
std::string GetFactionString(Factions faction, int index, bool withCharacter);
std::string GetCharacterString(const PlayerEntity* player);
std::string GetBuildingString(BuildingTypes type);

// These return icons, as tags for a text.
std::string GetSuit(const Entity& entity);
std::string GetSuitString(Suits suit);
std::string GetPiece(const Entity& piece);
std::string GetItem(const Entity& item);
std::string GetItemString(ItemTypes type);
// Like GetPiece() and GetItem(), but these return the icons of several pieces or items, separated by commas.
std::string GetPieces(const std::vector<Entity*>& pieces);
std::string GetItems(const std::vector<Entity*>& items);

}  // namespace LogBuilder

}  // namespace game

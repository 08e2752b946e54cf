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

// A line of the game log. It says what happened with one expression:
//
//   co_yield AddGameLog(KavonGameLog("Log.Build").WithFaction(player).WithZoom(clearing), match, &undo);
//
// Each With... fills the placeholders that it names; a second value takes the place of the first. A copy has its text
// in common with the original.
class KavonGameLog : public GameLog {
 public:
  using GameLog::GameLog;

  // "[faction name]", and for a wanderer "[character name]". The entity may be a player or a piece.
  KavonGameLog& WithFaction(const Entity& entity);
  KavonGameLog& WithFaction(Factions faction, const KavonMatch& match);
  // "[faction name 2]" and "[character name 2]"
  KavonGameLog& WithFaction2(const Entity& entity);
  // For a text that names the character elsewhere than beside the faction.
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

  // The name that a person has chosen. It is no key, and whoever shows the line must not read tags in it.
  static constexpr std::string_view PersonPlaceholder = "[person]";
  KavonGameLog& WithPerson(const Entity& seat);

  // Placeholders of a single line: a text that is a key, and one that is shown as it is.
  KavonGameLog& WithVar(std::string_view placeholder, std::string_view key);
  KavonGameLog& WithObject(std::string_view placeholder, std::string shown);

  // How the line is presented: where the client looks when a person picks it, the card beside it, and whether it is a
  // header.
  KavonGameLog& WithZoom(const Entity& place);
  KavonGameLog& WithCard(const EntityID& card);
  KavonGameLog& WithHeaderType(LogHeaders type);

  std::string ToString() const;

 private:
  LocalizableTextVariables& text();
};

// The words and icons that lines are made of, for other texts. What has none is empty.
namespace LogBuilder {

// Keys. The text of a wanderer may name the character: that of index 1 as "[character name]", else as
// "[character name 2]".
std::string GetFactionName(const Entity& entity, int index);
std::string GetFactionString(Factions faction, int index, bool withCharacter);
std::string GetCharacterString(const PlayerEntity* player);
std::string GetBuildingString(BuildingTypes type);

// Icons.
std::string GetSuit(const Entity& entity);
std::string GetSuitString(Suits suit);
std::string GetPiece(const Entity& piece);
std::string GetItem(const Entity& item);
std::string GetItemString(ItemTypes type);
// With a comma between them.
std::string GetPieces(const std::vector<Entity*>& pieces);
std::string GetItems(const std::vector<Entity*>& items);

}  // namespace LogBuilder

}  // namespace game

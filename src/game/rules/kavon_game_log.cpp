/*
 * Turns factions, suits, pieces and items into words and icons, and puts them into the
 * placeholders of a log entry. The tables at the top map enum values to names; nameOf() searches
 * them, and icon() wraps the result in a sprite tag. The LogBuilder functions choose the table
 * that fits, and the With...() methods store the results in the entry's LogText: text keys through
 * WithVar(), finished text such as icons and numbers through WithObject(). Zoom, card and header
 * type don't belong to the text and become attributes of the entry itself.
 */
#include "game/rules/kavon_game_log.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <ranges>
#include <utility>

#include "engine/entities/player_entity.h"
#include "engine/tc_attributes.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/entities/kavon_entity.h"
#include "game/match/kavon_match.h"
#include "game/setup/faction_utils.h"

namespace game {
namespace {

// A row of a table. Rows may stand in any order, because nameOf() searches them one by one; of two
// rows with the same key, the first counts.
template <class Key>
using Names = std::pair<Key, std::string_view>;

// Text keys. Both wanderers share one key, so without the character's name their entries read the
// same. A faction without a row gets an empty key.
constexpr Names<Factions> factionKeys[] = {
    {Factions::OstrelBryx, "ostrelWithColor"},
    {Factions::SkerraDynasties, "skerraWithColor"},
    {Factions::FenlowAlliance, "fenlowWithColor"},
    {Factions::Wendrik, "wendrikWithColor"},
    {Factions::SecondWendrik, "wendrikWithColor"},
    {Factions::VessaCult, "cultWithColor"},
    {Factions::EbblingCompany, "ebblingWithColor"},
    {Factions::MechanicalOstrel, "mechanicalostrelWithColor"},
    {Factions::ElectricSkerra, "electricskerraWithColor"},
    {Factions::AutomatedAlliance, "automatedallianceWithColor"},
    {Factions::Wendbot, "wendbotWithColor"},
};
// Unlike in factionKeys, the second wanderer has a name of its own here.
constexpr Names<Factions> warriorIcons[] = {
    {Factions::OstrelBryx, "ostrel"},           {Factions::SkerraDynasties, "skerra"},
    {Factions::FenlowAlliance, "alliance"},     {Factions::Wendrik, "wendrik"},
    {Factions::SecondWendrik, "secondwendrik"}, {Factions::VessaCult, "cult"},
    {Factions::EbblingCompany, "ebbling"},      {Factions::MechanicalOstrel, "botostrel"},
    {Factions::ElectricSkerra, "botskerra"},    {Factions::AutomatedAlliance, "botalliance"},
    {Factions::Wendbot, "botwendrik"},
};
constexpr Names<TokenTypes> tokenIcons[] = {
    {TokenTypes::Wood, "Wood"},
    {TokenTypes::Keep, "KeepToken"},
    {TokenTypes::Sympathy, "Sympathy"},
    {TokenTypes::TradePost, "TradePost"},
};
// Bases have no row, because their icon depends on the suit: GetPiece() looks them up in
// baseIcons.
constexpr Names<BuildingTypes> buildingIcons[] = {
    {BuildingTypes::Sawmill, "CatSawmill"},     {BuildingTypes::Workshop, "CatWorkshop"},
    {BuildingTypes::Recruiter, "CatRecruiter"}, {BuildingTypes::Roost, "Roost"},
    {BuildingTypes::Garden, "Garden"},
};
// There is no row for birds, so a base of that suit would get an empty string instead of an icon.
constexpr Names<Suits> baseIcons[] = {
    {Suits::Rabbit, "BaseRabbit"},
    {Suits::Fox, "BaseFox"},
    {Suits::Mouse, "BaseMouse"},
};
constexpr Names<Suits> suitIcons[] = {
    {Suits::Rabbit, "ClearingRabbit"},
    {Suits::Fox, "ClearingFox"},
    {Suits::Mouse, "ClearingMouse"},
    {Suits::Bird, "birdicon"},
};
constexpr Names<ItemTypes> itemIcons[] = {
    {ItemTypes::Sack, "bag"},      {ItemTypes::Boot, "boot"},           {ItemTypes::Crossbow, "crossbow"},
    {ItemTypes::Hammer, "hammer"}, {ItemTypes::Sword, "sword"},         {ItemTypes::TeaPot, "teapot"},
    {ItemTypes::Torch, "torch"},   {ItemTypes::GoldStack, "coinstack"},
};

// The compiler deduces the size of the table, so a new row needs no other change. An unknown key
// gives an empty view. The names are string literals, so the returned view stays valid.
template <class Key, std::size_t size>
std::string_view nameOf(const Names<Key> (&names)[size], Key key) {
  const auto* found = std::ranges::find(names, key, &Names<Key>::first);
  return found == std::end(names) ? std::string_view() : found->second;
}

// Suits::Fox in suitIcons, for example, gives a sprite tag with the name ClearingFox. Without the
// test for an empty name, a missing row would put a tag without a name into the text.
template <class Key, std::size_t size>
std::string icon(const Names<Key> (&icons)[size], Key key) {
  const std::string_view name = nameOf(icons, key);
  return name.empty() ? "" : fmt::format("<sprite name=\"{}\">", name);
}

}  // namespace

// ---- Words and icons

namespace LogBuilder {

// Asks for the key that includes the character, so whoever uses it for a wanderer must fill the
// placeholder for the character too, as WithFaction() does.
std::string GetFactionName(const Entity& entity, int index) {
  return GetFactionString(Faction(entity), index, /*withCharacter=*/true);
}

// The two keys for wanderers differ in the placeholder that their text contains, so that one entry
// can name two wanderers. An index of 1 gives the first key, any other value the second. For other
// factions, the index has no effect.
std::string GetFactionString(Factions faction, int index, bool withCharacter) {
  if (withCharacter && FactionUtils::IsWanderer(faction)) {
    return index == 1 ? "wendrikWithColorAndCharacter" : "wendrikWithColorAndCharacter2";
  }
  return std::string(nameOf(factionKeys, faction));
}

// Null is allowed, because callers pass the owner of an entity, or the result of a search, without
// testing it. The key is built from the name of the enum value, so renaming a WendrikCharacter
// value changes the text key that must exist.
std::string GetCharacterString(const PlayerEntity* player) {
  if (!player || !FactionUtils::IsWanderer(Faction(*player))) return "";
  return "vorn.wendrik." + LowerCase(EnumUtil::GetName(WendrikCharacter(*player)));
}

std::string GetBuildingString(BuildingTypes type) {
  switch (type) {
    case BuildingTypes::Workshop:
      return "prompts.ostrelbuild.workshop";
    case BuildingTypes::Recruiter:
      return "prompts.ostrelbuild.recruiter";
    case BuildingTypes::Roost:
      return "key.roost";
    case BuildingTypes::Garden:
      return "key.garden";
    default:
      return "prompts.ostrelbuild.sawmill";
  }
}

std::string GetSuit(const Entity& entity) { return GetSuitString(Suit(entity)); }
std::string GetSuitString(Suits suit) { return icon(suitIcons, suit); }

std::string GetPiece(const Entity& piece) {
  switch (PieceType(piece)) {
    case PieceTypes::Warrior:
      return icon(warriorIcons, Faction(piece));
    case PieceTypes::Token:
      return icon(tokenIcons, TokenType(piece));
    case PieceTypes::Building:
      return BuildingType(piece) == BuildingTypes::Base ? icon(baseIcons, Suit(piece))
                                                        : icon(buildingIcons, BuildingType(piece));
    default:
      return "";
  }
}

std::string GetItem(const Entity& item) { return GetItemString(ItemType(item)); }
std::string GetItemString(ItemTypes type) { return icon(itemIcons, type); }

// Dereferences each pointer, so the list must not contain null.
std::string GetPieces(const std::vector<Entity*>& pieces) {
  return JoinString(pieces | std::views::transform([](Entity* piece) { return GetPiece(*piece); }), ", ");
}
std::string GetItems(const std::vector<Entity*>& items) {
  return JoinString(items | std::views::transform([](Entity* item) { return GetItem(*item); }), ", ");
}

}  // namespace LogBuilder

// ---- Lines

using namespace LogBuilder;

// For a faction that isn't a wanderer, the second call stores an empty string. This also replaces
// a character that an earlier call has left in the entry.
KavonGameLog& KavonGameLog::WithFaction(const Entity& entity) {
  WithVar("[faction name]", GetFactionName(entity, 1));
  return WithVar("[character name]", GetCharacterString(entity.owningPlayer));
}
// For entries where no entity is at hand. The character comes from the player that the match finds
// for the faction.
KavonGameLog& KavonGameLog::WithFaction(Factions faction, const KavonMatch& match) {
  WithVar("[faction name]", GetFactionString(faction, 1, /*withCharacter=*/true));
  return WithVar("[character name]", GetCharacterString(match.GetPlayerForFaction(faction)));
}
// The index 2 must go together with the placeholder "[character name 2]". With index 1, the text
// would show the character of the first faction.
KavonGameLog& KavonGameLog::WithFaction2(const Entity& entity) {
  WithVar("[faction name 2]", GetFactionName(entity, 2));
  return WithVar("[character name 2]", GetCharacterString(entity.owningPlayer));
}
// Passing false gives a wanderer the plain key "wendrikWithColor", while the character still goes
// into its own placeholder.
KavonGameLog& KavonGameLog::WithWendrikFactionAndCharacterSeparate(const Entity& entity) {
  WithVar("[faction name]", GetFactionString(Faction(entity), 1, /*withCharacter=*/false));
  return WithVar("[character name]", GetCharacterString(entity.owningPlayer));
}

KavonGameLog& KavonGameLog::WithSuit(const Entity& entity) { return WithSuit(Suit(entity)); }
KavonGameLog& KavonGameLog::WithSuit(Suits suit) { return WithObject("[suit icon]", GetSuitString(suit)); }
KavonGameLog& KavonGameLog::WithPiece(const Entity& piece) { return WithObject("[piece]", GetPiece(piece)); }
// Puts the icons next to each other without a separator, whereas GetPieces() puts commas between
// them.
KavonGameLog& KavonGameLog::WithPieceList(const std::vector<Entity*>& pieces) {
  std::string icons;
  for (const Entity* piece : pieces) icons += GetPiece(*piece);
  return WithObject("[piece list]", std::move(icons));
}
KavonGameLog& KavonGameLog::WithItem(const Entity& item) { return WithObject("[item icon]", GetItem(item)); }
KavonGameLog& KavonGameLog::WithBuildingName(const Entity& building) {
  return WithBuildingName(BuildingType(building));
}
KavonGameLog& KavonGameLog::WithBuildingName(BuildingTypes type) {
  return WithVar("[building name]", GetBuildingString(type));
}
// Recruit, Battle and Build use their own names. Any other value falls back to Move, so the key
// then ends in "decree.move".
KavonGameLog& KavonGameLog::WithDecreeName(std::string_view placeholder, DecreeTypes column) {
  const bool hasName = column == DecreeTypes::Recruit || column == DecreeTypes::Battle || column == DecreeTypes::Build;
  return WithVar(placeholder, "playerinfo.skerradynasties.decree." +
                                  LowerCase(EnumUtil::GetName(hasName ? column : DecreeTypes::Move)));
}
KavonGameLog& KavonGameLog::WithName(const Entity& entity) {
  const auto name = entity.GetAttributeValue(TCAttributes::Name);
  return WithVar("[name]", name ? name->DisplayText() : "");
}
KavonGameLog& KavonGameLog::WithPerson(const Entity& seat) {
  const auto name = seat.GetAttributeValue(TCAttributes::Name);
  return WithObject(PersonPlaceholder, name ? name->DisplayText() : "");
}
KavonGameLog& KavonGameLog::WithAmt(int amount) { return WithObject("[X]", std::to_string(amount)); }
KavonGameLog& KavonGameLog::WithAmt2(int amount) { return WithObject("[X2]", std::to_string(amount)); }
KavonGameLog& KavonGameLog::WithAmt3(int amount) { return WithObject("[X3]", std::to_string(amount)); }

KavonGameLog& KavonGameLog::WithVar(std::string_view placeholder, std::string_view key) {
  text().WithVar(placeholder, key);
  return *this;
}
KavonGameLog& KavonGameLog::WithObject(std::string_view placeholder, std::string shown) {
  text().textVars.WithObject(placeholder, std::move(shown));
  return *this;
}

// Stores the ID and not a pointer, so the entry doesn't depend on how long the entity lives.
KavonGameLog& KavonGameLog::WithZoom(const Entity& place) {
  SetAttribute(KavonAttributes::ZoomArea, place.entityID);
  return *this;
}
KavonGameLog& KavonGameLog::WithCard(const EntityID& card) {
  SetAttribute(KavonAttributes::ActionLogCard, card);
  return *this;
}
KavonGameLog& KavonGameLog::WithHeaderType(LogHeaders type) {
  SetAttribute(KavonAttributes::LogHeaderType, type);
  return *this;
}

// LogText must be set, because the pointer is dereferenced without a test. The reference leads to
// the text object itself, so a change also shows in copies of the entry.
LocalizableTextVariables& KavonGameLog::text() { return *GetAttributeValue(TCAttributes::LogText); }

// An entry without a place to zoom to has an ID that converts to false, and the last part is left
// out.
std::string KavonGameLog::ToString() const {
  const EntityID zoom = GetAttributeValue(KavonAttributes::ZoomArea);
  return "KavonGameLog: " + GetAttributeValue(TCAttributes::LogText)->DisplayText() +
         (zoom ? " With Zoom to " + zoom.ToString() : "");
}

}  // namespace game

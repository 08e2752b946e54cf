/*
 * Turns a table of wanderer characters into archetypes, for one faction per call. A row's faction
 * decides whether it is taken, and the names of its enumerators supply the text keys and picture
 * names, so renaming an enumerator also changes which texts and pictures are looked up. A row may
 * leave out its items and its ability.
 */
#include <fmt/format.h>

#include <initializer_list>
#include <memory>
#include <utility>

#include "game/content/catalogue.h"

namespace game {
namespace {

using namespace abilities;
using namespace archetypes;
using namespace KavonAttributes;
using CoreAttributes::Name;
using Factions::Wendbot, Factions::Wendrik;
using enum ItemTypes;
using enum WendrikCharacters;

struct Character {
  ArchetypeID id;
  Factions faction;
  WendrikCharacters character;
  std::initializer_list<ItemTypes> items;  // the items that the character starts with
  AbilityID ability;
};

// clang-format off
constexpr Character characters[] = {
    {MenderArchetype,          Wendrik, Mender,    {Boot, Torch, Crossbow, Sword}, HideoutAbility},
    {PilfererArchetype,        Wendrik, Pilferer,  {Boot, Torch, TeaPot, Sword},   StealAbility},
    {SalvagerArchetype,        Wendrik, Salvager,  {Boot, Torch, Sack, Hammer},    SalvagerAbility},
    {AgitatorArchetype,        Wendrik, Agitator,  {GoldStack, Torch, Boot},       InstigateAbility},
    {WardenArchetype,          Wendrik, Warden,    {Boot, Torch, Sword, Sword}},  // no ability; joins others' battles
    {FirebrandArchetype,       Wendrik, Firebrand, {Boot, Boot, Torch, Crossbow},  ScorchedEarthAbility},

    // The automated wanderer has a script in place of abilities, and starts with random items.
    {WendbotPilfererArchetype, Wendbot, Pilferer},
    {WendbotSalvagerArchetype, Wendbot, Salvager},
    {WendbotMenderArchetype,   Wendbot, Mender},
};
// clang-format on

}  // namespace

void AddCharacters(KavonArchetypes& content, Factions wanted) {
  for (const auto& [id, faction, character, items, ability] : characters) {
    // A faction without rows adds nothing, so the registry can make this call for each automated
    // opponent although only Wendbot has characters.
    if (faction != wanted) continue;
    const std::string_view name = EnumUtil::GetName(character);
    // The Mender of Wendrik gets the key vorn.wendrik.mender and the picture Mender; that of
    // Wendbot gets vorn.wendbot.mender and WendbotMender.
    const std::string key = LowerCase(fmt::format("vorn.{}.{}", EnumUtil::GetName(faction), name));
    auto card = std::make_unique<KavonArchetype>(id);
    card->Has(ArchID, id)
        .Has(Name, Text(key))
        .Has(GameText, Text(key + ".text"))
        .Has(Faction, faction)
        .Has(CardImage, fmt::format("{}{}", faction == Wendbot ? "Wendbot" : "", name))
        .Has(WendrikCharacter, character);
    // The Warden and the Wendbot rows leave the ability out, so their archetypes have no
    // AbilityIDs at all rather than an empty list.
    if (ability) card->Has(AbilityIDs, {ability});
    if (items.size() > 0) card->Has(ItemList, items);
    content.Add(std::move(card));
  }
}

}  // namespace game

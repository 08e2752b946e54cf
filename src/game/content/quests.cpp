/*
 * Makes the quest cards from a table. The title depends only on the name of the quest and the
 * rules text only on its suit, while the picture needs both. Quests that differ just in their suit
 * therefore share a title, and only the archetype ID identifies a quest.
 */
#include <fmt/format.h>

#include <memory>
#include <utility>

#include "game/content/catalogue.h"

namespace game {
namespace {

using namespace archetypes;
using namespace KavonAttributes;
using CoreAttributes::Name;
using Suits::Fox, Suits::Mouse, Suits::Rabbit;
using enum ItemTypes;

// A quest, which a wanderer completes in a clearing of this suit by exhausting the two items.
struct Quest {
  ArchetypeID id;
  Suits suit;
  // Both items can be the same, as in bootpair. ItemList then contains Boot twice, which stands
  // for two separate boots.
  ItemTypes first;
  ItemTypes second;
  // Part of the title's key and of the picture name. It isn't always made of the two items: boot
  // and sack give bootsackhelp.
  std::string_view name;
};

// clang-format off
constexpr Quest quests[] = {
    {TorchHammerFox,      Fox,    Torch,  Hammer,    "torchhammer"},
    {BootPairMouse,       Mouse,  Boot,   Boot,      "bootpair"},
    {TeaGoldFox,          Fox,    TeaPot, GoldStack, "teagold"},
    {TorchCrossbowMouse,  Mouse,  Torch,  Crossbow,  "torchcrossbow"},
    {TorchCrossbowRabbit, Rabbit, Torch,  Crossbow,  "torchcrossbow"},
    {SwordPairRabbit,     Rabbit, Sword,  Sword,     "swordpair"},
    {SwordPairMouse,      Mouse,  Sword,  Sword,     "swordpair"},
    {TorchSwordMouse,     Mouse,  Torch,  Sword,     "torchsword"},
    {TorchSwordRabbit,    Rabbit, Torch,  Sword,     "torchsword"},
    {BootSackMouse,       Mouse,  Boot,   Sack,      "bootsackhelp"},
    {BootSackFox,         Fox,    Boot,   Sack,      "bootsackhelp"},
    {TeaBootFox,          Fox,    TeaPot, Boot,      "teaboot"},
    {TeaBootRabbit,       Rabbit, TeaPot, Boot,      "teaboot"},
    {TorchTeaRabbit,      Rabbit, Torch,  TeaPot,    "torchtea"},
    {TorchTeaFox,         Fox,    Torch,  TeaPot,    "torchtea"},
};
// clang-format on

}  // namespace

void AddQuests(KavonArchetypes& content) {
  for (const auto& [id, suit, first, second, name] : quests) {
    auto quest = std::make_unique<KavonArchetype>(id);
    // TorchTeaRabbit gets the title vorn.quest.torchtea, the text vorn.quest.clearingtype.rabbit
    // and the picture bunny_quest_torchtea, because pictures use another word for this suit.
    quest->Has(ArchID, id)
        .Has(Name, Text(fmt::format("vorn.quest.{}", name)))
        .Has(GameText, Text(fmt::format("vorn.quest.clearingtype.{}", SuitWord(suit))))
        .Has(CardImage, fmt::format("{}_quest_{}", PictureWord(suit), name))
        .Has(Suit, suit)
        .Has(Faction, Factions::Wendrik)
        .Has(ItemList, {first, second});
    content.Add(std::move(quest));
  }
}

}  // namespace game

#include <fmt/format.h>

#include <algorithm>
#include <initializer_list>
#include <memory>
#include <utility>

#include "game/content/catalogue.h"

// The cards of the shared deck. The last columns say what a card in the hand is worth to computer players. `value` is
// the same for all factions. `valueToFactions` is added to it for single factions.
//
// Most computer players also use this sum to decide which card to craft. But if the sum is below 65, they use the
// card's victory points instead. Persistent cards have no points. So these players never craft a persistent card that
// is worth less than 65 to them.

namespace game {
namespace {

using namespace abilities;
using namespace archetypes;
using namespace KavonAttributes;
using CoreAttributes::Name;
using Factions::VessaCult, Factions::Wendrik;
using Suits::Bird, Suits::Fox, Suits::Mouse, Suits::Rabbit;
using enum ItemTypes;

using CostSuits = std::initializer_list<Suits>;
using ValueToFactions = std::initializer_list<std::pair<const Factions, int>>;

// clang-format off

// ---- Favor cards: once crafted, they remove all enemy pieces but pawns from the clearings of their suit

struct FavorCard { ArchetypeID id; Suits suit; std::string_view name; };

constexpr FavorCard favorCards[] = {
    {FoxSweepFox,       Fox,    "foxsweep"},
    {MouseSweepMouse,   Mouse,  "mousesweep"},
    {RabbitSweepRabbit, Rabbit, "rabbitsweep"},
};

// ---- Item cards: once crafted, they take an item from the supply and score points

struct ItemCard { ArchetypeID id; Suits suit; ItemTypes item; std::string_view name; };

constexpr ItemCard itemCards[] = {
    {HomeBootsRabbit,  Rabbit, Boot,      "homeboots"},
    {CoinJarRabbit,    Rabbit, GoldStack, "coinjar"},
    {RoadBootsMouse,   Mouse,  Boot,      "roadboots"},
    {HiddenBagRabbit,  Rabbit, Sack,      "hiddenbag"},
    {BrewPotRabbit,    Rabbit, TeaPot,    "brewpot"},
    {CoinHoardMouse,   Mouse,  GoldStack, "coinhoard"},
    {FeatherBagBird,   Bird,   Sack,      "featherbag"},
    {BrewPotMouse,     Mouse,  TeaPot,    "brewpot"},
    {SwordMouse,       Mouse,  Sword,     "sword"},
    {FleetBootsBird,   Bird,   Boot,      "fleetboots"},
    {RoadBootsFox,     Fox,    Boot,      "roadboots"},
    {ForgeHammerFox,   Fox,    Hammer,    "forgehammer"},
    {PatchedBagFox,    Fox,    Sack,      "patchedbag"},
    {StowBagMouse,     Mouse,  Sack,      "stowbag"},
    {CrossbowBird,     Bird,   Crossbow,  "crossbow"},
    {CoinLevyFox,      Fox,    GoldStack, "coinlevy"},
    {BladeDealerBird,  Bird,   Sword,     "bladedealer"},
    {CrossbowMouse,    Mouse,  Crossbow,  "crossbow"},
    {TemperedBladeFox, Fox,    Sword,     "temperedblade"},
    {BrewPotFox,       Fox,    TeaPot,    "brewpot"},
};

// Cards that give the same item also have the same cost, text, points and value.
struct CraftedItem {
  ItemTypes item; CostSuits cost; int points; std::string_view text; int value; ValueToFactions valueToFactions;
};

constexpr CraftedItem craftedItems[] = {
    {Sack,      {Mouse},          1, "craftbag",       60, {{Wendrik, 10}}},
    {Boot,      {Rabbit},         1, "craftboot",      60},
    {Crossbow,  {Fox},            1, "crossbow",       60},
    {Hammer,    {Fox},            2, "forgehammer",    70},
    {Sword,     {Fox, Fox},       2, "craftsword",     70},
    {TeaPot,    {Mouse},          2, "brewpot",        70, {{Wendrik, 10}}},
    {GoldStack, {Rabbit, Rabbit}, 3, "craftcoinstack", 90},
};

// ---- Persistent cards: once crafted, they stay with their player, visible to everybody, and give them a power

struct PersistentCard {
  ArchetypeID id; Suits suit; CostSuits cost; AbilityID ability; std::string_view name; int value;
  ValueToFactions valueToFactions;
};

constexpr PersistentCard persistentCards[] = {
    {DuskMoveRabbit,   Rabbit, {Rabbit, Rabbit},         DusktrekAbility,    "duskmove",     45},
    {DawnBattleRabbit, Rabbit, {Rabbit, Rabbit},         DawnfightAbility,   "dawnbattle",   55},
    {SharedDrawRabbit, Rabbit, {Rabbit, Rabbit},         TwindrawAbility,    "shareddraw",   50, {{VessaCult, 25}}},
    {WarriorTitheFox,  Fox,    {Rabbit, Fox, Mouse},     LevymanAbility,     "warriortithe", 45,
     {{Wendrik, -45}, {VessaCult, -45}}},
    {HandPeekMouse,    Mouse,  {Mouse},                  HandpeekAbility,    "handpeek",     40},
    {RuleTallyBird,    Bird,   {Bird, Bird, Bird, Bird}, LandtitheAbility,   "ruletally",    95, {{Wendrik, -95}}},
    {CardSnatchFox,    Fox,    {Mouse, Mouse, Mouse},    PursesnatchAbility, "cardsnatch",   50},
    {CounterHitBird,   Bird,   {Mouse},                  BackblowAbility,    "counterhit",   65},
    {HitWardBird,      Bird,   {Fox},                    HitguardAbility,    "hitward",      80, {{Wendrik, -10}}},
    {PricedHitBird,    Bird,   {Fox, Fox},               HardstrikeAbility,  "pricedhit",    75, {{Wendrik, -10}}},
};

// ---- Cards that are never crafted: ambush cards and dominance cards

struct UncraftedCard { ArchetypeID id; Suits suit; std::string_view text; int value; };

constexpr UncraftedCard ambushCards[] = {
    {AmbushRabbit, Rabbit, "ambush.rabbit", 100},
    {AmbushBird,   Bird,   "ambush.any",    101},
    {AmbushFox,    Fox,    "ambush.fox",    100},
    {AmbushMouse,  Mouse,  "ambush.mouse",  100},
};

constexpr UncraftedCard dominanceCards[] = {
    {DominanceFox,    Fox,    "dominance.clearingtext.fox",    40},
    {DominanceMouse,  Mouse,  "dominance.clearingtext.mouse",  40},
    {DominanceRabbit, Rabbit, "dominance.clearingtext.rabbit", 40},
    {DominanceBird,   Bird,   "dominance.clearingtext.bird",   40},
};

// clang-format on

// Creates a card with the attributes that come first on every card. Its picture is named after its suit and its name.
std::unique_ptr<KavonArchetype> newCard(ArchetypeID id, Suits suit, std::string_view name, std::string_view text) {
  auto card = std::make_unique<KavonArchetype>(id);
  card->Has(ArchID, id)
      .Has(Name, Text(fmt::format("vorn.cardname.{}", name)))
      .Has(GameText, Text(fmt::format("vorn.cardtext.{}", text)))
      .Has(CardImage, fmt::format("{}_{}", PictureWord(suit), name));
  return card;
}

void addValue(KavonArchetype& card, int value, ValueToFactions valueToFactions) {
  card.Has(CardValue, value);
  if (valueToFactions.size() > 0) card.Has(PerFactionCardValue, valueToFactions);
}

void addFavorCards(KavonArchetypes& content) {
  for (const auto& [id, suit, name] : favorCards) {
    auto card = newCard(id, suit, name, name);
    card->Has(Suit, suit)
        .Has(CraftCost, {suit, suit, suit})
        .Has(CraftingType, CraftingTypes::Favor)
        .Has(CardValue, 100)
        .Has(AbilityIDs, {CardCraftAbility});
    content.Add(std::move(card));
  }
}

void addItemCards(KavonArchetypes& content) {
  for (const auto& [id, suit, item, name] : itemCards) {
    const CraftedItem& crafted = *std::ranges::find(craftedItems, item, &CraftedItem::item);
    auto card = newCard(id, suit, name, crafted.text);
    card->Has(Suit, suit)
        .Has(CraftCost, crafted.cost)
        .Has(ItemList, {item})
        .Has(CraftingType, CraftingTypes::OneTime)
        .Has(CardTraits, {CardTrait::GrantVP})
        .Has(VictoryPoints, crafted.points);
    addValue(*card, crafted.value, crafted.valueToFactions);
    card->Has(AbilityIDs, {CardCraftAbility});
    content.Add(std::move(card));
  }
}

void addPersistentCards(KavonArchetypes& content) {
  // The only persistent card without an ability of its own. Its trait is enough: the player can't be ambushed.
  auto guard = newCard(AmbushGuardMouse, Mouse, "ambushguard", "ambushguard");
  guard->Has(Suit, Mouse)
      .Has(CraftCost, {Mouse, Mouse})
      .Has(CraftingType, CraftingTypes::Persistent)
      .Has(CardTraits, {CardTrait::CannotBeAmbushed})
      .Has(CardValue, 85)
      .Has(AbilityIDs, {CardCraftAbility});
  content.Add(std::move(guard));

  for (const auto& [id, suit, cost, ability, name, value, valueToFactions] : persistentCards) {
    auto card = newCard(id, suit, name, name);
    card->Has(AbilityIDs, {ability, CardCraftAbility})
        .Has(Suit, suit)
        .Has(CraftCost, cost)
        .Has(CraftingType, CraftingTypes::Persistent);
    addValue(*card, value, valueToFactions);
    content.Add(std::move(card));
  }
}

void addAmbushCards(KavonArchetypes& content) {
  for (const auto& [id, suit, text, value] : ambushCards) {
    auto card = newCard(id, suit, "ambush", text);
    card->Has(Suit, suit).Has(CardTraits, {CardTrait::AmbushCard}).Has(CardValue, value);
    content.Add(std::move(card));
  }
}

void addDominanceCards(KavonArchetypes& content) {
  for (const auto& [id, suit, text, value] : dominanceCards) {
    const CardTrait how = suit == Bird ? CardTrait::CornerDominance : CardTrait::SuitDominance;
    auto card = newCard(id, suit, "dominance", text);
    card->Has(AbilityIDs, {ActivateDominanceAbility})
        .Has(Suit, suit)
        .Has(CardTraits, {CardTrait::DominanceCard, how})
        .Has(CardValue, value);
    content.Add(std::move(card));
  }
}

}  // namespace

void AddCards(KavonArchetypes& content) {
  addFavorCards(content);
  addItemCards(content);
  addPersistentCards(content);
  addAmbushCards(content);
  addDominanceCards(content);
}

}  // namespace game

/*
 * Keeps the game's fixed card lists as constant arrays and publishes each one as a span, so
 * handing out a deck copies no card ids. The arrays are private to this file. Other code reaches
 * them through the constants in StandardDecks, or by a scenario's deck name through ForScenario().
 * A new scenario deck therefore needs an array, a span that the header declares, and a branch in
 * ForScenario(). Nothing is shuffled here: the lists have a fixed order.
 */
#include "game/setup/standard_decks.h"

#include "game/content/archetype_ids.h"

namespace game {
namespace {

using namespace archetypes;

// 50 cards, five of them ambushes. A card that occurs several times in the deck is listed once per
// copy, so the number of entries is the size of the deck. Dominance cards aren't included; with
// all of dominanceCards added, the deck has 54.
constexpr ArchetypeID drawDeck[] = {
    FoxSweepFox,      MouseSweepMouse, RabbitSweepRabbit, HomeBootsRabbit,  CoinJarRabbit,    RoadBootsMouse,
    HiddenBagRabbit,  BrewPotRabbit,   CoinHoardMouse,    FeatherBagBird,   BrewPotMouse,     SwordMouse,
    FleetBootsBird,   RoadBootsFox,    ForgeHammerFox,    PatchedBagFox,    StowBagMouse,     CrossbowBird,
    CoinLevyFox,      BladeDealerBird, CrossbowMouse,     TemperedBladeFox, BrewPotFox,       AmbushGuardMouse,
    AmbushGuardMouse, DuskMoveRabbit,  DuskMoveRabbit,    DawnBattleRabbit, DawnBattleRabbit, SharedDrawRabbit,
    SharedDrawRabbit, WarriorTitheFox, WarriorTitheFox,   WarriorTitheFox,  HandPeekMouse,    HandPeekMouse,
    RuleTallyBird,    CardSnatchFox,   CardSnatchFox,     CounterHitBird,   CounterHitBird,   HitWardBird,
    HitWardBird,      PricedHitBird,   PricedHitBird,     AmbushRabbit,     AmbushBird,       AmbushBird,
    AmbushFox,        AmbushMouse};
// 36 cards: the drawDeck without its five ambushes and without nine other cards, such as
// RuleTallyBird.
constexpr ArchetypeID tutorial02Deck[] = {
    FoxSweepFox,     RabbitSweepRabbit, HomeBootsRabbit,  BrewPotRabbit,    CoinHoardMouse,   BrewPotMouse,
    SwordMouse,      RoadBootsFox,      ForgeHammerFox,   PatchedBagFox,    StowBagMouse,     CrossbowBird,
    CoinLevyFox,     CrossbowMouse,     BrewPotFox,       AmbushGuardMouse, AmbushGuardMouse, DuskMoveRabbit,
    DuskMoveRabbit,  DawnBattleRabbit,  DawnBattleRabbit, SharedDrawRabbit, SharedDrawRabbit, WarriorTitheFox,
    WarriorTitheFox, WarriorTitheFox,   HandPeekMouse,    HandPeekMouse,    CardSnatchFox,    CardSnatchFox,
    CounterHitBird,  CounterHitBird,    HitWardBird,      HitWardBird,      PricedHitBird,    PricedHitBird};
// 41 cards: the drawDeck without its ambushes, MouseSweepMouse, CoinHoardMouse, ForgeHammerFox and
// one of the two CounterHitBird. TutorialR01Deck views this array too, so a change here affects
// both decks.
constexpr ArchetypeID tutorial03Deck[] = {
    FoxSweepFox,      RabbitSweepRabbit, HomeBootsRabbit,  CoinJarRabbit,    RoadBootsMouse,  HiddenBagRabbit,
    BrewPotRabbit,    FeatherBagBird,    BrewPotMouse,     SwordMouse,       FleetBootsBird,  RoadBootsFox,
    PatchedBagFox,    StowBagMouse,      CrossbowBird,     CoinLevyFox,      BladeDealerBird, CrossbowMouse,
    TemperedBladeFox, BrewPotFox,        AmbushGuardMouse, AmbushGuardMouse, DuskMoveRabbit,  DuskMoveRabbit,
    DawnBattleRabbit, DawnBattleRabbit,  SharedDrawRabbit, SharedDrawRabbit, WarriorTitheFox, WarriorTitheFox,
    WarriorTitheFox,  HandPeekMouse,     HandPeekMouse,    RuleTallyBird,    CardSnatchFox,   CardSnatchFox,
    CounterHitBird,   HitWardBird,       HitWardBird,      PricedHitBird,    PricedHitBird};
constexpr ArchetypeID tutorial04Deck[] = {
    MouseSweepMouse,  RabbitSweepRabbit, HomeBootsRabbit, CoinJarRabbit,   RoadBootsMouse,   HiddenBagRabbit,
    CoinHoardMouse,   FeatherBagBird,    BrewPotMouse,    FleetBootsBird,  RoadBootsFox,     PatchedBagFox,
    StowBagMouse,     CrossbowBird,      CoinLevyFox,     BladeDealerBird, TemperedBladeFox, BrewPotFox,
    AmbushGuardMouse, AmbushGuardMouse,  DuskMoveRabbit,  DuskMoveRabbit,  DawnBattleRabbit, DawnBattleRabbit,
    SharedDrawRabbit, SharedDrawRabbit,  WarriorTitheFox, WarriorTitheFox, HandPeekMouse,    HandPeekMouse,
    RuleTallyBird,    CardSnatchFox,     CardSnatchFox,   CounterHitBird,  CounterHitBird,   HitWardBird,
    HitWardBird,      PricedHitBird,     PricedHitBird};
// 24 cards, the shortest of the tutorial lists. Like the others, it has no ambushes.
constexpr ArchetypeID tutorial05Deck[] = {
    RabbitSweepRabbit, RoadBootsMouse,   BrewPotRabbit,    FeatherBagBird, SwordMouse,       ForgeHammerFox,
    CrossbowBird,      TemperedBladeFox, AmbushGuardMouse, DuskMoveRabbit, DawnBattleRabbit, SharedDrawRabbit,
    WarriorTitheFox,   WarriorTitheFox,  WarriorTitheFox,  HandPeekMouse,  HandPeekMouse,    RuleTallyBird,
    CardSnatchFox,     CardSnatchFox,    CounterHitBird,   CounterHitBird, HitWardBird,      PricedHitBird};
// 20 different cards, each listed once. ForScenario() asks for two copies, which makes a deck of
// 40.
constexpr ArchetypeID itemsOnlyDeck[] = {
    HomeBootsRabbit, CoinJarRabbit, RoadBootsMouse,  HiddenBagRabbit, BrewPotRabbit,    CoinHoardMouse, FeatherBagBird,
    BrewPotMouse,    SwordMouse,    FleetBootsBird,  RoadBootsFox,    ForgeHammerFox,   PatchedBagFox,  StowBagMouse,
    CrossbowBird,    CoinLevyFox,   BladeDealerBird, CrossbowMouse,   TemperedBladeFox, BrewPotFox};
// One ambush of each suit. This isn't a count of those in drawDeck, which has AmbushBird twice.
constexpr ArchetypeID ambushCards[] = {AmbushBird, AmbushFox, AmbushMouse, AmbushRabbit};
constexpr ArchetypeID dominanceCards[] = {DominanceFox, DominanceMouse, DominanceRabbit, DominanceBird};
// 15 quests, five for each of fox, mouse and rabbit.
constexpr ArchetypeID wendrikQuestDeck[] = {TorchHammerFox,      BootPairMouse,   TeaGoldFox,     TorchCrossbowMouse,
                                            TorchCrossbowRabbit, SwordPairRabbit, SwordPairMouse, TorchSwordMouse,
                                            TorchSwordRabbit,    BootSackMouse,   BootSackFox,    TeaBootFox,
                                            TeaBootRabbit,       TorchTeaRabbit,  TorchTeaFox};
constexpr ArchetypeID wendriksDeck[] = {MenderArchetype,   PilfererArchetype, SalvagerArchetype,
                                        AgitatorArchetype, WardenArchetype,   FirebrandArchetype};
// The automated characters have ids of their own, and there are only three of them, against six in
// wendriksDeck.
constexpr ArchetypeID wendbotsDeck[] = {WendbotMenderArchetype, WendbotPilfererArchetype, WendbotSalvagerArchetype};
constexpr ArchetypeID skerraDynastiesLeaders[] = {ArtificerLeader, RallierLeader, VanguardLeader, WreckerLeader};

}  // namespace

namespace StandardDecks {

// With constinit, these spans are set before any code runs, so initializers of globals in other
// files can read them. The arrays have static storage, so the spans stay valid for the whole run.
constinit const Deck DrawDeck = drawDeck;
constinit const Deck Tutorial02Deck = tutorial02Deck;
constinit const Deck Tutorial03Deck = tutorial03Deck;
constinit const Deck Tutorial04Deck = tutorial04Deck;
constinit const Deck Tutorial05Deck = tutorial05Deck;
constinit const Deck TutorialR01Deck = tutorial03Deck;
constinit const Deck ItemsOnlyDeck = itemsOnlyDeck;
constinit const Deck AmbushCards = ambushCards;
constinit const Deck DominanceCards = dominanceCards;
constinit const Deck WendrikQuestDeck = wendrikQuestDeck;
constinit const Deck WendriksDeck = wendriksDeck;
constinit const Deck WendbotsDeck = wendbotsDeck;
constinit const Deck SkerraDynastiesLeaders = skerraDynastiesLeaders;

// The comparison is exact and case-sensitive. A misspelled name causes no error: the match gets
// the 50 cards of DrawDeck.
ScenarioDeck ForScenario(std::string_view name) {
  if (name == "Tutorial02") return {Tutorial02Deck};
  if (name == "Tutorial03") return {Tutorial03Deck};
  if (name == "Tutorial04") return {Tutorial04Deck};
  if (name == "Tutorial05") return {Tutorial05Deck};
  if (name == "TutorialR01") return {TutorialR01Deck};
  // The only deck with a second value. The other branches leave `copies` at its default of 1.
  if (name == "ItemsOnly") return {ItemsOnlyDeck, 2};
  return {DrawDeck};
}

}  // namespace StandardDecks
}  // namespace game

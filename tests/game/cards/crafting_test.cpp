/*
 * Crafts cards with workshops, trade posts and hammers, and checks what is exhausted, gained, told
 * and restored by taking the craft back. Most tests place crafting pieces, give a card and use its
 * craft ability through CraftCard. The favor tests then follow a craft that clears several
 * clearings and can be resumed halfway, with the clearings still to do kept in an attribute of the
 * player. The last test is about how exhaustion ends.
 */
#include "game/cards/crafting.h"

#include "engine/actions/events.h"
#include "engine/pickers/entity_pickers.h"
#include "game/cards/cards_test.h"
#include "game/cards/exhaust.h"
#include "game/content/ability_ids.h"
#include "game/entities/seats.h"
#include "game/factions/wendrik/wendrik_player.h"

namespace game {
namespace {

using namespace archetypes;
using enum Factions;
using Suits::Bird, Suits::Fox, Suits::Mouse, Suits::Rabbit;
using testing::Contains;
using testing::Not;

class Crafting : public CardsTest {
 protected:
  std::vector<std::string> CraftCard(Entity& card) { return Use(AbilityOf(card, abilities::CardCraftAbility)); }
  std::vector<Entity*> Supply() { return match->playmat->itemArea->Children(); }
};

TEST_F(Crafting, TradesACardForItsItemAndPointsAndTakesThatBack) {
  Entity& card = Give(ForgeHammerFox);
  AbilityDefinition& ability = AbilityOf(card, abilities::CardCraftAbility);
  // The card is in hand, but without a crafting piece its cost can't be paid.
  EXPECT_FALSE(CanUse(ability));
  Entity& workshop = Workshop(Fox);
  ASSERT_TRUE(CanUse(ability));

  EXPECT_THAT(Use(ability), ElementsAre("CraftExhaust {", "Exhaust at Warrior", workshop.Parent()->name + " ",
                                        "CraftExhaust at Warrior", "}", "CraftCard {", "Playable to Discard",
                                        "KavonItem to ItemArea", "IncreaseVP at OstrelBryx", "VPOnBoard at Warrior",
                                        "Log.Craft.Item", "}", "GeneralEvent {", "}"));
  Entity& hammer = *Current().itemArea->Children().at(0);
  EXPECT_EQ(ItemType(hammer), ItemTypes::Hammer);
  EXPECT_EQ(ItemSource(hammer), ItemSources::Crafted);
  EXPECT_EQ(VictoryPoints(Current()), 2);
  EXPECT_TRUE(IsExhausted(workshop));
  // The chosen card is remembered during the craft and has to be reset afterwards.
  EXPECT_EQ(Current().GetAttributeValue(KavonAttributes::ChosenCraftCard), EntityID::Empty);

  // Undoing has four parts to restore: the card, the item, the points and the fresh workshop.
  TakeBack();
  EXPECT_EQ(card.Parent(), Current().hand);
  EXPECT_THAT(Supply(), Contains(&hammer));
  EXPECT_EQ(VictoryPoints(Current()), 0);
  EXPECT_FALSE(IsExhausted(workshop));
}

TEST_F(Crafting, CountsOnceForAnAchievementThoughItIsTakenBack) {
  Workshop(Fox);
  Entity& card = Give(HitWardBird);
  EXPECT_THAT(CraftCard(card), Contains("GeneralEvent {"));
  for (int times = 0; times < 2; ++times) {
    TakeBack();
    // Crafting the same card again after taking it back is not announced again, so repeating the
    // pair can't raise a count.
    EXPECT_THAT(CraftCard(card), Not(Contains("GeneralEvent {")));
  }
  // The last craft of the loop was not taken back, so its workshop is exhausted and another card
  // needs a new one.
  Workshop(Fox);
  EXPECT_THAT(CraftCard(Give(ForgeHammerFox)), Contains("GeneralEvent {"));
}

TEST_F(Crafting, KeepsAPersistentCardAndRefreshesOnlyItsOwnPiecesWhenTakenBack) {
  Entity& usedBefore = Workshop(Fox);
  // Exhausted apart from the craft. Taking the craft back must leave this piece alone and refresh
  // the one that paid.
  Run(Make<Exhaust>(usedBefore));
  Entity& workshop = Workshop(Fox);
  Entity& card = Give(HitWardBird);
  EXPECT_THAT(CraftCard(card), Contains("Log.Craft.Persistent"));
  EXPECT_EQ(card.Parent(), Current().persistentArea);
  EXPECT_EQ(VictoryPoints(Current()), 0);

  TakeBack();
  EXPECT_EQ(card.Parent(), Current().hand);
  EXPECT_FALSE(IsExhausted(workshop));
  EXPECT_TRUE(IsExhausted(usedBefore));
}

// Four pieces stand ready, and the suits of those left fresh show which ones paid. For {Bird, Fox,
// Fox} the two foxes pay for their own suit and the bird takes the mouse, so the rabbit is left.
// Three birds would take Fox, Fox, Mouse in board order, but with CrossbowMouse in hand they take
// the rabbit instead of the mouse.
TEST_F(Crafting, ExhaustsThePiecesThatTheCostAsksFor) {
  struct Case {
    const char* what;
    std::vector<Suits> cost;
    std::vector<ArchetypeID> otherCards;
    std::vector<Suits> left;
  };
  // The pieces stand in the order of the board.
  const std::vector<Suits> pieces = {Fox, Fox, Mouse, Rabbit};
  const Case cases[] = {
      {"suit by suit", {Mouse, Fox}, {}, {Fox, Rabbit}},
      {"a bird among suits takes what is left", {Bird, Fox, Fox}, {}, {Rabbit}},
      {"birds take the first", {Bird, Bird, Bird}, {}, {Rabbit}},
      {"birds spare the best other card", {Bird, Bird, Bird}, {CrossbowMouse, BrewPotFox}, {Mouse}},
      {"and the first of equal ones", {Bird, Bird, Bird}, {ForgeHammerFox, BrewPotFox}, {Fox}},
      {"but none that takes too many", {Bird, Bird, Bird}, {TemperedBladeFox}, {Rabbit}},
  };
  for (const auto& [what, cost, otherCards, left] : cases) {
    // A new match for each case, so that neither exhausted pieces nor cards in hand carry over.
    Begin({OstrelBryx, SkerraDynasties});
    for (int index = 0; index < std::ssize(pieces); ++index) {
      // Overrides the suits of the first four nodes, which makes the order of the pieces known.
      Node(index).SetAttribute(KavonAttributes::Suit, pieces[index]);
      PlaceBuilding(OstrelBryx, BuildingTypes::Workshop, Node(index));
    }
    for (const ArchetypeID& other : otherCards) Give(other);
    Entity& card = Give(RuleTallyBird);
    // Replaces the card's own cost, so one card serves for the whole table.
    card.SetAttribute(KavonAttributes::CraftCost, cost);
    CraftCard(card);

    std::vector<Suits> fresh;
    for (Entity* piece : Current().GetUnexhaustedCraftLocations()) fresh.push_back(Suit(*piece->Parent()));
    EXPECT_EQ(fresh, left) << what;
  }
}

TEST_F(Crafting, AnUnlimitedSupplyGivesCopies) {
  match->matchInitData->unlimitedItemSupply = true;
  const std::vector<Entity*> supply = Supply();
  for (int crafted = 0; crafted < 2; ++crafted) {
    Workshop(Fox);
    CraftCard(Give(ForgeHammerFox));
  }
  // The supply holds the very same items after two crafts, so what the player received must be
  // copies.
  EXPECT_EQ(Supply(), supply);
  ASSERT_EQ(Current().itemArea->Children().size(), 2u);
  EXPECT_EQ(ItemSource(*Current().itemArea->Children().back()), ItemSources::Crafted);
}

TEST_F(Crafting, SomeScenariosRewardAPersonForEveryCraft) {
  for (const bool isComputer : {false, true}) {
    Begin({OstrelBryx, SkerraDynasties});
    match->matchInitData->scenarioRules.craftBonus = 2;
    if (isComputer) Current().SetAttribute(TCAttributes::IsAIPlayer, true);
    Workshop(Fox);
    CraftCard(Give(HitWardBird));
    // HitWardBird gives no points of its own, so the score is the bonus alone.
    EXPECT_EQ(VictoryPoints(Current()), isComputer ? 0 : 2);
    if (isComputer) continue;
    TakeBack();
    // The bonus is taken back together with the craft.
    EXPECT_EQ(VictoryPoints(Current()), 0);
  }
}

TEST_F(Crafting, TheTradingFactionOnlyShowsAPost) {
  Begin({EbblingCompany, SkerraDynasties});
  // The post of the wrong suit stands first on the board, so naming node 5 shows that the suit
  // decides.
  PlaceToken(EbblingCompany, TokenTypes::TradePost, Node(0)).SetAttribute(KavonAttributes::Suit, Mouse);
  Entity& post = PlaceToken(EbblingCompany, TokenTypes::TradePost, Node(5));
  post.SetAttribute(KavonAttributes::Suit, Fox);
  EXPECT_THAT(CraftCard(Give(HitWardBird)), Contains("BoardNode_5 "));
  // Showing a post doesn't use it up, unlike a workshop.
  EXPECT_FALSE(IsExhausted(post));
}

TEST_F(Crafting, AWandererExhaustsHammersAndPutsTheItemOnItsTrack) {
  RegisterWendrik();
  Begin({Wendrik, SkerraDynasties});
  auto& wanderer = dynamic_cast<WendrikPlayer&>(Current());
  // The suit comes from the clearing where the pawn stands, here Rabbit for a rabbit card.
  wanderer.Wendrik()->MoveTo(Clearings(Rabbit).front());
  for (int hammer = 0; hammer < 3; ++hammer) Create<KavonItem>(*match, ItemTypes::Hammer).MoveTo(wanderer.satchel);

  const auto told = CraftCard(Give(CoinJarRabbit));
  EXPECT_THAT(told,
              testing::IsSupersetOf({"UseCraft at Wendrik", "KavonItem to GoldArea", "IncreaseCardDraw at Wendrik"}));
  // Two of the three hammers paid for the card. Taking it back makes them fresh again and empties
  // the track.
  EXPECT_EQ(wanderer.FreshItems(ItemTypes::Hammer), 1);
  TakeBack();
  EXPECT_EQ(wanderer.FreshItems(ItemTypes::Hammer), 3);
  EXPECT_THAT(wanderer.goldArea->Children(), IsEmpty());
}

TEST_F(Crafting, AsAnActionOffersWhatCanBeCraftedAndLeavesNoAbilityChosen) {
  AbilityDefinition& ability = AbilityOf(Current(), abilities::CraftAbility);
  Give(BrewPotFox);
  Entity& card = Give(HitWardBird);
  EXPECT_FALSE(CanUse(ability));
  Workshop(Fox);
  EXPECT_TRUE(CanUse(ability));
  Context context(Current());
  // Both cards are in hand, but one workshop pays for just this one, so the other is not offered.
  EXPECT_THAT(dynamic_cast<EntityListTargetInformation&>(*ability.Targets(context).at(0)).validTargets,
              ElementsAre(card.entityID));
  const auto chosen = [&] { return Current().GetAttributeValue(KavonAttributes::ChosenAbility); };

  // Used without a target, the action crafts nothing. It must leave nothing to take back and no
  // ability marked as chosen.
  Use(ability);
  EXPECT_FALSE(CanTakeBack());
  EXPECT_EQ(chosen(), EntityID::Empty);

  EntityID meanwhile;
  // Looks at the attribute in the middle of the craft, as it is empty both before and after. It
  // has to be registered before the ability is used.
  Run(When(Make<AnonymousAction>([&](Context) { meanwhile = chosen(); }, *match), Event("PostCraft")));
  Use(ability, {&card});
  EXPECT_EQ(card.Parent(), Current().persistentArea);
  EXPECT_EQ(meanwhile, ability.entityID);
  EXPECT_EQ(chosen(), EntityID::Empty);
  TakeBack();
  EXPECT_EQ(card.Parent(), Current().hand);
}

// ---- Favours

class Favor : public Crafting {
 protected:
  // Supplies the three fox pieces that pay for the sweep. They stand together in the first fox
  // clearing.
  Entity& ReadyToSweep() {
    for (int piece = 0; piece < 3; ++piece) Workshop(Fox);
    return Give(FoxSweepFox);
  }
  // Keeps the lines that contain the part, in their order, so a test can check one kind of message
  // among many.
  static std::vector<std::string> Only(std::vector<std::string> told, std::string_view part) {
    std::erase_if(told, [&](const std::string& line) { return line.find(part) == std::string::npos; });
    return told;
  }
};

TEST_F(Favor, RemovesEnemiesFromTheClearingsOfItsSuitForGood) {
  Begin({SkerraDynasties, OstrelBryx, FenlowAlliance, Wendrik});
  Entity& card = ReadyToSweep();
  // The last fox clearing, apart from the workshops in the first one.
  KavonBoardNode& clearing = *Clearings(Fox).back();
  PlaceBuilding(OstrelBryx, BuildingTypes::Sawmill, clearing);
  Place(OstrelBryx, PieceTypes::Warrior, clearing);
  PlaceToken(OstrelBryx, TokenTypes::Wood, clearing);
  Entity& own = Place(SkerraDynasties, PieceTypes::Warrior, clearing);
  Entity& pawn = Place(Wendrik, PieceTypes::Pawn, clearing);
  Entity& elsewhere = Place(OstrelBryx, PieceTypes::Warrior, *Clearings(Mouse).front());

  const auto told = CraftCard(card);
  // The order matters here: the token goes first, then the warrior, then the building.
  EXPECT_THAT(Only(told, "Warrior to "),
              ElementsAre("Warrior to TokensArea", "Warrior to WarriorArea", "Warrior to BuildingsArea"));
  // One for each fox clearing, including those without enemies.
  EXPECT_EQ(Only(told, "FavorClearing").size(), 4u);
  // Own pieces, pawns and pieces in clearings of another suit are still on the board.
  for (Entity* piece : {&own, &pawn, &elsewhere}) EXPECT_TRUE(dynamic_cast<KavonBoardNode*>(piece->Parent()));
  // Three pieces were removed for two points.
  EXPECT_EQ(VictoryPoints(Current()), 2);
  EXPECT_EQ(clearing.GetAttributeValue(KavonAttributes::RulingFaction), SkerraDynasties);
  // The loss is noted under its clearing, with one entry for the one warrior.
  EXPECT_THAT(Player(OstrelBryx).GetAttributeValue(KavonAttributes::FieldHospitalLocations, {}).at(clearing.entityID),
              ElementsAre(1));
  // The pawn stays where it is, but its player is marked to damage items instead.
  EXPECT_TRUE(Player(Wendrik).GetAttributeValue(KavonAttributes::DamageThreeItems, false));
  // An empty list would count as a value here, so the attribute itself has to be gone once the
  // craft is over.
  EXPECT_FALSE(Current().GetAttributeValue(KavonAttributes::PendingFavorClearings));
  EXPECT_FALSE(CanTakeBack());
}

// The cult settles its losses after each clearing. Here that is a question, at which a match can be left.
class AskingSeat : public RulesSeat {
 public:
  using RulesSeat::RulesSeat;

  // Yields a question and waits for its answer, which stops the favor between clearings.
  Steps<ActionPtr> SettleLosses() override {
    auto pick = Make<SelectedFrom>(std::vector{this}, match);
    pick->Ask(*this, "settle");
    co_yield pick;
  }
};

TEST_F(Favor, GoesOnWithTheClearingsThatAreLeft) {
  Seats::Add<AskingSeat>("AskingSeat", {VessaCult});
  // Two answers leave the favor half done with 4 - 2 = 2 clearings pending; four answers finish
  // it, so resuming has nothing left to do.
  for (const std::size_t cleared : {2, 4}) {
    SCOPED_TRACE(cleared);
    Begin({OstrelBryx, VessaCult});
    Entity& card = ReadyToSweep();
    for (KavonBoardNode* clearing : Clearings(Fox)) {
      Place(VessaCult, PieceTypes::Warrior, *clearing);
      // Set by hand as a mark. If the rulers are not assigned again after the removal, the last
      // loop finds it.
      clearing->SetAttribute(KavonAttributes::RulingFaction, VessaCult);
    }
    CraftCard(card);
    for (std::size_t answered = 0; answered < cleared; ++answered) Decline();

    Resume();
    EXPECT_EQ(Current().GetAttributeValue(KavonAttributes::PendingFavorClearings, {}).size(), 4 - cleared);
    // Goes on from the stored list instead of crafting again, so the cost must not be paid twice
    // nor the craft logged twice.
    std::vector<std::string> told = Run(WithContext(ResumeFavorCraft(Current()), Current()));
    while (match->HasPendingResponse(question->counter)) std::ranges::move(Decline(), std::back_inserter(told));

    EXPECT_EQ(Only(told, " to "), std::vector<std::string>(4 - cleared, "Warrior to WarriorArea"));
    // With two clearings pending, both warriors are still to be moved but just one more clearing
    // is shown.
    EXPECT_EQ(Only(told, "FavorClearing").size(), cleared == 2 ? 1u : 0u);
    EXPECT_THAT(Only(told, "Exhaust"), IsEmpty());
    EXPECT_THAT(told, Not(Contains("Log.Favor.Craft")));
    for (KavonBoardNode* clearing : Clearings(Fox)) {
      EXPECT_NE(clearing->GetAttributeValue(KavonAttributes::RulingFaction), VessaCult);
    }
    // With the favor finished, resuming once more has no effect.
    EXPECT_THAT(Run(WithContext(ResumeFavorCraft(Current()), Current())), IsEmpty());
  }
}

// ---- Exhausting

TEST_F(Crafting, WhatIsExhaustedUntilAnEventIsFreshThenButStaysDamaged) {
  Entity& item = *Supply().front();
  item.SetAttribute(KavonAttributes::StatusList, {Statuses::Damaged});
  Run(WithContext(Until(Make<Exhaust>(item), Event("PostBattle")), Current()));
  // Exhausts the item again while it is already exhausted, this time without an end. The one event
  // must still make it fresh.
  Run(Targeting(Make<Exhaust>(*match), item));
  EXPECT_TRUE(IsExhausted(item));
  Run(FireEvent("PostBattle", *match));
  // Exhaustion and damage share this list, so ending the one must not clear the whole of it.
  EXPECT_THAT(item.GetAttributeValue(KavonAttributes::StatusList, {}), ElementsAre(Statuses::Damaged));
}

}  // namespace
}  // namespace game

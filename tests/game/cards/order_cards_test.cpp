/*
 * Plays order cards for an automated opponent. Each order is put on top of the deck and drawn,
 * which sets the active suit and may craft the card's item; DiscardOrderCard then moves the card
 * away and resets the suit. The tests compare the reported events and the state left on the bot.
 */
#include "game/cards/order_cards.h"

#include "game/cards/cards_test.h"
#include "game/factions/tickwell/vornbotic_player.h"

namespace game {
namespace {

using namespace archetypes;
using testing::Contains;
using testing::Not;

class OrderCards : public CardsTest {
 protected:
  OrderCards() {
    RegisterAutomatedOpponents();
    Begin({Factions::MechanicalOstrel, Factions::SkerraDynasties});
  }

  // Casting to a reference throws std::bad_cast if the current seat holds another kind of player.
  VornboticPlayer& Bot() { return dynamic_cast<VornboticPlayer&>(Current()); }
  Suits OrderSuit() { return Bot().GetAttributeValue(KavonAttributes::ActiveOrderSuit); }
  // Draws that card as the order.
  std::vector<std::string> Order(const ArchetypeID& card) {
    // Index 0 is the top of the deck, so the next draw takes exactly this card.
    Give(card).MoveTo(*match->playmat->deck, 0);
    return Run(DrawOrderCardAndMaybeCraft(Bot()));
  }
};

TEST_F(OrderCards, SteerTheTurnAndAreCraftedWhileTheirItemLasts) {
  EXPECT_THAT(Order(ForgeHammerFox), ElementsAre("DrawOrderCard {", "Playable to ActiveOrderZone", "}", "log.order",
                                                 "CraftCard {", "Playable to ActiveOrderZone", "KavonItem to ItemArea",
                                                 "IncreaseVP at MechanicalOstrel", "log.crafting.score", "}"));
  EXPECT_EQ(OrderSuit(), Suits::Fox);
  EXPECT_EQ(ItemType(*Bot().itemArea->Children().at(0)), ItemTypes::Hammer);
  EXPECT_EQ(VictoryPoints(Bot()), 1);

  EXPECT_THAT(Run(DiscardOrderCard(Bot())), ElementsAre("DiscardOrderCard {", "Playable to Discard", "}"));
  EXPECT_EQ(OrderSuit(), Suits::Invalid);

  // The hammer was taken by the first order, so the same card no longer crafts; the other two are
  // drawn as orders without any crafting.
  for (const ArchetypeID& card : {ForgeHammerFox, HitWardBird, FoxSweepFox}) {
    EXPECT_THAT(Order(card), Not(Contains("CraftCard {")));
    Run(DiscardOrderCard(Bot()));
  }
}

TEST_F(OrderCards, WithoutCardsThereIsNoOrder) {
  for (Entity* card : std::vector(match->playmat->deck->Children())) card->MoveTo(match->playmat->box);
  EXPECT_THAT(Run(DrawOrderCardAndMaybeCraft(Bot())), Not(Contains("log.order")));
  EXPECT_THAT(Run(DiscardOrderCard(Bot())), ElementsAre("DiscardOrderCard {", "}"));
}

TEST_F(OrderCards, OnlyItemsAreCrafted) {
  // Called directly with a card that makes no item, crafting opens and closes its event group and
  // reports an error in the log.
  EXPECT_THAT(Run(VornboticCraft(Bot(), Give(HitWardBird))), ElementsAre("CraftCard {", "}"));
  log.Expect(LogKind::Error, "Vornbots can only craft cards that produce items!");
}

}  // namespace
}  // namespace game

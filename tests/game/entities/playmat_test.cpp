/*
 * Starts matches with chosen factions and settings, then reads the piles and areas of the playmat
 * to check what setup put there. The fixture turns a pile into a list of archetype ids, which the
 * tests compare with fixed orders or with the lists in StandardDecks. Many tests call Begin
 * several times, and each later check reads the match started last. Changes to a shared settings
 * object pile up from one Begin to the next.
 */
#include "game/content/archetype_ids.h"
#include "game/entities/entity_names.h"
#include "game/kavon_match_test.h"
#include "game/setup/standard_decks.h"

namespace game {
namespace {

using namespace archetypes;
using enum Factions;
using testing::SizeIs;

class Playmat : public KavonMatchTest {
 protected:
  // The cards of a pile from the top down.
  static std::vector<ArchetypeID> cards(const Entity& pile) {
    std::vector<ArchetypeID> cards;
    for (const Entity* card : pile.Children()) cards.push_back(ArchID(*card));
    return cards;
  }
  // A deck of fewer cards than asked for would be padded with value-initialized ids, so the
  // comparison fails instead of reading past the end.
  std::vector<ArchetypeID> top(std::size_t count) {
    auto all = cards(*match->playmat->deck);
    all.resize(count);
    return all;
  }
  std::size_t deckSize() { return match->playmat->deck->Children().size(); }

  // The baseline for deck sizes: the tests state their expectations as this number plus the cards
  // that setup adds.
  const std::size_t usual = StandardDecks::DrawDeck.size();
};

TEST_F(Playmat, ShufflesTheDeckByTheSeedOfTheMatch) {
  Begin({OstrelBryx, SkerraDynasties});
  EXPECT_EQ(deckSize(), usual);
  EXPECT_THAT(top(6),
              ElementsAre(DuskMoveRabbit, AmbushFox, PricedHitBird, CoinHoardMouse, PricedHitBird, CardSnatchFox));

  Begin({OstrelBryx, SkerraDynasties, FenlowAlliance});
  // A third competing seat brings four more cards, which also changes the shuffled order from the
  // top.
  EXPECT_EQ(deckSize(), usual + 4);
  EXPECT_THAT(top(3), ElementsAre(WarriorTitheFox, PricedHitBird, DawnBattleRabbit));
}

TEST_F(Playmat, AddsDominanceCardsForThreePlayersWhoCompete) {
  // The comma operator finishes Begin before deckSize reads the new match. Two people and an
  // automated seat don't count as three who compete, so nothing is added.
  EXPECT_EQ((Begin({OstrelBryx, SkerraDynasties, AutomatedAlliance}), deckSize()), usual);

  auto settings = Settings({OstrelBryx, SkerraDynasties, FenlowAlliance});
  // One of the four extra cards is filtered out, which leaves three. The filter stays in these
  // settings for the starts that follow.
  settings->filterFromDeck->push_back(DominanceFox);
  EXPECT_EQ((Begin(settings), deckSize()), usual + 3);
  settings->SetCooperativeMode(true);
  EXPECT_EQ((Begin(settings), deckSize()), usual);
  settings->SetCooperativeMode(false);
  // Cooperative mode is switched off again first, so that the match type alone must keep the extra
  // cards away.
  settings->options["matchType"] = "Tutorial";
  EXPECT_EQ((Begin(settings), deckSize()), usual);
}

TEST_F(Playmat, BuildsTheDeckThatAScenarioWants) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->scenarioRules.deck = "ItemsOnly";
  // DominanceFox is stacked second but also filtered, so it leaves no gap: the three unshuffled
  // cards on top are the other three, in their given order.
  settings->deckStacking = {AmbushBird, DominanceFox, HitWardBird, SwordMouse};
  settings->deckNumberToNotShuffle = 3;
  *settings->filterFromDeck = {DominanceFox, CrossbowBird};
  *settings->addToDeck = {DominanceFox, CrossbowBird};
  Begin(settings);

  EXPECT_THAT(top(3), ElementsAre(AmbushBird, HitWardBird, SwordMouse));
  const std::vector<ArchetypeID> deck = cards(*match->playmat->deck);
  // Both cards are filtered and added at once. One copy of each remains, so the filter doesn't
  // swallow the added cards.
  EXPECT_EQ(std::ranges::count(deck, CrossbowBird), 1);
  EXPECT_EQ(std::ranges::count(deck, DominanceFox), 1);
  // The named list goes into the deck twice, so each of its cards counts double.
  EXPECT_EQ(std::ranges::count(deck, HomeBootsRabbit),
            2 * std::ranges::count(StandardDecks::ItemsOnlyDeck, HomeBootsRabbit));
}

TEST_F(Playmat, LaysOutItemsQuestsAndRuins) {
  Begin({OstrelBryx, Wendbot});
  std::map<ItemTypes, int> items;
  for (const Entity* item : match->playmat->itemArea->Children()) ++items[ItemType(*item)];
  using enum ItemTypes;
  EXPECT_EQ(items, (std::map<ItemTypes, int>{
                       {Sack, 2}, {Boot, 2}, {Crossbow, 1}, {Hammer, 1}, {Sword, 2}, {TeaPot, 2}, {GoldStack, 2}}));
  EXPECT_THAT(cards(*match->playmat->questsDeck), testing::UnorderedElementsAreArray(StandardDecks::WendrikQuestDeck));

  // A ruin takes one of the two slots of its clearing.
  EXPECT_THAT(Node(3).Children(), SizeIs(1));
  // Beside the ruin one slot is free, and a single building fills it. Node 12 and the box refuse a
  // building even while empty of them.
  EXPECT_TRUE(match->playmat->CanBuildAt(Node(3), Player(OstrelBryx)));
  Place(OstrelBryx, PieceTypes::Building, Node(3));
  EXPECT_FALSE(match->playmat->CanBuildAt(Node(3), Player(OstrelBryx)));
  EXPECT_FALSE(match->playmat->CanBuildAt(Node(12), Player(OstrelBryx)));
  EXPECT_FALSE(match->playmat->CanBuildAt(*match->playmat->box, Player(OstrelBryx)));

  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->skipRuins = true;
  Begin(settings);
  EXPECT_THAT(Node(3).Children(), IsEmpty());
  EXPECT_THAT(match->playmat->questsDeck->Children(), IsEmpty());
}

TEST_F(Playmat, SendsDiscardedCardsWhereTheyBelong) {
  Begin({OstrelBryx, VessaCult});
  KavonPlaymat& playmat = *match->playmat;
  Entity& dominance = playmat.CreateCard(DominanceFox, *playmat.deck);
  Entity& plain = playmat.CreateCard(AmbushFox, *playmat.deck);
  EXPECT_EQ(&playmat.GetDiscardFor(dominance), playmat.dominanceArea);
  EXPECT_EQ(&playmat.GetDiscardFor(plain), playmat.discard);

  // A player may receive all discarded cards, but not those that are discarded from the pile where they go.
  auto& cult = dynamic_cast<PlainSeat&>(Player(VessaCult));
  // The seat's own pile now takes even the dominance card, ahead of the usual areas. Once the card
  // lies in that pile, the redirection no longer applies and the dominance area is the answer
  // again, so a card is never discarded onto the pile it leaves.
  cult.discardDestination = cult.discard;
  EXPECT_EQ(&playmat.GetDiscardFor(dominance), cult.discard);
  dominance.MoveTo(cult.discard);
  EXPECT_EQ(&playmat.GetDiscardFor(dominance), playmat.dominanceArea);
}

}  // namespace
}  // namespace game

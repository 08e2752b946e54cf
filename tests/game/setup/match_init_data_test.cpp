/*
 * Checks the data a match is set up from: how it is copied, written as JSON and read back, and
 * what it answers about its seats and options. The helpers around it are checked too, namely
 * decks, the links between factions and archetypes, and the reading of option texts. Most cases
 * start from the same sample, built anew for each, so they are free to change it. No match is
 * begun; everything happens on plain values.
 */
#include "game/setup/match_init_data.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/match/save_data.h"
#include "foundation/messages/match_state.h"
#include "game/content/archetype_ids.h"
#include "game/setup/faction_utils.h"
#include "game/setup/game_options.h"
#include "game/setup/standard_decks.h"
#include "runtime/log_watch.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::HasSubstr;
using testing::IsEmpty;

// A sample with something in each field that copying treats in its own way. The first seat is a
// person whose list of random factions names one twice; the second is a computer, and neither has
// a faction yet.
std::shared_ptr<KavonMatchInitData> scenario() {
  auto data = std::make_shared<KavonMatchInitData>(GameID::New());
  data->scenarioName = "Campaign10";
  data->options["Timers"] = "90";
  data->deckStacking = {archetypes::AmbushFox};
  *data->addToDeck = {archetypes::AmbushBird};
  data->clientMatchOptions = std::make_shared<ClientMatchConfigData>();
  data->clientMatchOptions->maxPlayers = 4;
  data->clientMatchOptions->scenarioImage = "winter";
  auto seat = std::make_shared<KavonPlayerMatchInitData>("Ann");
  seat->allowedRandomFactions = {Factions::VessaCult, Factions::Wendrik, Factions::VessaCult};
  seat->startingBuildings = {{BuildingTypes::Roost, 3}};
  seat->tickwellConfig = std::make_shared<TickwellConfig>();
  data->kavonPlayers = {seat, std::make_shared<KavonPlayerMatchInitData>(2, AccountID())};
  return data;
}

TEST(KavonMatchInitData, ACopySharesOnlyWhatItShould) {
  const auto original = scenario();
  const auto copy = std::dynamic_pointer_cast<KavonMatchInitData>(original->Clone());
  EXPECT_EQ(copy->gameID, original->gameID);
  EXPECT_EQ(copy->scenarioName, "Campaign10");
  EXPECT_EQ(copy->options, original->options);
  EXPECT_EQ(copy->clientMatchOptions->maxPlayers, 4);
  // The picture is left out of the copy, though the number of players beside it is taken over.
  EXPECT_EQ(copy->clientMatchOptions->scenarioImage, "");
  EXPECT_EQ(original->clientMatchOptions->scenarioImage, "winter");

  // The two lists behave differently: the copy has a deckStacking of its own, but addToDeck is a
  // pointer to one list for both, so clearing it through the copy empties the original too.
  copy->deckStacking.clear();
  copy->addToDeck->clear();
  EXPECT_THAT(original->deckStacking, ElementsAre(archetypes::AmbushFox));
  EXPECT_THAT(*original->addToDeck, IsEmpty());

  const auto& seat = original->kavonPlayers[0];
  const auto& copied = copy->kavonPlayers[0];
  // Starting buildings are copied by value, so zone 5 stays in the copy. The config below is the
  // same object in both seats.
  copied->startingBuildings[0].zone = 5;
  EXPECT_EQ(seat->startingBuildings[0].zone, 3);
  EXPECT_EQ(copied->accountID, seat->accountID);
  EXPECT_EQ(copied->tickwellConfig, seat->tickwellConfig);
  // The repeated faction is dropped, and two of the three entries remain. The copy doesn't take
  // the list over, and an empty list stands for the released factions.
  EXPECT_THAT(seat->AllowedRandomFactions(), ElementsAre(Factions::VessaCult, Factions::Wendrik));
  EXPECT_THAT(copied->AllowedRandomFactions(), ElementsAreArray(FactionUtils::ReleasedFactions));
}

TEST(KavonMatchInitData, ComesBackFromItsText) {
  const auto original = scenario();
  original->specialClearings->push_back({7, 1.5});
  const std::string text = JSON::ToJSON(original);
  // The round trip below would succeed with any key names, as long as writing and reading agree.
  // These parts pin down the names themselves, and that factions are written by name.
  for (const char* part : {R"("AllowedRandomFactions":["VessaCult")", R"("ClientConfig":{"allowedFactions":[])",
                           R"("SpecialClearings":[{"clearingIndex":7,"weight":1.5}])", R"("TrainCost":1)"}) {
    EXPECT_THAT(text, HasSubstr(part));
  }
  const auto read = JSON::Deserialize<KavonMatchInitData>(text);
  ASSERT_TRUE(read);
  // Comparing texts covers each field that is written, without an equality operator for the data.
  EXPECT_EQ(JSON::ToJSON(read), text);

  // A list that is missing or null is an empty one.
  EXPECT_THAT(*JSON::Deserialize<KavonMatchInitData>(R"({"AddToDeck":null})")->addToDeck, IsEmpty());
}

TEST(KavonMatchInitData, KnowsItsSeats) {
  const auto data = scenario();
  EXPECT_THAT(data->GetAccountIDs(true), ElementsAre(data->kavonPlayers[0]->accountID));
  EXPECT_THAT(data->GetAccountIDs(false), ElementsAre(data->kavonPlayers[1]->accountID));
  // Neither seat has chosen a faction, so asking for Invalid finds the first of them. A faction
  // that nobody plays gives a null pointer.
  EXPECT_EQ(data->GetPlayerInitData(Factions::Invalid), data->kavonPlayers[0].get());
  EXPECT_EQ(data->GetPlayerInitData(Factions::Wendrik), nullptr);
}

TEST(KavonMatchInitData, IsCooperativeUnlessTheOptionSaysNo) {
  KavonMatchInitData data;
  // A missing option means no, but one that is present means yes unless it reads "False" or
  // "false"; even an empty text or "no" turns the mode on.
  EXPECT_FALSE(data.CooperativeMode());
  for (const auto& [value, cooperative] : std::initializer_list<std::pair<const char*, bool>>{
           {"True", true}, {"", true}, {"no", true}, {"False", false}, {"false", false}}) {
    data.options["CooperativeMode"] = value;
    EXPECT_EQ(data.CooperativeMode(), cooperative) << value;
  }
  data.SetCooperativeMode(true);
  EXPECT_EQ(data.options.at("CooperativeMode"), "true");
}

TEST(KavonMatchData, GivesItsKeyToEachGame) {
  const KavonMatchData data{.id = "Tutorial02", .matchInitData = scenario()};
  // The id goes into the options of the data handed out, not into the stored data, which can so
  // serve one game after another.
  EXPECT_EQ(data.GetMatchInitData()->options.at("scenario"), "Tutorial02");
  EXPECT_FALSE(data.matchInitData->options.contains("scenario"));
}

TEST(StandardDecks, HaveTheirSizes) {
  using namespace StandardDecks;
  std::size_t all = 0;
  for (const Deck& deck :
       {Tutorial02Deck, Tutorial03Deck, Tutorial04Deck, Tutorial05Deck, TutorialR01Deck, ItemsOnlyDeck, AmbushCards,
        DominanceCards, WendrikQuestDeck, WendriksDeck, WendbotsDeck, SkerraDynastiesLeaders}) {
    all += deck.size();
  }
  // Only the sum is compared, so adding a card to one of these decks means changing this number.
  EXPECT_EQ(all, 237u);
  // A seat without leaders of its own falls back to the standard ones.
  EXPECT_THAT(KavonPlayerMatchInitData().LeadersToUse(), ElementsAreArray(SkerraDynastiesLeaders));
}

TEST(FactionUtils, FindFactionsBothWays) {
  for (Factions faction : FactionUtils::ReleasedFactions) {
    EXPECT_EQ(FactionUtils::FactionForArchID(FactionUtils::ArchIDForFaction(faction)), faction);
    for (Factions other : FactionUtils::MutuallyExclusiveFactions(faction)) {
      // Exclusion must hold in both directions, or the result would depend on which faction was
      // chosen first.
      EXPECT_THAT(FactionUtils::MutuallyExclusiveFactions(other), testing::Contains(faction));
    }
  }
  // This faction has no archetype and yields an empty id. The way back throws both for an empty id
  // and for one that belongs to a card.
  EXPECT_FALSE(FactionUtils::ArchIDForFaction(Factions::DunmereDuchy));
  EXPECT_THROW(FactionUtils::FactionForArchID(ArchetypeID()), std::invalid_argument);
  EXPECT_THROW(FactionUtils::FactionForArchID(archetypes::AmbushFox), std::invalid_argument);
}

TEST(GameOptions, BadTextsDoNotStopAGame) {
  runtime::LogWatch log;
  // Entries may be numbers or names: 3 is read as Wendrik. Blank entries and the second 3 add
  // nothing, while 99 and Nobody are logged and skipped, which leaves two factions.
  EXPECT_THAT(ReadBannedFactions("3,VessaCult,,99,Nobody,3,"), ElementsAre(Factions::Wendrik, Factions::VessaCult));
  log.Expect(LogKind::Error, "99");
  log.Expect(LogKind::Error, "Nobody");

  EXPECT_EQ(TurnTimerSeconds({}), 60);
  EXPECT_EQ(TurnTimerSeconds({{"Timers", "90"}}), 90);
  // Empty, not a number, negative and too large for a 32-bit int: each falls back to 60 and is
  // logged, whereas a missing option gives 60 as well.
  for (const char* value : {"", "soon", "-5", "99999999999"}) {
    EXPECT_EQ(TurnTimerSeconds({{"Timers", value}}), 60) << value;
    log.Expect(LogKind::Error, "Timers");
  }
}

}  // namespace
}  // namespace game

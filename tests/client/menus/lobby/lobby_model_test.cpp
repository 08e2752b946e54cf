/*
 * Checks the data behind the lobby menus without opening a screen: how long a lost connection is
 * put up with, how a new game is set up and put into a request, and how a record from the lobby
 * turns into seats. The cases change an OnlineGameSetup or feed records to a PendingGameData, then
 * compare the seats as one line of text from seatsOf. One case sends the options of a setup
 * through a record, so that both directions have to agree.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "client/menus/lobby/online_game_setup.h"
#include "client/menus/lobby/outage.h"
#include "client/menus/lobby/pending_game.h"
#include "foundation/json/json.h"
#include "game/content/archetype_ids.h"
#include "runtime/log.h"

namespace client::menus {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum Factions;
using Texts = OrderedMap<std::string, std::string>;

// Returns the seats. "!" marks a faction that can't be changed, "#" such a type.
std::string seatsOf(const GameSetupData& setup) {
  std::string text;
  // A seat reads like "Human# Invalid!", type first and then faction. Invalid is what a seat shows
  // while no faction is chosen.
  for (const PlayerSlot& seat : setup.Seats())
    text += (text.empty() ? "" : ", ") + EnumUtil::ToString(seat.type) + (seat.playerTypeLocked ? "# " : " ") +
            EnumUtil::ToString(seat.faction) + (seat.factionLocked ? "!" : "");
  return text;
}

OnlineGameSetup gameByTurns() {
  KavonMatchConfigData config;
  config.SetLive(false);
  return OnlineGameSetup(config);
}

// Replaces the whole ban list, so bans from an earlier call are lifted unless they are named
// again. The config goes back through SetConfig, which lets the setup adjust seats that no longer
// fit.
void ban(OnlineGameSetup& setup, const std::vector<Factions>& banned) {
  KavonMatchConfigData config = setup.Config();
  config.Available = FactionsWithout(banned);
  setup.SetConfig(config);
}

TEST(Outage, ThatFollowsAnotherSoonGetsWhatIsLeftOfTheTime) {
  Outage outage;
  outage.Begin(100);
  EXPECT_EQ(outage.Deadline(), 130);
  EXPECT_FALSE(outage.IsRepeated());
  outage.End(110);
  // The first outage used 10 of its 30 seconds, so 20 are left at 150. The second uses 5 more. The
  // silent time from 155 to 165 then costs 10, which leaves 5 and again ends at 170.
  outage.Begin(150);
  EXPECT_EQ(outage.Deadline(), 170) << "While the connection worked, the time stood still";
  EXPECT_TRUE(outage.IsRepeated());
  outage.End(155);
  outage.Begin(165, /*wasSilent=*/true);
  EXPECT_EQ(outage.Deadline(), 170) << "A silent one didn't work";
  outage.End(170);
  outage.Begin(231);
  EXPECT_EQ(outage.Deadline(), 261) << "One that has stood for a minute is trusted again";
  EXPECT_FALSE(outage.IsRepeated());
}

TEST(OnlineGameSetup, AsksTheLobbyInItsOwnWords) {
  RegisterMenus();
  OnlineGameSetup setup = gameByTurns();
  // The type of seat 1 is locked, so this changes nothing. Of the next two seats one becomes a
  // computer player and the other closes, hence two people and one computer in the request.
  setup.ChangePlayerType(1, 1);
  setup.ChangePlayerType(2, 1);
  setup.ChangePlayerType(3, -1);
  // The whole text is compared, so the order of the keys counts too. 432000 seconds are the five
  // days of a game by turns.
  EXPECT_EQ(JSON::ToJSON(Value(ObjectPtr(setup.Request("Ada", false, true)))),
            R"({"name":"CreateLobbyGame","value":{"name":"Ada's Game","numberOfAIPlayers":1,"numberOfPlayers":2,)"
            R"("matchType":"Casual","password":"","playerOptions":{"AllowedRandomFactions":"EF"},"options":{)"
            R"("ChosenMap":"Fall","RandomFactions":"False","BannedFactions":"8,9","AIDifficulty":"1",)"
            R"("Timers":"432000","AIPlayerMetadata.0":"4;;1;0;;0;EF"}}})");

  ban(setup, {VessaCult});
  setup.ChangeFaction(0, 1);
  const auto request = setup.Request("Ada", true, false);
  EXPECT_EQ(request->options.at("BannedFactions"), "6,8,9");
  EXPECT_EQ(JSON::ToJSON(request->playerMetadata), R"({"Faction":"OstrelBryx","AdvancedMode":"true"})");
}

TEST(OnlineGameSetup, BansTakeFactionsAndSeatsAway) {
  // Wendrik stays although it is named, and SecondWendrik is the one missing. The ban of
  // OstrelBryx also costs MechanicalOstrel.
  EXPECT_THAT(FactionsWithout({OstrelBryx, Wendrik, VessaCult, FenlowAlliance}),
              ElementsAre(SkerraDynasties, Wendrik, ElectricSkerra, Wendbot, EbblingCompany, Invalid));

  OnlineGameSetup setup = gameByTurns();
  setup.ChangePlayerType(2, 2);
  // The Tickwell seat already holds MechanicalOstrel, which rules out OstrelBryx, so the first
  // step lands on SkerraDynasties.
  setup.ChangeFaction(0, 1);
  ban(setup, {VessaCult});
  EXPECT_EQ(seatsOf(setup), "Human# SkerraDynasties, Human# Invalid!, Tickwell MechanicalOstrel, Human Invalid!");

  // Too few factions remain for four seats, so the last one closes and its type is locked. Lifting
  // the bans unlocks it but doesn't open it again.
  ban(setup, {OstrelBryx, SkerraDynasties, Wendrik, SecondWendrik});
  EXPECT_EQ(seatsOf(setup), "Human# Invalid, Human# Invalid!, Human Invalid!, Off# Invalid!");
  ban(setup, {});
  EXPECT_EQ(seatsOf(setup), "Human# Invalid, Human# Invalid!, Human Invalid!, Off Invalid!");

  setup.ChangeFaction(0, 1);
  KavonMatchConfigData drawn = setup.Config();
  // Drawn factions take the user's choice away and lock it.
  drawn.RandomFactions = true;
  setup.SetConfig(drawn);
  EXPECT_THAT(seatsOf(setup), testing::StartsWith("Human# Invalid!,"));
}

class PendingGame : public testing::Test {
 protected:
  PendingGame() { SetLogToStderr(false); }
  ~PendingGame() override { SetLogToStderr(true); }

  KVLPendingGameMetadata Record(int humans, std::vector<AccountIDUsernameMetadata> players, int computers = 0,
                                Texts options = {}) const {
    return {.maximumPlayerSessionCount = humans,
            .aiPlayerCount = computers,
            .playersInGame = std::move(players),
            .matchType = "Live",
            .options = std::move(options)};
  }
  static AccountIDUsernameMetadata Stranger(Texts metadata = {}) { return {AccountID::New(), "Bob+1234", metadata}; }
  AccountIDUsernameMetadata User(Texts metadata = {}) const { return {user, "Ada", metadata}; }

  const AccountID user = AccountID::New();
  std::vector<std::string> errors;
  // Declared after errors and so destroyed before it. The listener can't write into a vector that
  // is gone.
  const Subscription log = ListenToLog([this](const LogEntry& entry) { errors.push_back(entry.Text); });
};

TEST_F(PendingGame, KeepsASeatForTheUserAndTheirChoiceWhileItCanBeHad) {
  const auto bob = Stranger({{"Faction", "OstrelBryx"}});
  PendingGameData game(Record(3, {bob}, 1), user);
  EXPECT_EQ(seatsOf(game), "Human# OstrelBryx!, Human# Invalid, Human# Invalid!, CPU# Invalid!");
  // Bob has OstrelBryx, so the user gets SkerraDynasties. Bob's own seat is locked and ignores the
  // next call.
  game.ChangeFaction(1, 1);
  game.ChangeFaction(0, 1);

  // The second stranger takes index 1, and the user's reserved seat moves to index 2 together with
  // its choice.
  game.UpdateWith(Record(3, {bob, Stranger()}, 1));
  EXPECT_EQ(seatsOf(game), "Human# OstrelBryx!, Human# Invalid!, Human# SkerraDynasties, CPU# Invalid!");
  game.UpdateWith(Record(3, {bob, Stranger({{"Faction", "SkerraDynasties"}})}, 1));
  EXPECT_EQ(game.Seats()[2].faction, Invalid);
  EXPECT_TRUE(game.HasJustLostFaction());
  game.ChangeFaction(2, 1);
  EXPECT_FALSE(game.HasJustLostFaction());

  game.UpdateWith(Record(3, {bob, User({{"Faction", "Wendrik"}})}, 1));
  EXPECT_EQ(seatsOf(game), "Human# OstrelBryx!, Human# Wendrik!, Human# Invalid!, CPU# Invalid!");
  EXPECT_FALSE(game.CanStartEarly());
  // The user now comes first in the record, where Bob stood before. That place, with somebody else
  // present, allows the early start.
  game.UpdateWith(Record(3, {User(), Stranger()}, 1));
  EXPECT_TRUE(game.CanStartEarly());

  game.UpdateWith(Record(2, {bob, Stranger()}));
  EXPECT_EQ(game.OwnSeat(), std::nullopt);
  EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(PendingGame, ShowsWhatItsCreatorHasSetUp) {
  OnlineGameSetup setup = gameByTurns();
  ban(setup, {SecondWendrik});
  setup.ChangePlayerType(2, 2);
  // One step back from the first choice reaches Wendbot, the last one.
  setup.ChangeFaction(2, -1);
  TickwellConfigData& wendbot = setup.EditSeats()[2].tickwell;
  wendbot = {.difficulty = VornbotDifficulty::Nightmare, .character = WendrikCharacters::Mender};
  wendbot.traits[2] = TraitsForFaction(Wendbot)[2];

  // Computers sit behind the three seats for people, so what was index 2 in the setup is index 3
  // here.
  const PendingGameData game(Record(3, {Stranger()}, 1, setup.Request("Bob", false, true)->options), user);
  EXPECT_EQ(game.Seats()[3].faction, Wendbot);
  EXPECT_EQ(game.Seats()[3].tickwell, wendbot);
  EXPECT_TRUE(game.Config().CoopMode);
  EXPECT_EQ(game.Config().TurnTimer, std::chrono::days(5));
  EXPECT_THAT(game.Config().Banned(), ElementsAre(SecondWendrik));
}

TEST_F(PendingGame, PassesOverWhatMakesNoSense) {
  // Two seats for people leave room for two of the million computers. Bans are accepted as numbers
  // or names, and what can't be used is dropped or replaced by a default, with three log entries
  // in all.
  const PendingGameData game(Record(2, {Stranger({{"Faction", "Wendbot"}})}, 1'000'000,
                                    {{"Timers", "-5"},
                                     {"AIDifficulty", "77"},
                                     {"ChosenMap", "Lake"},
                                     {"BannedFactions", "0,x,4,VessaCult"},
                                     {"AIPlayerMetadata.0", "junk"},
                                     {"AIPlayerMetadata.1", "11;;0;999;7,x;999"}}),
                             user);
  EXPECT_EQ(seatsOf(game), "Human# Invalid!, Human# Invalid, CPU# Invalid!, Tickwell# ElectricSkerra!");
  EXPECT_THAT(game.Config().Banned(), ElementsAre(OstrelBryx, VessaCult));
  EXPECT_EQ(game.Config().TurnTimer, std::nullopt);
  EXPECT_EQ(game.Config().AILevel, 1);
  EXPECT_THAT(errors, ElementsAre(HasSubstr("unknown faction"), HasSubstr("bad Faction"), HasSubstr("deserialize")));

  // Six copies of one stranger, all with the same id, still make four seats. Negative counts do no
  // harm either.
  const PendingGameData crowd(Record(-1, {6, Stranger()}, -1), user);
  EXPECT_EQ(crowd.Seats().size(), 4u);
  EXPECT_TRUE(crowd.IsFull());
}

TEST_F(PendingGame, KnowsWhenFactionsDoNotGoRound) {
  const Texts ostrel{{"Faction", "OstrelBryx"}}, onlyOstrel{{"AllowedRandomFactions", "1"}};
  const Texts twoLeft{{"BannedFactions", "2,3,5,6,7"}};
  // Free seats don't count, but the user does, even before joining. With two factions left, one
  // stranger and the user can play, while two strangers and the user are three and can't.
  const std::pair<KVLPendingGameMetadata, bool> cases[] = {
      {Record(3, {Stranger(ostrel), User()}), true},
      {Record(3, {Stranger(ostrel), User(ostrel)}), false},
      {Record(3, {Stranger(onlyOstrel), User(ostrel)}), false},
      {Record(4, {Stranger()}, 0, twoLeft), true},
      {Record(4, {Stranger(), Stranger()}, 0, twoLeft), false},
      {Record(3, {Stranger(onlyOstrel)}, 1, {{"AIPlayerMetadata.0", "10;;0;5;;0"}}), false},
  };
  for (const auto& [record, areEnough] : cases) {
    const PendingGameData game(record, user);
    EXPECT_EQ(game.EnoughFactionsLeft(), areEnough) << seatsOf(game);
  }
}

}  // namespace
}  // namespace client::menus

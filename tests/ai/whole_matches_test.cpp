/*
 * Plays whole matches between computer players, alone, against a person who does the bare minimum,
 * or as a team against automated opponents, and checks that they end with a winner. Seat() turns
 * factions, characters, level and seed into settings and starts the match; Play() also runs the
 * message loop until it is over or time is up. TeamMatch listens to the messages on the way and
 * keeps count of the pieces, to catch a partner being harmed. Several tests use the level as the
 * index of a table and as the seed, so they rely on the three levels being 0, 1 and 2.
 */
#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <map>

#include "ai/challenges.h"
#include "ai/profile/ai_profile.h"
#include "ai/register.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/sequence_messages.h"
#include "game/battle/battle_phases.h"
#include "game/battle/battle_sides.h"
#include "game/board/piece_counts.h"
#include "game/content/archetype_ids.h"
#include "game/entities/partners.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/played_match_test.h"
#include "game/setup/faction_utils.h"
#include "game/setup/game_options.h"
#include "game/setup/standard_decks.h"

namespace ai {
namespace {

using enum Factions;

// The fixture fails for any error in the log. If a computer player throws, its question is answered all the same, but
// the error is logged.
class ComputerMatch : public PlayedMatchTest {
 protected:
  ComputerMatch() {
    RegisterAI();
    // The scenarios, where a person sits at the table, switch this on again.
    computerPlaysOn = false;
  }
  ~ComputerMatch() override { IAIProfile::make = nullptr; }

  bool isTeam = false;  // whether the computers are a team against the automated opponents

  void Play(int level, int seed, const std::vector<Factions>& factions = {OstrelBryx, SkerraDynasties, FenlowAlliance},
            const std::vector<WendrikCharacters>& characters = {}) {
    Seat(level, seed, factions, characters);
    // Five questions take a second; a match has a few hundred.
    loop.RunUntil([&] { return IsOver(); }, 600);
    // If the time runs out, the message tells the turn and where the main thread of the match is
    // stuck.
    EXPECT_TRUE(IsOver()) << "in turn " << match->playmat->OnTurn() << ": "
                          << match->GetThread(MatchThread::Main).DebugInfo();
  }

  // Starts a match without playing it.
  void Seat(int level, int seed, const std::vector<Factions>& factions,
            const std::vector<WendrikCharacters>& characters) {
    const auto settings = Settings(factions);
    // The characters belong to the first seats in order, so there may be fewer of them than
    // factions but not more.
    for (std::size_t seat = 0; seat < characters.size(); ++seat) {
      settings->kavonPlayers[seat]->startingCharacter = characters[seat];
    }
    if (isTeam) settings->SetCooperativeMode(true);
    settings->randomSeed = seed;
    // Even seeds get one map and odd seeds the other. Seed 4 is played on Fall and seed 1 on
    // Winter.
    settings->chosenMap = seed % 2 == 0 ? MapLayout::Fall : MapLayout::Winter;
    for (const auto& seat : settings->kavonPlayers) {
      seat->isHuman = false;
      seat->aiLevel = level;
      // Only the automated factions need the configuration that follows.
      if (!FactionUtils::IsTickwellFaction(seat->faction)) continue;
      seat->tickwellConfig = Make<TickwellConfig>();
      seat->tickwellConfig->traits.assign(4, archetypes::VornboticRandomTrait);
      // The seed picks one of the first three cards, so seeds 0 and 3 give the same character.
      seat->tickwellConfig->character = StandardDecks::WendbotsDeck[seed % 3];
    }
    Start(settings);
  }
};

TEST_F(ComputerMatch, OfEveryLevelEndsWithAWinner) {
  for (const int level : {AIConstants::Novice, AIConstants::Normal, AIConstants::Hard}) {
    // One odd and one even seed, so that both maps are played at each level.
    for (const int seed : {1, 2}) {
      SCOPED_TRACE(fmt::format("level {}, seed {}", level, seed));
      Play(level, seed);
      EXPECT_TRUE(match->WinnerExists());
    }
  }
}

TEST_F(ComputerMatch, OfWanderersEndsWithAWinnerWhateverTheirCharacters) {
  using enum WendrikCharacters;
  // Each level takes its own pair, and together the three matches cover all six characters.
  const std::vector<WendrikCharacters> pairs[] = {{Agitator, Warden}, {Firebrand, Mender}, {Pilferer, Salvager}};
  for (const int level : {AIConstants::Novice, AIConstants::Normal, AIConstants::Hard}) {
    SCOPED_TRACE(level);
    Play(level, level, {Wendrik, SecondWendrik, OstrelBryx, level == 1 ? SkerraDynasties : FenlowAlliance},
         pairs[level]);
    EXPECT_TRUE(match->WinnerExists());
  }
}

// The person does no more than the rules demand. The match is resumed once.
TEST_F(ComputerMatch, OfEveryScenarioSurvivesAResumeAndEnds) {
  const struct {
    const char* name;
    Factions person;
    Factions computer;
  } scenarios[] = {{"Campaign09", SkerraDynasties, OstrelBryx},
                   {"Campaign12", FenlowAlliance, OstrelBryx},
                   {"Campaign15", FenlowAlliance, SkerraDynasties},
                   {"Campaign22", OstrelBryx, SkerraDynasties},
                   {"Campaign26", SkerraDynasties, OstrelBryx},
                   {"Campaign31", SkerraDynasties, OstrelBryx},
                   {"Campaign32", SkerraDynasties, OstrelBryx},
                   {"Campaign34", Wendrik, OstrelBryx},
                   {"Campaign35", Wendrik, SkerraDynasties},
                   {"Campaign36", Wendrik, OstrelBryx},
                   {"Campaign38", FenlowAlliance, OstrelBryx},
                   {"Campaign40", OstrelBryx, FenlowAlliance},
                   {"CampaignR1", VessaCult, OstrelBryx},
                   {"CampaignR2", VessaCult, SkerraDynasties},
                   {"CampaignR7", EbblingCompany, OstrelBryx},
                   {"CampaignR11", EbblingCompany, SkerraDynasties},
                   {"WinterCampaign2", SkerraDynasties, OstrelBryx},
                   {"WinterCampaign5", Wendrik, OstrelBryx},
                   {"WinterCampaign6", SkerraDynasties, OstrelBryx}};
  // The given condition is tested between the person's answers. The answer to a destination
  // question is given in the test itself, by taking the first one on offer.
  const auto playUntil = [&](const auto& isThere) {
    PlayUntil([&] {
      // The decree would ask for a cancelled move again and again.
      if (IsAt("SelectDestination")) Choose(*Offered().front());
      return isThere();
    });
  };
  computerPlaysOn = true;
  // Kept in a variable because the loop refers to presets inside this list.
  const auto presets = AllChallenges();
  for (const auto& [name, person, computer] : scenarios) {
    SCOPED_TRACE(name);
    const auto settings = Settings({person, computer});
    // The name has to be among the presets, as the result of the search is used at once.
    const auto& preset = **std::ranges::find(presets, name, [](const auto& each) { return each->scenarioName; });
    settings->scenarioName = name;
    // The scenario brings its own rules and options. The type of match is added afterwards, so
    // that copying the options does not overwrite it.
    settings->scenarioRules = preset.scenarioRules;
    settings->options = preset.options;
    settings->options["matchType"] = KavonMatchTypes::ChallengeType;
    // A low target keeps the nineteen matches short.
    settings->scoreToWin = 8;
    // The settings list the person first, so the second seat is the computer's.
    settings->kavonPlayers[1]->isHuman = false;
    Start(settings);
    // In one scenario a turmoil loses the match, perhaps in the first turn.
    playUntil([&] { return IsOver() || match->playmat->OnTurn() >= 2; });
    // A match that was lost before the second turn has nothing left to resume.
    if (!IsOver()) {
      Reload();
      playUntil([&] { return IsOver(); });
    }
    EXPECT_TRUE(match->WinnerExists());
  }
}

// The others see the dominance coming, so it holds on one board of five. VORN_BOARDS=N looks at N boards of each level,
// and prints how many held.
TEST_F(ComputerMatch, ADominanceThatIsLaidDownAsATurnEndsSeldomHoldsForARound) {
  const char* asked = std::getenv("VORN_BOARDS");
  // Text that is not a number gives 0 boards. The loop is then skipped, and 0 held of 0 passes.
  const int wanted = asked ? std::atoi(asked) : 40;
  const std::pair<Suits, ArchetypeID> cards[] = {{Suits::Fox, archetypes::DominanceFox},
                                                 {Suits::Mouse, archetypes::DominanceMouse},
                                                 {Suits::Rabbit, archetypes::DominanceRabbit}};
  for (const int level : {AIConstants::Normal, AIConstants::Hard}) {
    int boards = 0, held = 0;
    // Counts boards and not seeds: a match that ends before the card can be laid down is skipped,
    // and the next seed is tried.
    for (int seed = 1; boards < wanted; ++seed) {
      Seat(level, seed, {OstrelBryx, SkerraDynasties, FenlowAlliance}, {});
      KavonPlayerEntity& ostrel = Player(OstrelBryx);
      const std::pair<Suits, ArchetypeID>* card = nullptr;
      // Besides answering, this sets the card to lay down. Card points to a usable entry only
      // after the answer was yes.
      const auto mayLayDown = [&] {
        // Skerra sits after Ostrel, so its turn means that Ostrel's has just ended. Ten points are
        // the least with which a dominance may be activated here.
        if (match->CurrentPlayer() != &Player(SkerraDynasties) || VictoryPoints(ostrel) < 10) return false;
        if (ostrel.GetAttributeValue(KavonAttributes::ActivatedDominance)) return false;
        const auto ruled = ostrel.GetControlledNodes(false);
        card = std::ranges::find_if(cards, [&](const auto& each) {
          // Three ruled clearings of the suit are what the dominance asks for, so it would hold if
          // nobody did anything.
          return std::ranges::count(ruled, each.first, [](const Entity* node) { return Suit(*node); }) >= 3;
        });
        return card != std::end(cards);
      };
      loop.RunUntil([&] { return IsOver() || mayLayDown(); }, 600);
      // Also keeps the code below from using a card that was not found.
      if (IsOver()) continue;
      // The card is put down by hand and not played, so the attribute that makes the dominance
      // count has to be set as well.
      PutCard(card->second, *ostrel.persistentArea);
      ostrel.SetAttribute(KavonAttributes::ActivatedDominance, card->first);
      // Enough turns for Ostrel to come round again. With three players, a card laid down in turn
      // 20 is watched through turn 23, and Ostrel's own turn is 22.
      const int round = match->playmat->OnTurn() + static_cast<int>(match->players.size());
      loop.RunUntil([&] { return IsOver() || match->playmat->OnTurn() > round; }, 600);
      ++boards;
      // Adds 1 if Ostrel has won and 0 otherwise. A match still running counts as a dominance that
      // was broken.
      held += IsOver() && match->Winner() == ostrel.accountID;
    }
    if (asked) std::cout << "level " << level << ": " << held << " of " << boards << " held\n";
    // The few boards of a normal run get a wider limit: at most 13 of 40 may hold, which is a
    // third. With a chosen number the limit is a quarter, so 25 of 100.
    EXPECT_LE((asked ? 4 : 3) * held, boards) << "level " << level;
  }
}

TEST_F(ComputerMatch, WithTheCultEndsWithAWinner) {
  const std::vector<Factions> others[] = {
      {OstrelBryx, SkerraDynasties}, {FenlowAlliance, Wendrik, OstrelBryx}, {SkerraDynasties}};
  for (const int level : {AIConstants::Novice, AIConstants::Normal, AIConstants::Hard}) {
    SCOPED_TRACE(level);
    // A copy, since the cult is added as the last player.
    std::vector<Factions> factions = others[level];
    factions.push_back(VessaCult);
    Play(level, level, factions);
    EXPECT_TRUE(match->WinnerExists());
    // Winning is not asked of the cult, but it must have scored with its gardens at least once.
    EXPECT_GT(Player(VessaCult).pointSources["scoreGardens"], 0);
  }
}

TEST_F(ComputerMatch, WithTheTraderEndsWithAWinner) {
  for (const int level : {AIConstants::Novice, AIConstants::Normal, AIConstants::Hard}) {
    SCOPED_TRACE(level);
    Play(level, level, {EbblingCompany, OstrelBryx, Wendrik, level == 1 ? SkerraDynasties : FenlowAlliance});
    EXPECT_TRUE(match->WinnerExists());
    EXPECT_GT(Points(EbblingCompany), 0);
  }
}

TEST_F(ComputerMatch, AgainstAutomatedOpponentsWithAllTheirTraitsEndsWithAWinner) {
  const std::vector<Factions> tables[] = {{MechanicalOstrel, ElectricSkerra, AutomatedAlliance, Wendbot},
                                          {MechanicalOstrel, FenlowAlliance, Wendbot, VessaCult},
                                          {OstrelBryx, ElectricSkerra, AutomatedAlliance, Wendrik},
                                          {ElectricSkerra, Wendbot, VessaCult, EbblingCompany}};
  // The seed is also the index of the table, so the maps alternate from one table to the next.
  for (int seed = 0; seed < std::ssize(tables); ++seed) {
    SCOPED_TRACE(seed);
    Play(AIConstants::Normal, seed, tables[seed]);
    EXPECT_TRUE(match->WinnerExists());
  }
}

// A team of computers against automated opponents. Records who loses pieces in the turn of a partner.
class TeamMatch : public ComputerMatch {
 protected:
  TeamMatch() { isTeam = true; }

  std::vector<std::string> harm;
  bool wasAlone = false;  // whether at some time no opponent had a piece on the map

 private:
  void beforeStart() override {
    // The keys are players of the match before. The counts have to start anew, or a new player
    // could seem to have lost pieces.
    pieces.clear();
    // Whether the decree leaves a choice is noted as the battle starts, and used later when pieces
    // fall. The reaction belongs to one match, so it is added before each start.
    const auto seeChoice = [this](Context) { decreeHasNoChoice = attacksOnlyPartners(*match->CurrentPlayer()); };
    match->eventReactor.When("BattleStarted", Make<AnonymousAction>(seeChoice, *match));
  }

  void afterMessage(const MessagePtr& message) override {
    // Only a moved entity can change the counts, so other messages are passed over.
    const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
    if (!sequence || !dynamic_cast<const EntityMoved*>(sequence->msg.get())) return;
    const KavonPlayerEntity* current = match->CurrentPlayer();
    // Asks on behalf of the first player, who therefore has to be one of the team. The automated
    // opponent sits last in the tables.
    wasAlone |= IsTeamAlone(*match->players.front());
    for (const KavonPlayerEntity* player : match->players) {
      int count = 0;
      for (const KavonBoardNode* node : match->playmat->board->nodes) count += PlayerPieces(*node, *player);
      // Compares with the old count and stores the new one in a single step, so the counts also
      // stay current in the turns that are skipped below. A player seen for the first time has an
      // old count of 0 and cannot have lost anything; going from 5 to 4 is a loss.
      const bool hasLost = count < std::exchange(pieces[player], count);
      // What an opponent does in its own turn is no harm by a partner.
      if (!hasLost || !current || FactionUtils::IsTickwellFaction(current->faction)) continue;
      if (Spares(*current, *player) && !isUnavoidable(*player)) {
        // The last log entry tells which action cost the piece.
        harm.push_back(fmt::format("{} in the turn of {}, after {}", EnumUtil::ToString(player->faction),
                                   EnumUtil::ToString(current->faction), LogKeys().back()));
      }
    }
  }

  // Mercenaries fall for the side that has hired them, and a decree may leave only partners to attack.
  bool isUnavoidable(const KavonPlayerEntity& victim) const {
    // Outside a battle there is no excuse, and a loss counts as harm.
    if (CurrentBattlePhase(*match) == ServerPhases::None) return false;
    const auto [battle, attacker, defender, clearing] = BattleSides::Of(*match);
    // A victim that is neither attacker nor defender must have been hired. A partner as defender
    // is excused only if the decree offered nobody else.
    return (&victim != &attacker && &victim != &defender) || (Spares(attacker, defender) && decreeHasNoChoice);
  }

  static bool attacksOnlyPartners(KavonPlayerEntity& player) {
    auto* skerra = dynamic_cast<SkerraDynastiesPlayer*>(&player);
    // Only Skerra has a decree, so for other players the answer is no. With no selections at all
    // it is yes, as holds for any empty range.
    return skerra && std::ranges::all_of(skerra->GetDecreeSelections(DecreeTypes::Battle), [&](const auto& play) {
             return Spares(player, Faction(*player.match.entities.at(play.first)));
           });
  }

  std::map<const KavonPlayerEntity*, int> pieces;
  bool decreeHasNoChoice = false;
};

TEST_F(TeamMatch, CostsNoPartnerAPieceByChoice) {
  using enum WendrikCharacters;
  const struct {
    std::vector<Factions> factions;
    std::vector<WendrikCharacters> characters;
  } tables[] = {{{VessaCult, FenlowAlliance, OstrelBryx, ElectricSkerra}, {}},
                {{Wendrik, SecondWendrik, FenlowAlliance, MechanicalOstrel}, {Agitator, Firebrand}},
                {{SkerraDynasties, EbblingCompany, VessaCult, MechanicalOstrel}, {}}};
  for (const int level : {AIConstants::Novice, AIConstants::Normal, AIConstants::Hard}) {
    SCOPED_TRACE(level);
    // Play() passes the cooperative mode on, because the constructor has set isTeam.
    Play(level, level, tables[level].factions, tables[level].characters);
    EXPECT_THAT(harm, IsEmpty());
    // The list would otherwise carry the harm of one level into the next.
    harm.clear();
  }
}

// Each partner needs its own points, and the map is full of the team's own pieces.
TEST_F(TeamMatch, ThatHasDrivenItsOpponentOffTheMapStillEndsWithAWinner) {
  for (const int seed : {3, 29}) {
    // Builds its own settings instead of calling Seat(), as the opponent gets a difficulty here
    // and no traits.
    const auto settings = Settings({VessaCult, OstrelBryx, FenlowAlliance, ElectricSkerra});
    settings->SetCooperativeMode(true);
    settings->randomSeed = seed;
    for (const auto& seat : settings->kavonPlayers) {
      seat->isHuman = false;
      seat->aiLevel = AIConstants::Normal;
    }
    settings->kavonPlayers.back()->tickwellConfig = Make<TickwellConfig>();
    settings->kavonPlayers.back()->tickwellConfig->difficulty = archetypes::RandomVornbotEasy;
    Start(settings);
    // Five times the usual limit, because a team without an opponent on the map can take long to
    // score.
    loop.RunUntil([&] { return IsOver(); }, 3000);
    // Makes sure that the seed still leads to the situation the test is about. If the play of the
    // computers changes, other seeds may be needed.
    EXPECT_TRUE(wasAlone) << seed;
    EXPECT_TRUE(match->WinnerExists()) << seed;
    // Sometimes the players hold the whole deck.
    const std::string_view noCard = "problem drawing an order card";
    const auto isAboutIt = [&](const LogEntry& entry) { return entry.Text.find(noCard) != std::string::npos; };
    // The fixture fails for errors in the log, so this one is announced as expected, but only when
    // it has occurred.
    if (std::ranges::any_of(log.Entries(), isAboutIt)) log.Expect(LogKind::Error, noCard);
    // Both seeds share the fixture, and the second has to show the situation by itself.
    wasAlone = false;
  }
}

// The format strings of these log lines are only used while the log is on.
TEST_F(ComputerMatch, CanTellItsThoughts) {
  // The switch is global, so it is turned off again after the match, before anything is checked.
  Debug::EnableLoggingForAI(true);
  Play(AIConstants::Hard, 4, {OstrelBryx, SkerraDynasties, FenlowAlliance, Wendrik, VessaCult, EbblingCompany});
  Debug::EnableLoggingForAI(false);
  const auto isBattle = [](const LogEntry& entry) { return entry.Text.find("[Attrition: ") != std::string::npos; };
  // A line about a battle shows that the thoughts were really written. Otherwise the test would
  // pass with the logging off.
  EXPECT_TRUE(std::ranges::any_of(log.Entries(), isBattle));
}

}  // namespace
}  // namespace ai

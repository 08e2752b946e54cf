/*
 * Runs whole matches through a host that collects messages, saves and results, and checks the loop
 * around the factions: set-up, turns, undo, resuming and the end. MatchLoop plays with the real
 * seats, where tests answer questions or let the match run until a certain turn. PlainSeats uses
 * seats without rules of their own, so a match can run to its end within Start or a single action
 * can be run alone. Set-up must be finished before a jump into a turn, and Watch must come before
 * the events that a test wants to read.
 */
#include "engine/actions/decorators.h"
#include "engine/messages/messages.h"
#include "engine/tc_attributes.h"
#include "foundation/analytics/analytics.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/sequence_messages.h"
#include "game/entities/seats.h"
#include "game/played_match_test.h"
#include "game/records/objective.h"
#include "game/records/playmat_records.h"
#include "game/setup/faction_utils.h"
#include "game/setup/standard_decks.h"
#include "game/turn/game_over.h"
#include "game/turn/setup_players.h"

namespace game {
namespace {

using enum Factions;
using namespace archetypes;
using testing::IsSupersetOf;
using Texts = std::vector<std::string>;

std::vector<ArchetypeID> contentOf(const Entity& pile) {
  std::vector<ArchetypeID> cards;
  for (const Entity* card : pile.Children()) cards.push_back(ArchID(*card));
  return cards;
}

class MatchLoop : public PlayedMatchTest {
 protected:
  // Returns how many messages of class T the host got for this account.
  template <class T>
  int Count(const AccountID& to) const {
    return static_cast<int>(std::ranges::count_if(messages, [&](const Sent& sent) {
      // Messages to players come wrapped in a SequenceMessage, so the class is looked up in what
      // it carries; a message sent without the wrapping isn't counted.
      const auto* sequence = dynamic_cast<const SequenceMessage*>(sent.message.get());
      return sent.to == to && sequence && dynamic_cast<const T*>(sequence->msg.get());
    }));
  }

  // Empty while the attribute isn't set. An empty optional compares less than a number, so a loop
  // that waits for Complete also runs in that case.
  std::optional<int> SetupCheckpoint() {
    return match->playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation);
  }

  void afterSave(const SaveData& record) override {
    const int checkpoint = Player(OstrelBryx).CurrentTurnLocation();
    // Several saves at the same checkpoint count as one, which leaves the order in which the turn
    // moved on.
    if (savedCheckpoints.empty() || savedCheckpoints.back() != checkpoint) savedCheckpoints.push_back(checkpoint);
    const AccountID ostrel = Player(OstrelBryx).accountID;
    // Only the first save with a new turn number is examined, and only when another than
    // OstrelBryx is active. The exchange stands first in the condition so that the number is noted
    // in both cases.
    if (std::exchange(lastTurn, record.turnNumber) == record.turnNumber || record.activePlayer == ostrel) return;
    // By then their list of things still to show must have been emptied and their last state
    // brought up to the current one; otherwise a resumed match would show them their own turn
    // again.
    const PlayerSaveData& view = record.playerStates.at(ostrel);
    EXPECT_TRUE(view.displayActions.empty() && view.lastState == record.currentState) << "They have seen their turn";
  }
  int lastTurn = 0;
  std::vector<int> savedCheckpoints;  // of the industrial faction
};

// ---- Setting up

TEST_F(MatchLoop, HandsAreDealtInTheOrderOfTheSeatsAndFactionsSetUpInTheirOwn) {
  Watch({"GameStarted", "GameResumed", "SetupComplete", "PrePlayerTurn"});
  Start({SkerraDynasties, OstrelBryx});
  // The cards are named one by one, so a change to the shuffle or to the order of the draws shows
  // here. SkerraDynasties sits first and draws first.
  EXPECT_THAT(contentOf(*Player(SkerraDynasties).hand), ElementsAre(DuskMoveRabbit, AmbushFox, PricedHitBird));
  EXPECT_THAT(contentOf(*Player(OstrelBryx).hand), ElementsAre(CoinHoardMouse, PricedHitBird, CardSnatchFox));
  EXPECT_EQ(match->playmat->deck->Children().size(), StandardDecks::DrawDeck.size() - 6);
  // OstrelBryx sits second but is asked first, since set-up follows the order of the factions.
  EXPECT_EQ(Asked(), OstrelBryx);

  // During the set-up, the active player in a save may be another than the one who takes the first turn.
  while (SetupCheckpoint() < SetupCheckpoints::Complete) {
    // Resumes before each answer, so each question of the set-up has to come back from a save
    // without repeating what was done before it.
    Reload();
    AnswerByDefault();
  }
  EXPECT_EQ(match->playmat->deck->Children().size(), StandardDecks::DrawDeck.size() - 6) << "Nobody draws again";
  EXPECT_EQ(Asked(), SkerraDynasties);
  // The first turn goes by seat again, although OstrelBryx was the first to set up.
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::CurrentTurnPlayer), Player(SkerraDynasties).accountID);
  EXPECT_EQ(Node(0).GetAttributeValue(KavonAttributes::RulingFaction), OstrelBryx);
  Texts events = Events();
  // Each reload tells GameResumed. With these taken out, the rest shows that GameStarted and
  // SetupComplete are told once, however often the match was resumed.
  EXPECT_GT(std::erase(events, "GameResumed"), 3u);
  EXPECT_THAT(events, ElementsAre("GameStarted", "SetupComplete", "PrePlayerTurn"));
  EXPECT_EQ(Log().front(), "The match begins.");

  Start({OstrelBryx, SkerraDynasties, FenlowAlliance});
  EXPECT_THAT(contentOf(*Player(OstrelBryx).hand), ElementsAre(WarriorTitheFox, PricedHitBird, DawnBattleRabbit));
}

TEST_F(MatchLoop, AScenarioMayLeaveOutHandsAndSetUp) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  // Applies to one seat alone: the other still draws its three cards.
  settings->kavonPlayers[0]->skipDraw = true;
  Start(settings);
  EXPECT_THAT(Player(OstrelBryx).hand->Children(), IsEmpty());
  EXPECT_EQ(Player(SkerraDynasties).hand->Children().size(), 3u);

  for (int complete : {SetupCheckpoints::CompleteInOldSaves, SetupCheckpoints::Complete}) {
    settings = Settings({OstrelBryx, SkerraDynasties});
    // A match that starts with the set-up marked as complete goes straight to the first turn,
    // without dealing hands. The older number is accepted as well and replaced by the present one.
    settings->playmatTurnIndicator = complete;
    Start(settings);
    EXPECT_EQ(SetupCheckpoint(), SetupCheckpoints::Complete);
    EXPECT_THAT(Player(SkerraDynasties).hand->Children(), IsEmpty());
    EXPECT_THAT(LogKeys(), Contains("Log.Start.Turn"));
  }
}

// ---- Turns

TEST_F(MatchLoop, ATurnIsSavedAtEachCheckpointAndTellsItsEvents) {
  const Texts turn = {"PrePlayerTurn",
                      "PreDeferredFieldHospital",
                      "PostDeferredFieldHospital",
                      "PreBirdSong",
                      "PostBirdsongEvent",
                      "PreDaylightEvent",
                      "PostDaylightEvent",
                      "PreEvening",
                      "PostEveningEvent",
                      "PostPlayerTurn"};
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->options["Timers"] = "90";
  Watch(turn);
  Start(settings);
  FinishSetup();
  KavonPlayerEntity& ostrel = Player(OstrelBryx);
  // These values are left over on purpose. The timer has to go from 7 back to the 90 of the
  // options, the bought services have to be gone, and the mark on SkerraDynasties has to be
  // cleared when its own turn begins.
  ostrel.SetAttribute(CoreAttributes::PlayerTurnTimer, 7);
  ostrel.SetAttribute(KavonAttributes::BoughtEbblingServices, {EbblingService::Riverboats});
  Player(SkerraDynasties).SetAttribute(CoreAttributes::AITakesPlayerTurn, true);
  PlayToTurnOf(SkerraDynasties);

  // The first 0 stands for the saves before the turn and the last for the return to the start
  // after it. In between, the numbers rise through Birdsong, Daylight and Evening.
  EXPECT_THAT(savedCheckpoints, ElementsAre(0, 3, 5, 10, 20, 30, 300, 310, 320, 321, 600, 610, 620, 0));
  Texts events = Events();
  // The next turn has already begun and may have told events too, so only the first ten are
  // compared. Were there fewer, the list would be filled up with empty texts and the comparison
  // would fail.
  events.resize(turn.size());
  EXPECT_EQ(events, turn);
  // Turns are counted from 0, so the second player's first turn is number 1.
  EXPECT_EQ(match->playmat->OnTurn(), 1);
  EXPECT_EQ(savedFile->turnNumber, 1);
  EXPECT_EQ(ostrel.GetAttributeValue(CoreAttributes::PlayerTurnTimer), 90);
  // With true as the fallback, a value that is merely absent would fail as well.
  EXPECT_FALSE(Player(SkerraDynasties).GetAttributeValue(CoreAttributes::AITakesPlayerTurn, true))
      << "The computer has answered for a defender, whose own turn this is";
  EXPECT_THAT(BoughtEbblingServices(ostrel), IsEmpty());
  EXPECT_THAT(Told(), Contains("PlayerTurn {"));
  EXPECT_THAT(Log(), IsSupersetOf({"Turn of Ostrel Bryx", "Birdsong", "Daylight", "Evening"}));
}

TEST_F(MatchLoop, AtASharedDeviceTheLogTellsWhoseTurnItIs) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->options["matchType"] = "PassAndPlay";
  Start(settings);
  // The first name is a key that the log translates to "Player 1", while "Ada" has no entry and
  // appears as it is.
  Player(OstrelBryx).SetAttribute(TCAttributes::Name, std::make_shared<LocalizableText>("player.name.seat1"));
  Player(SkerraDynasties).SetAttribute(TCAttributes::Name, std::make_shared<LocalizableText>("Ada"));
  FinishSetup();
  PlayToTurnOf(SkerraDynasties);
  EXPECT_THAT(Log(), IsSupersetOf({"Turn of Player 1, Ostrel Bryx", "Turn of Ada, Skerra Dynasties"}));
}

TEST_F(MatchLoop, TakingBackAPassReturnsToItsPhaseWithinTheSameTurn) {
  Start({OstrelBryx, SkerraDynasties});
  FinishSetup();
  // Without a card to use, Birdsong asks nothing and there would be no pass to take back.
  PutCard(RuleTallyBird, *Player(OstrelBryx).persistentArea);
  Watch({"PrePlayerTurn", "PostPlayerTurn"});
  JumpTo(OstrelBryx);
  const std::vector<std::string> before = LogKeys();
  ASSERT_TRUE(IsAt("BirdsongActivations"));
  Decline();
  EXPECT_EQ(Log().back(), "Daylight");

  Undo();
  EXPECT_TRUE(IsAt("BirdsongActivations"));
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::Phase), Phases::Birdsong);
  // The lines that the pass had added to the log, such as "Daylight", are gone again.
  EXPECT_EQ(LogKeys(), before);
  EXPECT_EQ(match->playmat->OnTurn(), 0);
  // PrePlayerTurn was told once, by the jump. Going back into the phase doesn't start the turn
  // anew.
  EXPECT_THAT(Events(), ElementsAre("PrePlayerTurn"));
}

TEST_F(MatchLoop, TakingBackUsesUpNoTurnsAndLeavesNoNodesBehind) {
  Start({OstrelBryx, SkerraDynasties});
  FinishSetup();
  PutCard(RuleTallyBird, *Player(OstrelBryx).persistentArea);
  JumpTo(OstrelBryx);
  match->saveData = nullptr;  // saving would take most of the time
  // One more than the 500 turns after which AMatchThatNobodyWinsEnds sees a match stop, so a pass
  // that still counted after being taken back would be noticed.
  for (int pass = 0; pass < 501; ++pass) {
    Decline();
    Undo();
  }
  ASSERT_TRUE(IsAt("BirdsongActivations"));

  // Counts the nodes among all entities of the match, not just those on the stack, so that undone
  // ones are found too.
  const auto nodes = [&] {
    return std::ranges::count_if(match->entities, [](const auto& entry) { return entry.second->name == "UndoNode"; });
  };
  EXPECT_GT(nodes(), 500);
  PlayToTurnOf(SkerraDynasties);
  // After the turn, the nodes on the stack are the only ones left: the more than 500 undone ones
  // have been removed.
  EXPECT_EQ(nodes(), std::ssize(match->playmat->undoStack->Children()));
}

TEST_F(MatchLoop, ATurnThatIsStuckEndsTheMatch) {
  Start({OstrelBryx, SkerraDynasties});
  FinishSetup();
  // The number isn't among the checkpoints that a turn passes through, so there is no step to go
  // on with. The match is ended instead of waiting for an answer that can't come.
  JumpTo(OstrelBryx, /*checkpoint=*/777);
  EXPECT_TRUE(IsOver());
}

TEST_F(MatchLoop, CraftingPiecesAreRefreshedWhenTheTurnEnds) {
  Start({OstrelBryx, SkerraDynasties});
  FinishSetup();
  Entity& workshop = *Player(OstrelBryx).GetCraftingLocations().at(0);
  // Exhausted within the owner's own turn, the workshop is refreshed as part of that turn's end.
  workshop.SetAttribute(KavonAttributes::StatusList, {Statuses::Exhausted});
  PlayToTurnOf(SkerraDynasties);
  EXPECT_FALSE(IsExhausted(workshop));

  // Exhausted during the other player's turn, it is past its usual refresh. The start of the
  // owner's turn makes up for it, but reports an error.
  workshop.SetAttribute(KavonAttributes::StatusList, {Statuses::Exhausted});
  JumpTo(OstrelBryx);
  EXPECT_FALSE(IsExhausted(workshop));
  log.Expect(LogKind::Error, "shouldn't be exhausted anymore");
}

TEST_F(MatchLoop, ACraftingPieceThatWasLostInItsOwnTurnIsRefreshedToo) {
  for (Factions faction : {OstrelBryx, FenlowAlliance}) {
    Start({OstrelBryx, SkerraDynasties, FenlowAlliance});
    FinishSetup();
    // FenlowAlliance crafts with its sympathy tokens, so it needs one on the board for
    // GetCraftingLocations to return a piece.
    PutToken(FenlowAlliance, TokenTypes::Sympathy, Node(5));
    JumpTo(faction, Checkpoints::Daylight);
    Entity& piece = *Player(faction).GetCraftingLocations().at(0);
    piece.SetAttribute(KavonAttributes::StatusList, {Statuses::Exhausted});
    // Sends the piece where a loss to SkerraDynasties would put it. A refresh that looked only at
    // crafting locations on the board would miss it there.
    piece.MoveTo(Player(faction).GetRemoveDestination(piece, Player(SkerraDynasties)));
    // The current question dates from before the loss, so it is asked anew with the piece gone.
    AskAgain();
    PlayToTurnOf(SkerraDynasties);
    EXPECT_FALSE(IsExhausted(piece)) << piece.name;
  }
}

TEST_F(MatchLoop, TheComputersTurnGoesOnAfterAReload) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->kavonPlayers[1]->isHuman = false;
  Start(settings);
  FinishSetup();
  // Stops the computer at the start of its turn, so that the save to be resumed lies inside that
  // turn.
  computerPlaysOn = false;
  PlayUntil([&] { return match->CurrentPlayer()->faction == SkerraDynasties; });

  Reload();
  EXPECT_EQ(match->CurrentPlayer()->faction, SkerraDynasties);
  // The active account and the player whose turn it is are stored separately, and both must name
  // the computer after loading.
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::CurrentTurnPlayer), match->activeAccountID);
  EXPECT_EQ(match->playmat->OnTurn(), 1);
  // Nobody answers anything here: the resumed match itself has to carry the computer through its
  // turn.
  EXPECT_TRUE(loop.RunUntil([&] { return match->playmat->OnTurn() == 2; }));
}

// ---- What the players of a resumed match are shown

TEST_F(MatchLoop, WhoPlaysAloneSeesAgainWhatWasShownButNoOldQuestion) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->kavonPlayers[1]->isHuman = false;
  Start(settings);
  FinishSetup();
  match->playmat->SetAttribute(KavonAttributes::Objectives, std::vector<Objective>{{.id = 1}});
  // The pass lets the computer take its turn, which leaves something to show to the person in the
  // save.
  Decline();
  const AccountID person = Player(OstrelBryx).accountID;
  const std::size_t stored = savedFile->playerStates.at(person).displayActions.size();
  // Guards the counts below, which would prove little if nearly nothing had been stored.
  ASSERT_GT(stored, 2u);

  // From here on, the list holds only what resuming sends.
  messages.clear();
  Reload();
  EXPECT_EQ(Count<SerializedGameState>(person), 1);
  EXPECT_EQ(Count<SerializedGameState>(AccountID()), 1) << "the one that the rules go on from";
  // What is shown again has to open and close its sequences in pairs; a lone start would leave the
  // player's display waiting for its end.
  EXPECT_EQ(Count<StartSequence>(person), Count<StopSequence>(person));
  EXPECT_GT(Count<AttributeModified>(person), 0);
  EXPECT_EQ(Count<SelectionMessage>(person), 1) << "the one that is asked anew";
  // The change of objectives was stored before the save and is shown once more, which a search in
  // the serialized text is enough to tell.
  EXPECT_TRUE(std::ranges::any_of(messages, [](const Sent& sent) {
    return JSON::ToJSON(sent.message).find("UpdatedObjectives") != std::string::npos;
  }));
}

TEST_F(MatchLoop, PlayersOfOtherGamesGetTheStateAsItIs) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->options["matchType"] = "Casual";
  Start(settings);
  messages.clear();
  Reload();
  // The empty account gets the one full state, and nothing of the earlier play is repeated to the
  // player.
  EXPECT_EQ(Count<SerializedGameState>(AccountID()), 1);
  EXPECT_EQ(Count<AttributeModified>(Player(OstrelBryx).accountID), 0);
}

// ---- The end

class Analytics : public IAnalyticsManager {
 public:
  // Keeps the latest message alone, so after a finished match it holds the one about the end.
  void LogAnalyticsMessage(std::shared_ptr<IAnalyticsMessage> message) override { last = message->Body(*this); }
  bool Enabled() const override { return true; }
  std::string URL() const override { return ""; }
  std::string Game() const override { return ""; }

  std::string last;
};

TEST_F(MatchLoop, AWinnerEndsTheMatchInTheMiddleOfTheTurn) {
  const auto analytics = std::make_shared<Analytics>();
  // Sets the manager for the whole program, before the match starts, so that the match reports to
  // it.
  AnalyticsSingleton::SetAnalytics(analytics);
  Start({OstrelBryx, SkerraDynasties});
  PlayToTurnOf(SkerraDynasties);
  // Set directly, without a check of its own. The win is found when OstrelBryx's turn begins.
  Player(OstrelBryx).SetAttribute(KavonAttributes::VictoryPoints, 30);
  Watch({"PostPlayerTurn", "PostGameCheck"});
  JumpTo(OstrelBryx);

  ASSERT_TRUE(IsOver());
  EXPECT_TRUE(results->results[0].didWin);
  // PostPlayerTurn is missing because the turn is broken off, not played to its end.
  EXPECT_THAT(Events(), ElementsAre("PostGameCheck"));
  EXPECT_EQ(std::ranges::count(Told(), "GeneralEvent {"), 2);
  const auto told = *JSON::Parse<Value>(analytics->last).As<Value::Map>();
  EXPECT_EQ(told.at("eventName"), Value("GameEnded"));
  EXPECT_EQ(told.at("game_rounds"), Value(1));
  // The parsed value and the vector have different types, so both are turned into text for the
  // comparison.
  EXPECT_EQ(JSON::ToJSON(told.at("game_winners")), JSON::ToJSON(std::vector{Player(OstrelBryx).accountID}));
  // A match outside of a scenario still reports a name for it, but leaves the identifier out
  // altogether.
  EXPECT_EQ(told.at("scenario_name"), Value("Unknown"));
  EXPECT_FALSE(told.contains("scenario_id"));
}

TEST_F(MatchLoop, AWinByDominanceIsToldInTheTurnThatItOpens) {
  const std::pair<ArchetypeID, std::string> cases[] = {
      {DominanceFox, "Ostrel Bryx rules three ClearingFox clearings, and so wins by dominance."},
      {DominanceBird, "Ostrel Bryx rules two opposite corners, and so wins by dominance."},
  };
  for (const auto& [card, line] : cases) {
    Start({OstrelBryx, SkerraDynasties});
    PlayToTurnOf(SkerraDynasties);
    for (int index = 0; index < 12; ++index) Clear(Node(index));
    // On an emptied board, a single warrior rules its clearing. The five places are chosen to
    // serve both cards: three fox clearings for one, and two opposite corners for the other.
    for (const int index : {0, 5, 10, 2, 11}) PutWarriors(OstrelBryx, 1, Node(index));
    const Entity& dominance = PutCard(card, *Player(OstrelBryx).persistentArea);
    // The card was put into play directly, so the suit that playing it would have recorded has to
    // be set by hand.
    Player(OstrelBryx).SetAttribute(KavonAttributes::ActivatedDominance, Suit(dominance));
    JumpTo(OstrelBryx);
    ASSERT_TRUE(IsOver());
    const Texts log = Log();
    // The turn and its first phase are announced before the line about the win, so the log reads
    // in the order of play.
    EXPECT_THAT(Texts(log.end() - 3, log.end()), ElementsAre("Turn of Ostrel Bryx", "Birdsong", line));
    EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::Phase), Phases::Birdsong);
    EXPECT_TRUE(results->results[0].wasDominanceWin);
  }
}

// Seats that have no rules of their own.
using PlainSeats = KavonMatchTest;

TEST_F(PlainSeats, TheAutomatedDecreeFactionTakesTheBirdAmbushAtItsHarderLevels) {
  for (const auto& [level, taken] :
       {std::pair{ElectricSkerraNormal, 0}, {ElectricSkerraChallenging, 1}, {ElectricSkerraNightmare, 1}}) {
    Begin({OstrelBryx, ElectricSkerra});
    KavonPlayerEntity& bot = Player(ElectricSkerra);
    // The level lies as a card within the personality piece. Both it and the decree column must
    // exist before SetupPlayers runs, as Begin alone doesn't provide them here.
    bot.CreateEntityFor(level, bot.CreatePiece(bot, EntityNames::TickwellPersonality));
    const Entity& column = bot.CreatePiece(bot, EntityNames::BirdDecree);
    Run(Make<SetupPlayers>(*match));
    // Parentheses make this a vector of the given length: 0 gives an empty column, 1 a single
    // AmbushBird.
    EXPECT_EQ(contentOf(column), std::vector(taken, AmbushBird));
  }
}

TEST_F(PlainSeats, AMatchThatNobodyWinsEnds) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->options["matchType"] = "NotSaved";
  match = std::make_unique<KavonMatch>();
  match->Configure(settings);
  bool isOver = false;
  // Called when the match is over. The seats ask nothing, so the whole match runs within Start and
  // the flag can be read right after it.
  match->cleanupGame = [&](const auto&, const GameResults&) { isOver = true; };
  match->Start();
  EXPECT_TRUE(isOver);
  // The limit on turns ends the match, and no winner is named for it.
  EXPECT_EQ(match->playmat->OnTurn(), 500);
  EXPECT_FALSE(match->WinnerExists());
}

TEST(GameOverEvents, TellWhatEachHasAchieved) {
  const std::pair<GameResultsEntry, Texts> cases[] = {
      {{.didWin = true, .faction = Wendrik, .wasDominanceWin = true}, {"wendrik_win"}},
      {{.didWin = true, .faction = Wendrik, .coalitionFaction = FenlowAlliance}, {"coalition_win", "wendrik_win"}},
      {{.didWin = true, .faction = FenlowAlliance}, {"coalition_win", "fenlow_win"}},
      {{.faction = FenlowAlliance}, {"fenlow_win"}},
      {{.didWin = true, .faction = OstrelBryx, .wasDominanceWin = true}, {"dominance_win", "ostrel_win"}},
      {{.faction = OstrelBryx}, {"ostrel_win"}},
      {{.faction = Wendbot}, {}},
  };
  GameResults results;
  // Says that Wendrik has FenlowAlliance as partner. This is how a winning FenlowAlliance is told
  // of a coalition win although its own entry names no partner; when it hasn't won, that event is
  // left out.
  results.results = {{.faction = Wendrik, .coalitionFaction = FenlowAlliance}};
  for (const auto& [entry, events] : cases) EXPECT_EQ(GameOverEventsForPlayer(entry, results), events);
}

TEST_F(PlainSeats, WhoAvoidedTurmoilIsToldSo) {
  for (const bool hasTurmoiled : {false, true}) {
    Begin({SkerraDynasties});
    Player(SkerraDynasties).SetAttribute(KavonAttributes::HasTurmoiledThisGame, hasTurmoiled);
    Texts told;
    // Takes the place of the fixture's host to catch the list of events inside GeneralEvent. Other
    // messages pass by without changing what was told.
    match->host.messageDispatcher = [&](const AccountID&, const MessagePtr& message) {
      const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get());
      const auto* start = sequence ? dynamic_cast<const StartSequence*>(sequence->msg.get()) : nullptr;
      if (start && start->name == "GeneralEvent")
        told = start->attributes->GetAttributeValue(TCAttributes::GeneralEvents, {});
    };
    Run(GameOver(*match));
    // The event for avoided turmoil depends on the attribute alone and comes before the faction's
    // own.
    EXPECT_EQ(told, hasTurmoiled ? Texts({"skerra_win"}) : Texts({"avoid_turmoil", "skerra_win"}));
  }
}

// Records the steps that only single factions have.
struct Special : PlainSeat {
  using PlainSeat::PlainSeat;
  // Shared by all seats of the class, since the match creates these itself and the test has no
  // hold on them. It has to be emptied after use.
  static inline Texts asked;

  Steps<ActionPtr> OfferServices(KavonPlayerEntity* buyer) override {
    asked.push_back("services for " + EnumUtil::ToString(buyer->faction));
    co_return;
  }
  Steps<ActionPtr> RestlessSoulsSwap() override {
    asked.push_back("swap in turn " + std::to_string(match.playmat->OnTurn()));
    // Ends the match at this point; plain seats would otherwise go on to the limit of turns.
    match.forceGameOver = true;
    co_return;
  }
};

TEST_F(PlainSeats, TraderAndCultHaveTheirStepsAtTheStartOfATurn) {
  // Registers the recording seat for both factions. This must come before the match is configured
  // and started.
  Seats::Add<Special>("Special", {EbblingCompany, VessaCult});
  auto settings = Settings({VessaCult, EbblingCompany, MechanicalOstrel, FenlowAlliance});
  settings->kavonPlayers[0]->cultStartTurnSwapLostSouls = true;
  match = std::make_unique<KavonMatch>();
  match->Configure(settings);
  match->Start();
  // EbblingCompany isn't offered its own services, and MechanicalOstrel gets no offer. Turns 0 to
  // 3 belong to the four seats, so turn 4 is VessaCult's second: the first had no swap. No second
  // offer to VessaCult stands before it, so the swap comes ahead of the services.
  EXPECT_THAT(std::exchange(Special::asked, {}),
              ElementsAre("services for VessaCult", "services for FenlowAlliance", "swap in turn 4"));
  EXPECT_THAT(Player(MechanicalOstrel).hand->Children(), IsEmpty());
}

}  // namespace
}  // namespace game

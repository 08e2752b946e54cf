/*
 * Checks how a match is built from its settings, rebuilt from a saved state, and what it then
 * tells the rules. The first tests cover the seats: their order, factions left open, and whether a
 * person or the computer plays. Then come prepared boards and scripts of scenarios, and games that
 * are saved and loaded again. Errors that a test provokes have to be expected by name or taken
 * from the log, since any other error in it fails the test. Some tests change registries that all
 * matches share and have to put them back.
 */
#include <regex>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/attributes/core_attributes.h"
#include "game/abilities/kavon_ability.h"
#include "game/content/archetype_ids.h"
#include "game/entities/entity_names.h"
#include "game/entities/restores_state.h"
#include "game/kavon_match_test.h"
#include "game/match/scenario_scripts.h"
#include "game/scenarios/campaigns.h"

namespace game {
namespace {

using enum Factions;

class MatchSetup : public KavonMatchTest {
 protected:
  // The factions in the order in which they sit, which is the order of match->players.
  std::vector<Factions> factions() const {
    std::vector<Factions> factions;
    for (const KavonPlayerEntity* player : match->players) factions.push_back(player->faction);
    return factions;
  }
};

TEST_F(MatchSetup, SeatsPlayersByTheirStartingOrder) {
  auto settings = Settings({OstrelBryx, SkerraDynasties, FenlowAlliance, VessaCult});
  settings->kavonPlayers[0]->playerStartingOrder = 3;
  settings->kavonPlayers[1]->playerStartingOrder = 2;
  settings->kavonPlayers[2]->playerStartingOrder = 2;
  settings->kavonPlayers[3]->playerStartingOrder = 1;
  Begin(settings);
  // Sorted by the starting order 1, 2, 2, 3. The two seats with a 2 keep the order of the
  // settings.
  EXPECT_THAT(factions(), ElementsAre(VessaCult, SkerraDynasties, FenlowAlliance, OstrelBryx));
  EXPECT_EQ(match->CurrentPlayer(), &Player(VessaCult));
  // The industrial faction is the first to set up, wherever it sits.
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::CurrentTurnPlayer), Player(OstrelBryx).accountID);

  // Without any order, chance decides: some deal differs from the settings.
  for (auto& seat : settings->kavonPlayers) seat->playerStartingOrder = 0;
  std::set<std::vector<Factions>> orders;
  // A single deal could repeat another by chance, so several are collected and at least two must
  // differ.
  for (int game = 0; game < 8; ++game) {
    Begin(settings);
    orders.insert(factions());
  }
  EXPECT_GT(orders.size(), 1u);
}

TEST_F(MatchSetup, FillsOpenSeats) {
  auto settings = Settings({OstrelBryx, Invalid, Invalid, SkerraDynasties});
  settings->kavonPlayers[1]->allowedRandomFactions = {OstrelBryx, FenlowAlliance, VessaCult};
  // An empty entry is skipped without an error, while a name that is no faction is logged.
  settings->options["BannedFactions"] = "2,EbblingCompany,,Nobody";  // the insurgents by their number
  Begin(settings);
  log.Expect(LogKind::Error, "Nobody");
  ASSERT_EQ(match->players.size(), 4u);
  // One choice is left for this seat: OstrelBryx already plays and FenlowAlliance is banned as
  // number 2.
  EXPECT_EQ(factions()[1], VessaCult);
  EXPECT_EQ(factions()[2], Wendrik);

  // A banned faction is better than a missing player.
  settings = Settings({OstrelBryx, Invalid});
  settings->kavonPlayers[1]->allowedRandomFactions = {FenlowAlliance};
  settings->options["BannedFactions"] = "FenlowAlliance";
  // The one allowed faction is also the banned one, and the seat is filled with it all the same.
  Begin(settings);
  EXPECT_THAT(factions(), ElementsAre(OstrelBryx, FenlowAlliance));
}

TEST_F(MatchSetup, LeavesToChanceWhichWandererIsTheFirst) {
  std::set<std::vector<Factions>> pairs;
  for (int seed = 1; seed <= 16; ++seed) {
    auto settings = Settings({Wendrik, SecondWendrik});
    // Fixed seeds give the same deals on each run, and among the sixteen both orders have to turn
    // up.
    settings->randomSeed = seed;
    Begin(settings);
    pairs.insert(factions());
  }
  EXPECT_THAT(pairs,
              testing::UnorderedElementsAre(ElementsAre(Wendrik, SecondWendrik), ElementsAre(SecondWendrik, Wendrik)));
}

TEST_F(MatchSetup, GoesOnWithoutASeatThatNobodyCanPlay) {
  Begin({OstrelBryx, DunmereDuchy, SkerraDynasties});
  log.Expect(LogKind::Error, "We weren't able to create a player instance");
  EXPECT_THAT(factions(), ElementsAre(OstrelBryx, SkerraDynasties));
  // One missing seat is tolerated, but a match without any player can't be set up.
  EXPECT_THROW(Begin({DunmereDuchy}), std::runtime_error);
  // The failed setup logs errors too, and left in the log they would fail the test.
  log.TakeAll();
}

TEST_F(MatchSetup, MakesSeatsOfPersonsAndComputers) {
  auto settings = Settings({OstrelBryx, SkerraDynasties, ElectricSkerra});
  settings->kavonPlayers[0]->name = "Ann";
  settings->kavonPlayers[0]->metadata["clientVersion"] = "1.2";
  settings->kavonPlayers[1]->isHuman = false;
  settings->kavonPlayers[1]->aiLevel = 3;
  settings->options["Timers"] = "90";
  Begin(settings);

  const KavonPlayerEntity& person = Player(OstrelBryx);
  EXPECT_FALSE(person.IsAI());
  EXPECT_EQ(person.PlayerName(), "Ann");
  EXPECT_FALSE(person.HasAttribute(KavonAttributes::AILevel));
  EXPECT_EQ(person.GetAttributeValue(KavonAttributes::ClientVersion), "1.2");
  EXPECT_EQ(person.GetAttributeValue(CoreAttributes::PlayerTurnTimer), 90);
  std::vector<std::string> areas;
  for (const Entity* area : person.Children()) areas.push_back(area->name);
  // The order counts as well as the names: the areas are the children of a player in just this
  // order.
  EXPECT_THAT(areas, ElementsAre("Abilities", "Hand", "Deck", "Discard", "PersistentArea", "WarriorArea", "TokensArea",
                                 "BuildingsArea", "ItemArea"));

  const KavonPlayerEntity& computer = Player(SkerraDynasties);
  EXPECT_TRUE(computer.IsAI());
  EXPECT_EQ(computer.GetAttributeValue(KavonAttributes::AILevel), 3);
  // An automated opponent is the computer's, whatever the settings say.
  EXPECT_TRUE(Player(ElectricSkerra).IsAI());
  EXPECT_EQ(Player(ElectricSkerra).GetAttributeValue(KavonAttributes::AILevel), 0);
  // Each of the two took one number of the match.
  VarneRandom random(42);
  const int first = random.Next(4), second = random.Next(4);
  // Both levels are the AILevel plus one plus the number drawn: 3 gives 4 + first, and 0 gives 1 +
  // second below.
  EXPECT_EQ(computer.GetAttributeValue(TCAttributes::Level), 4 + first);
  EXPECT_EQ(Player(ElectricSkerra).GetAttributeValue(TCAttributes::Level), 1 + second);
}

TEST_F(MatchSetup, PreparesTheBoardOfLessonsAndCampaigns) {
  // The flag tells whether the starting cards of the settings are used. "Practice" is a scenario
  // too, but not a prepared one.
  for (const auto& [scenario, isPrepared] :
       std::map<std::string, bool>{{"Tutorial01", true}, {"WinterCampaign8", true}, {"Practice", false}, {"", false}}) {
    auto settings = Settings({OstrelBryx, SkerraDynasties});
    settings->scenarioName = scenario;
    settings->kavonPlayers[0]->cardsInHand = {archetypes::AmbushFox};
    settings->kavonPlayers[0]->startingWarriors = {4, 99};
    settings->kavonPlayers[0]->startingBuildings = {{BuildingTypes::Sawmill, 4}};
    Begin(settings);
    // The one card from the settings, or an empty hand where the preparation is skipped.
    EXPECT_EQ(Player(OstrelBryx).hand->Children().size(), isPrepared ? 1u : 0u) << scenario;
    // A game that others play too needs an identifier of its own.
    EXPECT_EQ(match->AnalyticsGameID() == match->gameID, scenario.empty());
  }
}

TEST_F(MatchSetup, RunsTheScriptOfItsScenario) {
  std::vector<std::string> calls;
  // Makes a script that does nothing but note its name, with " again" if the match is resumed.
  const auto script = [&](std::string name) {
    // The name is copied, because the script outlives this call. The list is shared by reference,
    // so these scripts must not stay registered after the test.
    return ScenarioScript{.rules = [&calls, name](KavonMatch& match, bool isResume) -> ActionPtr {
      calls.push_back(name + (isResume ? " again" : ""));
      return Make<NoopAction>(match);
    }};
  };
  AddScenarioScript("Tutorial02", script("lesson"));
  // One entry serves all campaigns: both "WinterCampaign8" and "Campaign10" run it.
  AddScenarioScript("Campaign", script("campaign"));
  for (const char* scenario : {"Tutorial02", "WinterCampaign8", "Demo"}) {
    auto settings = Settings({OstrelBryx, SkerraDynasties});
    settings->scenarioName = scenario;
    Begin(settings);
    // The filter for questions is there even for "Demo", which has no script.
    EXPECT_NE(match->playerSelectionFilter, nullptr);
  }
  // The last match of the loop was "Demo", for which no script is registered.
  EXPECT_EQ(match->scenarioAction, nullptr);
  Begin([] {
    auto settings = Settings({OstrelBryx, SkerraDynasties});
    settings->scenarioName = "Campaign10";
    return settings;
  }());
  Reload();
  // One call for Tutorial02, one for WinterCampaign8, none for Demo, one for Campaign10, and one
  // more with the resume flag for its reload.
  EXPECT_THAT(calls, ElementsAre("lesson", "campaign", "campaign", "campaign again"));
  // The registry outlives the test, so the scripts that refer to the local list are replaced here.
  AddScenarioScript("Tutorial02", {});
  RegisterCampaigns();
}

// ---- A saved game

constexpr AbilityID restorableID{"00000000-0000-0000-0000-00000000beef"};

// An ability that waits for something, so it has to wait again after a reload.
class Restorable : public KavonAbilityDefinition, public IRestoresState {
 public:
  // For the first creation by its ID. The inherited constructors serve the other ways in which an
  // ability is made.
  explicit Restorable(KavonMatch& match) : KavonAbilityDefinition(match, restorableID, "Restorable") {}
  using KavonAbilityDefinition::KavonAbilityDefinition;

  Steps<ActionPtr> Action(Context) override { co_return; }
  CostPtr Cost(const Context&) override { return Make<NoCostAction>(match); }
  // Leaves a mark, the index 7, by which the test sees that the action has run.
  std::vector<ActionPtr> RestoreState() override { return {ChangeAttribute(*this, KavonAttributes::Index, 7)}; }
};

TEST_F(MatchSetup, ResumesWhatWasSaved) {
  auto& factory = KavonArchetypes::Instance().abilityFactory;
  // Has to be known before the ability is created, and again when the reload builds it from its
  // ID.
  RegisterAbility<Restorable>(restorableID);

  Begin({SkerraDynasties, OstrelBryx, Wendrik});
  KavonPlayerEntity& player = Player(OstrelBryx);
  KavonEntity& warrior = Place(OstrelBryx, PieceTypes::Warrior, Node(4));
  KavonEntity& card = player.CreateEntityFor(archetypes::AmbushFox, *player.hand);
  Entity& ability = factory.CreateEntity(restorableID, *match, &player, *player.abilities);
  Create<KavonEntity>(*match, EntityNames::Restorer, &player).MoveTo(ability);
  player.CreateEntityFor(archetypes::ElectricSkerraEasy, *player.deck, EntityNames::PersonalityCard);
  // Not the player in the first seat, so a reload that just starts with the first one would be
  // noticed.
  match->activeAccountID = player.accountID;
  // The reload destroys the match with all its entities, so the references above end with it. The
  // IDs stay the same and find the new ones.
  const EntityID warriorID = warrior.entityID, cardID = card.entityID, abilityID = ability.entityID;
  // After a reload, everything below a player belongs to that player, even the holders of abilities.
  const auto stateWithoutOwners = [&] {
    return std::regex_replace(State(), std::regex("\"owningPlayerID\":\"[^\"]*\","), "");
  };
  // Taken before the reload, with the owners cut out by the same function that is applied
  // afterwards.
  const std::string state = stateWithoutOwners();

  Reload();
  EXPECT_TRUE(stateWithoutOwners() == state);  // too long to be printed
  EXPECT_EQ(match->CurrentPlayer(), &Player(OstrelBryx));
  EXPECT_EQ(match->players.front(), &Player(SkerraDynasties));
  // Everything is again what it was: the playmat knows its areas, the players theirs, and a card its content.
  EXPECT_EQ(match->playmat->board->nodes.size(), 19u);
  // The pointer has to lead to the ability that hangs on the playmat, not to a second one made
  // beside it.
  EXPECT_EQ(match->playmat->undo->entityID, match->playmat->GetChild("UndoAbility")->entityID);
  EXPECT_EQ(match->entities.at(warriorID)->owningPlayer, &Player(OstrelBryx));
  // The cast shows that the card is again of its own class and not a bare entity with the same
  // attributes.
  auto* rebuilt = dynamic_cast<KavonPlayable*>(match->entities.at(cardID));
  ASSERT_NE(rebuilt, nullptr);
  EXPECT_EQ(rebuilt->Parent(), Player(OstrelBryx).hand);
  EXPECT_EQ(rebuilt->archetype->archetypeID, archetypes::AmbushFox);
  EXPECT_NE(dynamic_cast<KavonPersonality*>(Player(OstrelBryx).deck->Children().at(0)), nullptr);

  // The reload just collects these actions, and the caller runs them. Taking them empties the
  // list, so nothing is restored twice.
  for (const ActionPtr& action : match->PopRestoreActions()) Run(action);
  EXPECT_EQ(match->entities.at(abilityID)->GetAttributeValue(KavonAttributes::Index), 7);
  EXPECT_THAT(match->PopRestoreActions(), IsEmpty());
}

TEST_F(MatchSetup, ReportsAPawnThatWasLost) {
  Begin({Wendrik, OstrelBryx});
  // The pawn is put directly below its player instead of on a node of the board.
  Create<KavonEntity>(*match, EntityNames::Wendrik, &Player(Wendrik)).MoveTo(Player(Wendrik));
  Reload();  // before the game has begun, it belongs there
  // From here on the game counts as begun, and a pawn that still sits with its player is reported
  // when the match is loaded.
  match->playmat->SetAttribute(KavonAttributes::PlayerTurnLocation, 290);
  Reload();
  log.Expect(LogKind::Error, "Bad deser of a Wendrik pawn");
}

// ---- What the rules ask of a match

TEST_F(MatchSetup, KnowsItsKind) {
  struct Case {
    std::string type;
    std::string gameType;
    bool isStored;
  };
  for (const auto& [type, gameType, isStored] : {Case{"Solo", "Solo", true},
                                                 {"AdvancedTutorial", "Tutorial", true},
                                                 {"Challenge", "Challenge", true},
                                                 {"PassAndPlay", "PassAndPlay", true},
                                                 {"Live", "Live", true},
                                                 {"Friend", "Friend", false},
                                                 {"", "Solo", false}}) {
    auto settings = Make<KavonMatchInitData>();
    // The last row leaves the option out altogether. Such a match counts as "Solo" but isn't
    // stored, unlike one that names "Solo" itself.
    if (!type.empty()) settings->options["matchType"] = type;
    KavonMatch match;
    // The kind follows from the settings alone, so no seats or board are set up here.
    match.Configure(settings);
    EXPECT_EQ(match.GetGameType(), gameType) << type;
    EXPECT_EQ(match.ShouldStoreGame(), isStored) << type;
    EXPECT_EQ(match.useTimers, type == "Live") << type;
  }
}

TEST_F(MatchSetup, FindsTheNextPlayer) {
  Begin({OstrelBryx, SkerraDynasties, FenlowAlliance});
  // A seat whose "PlayerTurn" is disabled is passed over in the search for the next player.
  const auto disable = [&](Factions faction) {
    Player(faction).SetAttribute(KavonAttributes::TutorialDisabledActions, {"PlayerTurn"});
  };
  EXPECT_EQ(match->NextPlayer(), &Player(SkerraDynasties));
  disable(SkerraDynasties);
  EXPECT_EQ(match->NextPlayer(), &Player(FenlowAlliance));
  match->activeAccountID = Player(FenlowAlliance).accountID;
  // After the last seat the search goes on with the first.
  EXPECT_EQ(match->NextPlayer(), &Player(OstrelBryx));
  disable(OstrelBryx);
  // The two others are out, so the turn comes back to the player who has it.
  EXPECT_EQ(match->NextPlayer(), &Player(FenlowAlliance));
  disable(FenlowAlliance);
  // With no seat left that may take a turn, the result is null, which a caller has to expect.
  EXPECT_EQ(match->NextPlayer(), nullptr);
}

}  // namespace
}  // namespace game

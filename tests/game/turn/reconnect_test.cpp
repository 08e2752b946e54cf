#include "game/battle/battle_phases.h"
#include "game/match/saved_game.h"
#include "game/played_match_test.h"
#include "game/records/playmat_records.h"

namespace game {
namespace {

using enum Factions;

class Reconnect : public PlayedMatchTest {
 protected:
  // The industrial faction may attack the decree faction in one clearing, and the insurgents in another.
  Reconnect() {
    Start({OstrelBryx, SkerraDynasties, FenlowAlliance});
    FinishSetup();
    for (KavonPlayerEntity* player : match->players) SetHand(player->faction, {});
    PutWarriors(SkerraDynasties, 2, Node(5));
    PutWarriors(FenlowAlliance, 2, Node(6));
    JumpTo(OstrelBryx, Checkpoints::Daylight);
    PlayUntil("OstrelBryxChoicePhase");
    Watch({"PostBattle"});
  }

  // As if the match had been saved in a battle against the decree faction.
  CombatInfo& RecordBattle(int serverPhase) {
    const auto battle = Make<CombatInfo>();
    battle->attacker = Player(OstrelBryx).accountID;
    battle->defender = Player(SkerraDynasties).accountID;
    battle->nodeToBattleIn = Node(5).entityID;
    battle->pieceAttacked = Pieces(SkerraDynasties, PieceTypes::Warrior, Node(5)).front()->entityID;
    battle->serverPhase = serverPhase;
    match->playmat->SetAttribute(KavonAttributes::CombatDetails, battle);
    return *battle;
  }
};

TEST_F(Reconnect, ABattleThatWasLeftBeforeItsSidesWereSettledIsChosenAgain) {
  for (bool byAbility : {false, true}) {
    RecordBattle(ServerPhases::ChooseAllies);
    if (byAbility) {
      Player(OstrelBryx)
          .SetAttribute(KavonAttributes::ChosenAbility, OfferedAbility(abilities::BattleAbility)->entityID);
    }
    AskAgain();
    EXPECT_EQ(CurrentBattlePhase(*match), ServerPhases::None);
  }

  LoadDice(3, 0);
  Use(abilities::BattleAbility, {Pieces(FenlowAlliance, PieceTypes::Warrior, Node(6)).front()});
  EXPECT_EQ(Warriors(OstrelBryx, Node(6)), 0) << "The insurgents defend with the higher die";
  EXPECT_EQ(Warriors(OstrelBryx, Node(5)), 1);
  EXPECT_EQ(Warriors(SkerraDynasties, Node(5)), 2);
}

TEST_F(Reconnect, ALaterBattleIsFoughtToItsEnd) {
  RecordBattle(ServerPhases::PayBattleCosts);
  LoadDice(1, 0);
  AskAgain();
  EXPECT_EQ(Warriors(SkerraDynasties, Node(5)), 1);
  EXPECT_THAT(Events(), ElementsAre("PostBattle"));
}

TEST_F(Reconnect, ABattleWithoutItsPieceHasOnlyItsAftermath) {
  for (const EntityID& piece : {EntityID::New(), Player(SkerraDynasties).warriorArea->Children().front()->entityID}) {
    RecordBattle(ServerPhases::DefenderDamage).pieceAttacked = piece;
    AskAgain();
    log.Expect(LogKind::Warning, "its piece isn't on the board");
    EXPECT_EQ(CurrentBattlePhase(*match), ServerPhases::None);
    EXPECT_EQ(Warriors(SkerraDynasties, Node(5)), 2);
    EXPECT_THAT(Events(), ElementsAre("PostBattle"));
    EXPECT_TRUE(IsAt("OstrelBryxChoicePhase"));
  }
}

TEST_F(Reconnect, AnAbilityThatCannotGoOnIsReportedAndForgotten) {
  const std::pair<EntityID, const char*> cases[] = {
      {EntityID::New(), "was null for ChosenAbility"},
      {Node(0).entityID, "was null for ChosenAbility"},
      {match->playmat->GetChild("UndoAbility")->entityID, "without implementation"}};
  for (const auto& [chosen, error] : cases) {
    Player(OstrelBryx).SetAttribute(KavonAttributes::ChosenAbility, chosen);
    AskAgain();
    log.Expect(LogKind::Error, error);
    EXPECT_FALSE(Player(OstrelBryx).GetAttributeValue(KavonAttributes::ChosenAbility));
    EXPECT_TRUE(IsAt("OstrelBryxChoicePhase"));
  }
}

TEST_F(Reconnect, TheFieldHospitalStillComesBeforeAnOutrage) {
  KavonPlayerEntity& ostrel = Player(OstrelBryx);
  for (const EntityID& ability : {OfferedAbility(abilities::BattleAbility)->entityID, EntityID()}) {
    SetHand(OstrelBryx, {archetypes::RuleTallyBird});
    ostrel.SetAttribute(KavonAttributes::ChosenAbility, ability);
    ostrel.SetAttribute(KavonAttributes::OutrageLocation, Node(6).entityID);
    ostrel.SetAttribute(KavonAttributes::FieldHospitalLocations, {{Node(6).entityID, {1}}});
    AskAgain();
    EXPECT_TRUE(IsAt("FieldHospitalSelection"));
  }
}

TEST_F(Reconnect, NobodyIsAskedAnyMoreAfterAResumedBattleHasWonTheGame) {
  KavonPlayerEntity& ostrel = Player(OstrelBryx);
  SetHand(OstrelBryx, {archetypes::RuleTallyBird, archetypes::CrossbowBird});
  ostrel.SetAttribute(KavonAttributes::VictoryPoints, 29);
  ostrel.SetAttribute(KavonAttributes::ChosenAbility, OfferedAbility(abilities::BattleAbility)->entityID);
  CombatInfo& battle = RecordBattle(ServerPhases::PayBattleCosts);
  battle.defender = Player(FenlowAlliance).accountID;
  battle.pieceAttacked = PutToken(FenlowAlliance, TokenTypes::Sympathy, Node(5)).entityID;
  AskAgain();
  EXPECT_EQ(Points(OstrelBryx), 30);
  EXPECT_TRUE(IsOver()) << Prompt();
}

TEST_F(Reconnect, RulersThatWereNotNotedDownYetAreSetRight) {
  Node(5).SetAttribute(KavonAttributes::RulingFaction, OstrelBryx);
  Player(OstrelBryx).SaveGame({});
  Reload();
  EXPECT_EQ(Node(5).GetAttributeValue(KavonAttributes::RulingFaction), SkerraDynasties);
}

using SavedGame = PlayedMatchTest;

TEST_F(SavedGame, TellsAllThatItNeedsToGoOn) {
  auto settings = Settings({OstrelBryx, SkerraDynasties});
  settings->chosenMap = MapLayout::Winter;
  settings->options["ChosenMap"] = "Winter";
  settings->kavonPlayers[1]->isHuman = false;
  Start(settings);
  FinishSetup();
  const std::string prompt = Prompt();
  const auto record = JSON::Parse<std::shared_ptr<SaveData>>(JSON::ToJSON(*savedFile));

  const auto resumed = GetSavedGameMatchInitData(record);
  EXPECT_EQ(resumed->gameID, match->gameID);
  EXPECT_EQ(resumed->chosenMap, MapLayout::Winter);
  EXPECT_EQ(resumed->GetAccountIDs(false), match->aiAccountIDs);
  Start(resumed);
  EXPECT_TRUE(match->IsSolo());
  EXPECT_EQ(Prompt(), prompt);

  EXPECT_THROW(GetSavedGameMatchInitData(std::make_shared<SaveData>()), std::invalid_argument);
  record->activePlayer = AccountID::New();
  EXPECT_THROW(GetSavedGameMatchInitData(record), std::invalid_argument);
}

}  // namespace
}  // namespace game

/*
 * Checks that a match goes on correctly from a record made at an awkward moment, and that a record
 * which contradicts itself is refused. Reconnect writes half-finished business onto the playmat or
 * a player and has the match pick it up. KilledInBattle collects the saves made during a real
 * battle and resumes from each one. SavedGame turns a save into the settings for a new match,
 * sometimes damaging its tree of entities first. Refusals come as std::invalid_argument, some from
 * the conversion of the record and others only from Start.
 */
#include "game/battle/battle_phases.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/vessa/vessa_turn.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/saved_game.h"
#include "game/match/saved_state_check.h"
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
    // Empty hands keep cards from adding questions or changing the battles; tests that need a card
    // set it themselves.
    for (KavonPlayerEntity* player : match->players) SetHand(player->faction, {});
    PutWarriors(SkerraDynasties, 2, Node(5));
    PutWarriors(FenlowAlliance, 2, Node(6));
    JumpTo(OstrelBryx, Checkpoints::Daylight);
    PlayUntil("OstrelBryxChoicePhase");
    // Comes last, so that the events of a test begin with what it does itself.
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
    // The playmat shares this object, so a test can go on changing the battle through the returned
    // reference.
    match->playmat->SetAttribute(KavonAttributes::CombatDetails, battle);
    return *battle;
  }

  // The sequences of battles that were told since the last look.
  std::vector<std::string> BattleSteps() {
    std::vector<std::string> told = Told();
    // Keeps the lines that open a sequence whose name starts with Battle, and drops their contents
    // and closing lines.
    std::erase_if(told, [](const std::string& line) { return !line.starts_with("Battle") || !line.ends_with("{"); });
    return told;
  }
};

TEST_F(Reconnect, APaidBattleIsFoughtToItsEnd) {
  // The battle stands at an early phase but is marked as paid, so resuming must fight it without
  // taking the cost a second time.
  RecordBattle(ServerPhases::ChooseAllies).isPaid = true;
  Player(OstrelBryx).SetAttribute(KavonAttributes::ChosenAbility, OfferedAbility(abilities::BattleAbility)->entityID);
  // The higher die gives the attacker one hit, which leaves one of the two defenders.
  LoadDice(1, 0);
  AskAgain();
  EXPECT_EQ(Warriors(SkerraDynasties, Node(5)), 1);
  EXPECT_THAT(Events(), ElementsAre("PostBattle"));
}

TEST_F(Reconnect, ABattleWithoutItsPieceHasOnlyItsAftermath) {
  // The piece is missing in two ways: an identifier that belongs to nothing, and a warrior that
  // exists but lies in the supply.
  for (const EntityID& piece : {EntityID::New(), Player(SkerraDynasties).warriorArea->Children().front()->entityID}) {
    RecordBattle(ServerPhases::DefenderDamage).pieceAttacked = piece;
    // Read and thrown away, so that BattleSteps below sees only what the resumed battle tells.
    Told();
    AskAgain();
    log.Expect(LogKind::Warning, "its piece isn't on the board");
    // No dice and no damage, as the two warriors below confirm. The closing steps still run, so
    // that listeners get PostBattle and the phase returns to None.
    EXPECT_THAT(BattleSteps(), ElementsAre("BattleStarted {", "BattleAftermath {", "BattleResolved {"));
    EXPECT_EQ(CurrentBattlePhase(*match), ServerPhases::None);
    EXPECT_EQ(Warriors(SkerraDynasties, Node(5)), 2);
    EXPECT_THAT(Events(), ElementsAre("PostBattle"));
    EXPECT_TRUE(IsAt("OstrelBryxChoicePhase"));
  }
}

TEST_F(Reconnect, AnAbilityThatCannotGoOnIsReportedAndForgotten) {
  // An unknown identifier, an entity that is a clearing and no ability, and an ability that has no
  // code to run.
  const std::pair<EntityID, const char*> cases[] = {
      {EntityID::New(), "was null for ChosenAbility"},
      {Node(0).entityID, "was null for ChosenAbility"},
      {match->playmat->GetChild("UndoAbility")->entityID, "without implementation"}};
  for (const auto& [chosen, error] : cases) {
    Player(OstrelBryx).SetAttribute(KavonAttributes::ChosenAbility, chosen);
    AskAgain();
    log.Expect(LogKind::Error, error);
    // The choice has to be erased along with the report, or the same error would return each time
    // the question is asked.
    EXPECT_FALSE(Player(OstrelBryx).GetAttributeValue(KavonAttributes::ChosenAbility));
    EXPECT_TRUE(IsAt("OstrelBryxChoicePhase"));
  }
}

TEST_F(Reconnect, TheFieldHospitalStillComesBeforeAnOutrage) {
  KavonPlayerEntity& ostrel = Player(OstrelBryx);
  // Once with a battle still chosen and once with an empty identifier, since the two take the
  // match back into the turn by different ways.
  for (const EntityID& ability : {OfferedAbility(abilities::BattleAbility)->entityID, EntityID()}) {
    // One card that can serve for either of the two pending matters; asking for the outrage first
    // could use it up before the hospital.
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
  // Two cards remain, so a question about them could still follow the battle if the win were not
  // noticed first.
  SetHand(OstrelBryx, {archetypes::RuleTallyBird, archetypes::CrossbowBird});
  ostrel.SetAttribute(KavonAttributes::VictoryPoints, 29);
  ostrel.SetAttribute(KavonAttributes::ChosenAbility, OfferedAbility(abilities::BattleAbility)->entityID);
  CombatInfo& battle = RecordBattle(ServerPhases::PayBattleCosts);
  battle.defender = Player(FenlowAlliance).accountID;
  // A lone token is the target. Removing it brings the one point from 29 to 30.
  battle.pieceAttacked = PutToken(FenlowAlliance, TokenTypes::Sympathy, Node(5)).entityID;
  AskAgain();
  EXPECT_EQ(Points(OstrelBryx), 30);
  EXPECT_TRUE(IsOver()) << Prompt();
}

TEST_F(Reconnect, RulersThatWereNotNotedDownYetAreSetRight) {
  // Wrong on purpose: with two warriors there, SkerraDynasties rules. Loading has to work the
  // rulers out afresh and not trust the stored one.
  Node(5).SetAttribute(KavonAttributes::RulingFaction, OstrelBryx);
  Player(OstrelBryx).SaveGame({});
  Reload();
  EXPECT_EQ(Node(5).GetAttributeValue(KavonAttributes::RulingFaction), SkerraDynasties);
}

TEST_F(Reconnect, ARecordThatNamesNobodyIsRefused) {
  const auto expectRefusal = [&](const char* reason) {
    // Writes the current position into savedFile, then starts a separate match from it, so the
    // fixture's own match stays usable for the next case. Configure has to accept the record; the
    // refusal comes from Start.
    Player(OstrelBryx).SaveGame({});
    KavonMatch resumed;
    resumed.Configure(GetSavedGameMatchInitData(Make<SaveData>(*savedFile)));
    EXPECT_THAT([&] { resumed.Start(); }, testing::ThrowsMessage<std::invalid_argument>(testing::HasSubstr(reason)));
  };
  // Each call of RecordBattle replaces the battle before it, so a case carries one fault alone:
  // here an attacker who isn't in the match.
  RecordBattle(ServerPhases::DiceRoll).attacker = AccountID::New();
  expectRefusal("A battle lacks");
  RecordBattle(ServerPhases::DiceRoll).defender = {};
  expectRefusal("A battle lacks");
  CombatInfo& battle = RecordBattle(ServerPhases::DiceRoll);
  // The place of the battle is an entity that exists but is a warrior and not a clearing.
  battle.nodeToBattleIn = battle.pieceAttacked;
  expectRefusal("A battle lacks");
  // An empty battle takes the place of the broken one; otherwise the match would be refused for
  // that before it came to the ability.
  match->playmat->SetAttribute(KavonAttributes::CombatDetails, Make<CombatInfo>());
  Player(OstrelBryx)
      .SetAttribute(KavonAttributes::ChosenAbility, Player(FenlowAlliance).abilities->Children().front()->entityID);
  expectRefusal("somebody else");
}

// The program is killed at each save of a battle in turn. Either the battle is over afterwards, or nothing was paid.
class KilledInBattle : public PlayedMatchTest {
 protected:
  // All that belongs to somebody, and the actions that are left. One warrior is as good as another.
  std::vector<std::string> Position() {
    std::vector<std::string> facts;
    for (const Entity* piece : match->playmat->Descendents()) {
      // Entities without a piece type are no pieces, so they stay out of the comparison.
      if (PieceType(*piece) == PieceTypes::Invalid) continue;
      facts.push_back(fmt::format("{} {} in {}, {} {}", EnumUtil::ToString(Faction(*piece)), piece->name,
                                  piece->Parent()->name, IsExhausted(*piece), IsDamaged(*piece)));
    }
    for (const KavonPlayerEntity* player : match->players) {
      facts.push_back(fmt::format("{} has {} points, and {} actions", player->name, VictoryPoints(*player),
                                  player->GetAttributeValue(KavonAttributes::RemainingActions, 0)));
    }
    // Sorted, because pieces may lie in another order after loading without the position being any
    // different.
    std::ranges::sort(facts);
    return facts;
  }
  void Expect(Factions attacker, const AbilityID& attack) {
    PlayUntil([&] { return Asked() == attacker && OfferedAbility(attack); });
    const std::vector<std::string> before = Position();
    // Only the saves made while isFighting is set are kept, which limits them to this one attack.
    saves.clear();
    isFighting = true;
    LoadDice(2, 1);
    Use(attack, {Pieces(SkerraDynasties, PieceTypes::Warrior, Node(5)).front()});
    // Cleared before the reloads below, since they save as well and would otherwise lengthen the
    // list that is being walked through.
    isFighting = false;
    const std::vector<std::string> end = Position();
    // If paying and fighting changed nothing, the comparison below would hold for any save.
    EXPECT_NE(before, end);
    EXPECT_GT(saves.size(), 3u);
    for (std::size_t at = 0; at < saves.size(); ++at) {
      savedFile = saves[at];
      Reload();
      const std::vector<std::string> now = Position();
      // Either the resumed battle ran to the same end, or the record lies before the payment and
      // nothing has changed. A position in between would mean a cost without its battle, or a cost
      // paid twice.
      EXPECT_TRUE(now == end || now == before) << EnumUtil::ToString(attacker) << " at save " << at;
    }
  }

 private:
  void afterSave(const SaveData& record) override {
    if (isFighting) saves.push_back(record);
  }
  // Loads the same dice as the first battle before each start, so a resumed battle that still has
  // to roll comes to the same end.
  void beforeStart() override { LoadDice(2, 1); }

  bool isFighting = false;
  std::vector<SaveData> saves;
};

TEST_F(KilledInBattle, NobodyPaysTwiceOrForNothing) {
  // The four pay for a battle in different ways, so each has its own moments between cost and
  // fight.
  for (Factions attacker : {OstrelBryx, Wendrik, EbblingCompany, VessaCult}) {
    Start({attacker, SkerraDynasties});
    FinishSetup();
    for (KavonPlayerEntity* player : match->players) SetHand(player->faction, {});
    for (KavonBoardNode* node : match->playmat->board->nodes) {
      // Takes the pieces of the set-up off the board, so that only those placed below take part.
      if (node->IsClearing()) Clear(*node);
    }
    PutWarriors(SkerraDynasties, 3, Node(5));
    if (auto* wanderer = match->GetPlayerOfType<WendrikPlayer>()) {
      // This faction fights with its single pawn instead of warriors, and needs swords for it.
      wanderer->Wendrik()->MoveTo(Node(5));
      for (int sword = 0; sword < 3; ++sword) {
        Create<KavonItem>(*match, ItemTypes::Sword).MoveTo(wanderer->GetItemHome(ItemTypes::Sword));
      }
      JumpTo(attacker, Checkpoints::Daylight);
      Expect(attacker, abilities::WendrikBattleAbility);
      continue;
    }
    PutWarriors(attacker, 4, Node(5));
    // Warriors among the funds are what this faction pays its actions with.
    if (attacker == EbblingCompany) PutWarriors(attacker, 3, *Player(attacker).GetChild(EntityNames::Funds));
    if (attacker == VessaCult) {
      PutWarriors(attacker, 3, *Player(attacker).GetChild(EntityNames::Acolytes));
      // A crusade needs acolytes to spend and a clearing of the outcast suit, so the marker is
      // turned to the suit of the battlefield.
      match->GetPlayerOfType<VessaCultPlayer>()->OutcastMarker()->SetAttribute(KavonAttributes::Suit, Suit(Node(5)));
    }
    // The cult attacks through a conspiracy, which comes before the ordinary actions of Daylight.
    JumpTo(attacker, attacker == VessaCult ? VessaCheckpoints::Conspiracies : Checkpoints::Daylight);
    Expect(attacker, attacker == OstrelBryx       ? abilities::BattleAbility
                     : attacker == EbblingCompany ? abilities::EbblingBattleAbility
                                                  : abilities::CultCrusadeBattleAbility);
  }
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
  // Goes through text and back, so only what is really written into the record can help in
  // resuming.
  const auto record = JSON::Parse<std::shared_ptr<SaveData>>(JSON::ToJSON(*savedFile));

  const auto resumed = GetSavedGameMatchInitData(record);
  EXPECT_EQ(resumed->gameID, match->gameID);
  EXPECT_EQ(resumed->chosenMap, MapLayout::Winter);
  // The computer's seat must be recognised again from the record; IsSolo below depends on it.
  EXPECT_EQ(resumed->GetAccountIDs(false), match->aiAccountIDs);
  Start(resumed);
  EXPECT_TRUE(match->IsSolo());
  EXPECT_EQ(Prompt(), prompt);

  EXPECT_THROW(GetSavedGameMatchInitData(std::make_shared<SaveData>()), std::invalid_argument);
  // An otherwise complete record whose active player has no seat is refused at the conversion,
  // before a match exists.
  record->activePlayer = AccountID::New();
  EXPECT_THROW(GetSavedGameMatchInitData(record), std::invalid_argument);
}

// Lists everything below an entity, each with its parent.
void listBeneath(SerializedEntity& parent, std::vector<std::pair<SerializedEntity*, SerializedEntity*>>& all) {
  for (SerializedEntity& child : parent.children) {
    // The pointers lead into the vectors of children, so they hold only until the tree is changed.
    all.emplace_back(&child, &parent);
    listBeneath(child, all);
  }
}

TEST_F(SavedGame, ADamagedTreeIsRefused) {
  Start({OstrelBryx, SkerraDynasties});
  FinishSetup();
  using Damage = void (*)(SerializedEntity& entity, SerializedEntity& parent, SerializedEntity& top);
  const Damage remove = [](auto& entity, auto& parent, auto&) {
    // The entity lies inside the vector of its parent, so the difference of the addresses is its
    // index.
    parent.children.erase(parent.children.begin() + (&entity - parent.children.data()));
  };
  const Damage misplace = [](auto& entity, auto& parent, auto& top) {
    // Copied to its wrong place before it is erased, since the reference no longer means this
    // entity afterwards.
    top.children.front().children.push_back(entity);
    parent.children.erase(parent.children.begin() + (&entity - parent.children.data()));
  };
  const Damage takeParentsID = [](auto& entity, auto& parent, auto&) { entity.entityID = parent.entityID; };
  // The copy keeps its identifier and those of all below it, so they occur twice in the tree.
  const Damage repeat = [](auto& entity, auto& parent, auto&) { parent.children.push_back(SerializedEntity(entity)); };
  const Damage dropID = [](auto& entity, auto&, auto&) { entity.entityID = {}; };
  const Damage repeatAnew = [](auto& entity, auto& parent, auto&) {
    parent.children.push_back(SerializedEntity(entity));
    // Only the top of the copy gets a new identifier, so it can no longer be recognised as a
    // repeat by that alone.
    parent.children.back().entityID = EntityID::New();
  };
  const Damage repeatWithoutEnd = [](auto& entity, auto& parent, auto&) {
    SerializedEntity repeated = entity;
    // Without children and with a fresh identifier for each copy, nothing but the number of
    // entities is wrong.
    repeated.children.clear();
    for (int times = 0; times < MostEntities; ++times) {
      repeated.entityID = EntityID::New();
      parent.children.push_back(repeated);
    }
  };
  const Damage holdAPiece = [](auto& entity, auto&, auto&) {
    const auto piece = Make<MutableAttributes>();
    piece->SetAttribute(KavonAttributes::PieceType, PieceTypes::Token);
    // A token with an identifier of its own, placed under an entity that has no room for pieces.
    entity.children.push_back({.entityID = EntityID::New(), .entityName = "Keep", .attributes = piece});
  };

  KavonPlayerEntity& ostrel = Player(OstrelBryx);
  const Entity& card = *match->playmat->deck->Children().front();
  // Each case pairs an entity with a kind of damage and a part of the expected message. The same
  // damage can be refused for different reasons: a repeated card for its identifier, a repeated
  // player because the match has no such seat.
  const struct {
    const Entity* entity;
    Damage damage;
    const char* refusal;
  } cases[] = {
      {ostrel.hand, misplace, "out of its place"},
      {ostrel.abilities->Children().front(), misplace, "out of its place"},
      {card.Children().front()->Children().front(), misplace, "out of its place"},
      {match->playmat->undoStack, misplace, "out of its place"},
      {&Node(3), misplace, "out of its place"},
      {&ostrel, remove, "A seat is missing"},
      {&ostrel, repeat, "no such seat"},
      {&card, repeat, "no identifier of its own"},
      {ostrel.hand, takeParentsID, "no identifier of its own"},
      {&card, dropID, "no identifier of its own"},
      {card.Children().front()->Children().front(), repeatAnew, "can't hold"},
      {ostrel.abilities->Children().front(), holdAPiece, "can't hold"},
      {&card, repeatWithoutEnd, "too many pieces"},
  };
  for (const auto& [entity, damage, refusal] : cases) {
    // Builds the settings from the save again for each case, so that one damage doesn't carry over
    // into the next.
    const auto settings = GetSavedGameMatchInitData(Make<SaveData>(*savedFile));
    SerializedEntity& top = settings->gameState->entities;
    std::vector<std::pair<SerializedEntity*, SerializedEntity*>> all;
    listBeneath(top, all);
    // Used without a check, so the entity must be part of the saved tree. After the damage the
    // list is no longer valid and isn't read again.
    const auto found = std::ranges::find(all, entity->entityID, [](const auto& one) { return one.first->entityID; });
    damage(*found->first, *found->second, top);

    KavonMatch resumed;
    resumed.Configure(settings);
    EXPECT_THAT([&] { resumed.Start(); }, testing::ThrowsMessage<std::invalid_argument>(testing::HasSubstr(refusal)))
        << entity->name;
  }
}

TEST_F(SavedGame, GoesOnWithTheDeckThatItBeganWithWhereCardsHaveComeSince) {
  Start({OstrelBryx, SkerraDynasties});
  FinishSetup();
  const std::string prompt = Prompt();
  const auto settings = GetSavedGameMatchInitData(Make<SaveData>(*savedFile));
  const EntityID deck = match->playmat->deck->entityID;
  std::vector<SerializedEntity>& cards =
      std::ranges::find(settings->gameState->entities.children, deck, &SerializedEntity::entityID)->children;
  // Makes the record look as if it came from a game with two cards fewer. This is accepted, unlike
  // a missing seat.
  const std::size_t known = cards.size() - 2;
  cards.resize(known);
  Start(settings);
  // The missing two aren't added to the match that is already under way.
  EXPECT_EQ(match->playmat->deck->Children().size(), known);
  EXPECT_EQ(Prompt(), prompt);
}

// Undone steps stay until the turn ends, and a player may undo any number of them.
TEST_F(SavedGame, GoesOnHoweverManyStepsWereTakenBack) {
  Start({OstrelBryx, SkerraDynasties});
  FinishSetup();
  // As many extra entities as the limit allows in total, so together with the ordinary ones they
  // exceed it. Unlike the repeated cards in ADamagedTreeIsRefused, undo nodes in the box must not
  // get the save refused.
  for (int times = 0; times < MostEntities; ++times)
    Create<UndoNode>(*match, &Player(OstrelBryx)).MoveTo(*match->playmat->box, 0);
  Player(OstrelBryx).SaveGame({});
  const std::string prompt = Prompt();
  Start(GetSavedGameMatchInitData(Make<SaveData>(*savedFile)));
  EXPECT_EQ(Prompt(), prompt);
}

}  // namespace
}  // namespace game

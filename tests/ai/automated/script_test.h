#pragma once

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "ai/automated/scripts.h"
#include "game/attributes.h"
#include "game/battle/battle_phases.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/tickwell/vornbotic_player.h"
#include "game/played_match_test.h"
#include "game/records/playmat_records.h"

namespace ai {

using namespace game;
using namespace game::archetypes;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using testing::Pair;

// An automated opponent and others without cards, on an empty autumn map. All dice show 0.
//
//   clearing  0    1       2      3       4      5    6      7    8       9      10   11
//   suit      fox  rabbit  mouse  rabbit  mouse  fox  mouse  fox  rabbit  mouse  fox  rabbit
//   number    1    5       2      10      9      12   11     6    3       7      8    4
template <class Seat, Factions Us>
class ScriptTest : public PlayedMatchTest {
 protected:
  using enum Factions;
  using Suits::Bird, Suits::Fox, Suits::Mouse, Suits::Rabbit;

  struct Table {
    ArchetypeID level;
    std::vector<ArchetypeID> traits;
    std::vector<Factions> others = {Us == MechanicalOstrel ? SkerraDynasties : OstrelBryx};
    bool isCooperative = false;
    ArchetypeID character;
  };

  // Plays up to the first question of the first turn, which is a person's.
  void SitDown(const Table& table) {
    RegisterTurnScripts();
    std::vector<Factions> factions = table.others;
    factions.push_back(Us);
    const auto settings = Settings(factions);
    settings->SetCooperativeMode(table.isCooperative);
    settings->kavonPlayers.back()->tickwellConfig =
        Make<TickwellConfig>(TickwellConfig{table.level, table.traits, table.character});
    Start(settings);
    FinishSetup();
  }

  void StartBare(const Table& table) {
    SitDown(table);
    for (KavonPlayerEntity* player : match->players) SetHand(player->faction, {});
    for (int index = 0; index < 12; ++index) Clear(Node(index));
    battles.clear();
  }

  Seat& Bot() { return dynamic_cast<Seat&>(Player(Us)); }

  // A card that can't be crafted.
  Entity& PutSuit(Suits suit, Entity& pile) {
    constexpr ArchetypeID cards[] = {AmbushRabbit, AmbushFox, AmbushMouse, AmbushBird};
    return PutCard(cards[static_cast<int>(suit)], pile);
  }
  void Empty(const Entity& pile, std::size_t left = 0) {
    while (pile.Children().size() > left) pile.Children().back()->MoveTo(match->playmat->box);
  }
  void SetDeck(const std::vector<Suits>& suits) {
    Empty(*match->playmat->deck);
    Empty(*match->playmat->discard);
    for (Suits suit : suits) PutSuit(suit, *match->playmat->deck);
  }
  void SetOrder(Suits suit) {
    Empty(*Bot().activeOrderZone);
    PutSuit(suit, *Bot().activeOrderZone);
  }
  void Put(Factions faction, const std::vector<std::pair<int, int>>& warriorsByClearing) {
    for (const auto& [clearing, warriors] : warriorsByClearing) PutWarriors(faction, warriors, Node(clearing));
  }
  void SetPoints(Factions faction, int points) { Player(faction).SetAttribute(KavonAttributes::VictoryPoints, points); }

  // An automated opponent can't be ambushed. With this card the defender is asked after the dice.
  void LetDefend(Factions faction) { PutCard(CounterHitBird, *Player(faction).persistentArea); }
  void ReloadAndDecline() {
    ASSERT_TRUE(IsAt("ChooseInterruptCards"));
    Reload();
    ASSERT_TRUE(IsAt("ChooseInterruptCards"));
    Decline();
  }

  // These run one phase of the bot, and nothing after it.
  void Birdsong(Suits order) {
    SetDeck({order});
    runAt(Checkpoints::Birdsong, Bot().GetBirdsongActions());
  }
  void Daylight(int from = Checkpoints::Daylight) { runAt(from, Bot().GetDaylightActions()); }
  void Evening() { runAt(Checkpoints::Evening, Bot().GetEveningActions()); }

  // The clearings with warriors of the bot, and how many.
  std::vector<std::pair<int, int>> Army() {
    std::vector<std::pair<int, int>> army;
    for (const KavonBoardNode* node : Bot().GetAreasWithWarriors())
      army.emplace_back(node->Index(), Warriors(Us, *node));
    return army;
  }
  int Logged(const std::string& key) { return static_cast<int>(std::ranges::count(LogKeys(), key)); }

  // The clearing and the defender of each battle so far.
  std::vector<std::pair<int, Factions>> battles;

 private:
  void runAt(int checkpoint, ActionPtr phase) {
    match->GetThread(MatchThread::Main).Clear();
    match->activeAccountID = Bot().accountID;
    match->playmat->SetAttribute(KavonAttributes::CurrentTurnPlayer, Bot().accountID);
    Bot().SetAttribute(KavonAttributes::PlayerTurnLocation, checkpoint);
    Run(Make<AssignNodeRulingFactions>(*match));
    Run(std::move(phase));
  }

  void afterMessage(const MessagePtr&) override {
    const int phase = match->playmat ? CurrentBattlePhase(*match) : ServerPhases::None;
    if (phase == ServerPhases::DiceRoll && lastPhase != phase) {
      const auto battle = match->GetCombatDetails();
      battles.emplace_back(Clearings({&battle->GetBattleNode(*match)})[0], battle->GetDefender(*match)->faction);
      LoadDice(0, 0);
    }
    lastPhase = phase;
  }

  int lastPhase = ServerPhases::None;
};

}  // namespace ai

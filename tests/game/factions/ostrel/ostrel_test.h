#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/ostrel/ostrel_turn.h"
#include "game/factions/ostrel/wood.h"
#include "game/played_match_test.h"
#include "game/turn/reconnect.h"

namespace game {

// On the autumn map: 0 is a fox clearing next to 1 and 3 (rabbits) and 4 (mouse); 5 (fox) lies beyond 3 and 4.
class OstrelTest : public PlayedMatchTest {
 protected:
  using enum Factions;
  using enum BuildingTypes;

  static constexpr const char* ActionPrompt = "OstrelBryxChoicePhase";
  static constexpr const char* EndTurnPrompt = "endturnconfirmation";
  // Cards that are nothing but their suit, as long as nobody crafts them.
  static constexpr ArchetypeID Fox = archetypes::FoxSweepFox;
  static constexpr ArchetypeID Rabbit = archetypes::RabbitSweepRabbit;
  static constexpr ArchetypeID Mouse = archetypes::MouseSweepMouse;
  static constexpr ArchetypeID Bird = archetypes::RuleTallyBird;

  // The keep and a sawmill on 0, a workshop on 1, a recruiter on 4, and a warrior everywhere but on 8. Nobody has
  // cards, and there is no wood on the board.
  void SetUpHome(std::shared_ptr<KavonMatchInitData> settings) {
    Start(std::move(settings));
    for (int clearing : {0, 0, 1, 4}) Choose(Node(clearing));
    FinishSetup();
    for (KavonPlayerEntity* player : match->players) SetHand(player->faction, {});
    for (Entity* wood : Ostrel().GetActiveTokens(TokenTypes::Wood)) wood->MoveTo(Ostrel().tokensArea);
  }
  void SetUpHome(Factions opponent = SkerraDynasties) { SetUpHome(Settings({OstrelBryx, opponent})); }

  void BeginActions(int actions = 3) {
    Ostrel().SetAttribute(KavonAttributes::RemainingActions, actions);
    JumpTo(OstrelBryx, OstrelCheckpoints::Actions);
  }

  OstrelBryxPlayer& Ostrel() { return OstrelOf(*match->playmat); }
  int Actions() { return Ostrel().RemainingActions(); }
  int Own(int clearing) { return Warriors(OstrelBryx, Node(clearing)); }
  Entity* WarriorOn(int clearing) { return Pieces(OstrelBryx, PieceTypes::Warrior, Node(clearing)).at(0); }
  // These return a clearing once for each piece in it.
  std::vector<int> WoodOnBoard() { return Clearings(Ostrel().GetActiveTokens(TokenTypes::Wood)); }
  std::vector<int> BuildingsOnBoard(BuildingTypes type) { return Clearings(Ostrel().GetActiveBuildings(type)); }

  void PutWood(const std::vector<int>& clearings) {
    for (int clearing : clearings) PutToken(OstrelBryx, TokenTypes::Wood, Node(clearing));
  }
  void Put(BuildingTypes type, const std::vector<int>& clearings) {
    for (int clearing : clearings) PutBuilding(OstrelBryx, type, Node(clearing));
  }
  // Moves all but this many pieces of a supply to the box.
  void LeaveInSupply(Entity& supply, int pieces) {
    while (std::ssize(supply.Children()) > pieces) supply.Children().back()->MoveTo(match->playmat->box);
  }

  // Answers the questions of a move whose warriors have been chosen.
  void MoveTo(int clearing, int warriors = 1) {
    Choose(Node(clearing));
    if (IsAt("NumberToMove")) ChooseNumber(warriors);
  }

  // All that taking back a step has to restore, in lines that don't depend on the order of pieces.
  std::vector<std::string> Position() {
    std::vector<std::string> lines = Log();
    for (const KavonBoardNode* node : match->playmat->board->nodes) {
      std::vector<std::string> pieces;
      for (const Entity* piece : node->Children()) pieces.push_back(piece->name);
      std::ranges::sort(pieces);
      const Factions ruler = node->GetAttributeValue(KavonAttributes::RulingFaction, Factions::Invalid);
      lines.push_back(node->name + testing::PrintToString(pieces) + EnumUtil::ToString(ruler));
    }
    for (const Entity* area : Ostrel().Children())
      lines.push_back(area->name + std::to_string(area->Children().size()));
    lines.push_back(testing::PrintToString(
        std::tuple(Actions(), Points(OstrelBryx), Ostrel().GetAttributeValue(KavonAttributes::HasRecruited, false),
                   Ostrel().GetAttributeValue(KavonAttributes::LastOverworkRound, -1),
                   Ostrel().GetAttributeValue(KavonAttributes::MidMarch, false),
                   ReconnectablePhaseUtils::IsMidAbility(Ostrel()))));
    return lines;
  }
};

}  // namespace game

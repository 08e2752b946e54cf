#pragma once

#include "game/factions/skerra/skerra_action.h"
#include "game/played_match_test.h"

namespace game {

// The decree faction against the industrial one, whose keep stands in clearing 0. The first roost stands in the rabbit
// clearing 8 with six warriors; from there paths lead to 6 (mouse), 7 (fox) and 9 (mouse).
class SkerraTest : public PlayedMatchTest {
 protected:
  static constexpr Factions Skerra = Factions::SkerraDynasties;
  static constexpr Factions Ostrel = Factions::OstrelBryx;
  static constexpr ArchetypeID Fox = archetypes::FoxSweepFox;
  static constexpr ArchetypeID Rabbit = archetypes::RabbitSweepRabbit;
  static constexpr ArchetypeID Mouse = archetypes::MouseSweepMouse;
  static constexpr ArchetypeID Bird = archetypes::CrossbowBird;

  // After the set-up: nobody holds a card, and no enemy stands outside the keep's clearing.
  void Lead(const ArchetypeID& leader, const std::function<void(KavonPlayerMatchInitData&)>& adjust = {}) {
    const auto settings = Settings({Skerra, Ostrel});
    settings->GetPlayerInitData(Skerra)->skerraStartingLeader = leader;
    if (adjust) adjust(*settings->GetPlayerInitData(Skerra));
    Start(settings);
    FinishSetup();
    for (int index = 1; index < 12; ++index) {
      if (index != 8) Clear(Node(index));
    }
    SetHand(Skerra, {});
    SetHand(Ostrel, {});
  }

  SkerraDynastiesPlayer& Seat() { return *match->GetPlayerOfType<SkerraDynastiesPlayer>(); }
  Entity& Column(DecreeTypes column) { return *Seat().DecreePileForDecreeType(column); }
  Entity& Decree(DecreeTypes column, const ArchetypeID& card) { return PutCard(card, Column(column)); }
  // Leaves the decree to the cards that the test adds.
  void DismissViziers() {
    Seat().vizierOne->MoveTo(Seat());
    Seat().vizierTwo->MoveTo(Seat());
  }
  Entity& PutRoost(int clearing) { return PutBuilding(Skerra, BuildingTypes::Roost, Node(clearing)); }
  void LeaveInSupply(int warriors) {
    while (std::ssize(Seat().warriorArea->Children()) > warriors) {
      Seat().warriorArea->Children().front()->MoveTo(match->playmat->box);
    }
  }
  Entity& WarriorIn(int clearing, Factions faction = Skerra) {
    return *Pieces(faction, PieceTypes::Warrior, Node(clearing)).at(0);
  }
  void ResolveDecree() { JumpTo(Skerra, SkerraCheckpoints::DecreeActivations); }
};

}  // namespace game

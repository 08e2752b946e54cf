/*
 * Sets up matches in which the insurgents play the second seat, and gives tests short ways to
 * arrange and read their pieces. StartBare begins a match and strips it down; the Put helpers and
 * Fill then build the position a test needs. Position() turns the state into sorted text, so a
 * test can compare two moments of a match without holding on to single pieces.
 */
#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "foundation/util/text.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/fenlow/fenlow_turn.h"
#include "game/played_match_test.h"

namespace game {

// The insurgents against the industrial faction, on a map that is empty but for the keep's clearing.
//
//   0 fox (keep)   1 rabbit   2 mouse   3 rabbit   4 mouse   5 fox: next to 3, 4, 6, 9, 11
//   6 mouse        7 fox      8 rabbit  9 mouse   10 fox    11 rabbit
class FenlowTest : public PlayedMatchTest {
 protected:
  using enum Suits;
  using SuitList = std::vector<Suits>;
  static constexpr Factions Us = Factions::FenlowAlliance;
  static constexpr Factions Them = Factions::OstrelBryx;

  // The adjustment runs after the settings are made and before the match starts, because setup
  // already reads them. An empty function means no adjustment.
  void StartBare(const std::function<void(KavonPlayerMatchInitData& insurgents)>& adjust = {}) {
    const auto settings = Settings({Them, Us});
    if (adjust) adjust(*settings->kavonPlayers[1]);
    Start(settings);
    FinishSetup();
    // Starts at 1 so that clearing 0 keeps its keep and whatever else setup put there.
    for (int index = 1; index < 12; ++index) Clear(Node(index));
    // Both hands and the supporters are emptied, so a test's payments and outrages depend only on
    // the cards it puts in itself.
    Fill(*Fenlow().supporters, {});
    Fill(*Fenlow().hand, {});
    Fill(*Player(Them).hand, {});
  }

  FenlowAlliancePlayer& Fenlow() { return dynamic_cast<FenlowAlliancePlayer&>(Player(Us)); }

  // Replaces the cards of a pile with new ones of these suits.
  std::vector<Entity*> Fill(Entity& pile, const SuitList& suits) {
    // One fixed card stands for each suit. Asking for another suit makes at() throw.
    const std::map<Suits, ArchetypeID> cards = {{Rabbit, archetypes::RabbitSweepRabbit},
                                                {Fox, archetypes::FoxSweepFox},
                                                {Mouse, archetypes::MouseSweepMouse},
                                                {Bird, archetypes::AmbushBird}};
    while (!pile.Children().empty()) pile.Children().front()->MoveTo(match->playmat->box);
    // Cards go in one by one in the order given, which matters to tests that check which card of
    // several is spent.
    for (Suits suit : suits) PutCard(cards.at(suit), pile);
    return pile.Children();
  }
  void PutSympathy(const std::vector<int>& clearings) {
    for (int index : clearings) PutToken(Us, TokenTypes::Sympathy, Node(index));
  }
  Entity& PutBase(int clearing) { return PutBuilding(Us, BuildingTypes::Base, Node(clearing)); }
  void PutOfficers(int count) { PutWarriors(Us, count, *Fenlow().officerPile); }
  Entity& WarriorAt(int clearing) { return *Pieces(Us, PieceTypes::Warrior, Node(clearing)).at(0); }

  static SuitList SuitsOf(const Entity& pile) {
    SuitList suits;
    for (const Entity* card : pile.Children()) suits.push_back(Suit(*card));
    return suits;
  }
  SuitList Supporters() { return SuitsOf(*Fenlow().supporters); }
  static int Count(const Entity* pile) { return static_cast<int>(pile->Children().size()); }
  int Operations() { return Fenlow().GetAttributeValue(KavonAttributes::RemainingActions, 0); }
  std::optional<PhaseButtonTypes> Button() const {
    return Question().attributes->GetAttributeValue(KavonAttributes::GeneralPhaseButton);
  }

  // All that taking back a step has to restore. Pieces of one kind are alike, and their order doesn't count.
  std::vector<std::string> Position() {
    // The log is part of the state, so an undo that leaves its message behind fails the
    // comparison.
    std::vector<std::string> facts = Log();
    for (const Entity* entity : match->playmat->Descendents()) {
      // Entities with neither a piece type nor a suit are left out; clearings stay in through
      // their suit, and so their ruler is compared too.
      if (PieceType(*entity) == PieceTypes::Invalid && Suit(*entity) == Suits::Invalid) continue;
      const Factions ruler = entity->GetAttributeValue(KavonAttributes::RulingFaction, Factions::Invalid);
      facts.push_back(fmt::format("{} {} {} in {}, ruled by {}", TextOf(Faction(*entity)), TextOf(Suit(*entity)),
                                  entity->name, entity->Parent()->name, TextOf(ruler)));
    }
    const auto hospital = Player(Them).GetAttributeValue(KavonAttributes::FieldHospitalLocations, {});
    facts.push_back(fmt::format("{} points, {} operations, at {}, {} in hospital", Points(Us), Operations(),
                                Fenlow().CurrentTurnLocation(), hospital.size()));
    // Sorting hides the order of cards in a pile and of pieces in a clearing, which an undo may
    // change. It also means that two alike pieces swapping places goes unnoticed.
    std::ranges::sort(facts);
    return facts;
  }
};

}  // namespace game

/*
 * Gives the cult's tests a bare match, short helpers to build a position in it, and a way to
 * compare two positions. StartBare has to come first, since the other helpers work on the match it
 * starts; the tests then place pieces and cards, jump to a point of the turn and act. Position
 * turns the result into sorted text, so a state before a step can be held against the one after
 * its undo, even across a reload.
 */
#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "foundation/util/text.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/factions/vessa/vessa_turn.h"
#include "game/played_match_test.h"

namespace game {

// The cult against the industrial faction and the insurgents, on a map that is empty but for the keep's clearing.
// Nobody has a card, and foxes are the outcast.
//
//   0 fox (keep)   1 rabbit   2 mouse   3 rabbit   4 mouse   5 fox: next to 3, 4, 6, 9, 11
//   6 mouse        7 fox      8 rabbit  9 mouse   10 fox    11 rabbit
class CultTest : public PlayedMatchTest {
 protected:
  using enum Suits;
  using enum OutcastTypes;
  using SuitList = std::vector<Suits>;
  static constexpr Factions Us = Factions::VessaCult;
  static constexpr Factions Them = Factions::OstrelBryx;
  static constexpr Factions Rebels = Factions::FenlowAlliance;

  // Calling it again begins another match, so it can also give each case of a loop a clean board.
  void StartBare(const std::function<void(KavonPlayerMatchInitData& cult)>& adjust = {}) {
    const auto settings = Settings({Them, Rebels, Us});
    // The cult sits third, hence index 2. The adjustment is made before Start so that the match
    // begins with the changed rule.
    if (adjust) adjust(*settings->kavonPlayers[2]);
    Start(settings);
    FinishSetup();
    // Starts at 1 because clearing 0 has to keep its keep.
    for (int index = 1; index < 12; ++index) Clear(Node(index));
    for (KavonPlayerEntity* player : match->players) Fill(*player->hand, {});
    // Comes after the setup, which makes its own choice of outcast, so that tests start from a
    // known one.
    SetOutcast(Fox, Outcast);
  }

  VessaCultPlayer& Cult() { return CultOf(*match->playmat); }
  void SetOutcast(Suits suit, OutcastTypes type) {
    Cult().OutcastMarker()->SetAttribute(KavonAttributes::Suit, suit);
    Cult().OutcastMarker()->SetAttribute(KavonAttributes::OutcastType, type);
  }
  // Replaces the cards of a pile with new ones of these suits.
  std::vector<Entity*> Fill(Entity& pile, const SuitList& suits) {
    // One fixed card stands for each suit, and at() throws for a suit outside these four. Bird is
    // an ambush card, so a Bird in a defender's hand can bring up the ambush question.
    const std::map<Suits, ArchetypeID> cards = {{Rabbit, archetypes::RabbitSweepRabbit},
                                                {Fox, archetypes::FoxSweepFox},
                                                {Mouse, archetypes::MouseSweepMouse},
                                                {Bird, archetypes::AmbushBird}};
    while (!pile.Children().empty()) pile.Children().front()->MoveTo(match->playmat->box);
    for (Suits suit : suits) PutCard(cards.at(suit), pile);
    // The pile was emptied first, so these are just the new cards, in the order of the suits
    // given.
    return pile.Children();
  }
  void PutGardens(const std::vector<int>& clearings) {
    // A clearing may be named more than once: {5, 5} puts two gardens into clearing 5.
    for (int index : clearings) PutBuilding(Us, BuildingTypes::Garden, Node(index));
  }
  void PutAcolytes(int count) { PutWarriors(Us, count, *Cult().acolytes); }
  // Removes the others from the game.
  void LeaveInSupply(int warriors) { PutWarriors(Us, Count(Cult().warriorArea) - warriors, *match->playmat->box); }
  Entity* WarriorAt(Factions faction, int clearing) {
    // With no such warrior in the clearing, at(0) throws instead of handing back a null pointer.
    return Pieces(faction, PieceTypes::Warrior, Node(clearing)).at(0);
  }

  static int Count(const Entity* pile) { return static_cast<int>(pile->Children().size()); }
  std::vector<int> Gardens() { return Clearings(Cult().GetActiveBuildings(BuildingTypes::Garden)); }
  std::vector<int> ClearingsOffered(const AbilityID& id) {
    // Empty also when the ability isn't offered at all. A clearing appears once for each target in
    // it, so repeats are to be expected.
    return OfferedAbility(id) ? Clearings(TargetsOf(*OfferedAbility(id))) : std::vector<int>();
  }
  std::vector<int> ConspiracyCosts() {
    std::vector<int> costs;
    for (const Entity* ability : Cult().abilities->Children()) {
      // Abilities without a cost are passed over; the rest keep the order of the pile.
      if (const auto cost = ability->GetAttributeValue(KavonAttributes::Cost)) costs.push_back(*cost);
    }
    return costs;
  }

  // All that taking back a step has to restore. Pieces of one kind are alike, and their order doesn't count.
  std::vector<std::string> Position() {
    // Starts from the log, so an undo must take back its lines as well.
    std::vector<std::string> facts = Log();
    for (const Entity* entity : match->playmat->Descendents()) {
      // Undo nodes are the record of the steps themselves and may differ between two equal
      // positions.
      if (entity->name == EntityNames::UndoNode) continue;
      if (PieceType(*entity) == PieceTypes::Invalid && Suit(*entity) == Suits::Invalid) continue;
      const Factions ruler = entity->GetAttributeValue(KavonAttributes::RulingFaction, Factions::Invalid);
      // Names the parent and its parent but no entity ID, so two warriors of a faction may change
      // places without making a difference.
      facts.push_back(fmt::format("{} {} {} in {} of {}, ruled by {}", TextOf(Faction(*entity)), TextOf(Suit(*entity)),
                                  entity->name, entity->Parent()->name, entity->Parent()->Parent()->name,
                                  TextOf(ruler)));
    }
    facts.push_back(fmt::format("{} points at {}, {}; {} conspiracies, {} revealed, {} scored, {} in hospital",
                                Points(Us), Cult().CurrentTurnLocation(), TextOf(Cult().OutcastType()),
                                Cult().GetAttributeValue(KavonAttributes::ConspiraciesThisTurn, 0),
                                Cult().GetAttributeValue(KavonAttributes::RevealedHand, {}).size(),
                                Cult().GetAttributeValue(KavonAttributes::ScoredSuits, {}).size(),
                                Player(Them).GetAttributeValue(KavonAttributes::FieldHospitalLocations, {}).size()));
    // The log lines are sorted in too, so tests that care about their order compare the log
    // itself.
    std::ranges::sort(facts);
    return facts;
  }
};

}  // namespace game

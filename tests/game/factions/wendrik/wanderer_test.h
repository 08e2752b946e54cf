/*
 * Gives tests of the wanderer a seat with short names for factions, items and states, and helpers
 * that set up a match, hand out items and read off results. StartBare() has to come first, since
 * the other helpers work on the match it starts. Position() turns the state into sorted lines of
 * text, so that a test can compare the board before a step with the board after it was taken back.
 */
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "game/content/ability_ids.h"
#include "game/content/archetype_ids.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/factions/wendrik/wendrik_turn.h"
#include "game/played_match_test.h"

namespace game {

// A wanderer without items or cards stands in clearing 5, on a map that is empty but for the ruins and the keep's
// clearing.
//
//   0 fox (keep)   1 rabbit   2 mouse   3 rabbit   4 mouse   5 fox: next to 3, 4, 6, 9, 11
class WandererTest : public PlayedMatchTest {
 protected:
  using enum ItemTypes;
  using enum WendrikCharacters;
  static constexpr Factions Us = Factions::Wendrik;
  static constexpr Factions Them = Factions::OstrelBryx;
  static constexpr Factions Third = Factions::SkerraDynasties;
  static constexpr Statuses Damaged = Statuses::Damaged;
  static constexpr Statuses Exhausted = Statuses::Exhausted;

  void StartBare(WendrikCharacters character = Warden, std::vector<Factions> others = {Them}) {
    others.push_back(Us);
    const auto settings = Settings(others);
    // Us was pushed last, so the last player in the settings is the one to get the character.
    settings->kavonPlayers.back()->startingCharacter = character;
    Start(settings);
    FinishSetup();
    for (KavonPlayerEntity* player : match->players) SetHand(player->faction, {});
    Empty(*match->playmat->availableQuests);
    for (Entity* item : Me().AllItems()) item->MoveTo(match->playmat->box);
    // Starts at 1, so clearing 0 keeps its pieces, and tests find a warrior of Them there.
    for (int index = 1; index < 12; ++index) Clear(Node(index));
    Me().Wendrik()->MoveTo(Node(5));
  }

  WendrikPlayer& Me() { return dynamic_cast<WendrikPlayer&>(Player(Us)); }
  int Where() { return Me().CurrentBoardNode()->Index(); }
  void Daylight() { JumpTo(Us, Checkpoints::Daylight); }

  // Moves the first child away until none is left, so it ends only if MoveTo() takes the child out
  // of the pile.
  void Empty(const Entity& pile) {
    while (!pile.Children().empty()) pile.Children().front()->MoveTo(match->playmat->box);
  }
  Entity& PutItem(ItemTypes type, Entity& place) {
    Entity& item = Create<KavonItem>(*match, type);
    item.MoveTo(place);
    return item;
  }
  Entity& Give(ItemTypes type, std::vector<Statuses> statuses = {}) {
    // Without a status the item goes to its home, which for a teapot is a track; with one, even
    // just Exhausted, it goes to the satchel.
    Entity& item = PutItem(type, statuses.empty() ? Me().GetItemHome(type) : *Me().satchel);
    item.SetAttribute(KavonAttributes::StatusList, std::move(statuses));
    return item;
  }
  void Give(int count, ItemTypes type, const std::vector<Statuses>& statuses = {}) {
    while (count-- > 0) Give(type, statuses);
  }
  void SetZone(Factions faction, int zone) {
    Me().GetRelationshipToken(faction)->SetAttribute(KavonAttributes::RelationshipStatus, zone);
  }
  int Zone(Factions faction = Them) { return Me().GetCurrentRelationshipZone(faction); }
  // Looks where the pawn stands now, so move the pawn first. at(0) throws if the faction has no
  // warrior there.
  Entity& Warrior(Factions faction = Them) { return *Pieces(faction, PieceTypes::Warrior, Node(Where())).at(0); }
  static int Count(const Entity* pile) { return static_cast<int>(pile->Children().size()); }

  // All that taking back a step has to restore. Pieces of one kind are alike, and their order doesn't count.
  std::vector<std::string> Position() {
    std::vector<std::string> facts = Log();
    for (const Entity* entity : match->playmat->Descendents()) {
      if (PieceType(*entity) == PieceTypes::Invalid && Suit(*entity) == Suits::Invalid) continue;
      facts.push_back(fmt::format("{} {} {} in {}: {} {}", EnumUtil::ToString(Faction(*entity)),
                                  EnumUtil::ToString(ItemType(*entity)), entity->name, entity->Parent()->name,
                                  IsExhausted(*entity), IsDamaged(*entity)));
    }
    // Zone and hospital are those of Them; a test that changes the relationship with Third has to
    // check it apart.
    const auto hospital = Player(Them).GetAttributeValue(KavonAttributes::FieldHospitalLocations, {});
    facts.push_back(fmt::format("{} points, zone {}, at {}, {} in hospital, {} struck", Points(Us), Zone(),
                                Me().CurrentTurnLocation(), hospital.size(), Player(Them).crossbowStrikesTaken));
    std::ranges::sort(facts);
    return facts;
  }
};

}  // namespace game

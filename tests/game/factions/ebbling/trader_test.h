#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "game/content/ability_ids.h"
#include "game/content/archetype_ids.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/ebbling_prompts.h"
#include "game/factions/ebbling/ebbling_turn.h"
#include "game/match/prompts.h"
#include "game/played_match_test.h"

namespace game {

// The trading faction without cards, funds or payments, on a map that is empty but for the ruins and the keep's
// clearing.
//
//   the river: 1 rabbit - 3 rabbit - 6 mouse - 9 mouse - 11 rabbit      fox: 0 (keep), 5, 7, 10
class TraderTest : public PlayedMatchTest {
 protected:
  using enum EbblingService;
  static constexpr Factions Us = Factions::EbblingCompany;
  static constexpr Factions Them = Factions::OstrelBryx;

  void StartBare(std::vector<Factions> others = {Them}) {
    others.push_back(Us);
    Start(others);
    FinishSetup();
    Decline();  // the first offer of services
    for (KavonPlayerEntity* player : match->players) SetHand(player->faction, {});
    for (Entity* warrior : Me().UnknownOwnerEntities()) warrior->MoveTo(Me().warriorArea);
    for (int index = 1; index < 12; ++index) Clear(Node(index));
  }

  EbblingCompanyPlayer& Me() { return dynamic_cast<EbblingCompanyPlayer&>(Player(Us)); }
  void Daylight() { JumpTo(Us, Checkpoints::Daylight); }
  static int Count(const Entity* pile) { return static_cast<int>(pile->Children().size()); }

  void Fund(int count, Factions faction = Us) { PutWarriors(faction, count, *Me().funds); }
  void PutPosts(const std::vector<int>& clearings) {
    const auto suitOf = [](const Entity* post) { return Suit(*post); };
    for (int index : clearings) {
      (*std::ranges::find(Me().tokensArea->Children(), Suit(Node(index)), suitOf))->MoveTo(Node(index));
    }
  }
  static EbblingPrices Prices(int handCard, int riverboats, int mercenaries) {
    return {{HandCard, handCard}, {Riverboats, riverboats}, {Mercenaries, mercenaries}};
  }
  void AnswerPrices(const EbblingPrices& prices) {
    Answer(Value(Make<ChosenEbblingPrices>(match->gameID, prices, Question().counter)));
  }
  Entity* First(Factions faction, const Entity& place) { return Pieces(faction, PieceTypes::Warrior, place).at(0); }

  // All that taking back a step has to restore. Pieces of one kind are alike, and their order doesn't count.
  std::vector<std::string> Position() {
    std::vector<std::string> facts = Log();
    for (const Entity* entity : match->playmat->Descendents()) {
      if (PieceType(*entity) == PieceTypes::Invalid && Suit(*entity) == Suits::Invalid) continue;
      facts.push_back(fmt::format("{} {} in {} of {}: {}", EnumUtil::ToString(Faction(*entity)), entity->name,
                                  entity->Parent()->name, entity->Parent()->Parent()->name, IsExhausted(*entity)));
    }
    for (const auto& [suit, left] : Me().GetUnexhaustedCraftSuits()) {
      facts.push_back(fmt::format("{} {}", EnumUtil::ToString(suit), left));
    }
    facts.push_back(fmt::format("{} points", Points(Us)));
    std::ranges::sort(facts);
    return facts;
  }
};

}  // namespace game

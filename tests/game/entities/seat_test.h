#pragma once

#include <string>
#include <vector>

#include "game/rules/rules_test.h"

namespace game {

// A seat that can craft, and that can be outraged.
class TestSeat : public RulesSeat {
 public:
  using RulesSeat::RulesSeat;

  std::vector<Entity*> craftingPieces;
  bool isInsurgent = false;

  std::vector<Entity*> GetCraftingLocations() override { return craftingPieces; }
  ActionPtr Outrage(KavonPlayerEntity& cause, KavonBoardNode& clearing, bool isResume) override;
};

// A match on the autumn map with its printed suits, in which tests ask the seats.
class SeatTest : public RulesTest {
 protected:
  SeatTest();

  // Returns settings with the printed suits, which a test may still change.
  static std::shared_ptr<KavonMatchInitData> Settings(const std::vector<Factions>& factions);
  void Begin(const std::vector<Factions>& factions) { Begin(Settings(factions)); }
  void Begin(std::shared_ptr<KavonMatchInitData> settings) { KavonMatchTest::Begin(std::move(settings)); }

  TestSeat& Seat(Factions faction) { return dynamic_cast<TestSeat&>(Player(faction)); }
  // Places a warrior of the faction in each of these clearings, and updates the rulers.
  void Occupy(Factions faction, const std::vector<int>& clearings);
  // Creates a card that isn't part of the game's content.
  KavonEntity& Card(Entity& parent, std::vector<Suits> cost, std::vector<ItemTypes> items = {});
};

// The indices of nodes, in their order.
template <class Nodes>
std::vector<int> Indices(const Nodes& nodes) {
  std::vector<int> indices;
  for (const auto* node : nodes) indices.push_back(node->GetAttributeValue(KavonAttributes::Index, -1));
  return indices;
}

}  // namespace game

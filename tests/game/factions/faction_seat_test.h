#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/entities/seat_test.h"

namespace game {

// A match on the autumn map with its printed suits. Wanderers, traders, the cult and automated opponents have their own
// seats; the other three factions are plain opponents.
class FactionSeatTest : public SeatTest {
 protected:
  FactionSeatTest();

  void Begin(std::shared_ptr<KavonMatchInitData> settings);
  void Begin(const std::vector<Factions>& factions) { Begin(Settings(factions)); }

  template <class T>
  T& The() {
    return *match->GetPlayerOfType<T>();
  }

  // Moves the first pieces of a supply to another place, and returns them.
  std::vector<Entity*> Deploy(const Entity& supply, int count, Entity& to);
  Entity& Item(ItemTypes type, Entity& area, std::vector<Statuses> statuses = {});
  // Records a battle as in progress.
  void Fight(Factions attacker, Factions defender, int clearing, Factions ally = Factions::Invalid);

  // These return what the players were told.
  std::vector<std::string> RunSteps(std::function<Steps<ActionPtr>()> steps);
  std::vector<std::string> Hit(Factions victim, int hits, Factions source, int clearing);
  std::vector<std::string> ChooseAll(const std::vector<Entity*>& entities);
  // Who got the last question; Invalid when everybody did.
  Factions Asked();
};

}  // namespace game

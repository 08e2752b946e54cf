/*
 * Keeps the registry of player classes and makes seats from it. A new seat is found in two steps,
 * from faction to class name to class, so that several factions can share one class. A stored seat
 * already carries its class name and needs only the second step. Add must have run for a class
 * before its seats can be created or rebuilt.
 */
#include "game/entities/seats.h"

#include "foundation/messages/match_state.h"
#include "foundation/util/ordered_map.h"
#include "game/match/kavon_match.h"
#include "game/setup/player_init_data.h"

namespace game::Seats {
namespace {

struct Classes {
  OrderedMap<std::string, SeatClass> byName;
  OrderedMap<Factions, std::string> names;
};

Classes& classes() {
  // The registry is built on first use, so classes can register during program start in whatever
  // order their source files are initialized.
  static Classes classes;
  return classes;
}

}  // namespace

void Add(SeatClass seatClass) {
  for (Factions faction : seatClass.factions) classes().names[faction] = seatClass.entityName;
  classes().byName[seatClass.entityName] = seatClass;
}

bool CanPlay(Factions faction) { return classes().names.contains(faction); }

KavonPlayerEntity* Create(KavonMatch& match, Settings settings) {
  const std::string* name = classes().names.Find(settings->faction);
  // The lookup with at() finds an entry because Add fills both maps and nothing removes from them.
  return name ? &classes().byName.at(*name).create(match, std::move(settings), *name) : nullptr;
}

KavonPlayerEntity* Rebuild(KavonMatch& match, const SerializedEntity& stored, Entity* parent) {
  const SeatClass* found = classes().byName.Find(stored.entityName);
  return found ? &found->rebuild(match, stored, parent) : nullptr;
}

}  // namespace game::Seats

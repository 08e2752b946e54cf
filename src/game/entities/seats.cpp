#include "game/entities/seats.h"

#include <fmt/format.h>

#include <stdexcept>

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
  static Classes classes;
  return classes;
}

}  // namespace

void Add(SeatClass seatClass) {
  for (Factions faction : seatClass.factions) classes().names[faction] = seatClass.entityName;
  classes().byName[seatClass.entityName] = seatClass;
}

void RefuseToPlay(Factions faction) {
  throw std::logic_error(fmt::format("{} can't be played: this program has no rules for its set-up and its turn.",
                                     EnumUtil::ToString(faction)));
}

bool CanPlay(Factions faction) {
  const std::string* name = classes().names.Find(faction);
  return name && classes().byName.at(*name).hasRules;
}

KavonPlayerEntity* Create(KavonMatch& match, Settings settings) {
  const std::string* name = classes().names.Find(settings->faction);
  return name ? &classes().byName.at(*name).create(match, std::move(settings), *name) : nullptr;
}

KavonPlayerEntity* Rebuild(KavonMatch& match, const SerializedEntity& stored, Entity* parent) {
  const SeatClass* found = classes().byName.Find(stored.entityName);
  return found ? &found->rebuild(match, stored, parent) : nullptr;
}

}  // namespace game::Seats

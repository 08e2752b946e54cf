#pragma once

#include <concepts>
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "game/entities/kavon_player_entity.h"

// Which class plays which faction. Each faction enters its own when the program starts:
//
//   Seats::Add<WendrikPlayer>("WendrikPlayer", {Factions::Wendrik, Factions::SecondWendrik});
namespace game::Seats {

using Settings = std::shared_ptr<KavonPlayerMatchInitData>;

struct SeatClass {
  std::string entityName;  // by which a resumed match finds the class
  std::vector<Factions> factions;
  KavonPlayerEntity& (*create)(KavonMatch& match, Settings settings, std::string entityName);
  KavonPlayerEntity& (*rebuild)(KavonMatch& match, const SerializedEntity& stored, Entity* parent);
};
// A class that takes the name or a faction of an earlier one takes its place.
void Add(SeatClass seatClass);

template <std::derived_from<KavonPlayerEntity> T>
void Add(std::string entityName, std::initializer_list<Factions> factions) {
  Add({std::move(entityName), factions,
       [](KavonMatch& match, Settings settings, std::string name) -> KavonPlayerEntity& {
         return engine::Create<T>(match, std::move(settings), std::move(name));
       },
       [](KavonMatch& match, const SerializedEntity& stored, Entity* parent) -> KavonPlayerEntity& {
         return engine::Create<T>(match, stored, parent);
       }});
}

// Whether the faction has a class.
bool CanPlay(Factions faction);

// The seat of a new game, or none when its faction has no class. It doesn't sit at the table yet.
KavonPlayerEntity* Create(KavonMatch& match, Settings settings);
// A stored seat, or none when the entity is something else.
KavonPlayerEntity* Rebuild(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

}  // namespace game::Seats

#pragma once

#include <concepts>
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "game/entities/kavon_player_entity.h"

// The registry of the player classes. Each faction registers its class when the program starts:
//
//   Seats::Add<WendrikPlayer>("WendrikPlayer", {Factions::Wendrik, Factions::SecondWendrik});
namespace game::Seats {

using Settings = std::shared_ptr<KavonPlayerMatchInitData>;

struct SeatClass {
  std::string entityName;  // a resumed match finds the class by this name
  std::vector<Factions> factions;
  KavonPlayerEntity& (*create)(KavonMatch& match, Settings settings, std::string entityName);
  KavonPlayerEntity& (*rebuild)(KavonMatch& match, const SerializedEntity& stored, Entity* parent);
};
// Registers a class. If its name or one of its factions is already registered, the new class takes the place of the
// earlier one.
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

// Returns whether a player class is registered for the faction.
bool CanPlay(Factions faction);

// Creates the seat of a new game. Returns nullptr if no class is registered for its faction. The seat isn't added to
// the match yet.
KavonPlayerEntity* Create(KavonMatch& match, Settings settings);
// Rebuilds a stored seat. Returns nullptr if the entity isn't a seat.
KavonPlayerEntity* Rebuild(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

}  // namespace game::Seats

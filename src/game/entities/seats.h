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
  bool hasRules = true;
};
// A class that takes the name or a faction of an earlier one takes its place.
void Add(SeatClass seatClass);

template <std::derived_from<KavonPlayerEntity> T>
void Add(std::string entityName, std::initializer_list<Factions> factions, bool hasRules = true) {
  Add({std::move(entityName), factions,
       [](KavonMatch& match, Settings settings, std::string name) -> KavonPlayerEntity& {
         return engine::Create<T>(match, std::move(settings), std::move(name));
       },
       [](KavonMatch& match, const SerializedEntity& stored, Entity* parent) -> KavonPlayerEntity& {
         return engine::Create<T>(match, stored, parent);
       },
       hasRules});
}

// Throws std::logic_error, with a sentence that names the faction.
[[noreturn]] void RefuseToPlay(Factions faction);

// Enters a class that leaves its set-up and its turn abstract. Such a seat sits at the table, answers the rules of the
// others, and is saved; asking it to set up or to take a turn throws.
template <std::derived_from<KavonPlayerEntity> T>
void AddWithoutRules(std::string entityName, std::initializer_list<Factions> factions) {
  struct WithoutRules final : T {
    using T::T;
    std::shared_ptr<PlayerSetupAction> GetSetupActions() override { RefuseToPlay(this->faction); }
    ActionPtr GetBirdsongActions() override { RefuseToPlay(this->faction); }
    ActionPtr GetDaylightActions() override { RefuseToPlay(this->faction); }
    ActionPtr GetEveningActions() override { RefuseToPlay(this->faction); }
  };
  Add<WithoutRules>(std::move(entityName), factions, false);
}

// Whether the faction has a class, and that class has the rules of its set-up and its turn.
bool CanPlay(Factions faction);

// The seat of a new game, or none when its faction has no class. It doesn't sit at the table yet.
KavonPlayerEntity* Create(KavonMatch& match, Settings settings);
// A stored seat, or none when the entity is something else.
KavonPlayerEntity* Rebuild(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

}  // namespace game::Seats

#pragma once

#include "client/core/data/data_composition.h"
#include "client/match/match.h"
#include "client/ui/entities/entity_component.h"
#include "foundation/util/enum_names.h"

namespace client::match {

// An entity is of exactly one kind, or of none.
VORN_FLAGS(KavonEntityFlags, None = 0, Playmat = 1, Board = 2, PlayArea = 4, ItemArea = 8, Player = 16, Card = 32,
           Item = 64, AbilitiesContainer = 128, Ability = 256, BoardNode = 512, RelationshipMarker = 1024, Ruin = 2048,
           Building = 4096, Token = 8192, Warrior = 16384, SelectionFilters = 32768, Pawn = 65536,
           Personality = 131072);

// Every entity of the match has it. It is of no kind until it is introduced.
struct KavonEntityData : VersionedDataComponent {
  KavonEntityFlags EntityTypes = KavonEntityFlags::None;
};

// By its name; with one that says nothing, an ability if it has the identifier of one.
KavonEntityFlags Classify(const EntityComponent& entity);

// Whether it is of any of these kinds: `Is(entity, KavonEntityFlags::Warrior | KavonEntityFlags::Pawn)`.
bool Is(const EntityComponent& entity, KavonEntityFlags kinds);

// The player who is this entity or has it in a pile, however deep; or none.
EntityComponent* GetParentPlayer(EntityComponent& entity);

}  // namespace client::match

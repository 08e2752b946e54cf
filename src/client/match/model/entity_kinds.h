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

// The kind of an entity. Every entity of the match has this component. `EntityTypes` is None until the client knows the
// entity's name and attributes.
struct KavonEntityData : VersionedDataComponent {
  KavonEntityFlags EntityTypes = KavonEntityFlags::None;
};

// Returns the kind for the entity's name. If the name is unknown, an entity with an ability ID is an ability.
KavonEntityFlags Classify(const EntityComponent& entity);

// Whether it is of any of these kinds: `Is(entity, KavonEntityFlags::Warrior | KavonEntityFlags::Pawn)`.
bool Is(const EntityComponent& entity, KavonEntityFlags kinds);

// Returns the entity itself if it is a player, otherwise the player above it in the tree, or null.
EntityComponent* GetParentPlayer(EntityComponent& entity);

// Returns the clearing or forest that the entity is or stands in, or nullptr. `entity` may be nullptr.
const EntityComponent* PlaceOnMap(const EntityComponent* entity);

}  // namespace client::match

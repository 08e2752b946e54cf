#pragma once

#include <span>

#include "foundation/attributes/attribute.h"

// Tables of attribute keys. A table lists the name, the number and the type of each key:
//
//   #define CORE_ATTRIBUTES(KEY)                \
//     KEY(ArchID, 10000, ValueKey<ArchetypeID>) \
//     KEY(PlayerTurnTimer, 100082, IntKey)
//
// The header of the table declares the keys, where a forward declaration of the types of their values is enough:
//
//   namespace CoreAttributes {
//   DECLARE_ATTRIBUTES(CORE_ATTRIBUTES)
//   }
//
// A source file, which includes define_attributes.h and the types of the values, defines the keys with
// DEFINE_ATTRIBUTES in the same way.
//
// The keys are initialized at compile time, so any other constant may refer to them. Their numbers are written to saved
// matches and messages, and must never change.
#define DECLARE_ATTRIBUTES(TABLE)             \
  TABLE(DECLARE_ATTRIBUTE)                    \
  /* The keys of this table, in its order. */ \
  std::span<const ::foundation::IAttributeDefinition* const> DefinitionsList();

#define DECLARE_ATTRIBUTE(name, number, ...) extern const __VA_ARGS__ name;

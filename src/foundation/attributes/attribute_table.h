#pragma once

#include <span>

#include "foundation/attributes/attribute.h"

// Tables of attribute keys. A table is one list, of the name, the number and the kind of each key:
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
// A source file, which includes define_attributes.h and all those types, says DEFINE_ATTRIBUTES in the same way.
//
// The keys are there before the program starts, so any other constant may refer to them. Their numbers stand in saved
// matches and messages and never change.
#define DECLARE_ATTRIBUTES(TABLE)             \
  TABLE(DECLARE_ATTRIBUTE)                    \
  /* The keys of this table, in its order. */ \
  std::span<const ::foundation::IAttributeDefinition* const> DefinitionsList();

#define DECLARE_ATTRIBUTE(name, number, ...) extern const __VA_ARGS__ name;

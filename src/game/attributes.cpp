/*
 * Defines the attribute keys of the game and merges them with those of the engine and the core
 * into one table, which is built on the first call and shared by later ones.
 */
#include "game/attributes.h"

#include <algorithm>

#include "engine/tc_attributes.h"
#include "foundation/attributes/attribute_definitions.h"
#include "foundation/attributes/attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/attributes/define_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "game/board/path_segment.h"
#include "game/records/objective.h"
#include "game/records/playmat_records.h"
#include "game/records/track_position_info.h"
#include "game/setup/player_init_data.h"

namespace game::KavonAttributes {

// Expands the same list as the declarations in the header, so a new attribute is added only there.
DEFINE_ATTRIBUTES(KAVON_ATTRIBUTES)

const AttributeDefinitions& Definitions() {
  static const AttributeDefinitions definitions = [] {
    const auto own = DefinitionsList();
    const auto core = CoreAttributes::DefinitionsList();
    std::vector<const IAttributeDefinition*> keys(own.begin(), own.end());
    for (const IAttributeDefinition* key : TCAttributes::DefinitionsList()) {
      // Compares the definitions themselves, not their addresses, as the two lists may hold
      // separate objects for one key.
      auto isSame = [&](const IAttributeDefinition* other) { return *other == *key; };
      if (std::ranges::none_of(core, isSame)) keys.push_back(key);
    }
    keys.insert(keys.end(), core.begin(), core.end());
    return AttributeDefinitions(keys);
  }();
  return definitions;
}

}  // namespace game::KavonAttributes

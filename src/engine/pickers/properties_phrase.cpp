/*
 * Filters entities by testing each as the target of a context derived from the caller's, so
 * conditions can also use the rest of that context.
 */
#include "engine/pickers/properties_phrase.h"

#include <algorithm>

namespace engine {

std::vector<Entity*> Matching(const std::vector<Entity*>& entities, const std::vector<PropertiesPhrase>& phrases,
                              const Context& context) {
  std::vector<Entity*> matching;
  std::ranges::copy_if(entities, std::back_inserter(matching), [&](Entity* entity) {
    const Context aimed = context.WithTarget(entity);
    // Without phrases, every entity matches.
    return std::ranges::all_of(phrases, [&](const PropertiesPhrase& phrase) { return phrase(aimed); });
  });
  return matching;
}

}  // namespace engine

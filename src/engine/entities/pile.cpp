/*
 * Gives a new pile its display name and attaches it to its player, if any.
 */
#include "engine/entities/pile.h"

#include "engine/entities/player_entity.h"
#include "engine/tc_attributes.h"
#include "foundation/localization/localizable_text.h"

namespace engine {

Pile::Pile(Match& match, std::string name, PlayerEntity* owningPlayer)
    : Entity(match, owningPlayer, nullptr, std::move(name)) {
  // The parameter `name` has been moved from, so this reads the member.
  SetAttribute(TCAttributes::Name, Make<LocalizableText>(this->name));
  if (owningPlayer) MoveTo(owningPlayer);
}

}  // namespace engine

#pragma once

#include <cstdint>
#include <string>

#include "client/match/data/attribute_data.h"
#include "client/ui/entities/entity_component.h"
#include "game/enums.h"

namespace client::match {

class KavonEntities;

// The text of a card, which isn't the same for every faction. Version() changes with everything that the text depends
// on.
class CardDescriptionFromAttribute : public Following<> {
 public:
  CardDescriptionFromAttribute(const EntityComponent& card, const KavonEntities& entities);

  // Both return an empty text if the card has none. Pass Factions::Invalid if no particular faction looks at the card.
  std::string GetKeyForFaction(Factions viewer) const;
  std::string GetDescriptionForFaction(Factions viewer) const;

  std::uint64_t Version() const override;

 private:
  bool has(CardTrait trait) const;
  Factions ownerOr(Factions viewer) const;
  bool scoresOnlyOnePoint(Factions viewer) const;
  const EntityComponent* leaderPile() const;

  const EntityComponent& card;
  const KavonEntities& entities;
};

}  // namespace client::match

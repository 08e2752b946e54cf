#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/match/match.h"
#include "client/ui/entities/entity_component.h"

namespace client::match {

// Replaces patterns in a text by values of an entity. Most of these texts come from templates. The patterns are:
//
//   {Faction}                 the attribute "Faction" of the entity; if it is a text, in the user's language
//   {CraftCost[1]}            the second member of a list of suits, items, statuses or columns of the decree
//   {EbblingServicePrices[Riverboats]}  the price of the service "Riverboats"
//   {#}                       how many children the entity has
//   {#Hand}                   how many children the entity's pile "Hand" has
//   {#TokensArea:Wood}        how many children of the pile "TokensArea" have the flavor "Wood"
//   {ActiveLeader/CardImage}  the value {CardImage} of the first entity in the pile "ActiveLeader"
//   {Draws}                   a computed value: the table is in entity_values.cpp
//
// A pattern without a value is replaced by an empty text.
class EntityValues {
 public:
  std::string Fill(const EntityComponent& entity, std::string_view pattern);

  // The entities, besides those passed to Fill(), on which its results so far depend.
  const std::vector<const EntityComponent*>& Dependencies() const { return dependencies; }
  const EntityComponent* DependOn(const EntityComponent* entity);

 private:
  std::string valueOf(const EntityComponent& entity, std::string_view name);
  std::string countOf(const EntityComponent& entity, std::string_view pileAndFlavor);
  const EntityComponent* pileOf(const EntityComponent& entity, std::string_view name);

  std::vector<const EntityComponent*> dependencies;
};

}  // namespace client::match

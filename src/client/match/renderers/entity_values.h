#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/match/match.h"
#include "client/ui/entities/entity_component.h"

namespace client::match {

// What a template can ask of an entity, as texts. In a pattern, each of these stands for its value:
//
//   {Faction}                 an attribute, by its name; a text in the user's language
//   {CraftCost[1]}            one member of a list of suits, items, statuses or columns of the decree
//   {EbblingServicePrices[Riverboats]}  the price of one service
//   {#}  {#Hand}              how many children it has, or its pile of that name
//   {#TokensArea:Wood}        how many of those have this flavour
//   {ActiveLeader/CardImage}  any of these, of the first entity in its pile of that name
//   {Draws}                   what is worked out: the table is in entity_values.cpp
//
// What has no value is empty.
class EntityValues {
 public:
  std::string Fill(const EntityComponent& entity, std::string_view pattern);

  // The other entities on which the answers so far depend.
  const std::vector<const EntityComponent*>& Dependencies() const { return dependencies; }
  const EntityComponent* DependOn(const EntityComponent* entity);

 private:
  std::string valueOf(const EntityComponent& entity, std::string_view name);
  std::string countOf(const EntityComponent& entity, std::string_view pileAndFlavor);
  const EntityComponent* pileOf(const EntityComponent& entity, std::string_view name);

  std::vector<const EntityComponent*> dependencies;
};

}  // namespace client::match

#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/assets/flavors.h"
#include "client/match/match.h"
#include "client/ui/entities/entity_component.h"
#include "platform/scene/template.h"

// The words by which the templates of views are chosen. Those of moves are in moves/kavon_move_context.h.

namespace client::match {

// The flavours of a pile, beside its view; or those of a path, for the units on it.
class PileFlavors final : public Component {
 public:
  const TemplateFlavorsMetaData& Metadata() const { return metadata; }
  bool Has(const std::string& flavor) const;
  // Only for one that has none yet. It is reported as changed.
  void SetFlavors(std::vector<std::string> flavors);

  RECORD(PileFlavors);

 private:
  const std::vector<std::string>& flavors() const { return metadata.Flavors(); }
  void setFlavors(std::vector<std::string> flavors) { metadata = TemplateFlavorsMetaData(std::move(flavors)); }

  friend class MultiPileFlavors;

  TemplateFlavorsMetaData metadata;
};

// Lets the events of a template change the looks of a pile: it gives the PileFlavors beside it those of a set.
class MultiPileFlavors final : public Component {
 public:
  struct FlavorSet {
    std::string setName;
    std::vector<std::string> flavors;

    RECORD(FlavorSet);
  };
  // The pile begins with the first.
  std::vector<FlavorSet> flavorSets;

  // An unknown name changes nothing.
  void Event_SetFlavorSet(const std::string& setName);

  RECORD(MultiPileFlavors);

 private:
  void onAwake() override;
};

// Each answers the context with more flavours.

// What the entity is, such as "Introduced", "Warrior", "VessaCult"; and its part in a battle.
TemplateFlavorContext WithEntityContext(TemplateFlavorContext context, const EntityComponent& entity);
// "LocalOwns" where the current player is a person and owns the entity, or the player whose pile it is in;
// "OpponentOwns" where anybody else does; nothing for what is nobody's.
TemplateFlavorContext WithOwnershipContext(TemplateFlavorContext context, EntityComponent& entity,
                                           const EntityComponent* currentPlayer);
// Those of the PileFlavors on the component's object, if it has any.
TemplateFlavorContext WithPileContext(TemplateFlavorContext context, const Component& pile);

// The best template of the TemplateByFlavorLoader beside the component; without one, of this folder of content. None
// where nothing matches.
TemplatePtr ChooseTemplate(const Component& chooser, std::string_view usualFolder, const TemplateFlavorContext& wanted);

}  // namespace client::match

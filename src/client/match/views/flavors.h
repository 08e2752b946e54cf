#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/assets/flavors.h"
#include "client/match/match.h"
#include "client/ui/entities/entity_component.h"
#include "platform/scene/template.h"

// Flavors are the words by which the templates of views are chosen. Those of moves are in moves/kavon_move_context.h.

namespace client::match {

// Holds the flavors of a pile, which select the templates for the views in the pile. This component is on the object
// of the pile's view, or on a part of the pile. It can also be on the object of a path. Then its flavors apply to the
// units that move along the path.
class PileFlavors final : public Component {
 public:
  const TemplateFlavorsMetaData& Metadata() const { return metadata; }
  bool Has(const std::string& flavor) const;
  // May only be called if there are no flavors yet. Reports this component as changed.
  void SetFlavors(std::vector<std::string> flavors);

  RECORD(PileFlavors);

 private:
  const std::vector<std::string>& flavors() const { return metadata.Flavors(); }
  void setFlavors(std::vector<std::string> flavors) { metadata = TemplateFlavorsMetaData(std::move(flavors)); }

  friend class MultiPileFlavors;

  TemplateFlavorsMetaData metadata;
};

// Changes the look of a pile. When an event, for example of an animation, calls Event_SetFlavorSet() with the name of a
// set, the pile gets the flavors of this set. Must be on the same object as the pile's PileFlavors.
class MultiPileFlavors final : public Component {
 public:
  struct FlavorSet {
    std::string setName;
    std::vector<std::string> flavors;

    RECORD(FlavorSet);
  };
  // The pile starts with the flavors of the first set.
  std::vector<FlavorSet> flavorSets;

  // An unknown name changes nothing.
  void Event_SetFlavorSet(const std::string& setName);

  RECORD(MultiPileFlavors);

 private:
  void onAwake() override;
};

// Each of these functions returns `context` with additional flavors, by which a template is chosen.

// Adds what the entity is, such as "Introduced", "Warrior" and "VessaCult". For a choice in a prompt, also adds a
// flavor that the prompt has given it.
TemplateFlavorContext WithEntityContext(TemplateFlavorContext context, const EntityComponent& entity);
// Adds "LocalOwns" if the current player is a person and owns the entity, else "OpponentOwns". An entity without an
// owner belongs to the player whose pile it is in. If there is no such player, nothing is added.
TemplateFlavorContext WithOwnershipContext(TemplateFlavorContext context, EntityComponent& entity,
                                           const EntityComponent* currentPlayer);
// Adds the pile's flavors, if there is a PileFlavors on the same object as `pile`.
TemplateFlavorContext WithPileContext(TemplateFlavorContext context, const Component& pile);

// Returns the template that matches best, or nullptr if none does. The templates are those of the
// TemplateByFlavorLoader on the chooser's object or, without one, those in `usualFolder` of content/.
TemplatePtr ChooseTemplate(const Component& chooser, std::string_view usualFolder, const TemplateFlavorContext& wanted);

}  // namespace client::match

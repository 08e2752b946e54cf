#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/match/prompts/selection_prompts.h"
#include "client/match/selection/selection_command.h"

// Commands for steps of a question that are answered in a prompt, which shows temporary copies of the offered entities.
// A command only chooses the copies, the prompt and its KavonModalScope. Its base class does the rest: waiting,
// highlighting, lessons, finding the original of a chosen copy and cleaning up.
//
//   class PlayAmbushSelection final : public PickOneCommand {
//    public:
//     using PickOneCommand::PickOneCommand;
//
//    private:
//     void enterNode() override {
//       offerEntities();
//       ask<SelectCardPrompt>(KavonModalScope::PlaymatReveals, {"AmbushSelection"});
//     }
//   };

namespace client::match {

class PromptSelectionCommand : public KavonSelectionCommand {
 public:
  using KavonSelectionCommand::KavonSelectionCommand;

 protected:
  // The prompt shows everything that can be chosen, so the map stays where the player has just looked.
  CommandPtr moveCamera() override { return nullptr; }

  // Each of these functions creates a temporary entity that the prompt will show. The function returns this entity, so
  // that the caller can add more data to it.

  // Adds an offered entity to the prompt. An ability is shown as its card.
  EntityComponent& offerEntity(EntityID offered);
  // Adds an entity for the step's button with this index. It has the button's attributes and an EntityIndexData. A
  // button with the attribute Disabled can't be chosen.
  EntityComponent& offerButton(int index, std::string entityName);
  // Adds an entity that is only shown beside the choices. If `attributes` is given, it replaces the entity's own.
  EntityComponent& showEntity(const EntityComponent& entity, const ReadOnlyAttributes* attributes = nullptr);

  // Adds all offered entities except the undo to the prompt.
  void offerEntities();
  // Adds all buttons of the step except the undo, and returns the entities that were created for them.
  std::vector<EntityComponent*> offerButtons(const std::function<std::string(const ReadOnlyAttributes&)>& nameOf);
  std::vector<EntityComponent*> offerButtons(const std::string& entityName);

  // Fills the prompt `made` with the entities that were added so far. The prompt only opens after enterNode() has
  // returned, so the caller can still change it. The player can dismiss the prompt if they may leave the step.
  //
  // The prompt's data has the step's text as BasicName, the SourceEntity() of its buttons as IDComponent<EntityID>, and
  // the player's FactionData, unless the command adds other FactionData.
  void prepare(std::shared_ptr<EntitiesPrompt> made, KavonModalScope where, std::vector<std::string> flavors);

  // Runs once the prompt has opened, before the player can choose.
  virtual Steps<Wait> whenSeen() { return {}; }

  struct Choice {
    EntityComponent* copy;
    EntityID entity;  // the answer if the copy is chosen; empty for buttons and for copies that are only shown
    int index = -1;   // the index of the button, or -1 if the copy is no button or can't be chosen
  };
  // Returns the choice shown as `copy`, or nullptr if there is none or it can't be chosen, for example because of a
  // lesson.
  const Choice* choosable(EntityID copy) const;
  // Opens the prompt, and ends when it is resolved.
  Steps<Wait> runPrompt();

  std::vector<Choice> choices;
  // If a lesson wants the player to make a certain choice, `wanted` is the entity that the prompt shows for this
  // choice. While `*pointer` isn't null, the lesson points at this entity.
  std::shared_ptr<Subscription> pointer = std::make_shared<Subscription>();
  EntityID wanted;

 private:
  EntityComponent& add(EntityComponent& copy, EntityID entity, int index);

  std::shared_ptr<EntitiesPrompt> asked;
  KavonModalScope scope = KavonModalScope::PlaymatSelections;
};

// A command for steps in which the player chooses one of the entities in a prompt. A tap on the entity answers the
// step.
class PickOneCommand : public PromptSelectionCommand {
 public:
  using PromptSelectionCommand::PromptSelectionCommand;

 protected:
  template <class Prompt = SelectCardPrompt>
  Prompt& ask(KavonModalScope where, std::vector<std::string> flavors = {}) {
    const auto made = std::make_shared<Prompt>();
    prepare(prompt = made, where, std::move(flavors));
    return *made;
  }

  Steps<Wait> idle() override;
  bool submitSelection(EntityID copy) override;

  std::shared_ptr<ChooseEntityPrompt> prompt;
};

// A command for steps in which the player chooses several of the entities in a prompt. A tap on an entity chooses it,
// or undoes that choice. The prompt's button then answers the step, which limits the number or total weight of the
// chosen entities. These are marked like casualties: they have the hint "Discard", and their CasualtyStatusData says
// that they are dead.
class PickManyCommand : public PromptSelectionCommand {
 public:
  using PromptSelectionCommand::PromptSelectionCommand;

 protected:
  // Creates the prompt. `casualtyFlavor` becomes an additional flavor of each entity in it. The flavors of an entity
  // select the template of its view.
  MultiEntitySelectPrompt& ask(KavonModalScope where, std::vector<std::string> flavors = {},
                               const std::string& casualtyFlavor = "SelectPrompt");

  Steps<Wait> idle() override;
  bool submitSelection(EntityID copy) override;

  std::shared_ptr<MultiEntitySelectPrompt> prompt;

 private:
  std::shared_ptr<OrderedMap<EntityID, Subscription>> marks = std::make_shared<OrderedMap<EntityID, Subscription>>();
};

}  // namespace client::match

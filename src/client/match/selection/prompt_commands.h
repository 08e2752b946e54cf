#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/match/prompts/selection_prompts.h"
#include "client/match/selection/selection_command.h"

// Steps that are answered in a prompt, which shows temporary copies of what is offered. A command says which copies,
// which prompt and where; waiting, glowing, lessons, translating back and cleaning up are done here:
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
  // Each adds a copy to those that the prompt will show, and answers it, so that it can be given more data.

  // An entity that the step offers. An ability is shown as its card.
  EntityComponent& offerEntity(EntityID offered);
  // A button of the step, as an entity of this name with the button's attributes and an EntityIndexData. One that is
  // Disabled can't be chosen.
  EntityComponent& offerButton(int index, std::string entityName);
  // What is only shown beside the choices; with other attributes than its own, where they are given.
  EntityComponent& showEntity(const EntityComponent& entity, const ReadOnlyAttributes* attributes = nullptr);

  // All that the step offers, but the undo.
  void offerEntities();
  // All buttons but the undo. Answers the copies.
  std::vector<EntityComponent*> offerButtons(const std::function<std::string(const ReadOnlyAttributes&)>& nameOf);
  std::vector<EntityComponent*> offerButtons(const std::string& entityName);

  // Makes the prompt of the copies so far. It opens once enterNode() has returned, so it can still be changed. It is
  // dismissable where the step may be cancelled, and its data has the step's text as BasicName, the step's source as
  // IDComponent<EntityID> and, unless one is added, the player's FactionData.
  void prepare(std::shared_ptr<EntitiesPrompt> made, KavonModalScope where, std::vector<std::string> flavors);

  // Once the prompt has opened, before the player is waited for.
  virtual Steps<Wait> whenSeen() { return {}; }

  struct Choice {
    EntityComponent* copy;
    EntityID entity;  // what it is answered with: this, or
    int index = -1;   // this; or nothing
  };
  // None for what is no copy, or can't be chosen, also by a lesson's will.
  const Choice* choosable(EntityID copy) const;
  // Opens the prompt, and ends when it is resolved.
  Steps<Wait> runPrompt();

  std::vector<Choice> choices;
  // A lesson's pointer, and the copy that it wants.
  std::shared_ptr<Subscription> pointer = std::make_shared<Subscription>();
  EntityID wanted;

 private:
  EntityComponent& add(EntityComponent& copy, EntityID entity, int index);

  std::shared_ptr<EntitiesPrompt> asked;
  KavonModalScope scope = KavonModalScope::PlaymatSelections;
};

// A tap on a copy is the answer.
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

// Taps pick copies and put them back, and the prompt's button answers. Its limits and weights are those of the step. A
// picked copy has the hint "Discard", and its CasualtyStatusData says that it is dead.
class PickManyCommand : public PromptSelectionCommand {
 public:
  using PromptSelectionCommand::PromptSelectionCommand;

 protected:
  // `casualtyFlavor` joins the flavours of the copies' views.
  MultiEntitySelectPrompt& ask(KavonModalScope where, std::vector<std::string> flavors = {},
                               const std::string& casualtyFlavor = "SelectPrompt");

  Steps<Wait> idle() override;
  bool submitSelection(EntityID copy) override;

  std::shared_ptr<MultiEntitySelectPrompt> prompt;

 private:
  std::shared_ptr<OrderedMap<EntityID, Subscription>> marks = std::make_shared<OrderedMap<EntityID, Subscription>>();
};

}  // namespace client::match

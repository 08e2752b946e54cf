#pragma once

#include <optional>
#include <vector>

#include "client/match/prompts/selection_prompts.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace platform {
class Button;
class Toggle;
}  // namespace platform

namespace client::match {

class EbblingSetPricesPrompt final : public SelectionPrompt {
 public:
  // Of every service. At first they are those in force; once it is resolved, the answer.
  OrderedMap<EbblingService, int> Prices;
  // What a lesson wants.
  OrderedMap<EbblingService, int> RequiredPrices;

  // The first service that hasn't its required price yet.
  std::optional<EbblingService> NextRequired() const;
  // Does nothing while there is such a one.
  void Resolve();
};

// `rows` has a child for each service, named for it, and that a toggle for each price from 1 up. A lesson points at
// the one that it wants next.
class EbblingSetPricesPromptBehaviour final : public PromptBehaviour<EbblingSetPricesPrompt> {
 public:
  Ref<SceneObject> rows;
  Ref<Button> confirmButton;

  void Event_Resolve() { Prompt()->Resolve(); }

  RECORD(EbblingSetPricesPromptBehaviour);

 private:
  void initialize() override;
  void showRequired();
  std::vector<Toggle*> togglesOf(EbblingService service) const;

  std::vector<Subscription> changes;
  Subscription pointer;
};

}  // namespace client::match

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
  // The price of each service: at first the current prices, and once the prompt is resolved, the answer.
  OrderedMap<EbblingService, int> Prices;
  // The prices that a lesson wants.
  OrderedMap<EbblingService, int> RequiredPrices;

  // Returns the first service that doesn't have its required price yet, or nullopt.
  std::optional<EbblingService> NextRequired() const;
  // Confirms the prices. Does nothing while NextRequired() returns a service.
  void Resolve();
};

// `rows` has a child with the name of each service, and in it a toggle for each price from 1 up. A lesson points at the
// toggle that it wants next, and in the end at `confirmButton`.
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

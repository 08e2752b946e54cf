#pragma once

#include "client/match/prompts/selection_prompts.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace client::match {

// On the question which items and allied warriors take the hits: warns as soon as the ally would turn hostile.
class WendrikAllyDamagePromptBehaviour final : public PromptBehaviour<MultiEntitySelectPrompt> {
 public:
  Ref<SceneObject> relationshipWarning;

  RECORD(WendrikAllyDamagePromptBehaviour);

 private:
  void initialize() override {}
  void onUpdate() override;
};

}  // namespace client::match

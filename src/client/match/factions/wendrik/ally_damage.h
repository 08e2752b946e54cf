#pragma once

#include "client/match/prompts/selection_prompts.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace client::match {

// For the prompt that asks which items and allied warriors take the hits. Shows a warning while the choice would make
// the ally hostile.
class WendrikAllyDamagePromptBehaviour final : public PromptBehaviour<MultiEntitySelectPrompt> {
 public:
  Ref<SceneObject> relationshipWarning;

  RECORD(WendrikAllyDamagePromptBehaviour);

 private:
  void initialize() override {}
  void onUpdate() override;
};

}  // namespace client::match

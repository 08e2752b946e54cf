#pragma once

#include <string>

#include "client/core/settings/pref_definition.h"
#include "foundation/json/class_info.h"
#include "framework/match/match.h"
#include "platform/scene/template.h"

namespace framework::match {

// Whether a match of that scenario has ever been begun on this device, with a stage of its own.
PrefDefinition<bool> HasBegun(const std::string& scenario);

// In a scene that outlives the matches: puts something on the table of each match, or only of those of a scenario. It
// is there before the match has come, and goes with its scene.
class MatchStage final : public Component {
 public:
  // Empty: every match.
  std::string scenario;
  TemplatePtr stage;

  RECORD(MatchStage);

 private:
  void onAwake() override;
  void setUp();

  Ref<SceneObject> standing;
  Subscription loads;
};

}  // namespace framework::match

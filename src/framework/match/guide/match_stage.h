#pragma once

#include <string>

#include "client/core/settings/pref_definition.h"
#include "foundation/json/class_info.h"
#include "framework/match/match.h"
#include "platform/scene/template.h"

namespace framework::match {

// Returns the preference that is set once a match of this scenario has begun on this device. Only works for scenarios
// with a MatchStage of their own.
PrefDefinition<bool> HasBegun(const std::string& scenario);

// Adds an object to the table of each match, or only to matches of one scenario. Must be in a scene that outlives the
// matches. The object exists before the match arrives, and is destroyed with its scene.
class MatchStage final : public Component {
 public:
  // If this is empty, every match gets the stage.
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

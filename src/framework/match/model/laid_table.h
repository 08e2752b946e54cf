#pragma once

#include <vector>

#include "foundation/json/class_info.h"
#include "framework/match/match.h"
#include "platform/scene/template.h"

namespace framework::match {

// The service that adds to the table of every match what this program has there beside the game's own things.
class LaidTable final : public Component {
 public:
  std::vector<TemplatePtr> templates;

  RECORD(LaidTable);

 private:
  void onAwake() override;

  Subscription loads;
};

}  // namespace framework::match

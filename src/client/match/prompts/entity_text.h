#pragma once

#include <string>
#include <vector>

#include "client/match/match.h"
#include "client/ui/views/observer.h"

namespace client::match {

// Has the label on its object say something about its view's entity. In the key and in the arguments the name of an
// attribute stands for its value: {"key": "prompts.service.{EbblingService}", "arguments": ["{Cost}"]}.
class EntityText final : public Observer {
 public:
  std::string key;
  std::vector<std::string> arguments;

  void DirtyUpdate() override;

  RECORD(EntityText);
};

}  // namespace client::match

#pragma once

#include <string>
#include <vector>

#include "client/shell/shell.h"
#include "client/ui/validation/validators.h"

namespace client::shell {

// All of these services have an address. "game.cfg" is read once, so this is decided when it awakes.
class ServiceValidator final : public Component, public ISelectableValidatorWithTooltip {
 public:
  // By their keys: "LobbyURL".
  std::vector<std::string> services;
  // Where one of them is missing, any of these will do.
  std::vector<std::string> instead;

  std::string DisabledTooltip() const override;

  RECORD(ServiceValidator);

 private:
  void onAwake() override;
};

}  // namespace client::shell

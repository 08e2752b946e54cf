#pragma once

#include <string>
#include <vector>

#include "client/shell/shell.h"
#include "client/ui/validation/validators.h"

namespace client::shell {

// Valid if all of `services` have an address. "game.cfg" is read only once, so this is decided when the component
// awakes.
class ServiceValidator final : public Component, public ISelectableValidatorWithTooltip {
 public:
  // The keys of the services' addresses in the configuration, such as "LobbyURL".
  std::vector<std::string> services;
  // Further keys. The component is also valid if any of these services has an address.
  std::vector<std::string> instead;

  std::string DisabledTooltip() const override;

  RECORD(ServiceValidator);

 private:
  void onAwake() override;
};

}  // namespace client::shell

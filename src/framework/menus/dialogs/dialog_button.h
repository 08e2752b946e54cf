#pragma once

#include <string>

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// Beside a button of a dialog: leads to another one.
class DialogButton final : public Component {
 public:
  // The name of that one's object, which stands beside the dialog.
  std::string dialog;
  // Whoever is signed out is asked to sign in first.
  bool needsAccount = false;

  RECORD(DialogButton);

 private:
  void onAwake() override;
  void open() const;

  Subscription clicks;
};

}  // namespace framework::menus

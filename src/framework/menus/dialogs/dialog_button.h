#pragma once

#include <string>

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// Belongs on the object of a button in a dialog. A click leads to another dialog.
class DialogButton final : public Component {
 public:
  // The dialog that a click opens. This is the name of the dialog's object, a child of the DialogRendererStack.
  std::string dialog;
  // Whether a user who is signed out has to sign in first.
  bool needsAccount = false;

  RECORD(DialogButton);

 private:
  void onAwake() override;
  void open() const;

  Subscription clicks;
};

}  // namespace framework::menus

#pragma once

#include "framework/ui/dialogs/dialog_renderer.h"

// Components that react to the state of a dialog.

namespace framework::ui {

// The service that disables the canvas group on its object while a modal dialog is in front of it.
class CanvasInteractionController final : public Component {
 public:
  // Counts a dialog as shown while the returned Subscription exists.
  [[nodiscard]] Subscription AddDialog();

  RECORD(CanvasInteractionController);

 private:
  void count(int change);

  int modalCount = 0;
};

// Makes the dialog on its object modal: the dialogs behind it can't be used until it has been answered.
class ModalDialog final : public ManagedDataObserver<DialogRendererViewModel> {
 public:
  // Does what the back key does in this dialog, whatever its class. Called by the template of modal dialogs.
  void Event_Back();

  RECORD(ModalDialog);

 private:
  void dirtyUpdate() override;
  void cleanup() override { modal = nullptr; }

  Subscription modal;
};

// Deactivates a part of a dialog while the dialog is folded up.
class FoldedPart final : public ManagedDataObserver<DialogRendererViewModel> {
 public:
  Ref<SceneObject> part;

  RECORD(FoldedPart);

 private:
  void dirtyUpdate() override { part->SetActive(!Model()->IsCollapsed()); }
};

}  // namespace framework::ui

#pragma once

#include "framework/ui/dialogs/dialog_renderer.h"

// What follows how a dialog stands.

namespace framework::ui {

// The service on a canvas group that is dead while a dialog stands in front of it.
class CanvasInteractionController final : public Component {
 public:
  // Counts until the answer is let go.
  [[nodiscard]] Subscription AddDialog();

  RECORD(CanvasInteractionController);

 private:
  void count(int change);

  int modalCount = 0;
};

// On a dialog that has to be answered before those behind it can be used again.
class ModalDialog final : public ManagedDataObserver<DialogRendererViewModel> {
 public:
  // For the template, which doesn't know the dialog's class yet.
  void Event_Back();

  RECORD(ModalDialog);

 private:
  void dirtyUpdate() override;
  void cleanup() override { modal = nullptr; }

  Subscription modal;
};

// Switches a part of a dialog off while that is folded up.
class FoldedPart final : public ManagedDataObserver<DialogRendererViewModel> {
 public:
  Ref<SceneObject> part;

  RECORD(FoldedPart);

 private:
  void dirtyUpdate() override { part->SetActive(!Model()->IsCollapsed()); }
};

}  // namespace framework::ui

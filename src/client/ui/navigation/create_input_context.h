#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/ui/navigation/input_context.h"

// A screen, panel or prompt carries one of these, or keys and gamepads can't reach its controls.

namespace platform {
class CanvasGroup;
}

namespace client::ui {

// Has an input context stacked from one frame after it is enabled until it is disabled.
class CreateInputContext : public Component {
 public:
  std::vector<Ref<Selectable>> initialSelectionPriority;
  std::vector<InputAction> inputActions;
  bool suppressGlobalInput = false;
  int layer = 0;
  // For what stands on no canvas, or on one without a camera of its own.
  std::string contextCameraTag = "MainCamera";
  // One frame after the context was stacked.
  SceneEvent<> OnContextCreated;

  // Moves the context to another layer, or by so many.
  void UpdateContextLayer(int newLayer, bool combineLayers);
  void Event_ToggleEnabled() { SetEnabled(!Enabled()); }
  // Whether keys and gamepads act on its controls now.
  bool IsActive() const;

  RECORD(CreateInputContext);

 protected:
  virtual std::vector<Selectable*> availableSelectables() const = 0;

  void onEnable() override { stack(); }
  void onDisable() override { unstack(); }
  void stack();
  void unstack();
  bool wanted() const { return !holds.empty() || !stacking.Ended(); }

 private:
  Steps<Wait> stackNextFrame();
  Camera* camera() const;

  RoutineHandle stacking;
  std::weak_ptr<const InputContext> stacked;
  std::vector<Subscription> holds;
};

// The controls below its object are left out of the contexts above it.
class TerminateHeirarchicalContextTree final : public Component {
 public:
  RECORD(TerminateHeirarchicalContextTree);
};

// All controls below its object, also those that come later.
class CreateHeirarchicalInputContext final : public CreateInputContext {
 public:
  RECORD(CreateHeirarchicalInputContext);

 private:
  std::vector<Selectable*> availableSelectables() const override;
};

// All controls below some objects: those it names, and those that name its id.
class CreateMultiHeirarchyInputContext final : public CreateInputContext {
 public:
  std::vector<Ref<SceneObject>> hierarchyParents;
  std::string inputContextID;

  RECORD(CreateMultiHeirarchyInputContext);

 private:
  std::vector<Selectable*> availableSelectables() const override;
};

// The controls below its object belong to the CreateMultiHeirarchyInputContext of this id.
class RegisterTransformWithInputContext final : public Component {
 public:
  std::string inputContextID;

  RECORD(RegisterTransformWithInputContext);

 private:
  const Listed<RegisterTransformWithInputContext> listed{*this};
};

class CreateExplicitInputContext final : public CreateInputContext {
 public:
  std::vector<Ref<Selectable>> explicitAvailableSelectables;

  RECORD(CreateExplicitInputContext);

 private:
  std::vector<Selectable*> availableSelectables() const override;
};

// No controls at all, while the canvas group on its object stops pointers.
class CreateBlockingInputContextForCanvasGroup final : public CreateInputContext {
 public:
  RECORD(CreateBlockingInputContextForCanvasGroup);

 private:
  std::vector<Selectable*> availableSelectables() const override { return {}; }
  void onEnable() override;
  void onUpdate() override;

  Ref<CanvasGroup> canvasGroup;
};

}  // namespace client::ui

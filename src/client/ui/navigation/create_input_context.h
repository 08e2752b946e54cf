#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/ui/navigation/input_context.h"

// Each screen or prompt needs one of these components, or keys and gamepads can't reach its controls.

namespace platform {
class CanvasGroup;
}

namespace client::ui {

// Adds an input context one frame after this component is enabled, and removes it when the component is disabled.
class CreateInputContext : public Component {
 public:
  std::vector<Ref<Selectable>> initialSelectionPriority;
  std::vector<InputAction> inputActions;
  bool suppressGlobalInput = false;
  int layer = 0;
  // The tag of the camera that shows the controls. It is only used if this object isn't on a canvas, or if its canvas
  // doesn't lie over the screen and has no camera of its own.
  std::string contextCameraTag = "MainCamera";
  // Raised one frame after the context was added.
  SceneEvent<> OnContextCreated;

  // Moves the context to `newLayer`, or with `combineLayers`, by this many layers.
  void UpdateContextLayer(int newLayer, bool combineLayers);
  void Event_ToggleEnabled() { SetEnabled(!Enabled()); }
  // Returns whether keys and gamepads act on this context's controls now.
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

// Excludes the controls below its object from the input contexts of all objects further up. While one of those contexts
// is active, keys and gamepads can't select these controls.
class TerminateHeirarchicalContextTree final : public Component {
 public:
  RECORD(TerminateHeirarchicalContextTree);
};

// Adds an input context with all controls below its object, also those that are created later.
class CreateHeirarchicalInputContext final : public CreateInputContext {
 public:
  RECORD(CreateHeirarchicalInputContext);

 private:
  std::vector<Selectable*> availableSelectables() const override;
};

// Adds an input context with the controls below `hierarchyParents`, and below each object with a
// RegisterTransformWithInputContext that has the same ID.
class CreateMultiHeirarchyInputContext final : public CreateInputContext {
 public:
  std::vector<Ref<SceneObject>> hierarchyParents;
  std::string inputContextID;

  RECORD(CreateMultiHeirarchyInputContext);

 private:
  std::vector<Selectable*> availableSelectables() const override;
};

// Adds the controls below its object to the input context of each CreateMultiHeirarchyInputContext with the same ID.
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

// As long as the canvas group on its object blocks pointers, this component also stops keys and gamepads from using the
// controls. It does so by adding an input context without controls.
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

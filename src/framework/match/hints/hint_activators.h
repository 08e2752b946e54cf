#pragma once

#include <string>

#include "framework/match/hints/hinter.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/event_handlers.h"

namespace framework::match {

// Shows a hint on a control while the control is selected with a gamepad or keys.
class SelectableHintActivator final : public Component, public SelectHandler, public DeselectHandler {
 public:
  // The hint is shown by the first HintOwner on `hintRoot` or below it. If `hintRoot` isn't set, the search begins at
  // this component's own object.
  Ref<SceneObject> hintRoot;
  std::string inputType = "Gamepad";
  std::string hintFlavor = HintManager::Default;
  std::string hintStrengthEnabled = HintManager::Hinted, hintStrengthDisabled = HintManager::Weak;

  void Selected(EventData&) override;
  void Deselected(EventData&) override { turnOffHints(); }

  RECORD(SelectableHintActivator);

 private:
  void onDisable() override { turnOffHints(); }
  void turnOffHints();
  HintOwner* hinter() const;

  bool hintActive = false;
};

// The service that shows a hint on the piece or card that is selected with a gamepad or keys.
class SelectionHintActivator final : public Component {
 public:
  std::string inputType = "Gamepad";
  std::string hintFlavor = HintManager::Default;
  std::string hintStrengthEnabled = HintManager::Hinted;

  RECORD(SelectionHintActivator);

 private:
  void onUpdate() override;

  EntityID hinted;
};

// Each time it is enabled, raises OnShowHint if something should be pointed out, or else OnHideHint.
class ButtonHinter : public Component {
 public:
  SceneEvent<> OnShowHint, OnHideHint;

  RECORD(ButtonHinter);

 private:
  void onEnable() override { (showHinter() ? OnShowHint : OnHideHint).Raise(); }
  virtual bool showHinter() const = 0;
};

// Points out a scenario until it was begun once. Only works for a scenario that has its own MatchStage, which records
// that it was begun.
class UnplayedScenarioHinter final : public ButtonHinter {
 public:
  std::string scenarioName;

  RECORD(UnplayedScenarioHinter);

 private:
  bool showHinter() const override;
};

}  // namespace framework::match

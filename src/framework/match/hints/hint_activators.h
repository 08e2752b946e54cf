#pragma once

#include <string>

#include "framework/match/hints/hinter.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/event_handlers.h"

namespace framework::match {

// On a control: a hint while a gamepad or keys have selected it.
class SelectableHintActivator final : public Component, public SelectHandler, public DeselectHandler {
 public:
  // At or below which there is a hinter; its own object unless set.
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

// A service: the same for the piece or card that is selected on the table.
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

// Tells others, whenever it appears, whether something is to be pointed at.
class ButtonHinter : public Component {
 public:
  SceneEvent<> OnShowHint, OnHideHint;

  RECORD(ButtonHinter);

 private:
  void onEnable() override { (showHinter() ? OnShowHint : OnHideHint).Raise(); }
  virtual bool showHinter() const = 0;
};

// A match with a stage of its own that hasn't been begun yet.
class UnplayedScenarioHinter final : public ButtonHinter {
 public:
  std::string scenarioName;

  RECORD(UnplayedScenarioHinter);

 private:
  bool showHinter() const override;
};

}  // namespace framework::match

#pragma once

#include <string>
#include <vector>

#include "client/ui/animation/animator_parameters.h"
#include "foundation/commands/interruptable_command.h"
#include "framework/match/cutscenes/cut_scene.h"

// What can happen in a cut-scene. Pieces are named as pieces.h says.

namespace framework::match {

// To a place of the EnvironmentCameraManager.
class CutSceneCameraAction final : public CutSceneAction {
 public:
  std::string cameraID;

  std::string Describe() const override { return "Move Camera to:" + cameraID; }
  RECORD(CutSceneCameraAction);

 private:
  CommandPtr Play() override;
};

// Whether the player may move the camera. When that is allowed again, it first goes back to where the player had it.
class CutSceneCameraDrag final : public CutSceneAction {
 public:
  bool dragEnabled = false;

  std::string Describe() const override { return dragEnabled ? "Set Camera Drag:True" : "Set Camera Drag:False"; }
  RECORD(CutSceneCameraDrag);

 private:
  CommandPtr Play() override;
};

class CutSceneSaveCameraAction final : public CutSceneAction {
 public:
  std::string Describe() const override { return "Remember Camera"; }
  RECORD(CutSceneSaveCameraAction);

 private:
  CommandPtr Play() override;
};

// To where it was saved last.
class CutSceneLoadCameraAction final : public CutSceneAction {
 public:
  std::string Describe() const override { return "Load Camera"; }
  RECORD(CutSceneLoadCameraAction);

 private:
  CommandPtr Play() override;
};

class CutSceneEmitSignal final : public CutSceneAction {
 public:
  std::string signal;

  std::string Describe() const override { return "Emit Signal: " + signal; }
  RECORD(CutSceneEmitSignal);

 private:
  CommandPtr Play() override;
};

class CutSceneWaitForSignal final : public CutSceneAction {
 public:
  std::string signalName;

  std::string Describe() const override { return "Wait For Signal: " + signalName; }
  RECORD(CutSceneWaitForSignal);

 private:
  CommandPtr Play() override;
};

// Sets a parameter of a view that the HighlightRenderer knows, and may wait until its clip gives "Unblock".
class CutScenePlayAnimation final : public CutSceneAction {
 public:
  std::string viewKey;
  AnimationParameter param;
  bool blockOnAnimation = false;

  std::string Describe() const override { return "Play Animation " + viewKey + ' ' + param.name; }
  RECORD(CutScenePlayAnimation);

 private:
  CommandPtr Play() override;
};

// Shows an effect of the HighlightRenderer once.
class CutScenePlayFX final : public CutSceneAction {
 public:
  std::string viewKey;
  // A signal of its clip that the cut-scenes hear, too.
  std::string bubbledSignal;
  bool blockOnAnimation = false;

  std::string Describe() const override { return "Play FX" + viewKey; }
  RECORD(CutScenePlayFX);

 private:
  CommandPtr Play() override;
};

class CutScenePlayCutscene final : public CutSceneAction {
 public:
  std::string cutSceneKey;

  CommandPtr Play(const CutsceneContextPtr& context) override;
  std::string Describe() const override { return "Play Cutscene:" + cutSceneKey; }
  RECORD(CutScenePlayCutscene);
};

// Switches an effect of the HighlightRenderer that stays. One that was switched on goes with a signal, if there is one.
class CutSceneSetHighlight final : public CutSceneAction {
 public:
  std::string fxName;
  bool isVisible = false;
  // It shows when the player touches the table.
  bool respondToInteraction = false;
  std::string EndSignal;

  std::string Describe() const override { return "Set Highlight: " + fxName + " : " + (isVisible ? "True" : "False"); }
  RECORD(CutSceneSetHighlight);

 private:
  CommandPtr Play() override;
};

// Hints on something, one after the other. Those that were switched on go with a signal, if there is one, which also
// ends the switching on.
class CutSceneSetHints : public CutSceneAction {
 public:
  std::string hintFlavor, hintStrength;
  bool hintValue = false;
  float stagger = 0.3f;
  std::string EndSignal;

  RECORD(CutSceneSetHints);

 protected:
  virtual Steps<Wait> setUnitHints(bool value) = 0;
  void setHint(const EntityComponent& piece, bool value) const;

 private:
  CommandPtr Play() override;
  Steps<Wait> endWithSignal(std::shared_ptr<InterruptableCommand> hinting);
};

class CutSceneSetHintsOnUnits final : public CutSceneSetHints {
 public:
  std::vector<std::string> unitPaths;

  std::string Describe() const override;
  RECORD(CutSceneSetHintsOnUnits);

 private:
  Steps<Wait> setUnitHints(bool value) override;
};

struct CutSceneUnitData {
  std::string unitPath;
  // Marks it as done. The cut-scene that a click on the piece plays is to give it.
  std::string waitForSignal;
  std::string cutSceneKey;

  RECORD(CutSceneUnitData);
};

// Until the player has clicked these pieces, in any order.
class CutSceneRequireInteractionWithUnits final : public CutSceneAction {
 public:
  std::vector<CutSceneUnitData> interactions;

  std::string Describe() const override;
  RECORD(CutSceneRequireInteractionWithUnits);

 private:
  CommandPtr Play() override;
};

}  // namespace framework::match

#pragma once

#include <string>
#include <vector>

#include "client/ui/animation/animator_parameters.h"
#include "foundation/commands/interruptable_command.h"
#include "framework/match/cutscenes/cut_scene.h"

// What can happen in a cut-scene. Pieces are named by paths, which pieces.h explains.

namespace framework::match {

// Moves the camera to a position that the EnvironmentCameraManager knows.
class CutSceneCameraAction final : public CutSceneAction {
 public:
  std::string cameraID;

  std::string Describe() const override { return "Move Camera to:" + cameraID; }
  RECORD(CutSceneCameraAction);

 private:
  CommandPtr Play() override;
};

// Sets whether the player may move the camera. When this is allowed again, the camera first moves to the player's own
// position.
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

// Moves the camera back to where it was saved last.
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

// Sets an animation parameter of the view registered with the HighlightRenderer as `viewKey`. With `blockOnAnimation`,
// waits until the animation gives the signal "Unblock".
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
  // A signal of the effect's animation that is passed on to the cut-scenes.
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

// Switches a lasting effect of the HighlightRenderer on or off. If `EndSignal` is set, this signal switches the effect
// off again.
class CutSceneSetHighlight final : public CutSceneAction {
 public:
  std::string fxName;
  bool isVisible = false;
  // If this is true, the bool "Interactive" of the effect's animator is true while the player presses on the board.
  bool respondToInteraction = false;
  std::string EndSignal;

  std::string Describe() const override { return "Set Highlight: " + fxName + " : " + (isVisible ? "True" : "False"); }
  RECORD(CutSceneSetHighlight);

 private:
  CommandPtr Play() override;
};

// Switches hints of pieces on or off, one after the other. If `EndSignal` is set, hints that were switched on are
// switched off again when this signal is given.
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
  // CutSceneRequireInteractionWithUnits waits for this signal. The cut-scene that starts when the player clicks the
  // piece must give it.
  std::string waitForSignal;
  std::string cutSceneKey;

  RECORD(CutSceneUnitData);
};

// Waits until the player has clicked all of these pieces, in any order.
class CutSceneRequireInteractionWithUnits final : public CutSceneAction {
 public:
  std::vector<CutSceneUnitData> interactions;

  std::string Describe() const override;
  RECORD(CutSceneRequireInteractionWithUnits);

 private:
  CommandPtr Play() override;
};

}  // namespace framework::match

#pragma once

#include <memory>
#include <string>

#include "client/match/nodes/selection_node.h"
#include "client/ui/validation/validators.h"
#include "client/ui/views/entity_view.h"
#include "platform/scene/canvas.h"

// Conditions of a match under which a part of the screen shows, or can be used: see client/ui/validation/.

namespace client::match {

// A canvas group is more opaque than this.
class AlphaValidator final : public Component, public IValidator {
 public:
  Ref<CanvasGroup> canvasGroup;
  float inValidAlphaValid = 0;

  RECORD(AlphaValidator);

 private:
  void onUpdate() override { Valid = canvasGroup && canvasGroup->alpha > inValidAlphaValid; }
};

// The camera doesn't fly anywhere by itself.
class CameraStationaryValidator final : public Component, public IValidator {
 public:
  RECORD(CameraStationaryValidator);

 private:
  void onUpdate() override;
};

// A battle is shown in its scene, and its prompt isn't put aside.
class InBattleValidator final : public Component, public IValidator {
 public:
  RECORD(InBattleValidator);

 private:
  void onUpdate() override;
};

// A battle is shown quickly, over the board.
class QuickBattleValidator final : public Component, public IValidator {
 public:
  RECORD(QuickBattleValidator);

 private:
  void onUpdate() override;
};

// Judges each step of a question once, when it begins.
class NodeValidator : public Component, public IValidator {
 private:
  void onUpdate() override;
  // Its view may be another entity's the next time.
  void onDisable() override { hasJudged = false; }
  // None while no question is open.
  virtual bool judge(const SelectionNode* node) = 0;

  std::weak_ptr<SelectionNode> judged;
  bool hasJudged = false;
};

// The step is of this kind.
class selectionKindValidator final : public NodeValidator {
 public:
  std::string selectionKind;

  RECORD(selectionKindValidator);

 private:
  bool judge(const SelectionNode* node) override { return node && node->Kind() == selectionKind; }
};

// These judge the entity of the nearest view above.

// The step offers it.
class AvailableSelectionValidator final : public NodeValidator {
 public:
  RECORD(AvailableSelectionValidator);

 private:
  bool judge(const SelectionNode* node) override;
};

// The step offers something that it holds, however deep.
class SelectableChildValidator : public NodeValidator {
 public:
  RECORD(SelectableChildValidator);

 protected:
  bool judge(const SelectionNode* node) override;
};

// The same in a lesson, unless that waits for something else to be done. In other matches it always holds.
class TutorialSelectionAvailableValidator final : public SelectableChildValidator {
 public:
  RECORD(TutorialSelectionAvailableValidator);

 private:
  bool judge(const SelectionNode* node) override;
};

// No lesson keeps the player from choosing it.
class SelectionFilterValidator final : public NodeValidator {
 public:
  RECORD(SelectionFilterValidator);

 private:
  bool judge(const SelectionNode* node) override;
};

}  // namespace client::match

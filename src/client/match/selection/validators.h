#pragma once

#include <memory>
#include <string>

#include "client/match/nodes/selection_node.h"
#include "client/ui/validation/validators.h"
#include "client/ui/views/entity_view.h"
#include "platform/scene/canvas.h"

// Conditions for showing or enabling a part of the screen during a match. See client/ui/validation/.

namespace client::match {

// Valid while a canvas group is more opaque than `inValidAlphaValid`.
class AlphaValidator final : public Component, public IValidator {
 public:
  Ref<CanvasGroup> canvasGroup;
  float inValidAlphaValid = 0;

  RECORD(AlphaValidator);

 private:
  void onUpdate() override { Valid = canvasGroup && canvasGroup->alpha > inValidAlphaValid; }
};

// Valid unless the camera is flying by itself.
class CameraStationaryValidator final : public Component, public IValidator {
 public:
  RECORD(CameraStationaryValidator);

 private:
  void onUpdate() override;
};

// Valid while a battle is shown in its own scene, unless the player has minimized a prompt to see the board.
class InBattleValidator final : public Component, public IValidator {
 public:
  RECORD(InBattleValidator);

 private:
  void onUpdate() override;
};

// Valid while a battle is shown as a quick battle, over the board.
class QuickBattleValidator final : public Component, public IValidator {
 public:
  RECORD(QuickBattleValidator);

 private:
  void onUpdate() override;
};

// The base of validators that check each step of a question only once, when it begins.
class NodeValidator : public Component, public IValidator {
 private:
  void onUpdate() override;
  // Makes the validator check again when it is enabled, because the view may show another entity then.
  void onDisable() override { hasJudged = false; }
  // Returns the new value of `Valid`. `node` is nullptr while no question is open.
  virtual bool judge(const SelectionNode* node) = 0;

  std::weak_ptr<SelectionNode> judged;
  bool hasJudged = false;
};

// Valid while the current step of the open question has the kind `selectionKind`.
class selectionKindValidator final : public NodeValidator {
 public:
  std::string selectionKind;

  RECORD(selectionKindValidator);

 private:
  bool judge(const SelectionNode* node) override { return node && node->Kind() == selectionKind; }
};

// The following validators check the entity of the nearest view above them in the scene.

// Valid if the current step offers the view's entity.
class AvailableSelectionValidator final : public NodeValidator {
 public:
  RECORD(AvailableSelectionValidator);

 private:
  bool judge(const SelectionNode* node) override;
};

// Valid if the current step offers something inside the view's entity, at any depth, for example a card in a pile.
class SelectableChildValidator : public NodeValidator {
 public:
  RECORD(SelectableChildValidator);

 protected:
  bool judge(const SelectionNode* node) override;
};

// Always valid outside of lessons. In a lesson, valid if the current step offers something inside the view's entity, or
// if the lesson points at something and waits for the player to do it.
class TutorialSelectionAvailableValidator final : public SelectableChildValidator {
 public:
  RECORD(TutorialSelectionAvailableValidator);

 private:
  bool judge(const SelectionNode* node) override;
};

// Valid unless a lesson keeps the player from choosing the view's entity.
class SelectionFilterValidator final : public NodeValidator {
 public:
  RECORD(SelectionFilterValidator);

 private:
  bool judge(const SelectionNode* node) override;
};

}  // namespace client::match

#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/match/match.h"
#include "foundation/commands/command.h"
#include "foundation/ids/typed_id.h"
#include "runtime/scene_object.h"

// The services of the scene that take part in presenting a question. A question can be answered without them.

namespace client::match {

class SelectionNode;

class ISelectionCamera {
 public:
  virtual ~ISelectionCamera() = default;

  // Both return a camera flight, which the caller must run. FlightTo() leads to a named location at the entity, and
  // FlightBack() to where the player last looked.
  virtual CommandPtr FlightTo(EntityID entity, const std::string& location) = 0;
  virtual CommandPtr FlightBack(AccountID player) = 0;
};

// What a lesson says and points at during a question.
class ISelectionLessons {
 public:
  virtual ~ISelectionLessons() = default;

  // Runs the actions that a lesson has for a stage of the question, such as dialogs. By default, this is stage 1 for
  // the first step of the question, and stage 2 for later steps.
  virtual Steps<Wait> RunSelectionScopedActions(std::shared_ptr<SelectionNode> node, std::optional<int> stage) = 0;
  virtual void TerminateSelectionScopedActions(const SelectionNode& node) = 0;

  // These point at something while the returned Subscription exists.
  [[nodiscard]] virtual Subscription ShowSelectionHint(EntityID entity) = 0;
  [[nodiscard]] virtual Subscription PointAt(SceneObject& control) = 0;
  [[nodiscard]] virtual Subscription HintPhaseButton() = 0;
};

}  // namespace client::match

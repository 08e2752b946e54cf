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

  // Flights that the caller runs: to a named place at an entity, and back to where the player last looked.
  virtual CommandPtr FlightTo(EntityID entity, const std::string& location) = 0;
  virtual CommandPtr FlightBack(AccountID player) = 0;
};

// What a lesson says and points at during a question.
class ISelectionLessons {
 public:
  virtual ~ISelectionLessons() = default;

  // The stage is 1 for the first step of a question and 2 for later ones, unless it is given.
  virtual Steps<Wait> RunSelectionScopedActions(std::shared_ptr<SelectionNode> node, std::optional<int> stage) = 0;
  virtual void TerminateSelectionScopedActions(const SelectionNode& node) = 0;

  // Each points for as long as the answer is held.
  [[nodiscard]] virtual Subscription ShowSelectionHint(EntityID entity) = 0;
  [[nodiscard]] virtual Subscription PointAt(SceneObject& control) = 0;
  [[nodiscard]] virtual Subscription HintPhaseButton() = 0;
};

}  // namespace client::match

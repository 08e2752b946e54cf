/*
 * Turns a component in the scene into an input context. stack() starts a routine that waits a
 * frame, fills a new InputContext and adds it to the InputContextManager; unstack() undoes this by
 * clearing `holds`. The context gets a function instead of a list, so each call of
 * availableSelectables() sees the scene as it is then.
 */
#include "client/ui/navigation/create_input_context.h"

#include <memory>

#include "client/core/scene/or_throw.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"

namespace client::ui {
namespace {

// `parent` itself isn't examined, so a TerminateHeirarchicalContextTree on it doesn't hide the
// controls below from its own context. On a child, that component cuts off only what is below: the
// child's own control is still added.
void addControlsBelow(const SceneObject& parent, std::vector<Selectable*>& controls) {
  for (const auto& child : parent.Children()) {
    if (!child->ActiveInHierarchy()) continue;
    if (Selectable* control = child->Find<Selectable>()) controls.push_back(control);
    if (!child->Find<TerminateHeirarchicalContextTree>()) addControlsBelow(*child, controls);
  }
}

}  // namespace

// A context receives its layer when it is created, so one that exists or is pending is replaced.
// With `layer` 2 and `newLayer` 3, combining gives 5, otherwise 3.
void CreateInputContext::UpdateContextLayer(int newLayer, bool combineLayers) {
  layer = combineLayers ? layer + newLayer : newLayer;
  if (wanted()) stack();
}

bool CreateInputContext::IsActive() const {
  const auto* contexts = FindOnEventSystem<InputContextManager>();
  return contexts && stacked.lock().get() == &contexts->ActiveContext();
}

void CreateInputContext::stack() {
  unstack();
  stacking = Start(stackNextFrame());
}

// Without Stop(), a component that is disabled during the wait would still add its context
// afterwards.
void CreateInputContext::unstack() {
  stacking.Stop();
  holds.clear();
}

// Adds the context in the next frame. By then, the event system of a newly loaded scene is running, and a prompt has
// created its controls.
Steps<Wait> CreateInputContext::stackNextFrame() {
  co_yield NextFrame{};
  auto* contexts = FindOnEventSystem<InputContextManager>();
  if (!contexts) co_return;

  const auto context = std::make_shared<InputContext>(
      layer, suppressGlobalInput, [this] { return availableSelectables(); }, initialSelectionPriority, camera());
  for (const InputAction& action : inputActions)
    holds.push_back(context->Actions.Add(std::make_shared<InputAction>(action)));
  stacked = context;
  holds.push_back(contexts->AddContext(context));

  co_yield NextFrame{};
  OnContextCreated.Raise();
}

// The root canvas decides, even for an object on a nested one. Returns nullptr if it lies over the
// screen.
Camera* CreateInputContext::camera() const {
  if (Canvas* canvas = CanvasOf(Object())) {
    const Canvas& root = canvas->Root();
    if (root.mode == CanvasMode::Screen) return nullptr;
    if (root.camera) return root.camera.Get();
  }
  return Camera::WithTag(contextCameraTag);
}

std::vector<Selectable*> CreateHeirarchicalInputContext::availableSelectables() const {
  std::vector<Selectable*> controls;
  addControlsBelow(Object(), controls);
  return controls;
}

std::vector<Selectable*> CreateMultiHeirarchyInputContext::availableSelectables() const {
  std::vector<Selectable*> controls;
  for (const Ref<SceneObject>& parent : hierarchyParents)
    if (parent) addControlsBelow(*parent, controls);
  for (const auto* member : Listed<RegisterTransformWithInputContext>::All())
    if (IsLive(*member) && member->inputContextID == inputContextID) addControlsBelow(member->Object(), controls);
  return controls;
}

// Unlike the searches through the hierarchy, this doesn't leave out inactive controls.
std::vector<Selectable*> CreateExplicitInputContext::availableSelectables() const {
  std::vector<Selectable*> controls;
  for (const Ref<Selectable>& control : explicitAvailableSelectables)
    if (control) controls.push_back(control.Get());
  return controls;
}

// Replaces the inherited onEnable(), so nothing is stacked before onUpdate() finds the group
// blocking.
void CreateBlockingInputContextForCanvasGroup::onEnable() { canvasGroup = &OrThrow(Object().Find<CanvasGroup>()); }

void CreateBlockingInputContextForCanvasGroup::onUpdate() {
  const bool blocks = canvasGroup && canvasGroup->blocksRaycasts;
  // wanted() is already true while the routine waits. If only `holds` were checked, stack() would
  // restart the wait in each frame, and the context would never be added.
  if (blocks != wanted()) blocks ? stack() : unstack();
}

DESCRIBE_RECORD(CreateInputContext, void, MEMBER(initialSelectionPriority, "initialSelectionPriority"),
                MEMBER(inputActions, "inputActions"), MEMBER(suppressGlobalInput, "suppressGlobalInput"),
                MEMBER(layer, "layer"), MEMBER(contextCameraTag, "contextCameraTag"),
                MEMBER(OnContextCreated, "onContextCreated"), OPERATION(Event_ToggleEnabled, "Event_ToggleEnabled"))
DESCRIBE_RECORD(TerminateHeirarchicalContextTree, void)
DESCRIBE_RECORD(CreateHeirarchicalInputContext, CreateInputContext)
DESCRIBE_RECORD(CreateMultiHeirarchyInputContext, CreateInputContext, MEMBER(hierarchyParents, "hierarchyParents"),
                MEMBER(inputContextID, "inputContextID"))
DESCRIBE_RECORD(RegisterTransformWithInputContext, void, MEMBER(inputContextID, "inputContextID"))
DESCRIBE_RECORD(CreateExplicitInputContext, CreateInputContext,
                MEMBER(explicitAvailableSelectables, "explicitAvailableSelectables"))
DESCRIBE_RECORD(CreateBlockingInputContextForCanvasGroup, CreateInputContext)

}  // namespace client::ui

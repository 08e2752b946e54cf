/*
 * Shows the running scene to developers through messages, drawn outlines and a list of objects.
 * The ray cast tester sends its hits to the shared message logger, which redraws its label
 * whenever a message comes or goes. The outlines are gathered anew for each drawing and painted at
 * the end. The object list is filled by a walk through the scenes, and its rows then follow their
 * objects in each update.
 */
#include "client/ui/console/debug_tools.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "client/core/events/event_bus.h"
#include "client/core/scene/gizmos.h"
#include "client/core/scene/or_throw.h"
#include "client/core/scene/picking.h"
#include "client/core/scene/scene_objects.h"
#include "client/ui/input/input_manager.h"
#include "foundation/commands/finder.h"
#include "foundation/util/text.h"
#include "platform/drawing/painter.h"
#include "platform/scene/collider.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "runtime/scene.h"

namespace client::ui {
namespace {

constexpr float indentSize = 20;
constexpr float pointerRadius = 0.2f;
constexpr float inactiveAlpha = 0.5f;

}  // namespace

void ScreenLogger::Log(std::string message) {
  auto* logger = Scenes::Main().Find<ScreenLogger>();
  if (!logger) {
    SceneObject& made = Content::Main().Load<Template>("diagnostics/screen_logger")->Instantiate();
    Scenes::Main().Persist(made);
    logger = &OrThrow(made.Find<ScreenLogger>());
  }
  logger->Start(logger->show(std::move(message)));
}

// A coroutine that lives as long as its message is shown. It takes the message by value, because
// it needs the text again after the wait.
Steps<Wait> ScreenLogger::show(std::string message) {
  msgs.push_back(message);
  draw();
  co_yield Seconds{delay};
  // Each run adds one message and removes one equal to it, so find() succeeds as long as nothing
  // else removes messages. Of equal messages, the first goes.
  msgs.erase(std::ranges::find(msgs, message));
  draw();
}

void ScreenLogger::draw() {
  // The caption is added to a copy, so it never becomes a message that would have to expire.
  std::vector<std::string> lines = msgs;
  lines.emplace_back("Showing Screen Logger");
  OrThrow(label.Get()).SetText(JoinString(lines, "\n"));
}

void RayCastTester::onStart() {
  ScreenLogger::Log("Showing ray casts on press.");
  pressing = AddListener<PressEndedEvent>(InputManager::Find(), [](PressEndedEvent& event) {
    for (const CameraRaycastHit& each : RayUtil::RacastQueryInAllCameras(event.press->Current.Position, true)) {
      ScreenLogger::Log(each.hit.collider->Name());
      LogInfo(ToPath(each.hit.collider->Object()));
    }
  });
}

void BoundsRenderer::draw(Painter& painter) {
  GizmosUtil gizmos(Object());
  // The boxes are passed as a center and half the size: a box 2 wide is drawn from 1 left of its
  // center to 1 right of it.
  for (const BoxCollider* each : Scenes::Main().FindAll<BoxCollider>())
    if (each->ActiveAndEnabled())
      gizmos.DrawWireCube(each->Object(), {each->center, each->size / 2.0f}, {0.4f, 1, 0.4f});
  for (const IDrawGizmos* each : Scenes::Main().FindAll<IDrawGizmos>()) each->DrawGizmos(gizmos);

  auto* const input = Finder::TryFind<InputManager>();
  const auto hit =
      input && input->Cursor() ? RayUtil::GetSingleHitInAllCameras(input->Cursor()->Position, true) : std::nullopt;
  if (hit) {
    // The components above drew with the same `gizmos` object and may have changed its color and
    // layer, so both are set again for the pointer.
    gizmos.color = {1, 1, 1};
    gizmos.layer = hit->hit.collider->Object().Layer;
    gizmos.DrawWireCircle(hit->hit.point, hit->hit.normal, pointerRadius);
  }
  gizmos.Paint(painter);
}

void HierarchyItemRenderer::onStart() {
  toggling = activeToggle->OnChanged.Listen([this](bool on) {
    // The comparison stops an echo: when onUpdate() copies the object's state into the toggle, the
    // two already agree and nothing is switched.
    if (linkedSceneObject && linkedSceneObject->ActiveSelf() != on) linkedSceneObject->SetActive(on);
  });
}

void HierarchyItemRenderer::SetLinkedSceneObject(SceneObject& object) {
  // The link is set before the toggle, so that the toggle's state is never applied to the object
  // that the row showed before.
  linkedSceneObject = &object;
  nameLabel->SetText(object.Name());
  activeToggle->SetOnQuietly(object.ActiveSelf());
}

void HierarchyItemRenderer::onUpdate() {
  activeToggle->SetOn(linkedSceneObject && linkedSceneObject->ActiveSelf());
  // The toggle shows the object's own switch, the alpha whether it is really active. An object
  // that is on below a parent that is off has its toggle on but is dimmed.
  canvasGroup->alpha = linkedSceneObject && linkedSceneObject->ActiveInHierarchy() ? 1 : inactiveAlpha;
}

// Rows are reused from one refresh to the next. If 50 rows exist and only 30 objects are listed
// now, rows 30 to 49 are hidden. The loops use indices and read the size at each step, because
// list() can create objects while they run.
void HierarchyInfoRenderer::Refresh() {
  listed = 0;
  for (const auto& scene : Scenes::Main().Loaded())
    for (std::size_t next = 0; next < scene->Objects().size(); ++next) list(*scene->Objects()[next], 0);
  for (std::size_t next = 0; next < Scenes::Main().Persistent().size(); ++next)
    list(*Scenes::Main().Persistent()[next], 0);
  for (std::size_t rest = listed; rest < itemRenderers.size(); ++rest) itemRenderers[rest]->Object().SetActive(false);
}

void HierarchyInfoRenderer::list(SceneObject& object, int depth) {
  const EventSystem* events = EventSystem::Current();
  // Returning here also leaves out everything below the skipped object.
  if (&object == &Object() || object.Destroyed() || (events && &object == &events->Object())) return;
  if (listed == itemRenderers.size())
    itemRenderers.emplace_back(&OrThrow(itemTemplate->Instantiate(itemListParent.Get()).Find<HierarchyItemRenderer>()));
  // `listed` counts the rows in use and never exceeds the number of rows. The row is taken before
  // the recursion, so a parent stands above its children.
  HierarchyItemRenderer& item = *itemRenderers[listed++];
  item.SetLinkedSceneObject(object);
  // An object two levels below a root is indented by 2 * 20 = 40.
  item.SetIndent(static_cast<float>(depth) * indentSize);
  // The list's own parents can't be switched off, or the list would disappear.
  item.activeToggle->SetInteractable(!Object().IsBelow(object));
  item.Object().SetActive(true);
  for (std::size_t next = 0; next < object.Children().size(); ++next) list(*object.Children()[next], depth + 1);
}

DESCRIBE_RECORD(ScreenLogger, void, MEMBER(delay, "delay"), MEMBER(label, "label"))
DESCRIBE_RECORD(RayCastTester, void)
DESCRIBE_RECORD(BoundsRenderer, Drawable)
DESCRIBE_RECORD(HierarchyItemRenderer, void, MEMBER(nameLabel, "nameLabel"), MEMBER(activeToggle, "activeToggle"),
                MEMBER(layoutGroup, "layoutGroup"), MEMBER(canvasGroup, "canvasGroup"))
DESCRIBE_RECORD(HierarchyInfoRenderer, void, MEMBER(itemTemplate, "itemTemplate"),
                MEMBER(itemListParent, "itemListParent"), OPERATION(Refresh, "Refresh"))

}  // namespace client::ui

#include "client/match/lessons/tutorial_mark.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "client/core/scene/directions.h"
#include "client/core/scene/or_throw.h"
#include "client/match/camera/camera_control.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/hud/player_pages.h"
#include "client/match/magnifier/beside.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/views/entity_view.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"
#include "platform/window/window.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

constexpr double beatsPerSecond = 1.2;
constexpr float nodHeight = 14;
constexpr double secondsBetweenTurns = 0.5;
constexpr double secondsToNotice = 1;
// A frame keeps this distance from the edge of the window, even if the marked object is nearer to it.
constexpr float borderOfWindow = 4;

// Places the object right above its parent, or right below it.
void hang(const SceneObject& object, bool onTop) {
  RectOf(object).Place({0.5f, onTop ? 1 : 0}, {0.5f, onTop ? 0 : 1}, {0, 0}, RectOf(object).Size());
}

// Returns the side of a thing on which an arrow of this size covers least of the texts and buttons around it, and lies
// within the window. The upper side is preferred.
vec2 clearestSide(SceneObject& thing, const Rect& area, vec2 arrow) {
  const auto* prompt = thing.FindAbove<DismissablePromptBehaviour>();
  const SceneObject& around = prompt ? prompt->Object() : OrThrow(CanvasOf(thing)).Root().Object();
  std::vector<Rect> taken;
  for (const Label* label : around.FindAllBelow<Label>())
    if (!label->Text().empty()) taken.push_back(ScreenAreaOf(label->Object()));
  for (const Button* button : around.FindAllBelow<Button>())
    if (button->IsInteractable() && !thing.IsBelow(button->Object())) taken.push_back(ScreenAreaOf(button->Object()));

  const auto costOf = [&](vec2 side) {
    const vec2 middle = area.Center() + side * (area.Size() + arrow) / 2.f;
    const Rect place = Rect::Between(middle - arrow / 2.f, middle + arrow / 2.f);
    const auto shareIn = [&](const Rect& other) {
      const Rect both = place.Intersection(other);
      return std::max(both.width, 0.f) * std::max(both.height, 0.f) / (arrow.x * arrow.y);
    };
    float cost = 10 * (1 - shareIn(Rect::Between(vec2(0), Window::Main().Size()))) + (side.y > 0 ? 0 : 0.1f);
    for (const Rect& other : taken) cost += shareIn(other);
    return cost;
  };
  return std::ranges::min({vec2(0, 1), vec2(-1, 0), vec2(1, 0), vec2(0, -1)}, {}, costOf);
}

// Returns whether the thing is covered by the large text about the phases, which can be opened on a player's page.
bool isCoveredByPhases(const SceneObject& thing) {
  const auto* pages = thing.FindAbove<PlayerInformationPromptBehaviour>();
  return pages && pages->turnTab->IsOn() && thing.IsBelow(*pages->infoParent);
}

int sortingOrderOf(const SceneObject& object) {
  Canvas& canvas = OrThrow(CanvasOf(object));
  return (canvas.overrideSorting ? canvas : canvas.Root()).sortingOrder;
}

}  // namespace

void TutorialMark::Follow(Targets newTargets, const std::string& captionText) {
  targets = std::move(newTargets);
  madeAt = Clock::Main().UnscaledTime();
  if (caption) {
    OrThrow(caption->FindBelow<Label>(Inactive::Include)).SetText(captionText);
    caption->SetActive(!captionText.empty());
  }
  surround(Marked());
}

std::vector<SceneObject*> TutorialMark::Marked() const {
  std::vector<SceneObject*> marked = targets ? targets() : std::vector<SceneObject*>();
  std::erase_if(
      marked, [](const SceneObject* each) { return !each || !each->ActiveInHierarchy() || isCoveredByPhases(*each); });
  return marked;
}

void TutorialMark::onLateUpdate() {
  float& alpha = OrThrow(Object().Find<CanvasGroup>()).alpha;
  const auto change = static_cast<float>(Clock::Main().UnscaledDeltaTime() / fadeTime);
  alpha = std::clamp(alpha + (leaving ? -change : change), 0.f, 1.f);
  if (leaving && alpha == 0) return Object().Destroy();
  surround(Marked());
  animate();
  if (!wasInView) bringIntoView();
}

// If the player has zoomed in or is moving the map when a lesson begins to speak of a place, they may miss that place.
// So the camera flies there when their hand rests, until they have seen it once.
void TutorialMark::bringIntoView() {
  const auto* control = Finder::TryFind<CameraControlProvider>();
  auto* locations = Finder::TryFind<CameraLocationManager>();
  if (!control || !locations || !IsShown()) return;
  const bool isNew = Clock::Main().UnscaledTime() < madeAt + secondsToNotice;
  if (isNew || !control->AutoCameraMovementAllowed() || locations->MoveCommandRunning()) return;
  std::vector<EntityID> places;
  for (const TutorialMark* mark : Listed<TutorialMark>::All()) {
    for (const SceneObject* marked : mark->Marked())
      if (const auto* view = marked->FindAbove<EntityView>(); view && !mark->leaving)
        places.push_back(view->EntityId());
  }
  const CommandPtr flight = locations->BringIntoView(places);
  Execute(flight);
  wasInView = flight->Completed();  // there was no need to fly
}

void TutorialMark::surround(const std::vector<SceneObject*>& marked) {
  body->SetActive(!marked.empty());
  if (marked.empty()) return;

  Canvas& own = OrThrow(Object().Find<Canvas>());
  Canvas& screen = own.Root();
  own.sortingOrder = std::max(sortingOrderOf(*marked.front()), screen.sortingOrder) + 1;

  Rect area = ScreenAreaOf(*marked.front());
  for (std::size_t index = 1; index < marked.size(); ++index) {
    const Rect more = ScreenAreaOf(*marked[index]);
    area = Rect::Between(glm::min(area.Min(), more.Min()), glm::max(area.Max(), more.Max()));
  }
  const Rect frame = Rect::Between(area.Min() / screen.Scale() - padding, area.Max() / screen.Scale() + padding);
  const Rect seen = frame.Intersection(Rect::Between(vec2(borderOfWindow), RectOf(screen).Size() - borderOfWindow));
  const bool isInSight = seen.width > 0 && seen.height > 0;
  // Round to whole units. Otherwise, tiny calculation errors would make the mark tremble.
  const vec2 corner = glm::round((isInSight ? seen : frame).Min());
  const vec2 size = glm::round((isInSight ? seen : frame).Size());
  RectOf(*this).Place({0, 0}, {0, 0}, corner, size);

  if (caption) hang(*caption, corner.y + size.y + RectOf(*caption).Size().y <= RectOf(screen).Size().y);
  if (arrow && Clock::Main().UnscaledTime() >= nextLook) {
    nextLook = Clock::Main().UnscaledTime() + secondsBetweenTurns;
    const vec2 reach = RectOf(*arrow).Size();
    const vec2 side = clearestSide(*marked.front(), area, reach * screen.Scale());
    RectOf(*arrow).Place(0.5f + side / 2.f, vec2(0.5f), side * reach / 2.f, reach);
    FaceAlongPlane(*arrow, vec3(side, 0));
  }
}

void TutorialMark::animate() {
  const auto beat = static_cast<float>(std::sin(Clock::Main().UnscaledTime() * beatsPerSecond * 2 * std::numbers::pi));
  if (pulse) OrThrow(pulse->Find<CanvasGroup>()).alpha = 0.7f + 0.3f * beat;
  if (arrow) RectOf(*arrow->Children().front()).SetAnchoredPosition({0, beat * nodHeight / 2});
}

DESCRIBE_RECORD(TutorialMark, void, MEMBER(body, "body"), MEMBER(padding, "padding"), MEMBER(fadeTime, "fadeTime"),
                MEMBER(pulse, "pulse"), MEMBER(arrow, "arrow"), MEMBER(caption, "caption"))

}  // namespace client::match

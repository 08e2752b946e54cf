/*
 * Finds what a person could see and press on the screen at this moment: glowing things, usable
 * buttons, lesson dialogs, marks, card faces and prompts. Whether something can be pressed is
 * settled by casting rays at sample points on it and checking what the pointer hits first, so
 * covered things drop out. The results hold raw pointers into the live scene and points of the
 * current frame, so they have to be asked for again once frames have run.
 */
#include "support/player/sight.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <optional>

#include "client/match/lessons/kept_in_sight.h"
#include "client/match/lessons/tutorial_mark.h"
#include "client/match/lessons/tutorial_prompt.h"
#include "client/match/magnifier/beside.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/selection/hints.h"
#include "client/shell/prompts/prompter.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/localization/localizable_text.h"
#include "platform/animation/animator.h"
#include "platform/scene/canvas.h"
#include "platform/scene/collider.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/button.h"
#include "platform/ui/event_system.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"
#include "platform/window/window.h"
#include "runtime/scene.h"
#include "runtime/type_name.h"

namespace client::match {
namespace {

// Where to try to click on an object: {0, 0} is its middle, and {1, 1} would be a corner.
constexpr vec2 aims[] = {{0, 0},       {0, 0.7f},     {-0.7f, 0},     {0.7f, 0},    {0, -0.7f},
                         {0.7f, 0.7f}, {-0.7f, 0.7f}, {-0.7f, -0.7f}, {0.7f, -0.7f}};

// A single group below 0.5, on the object or anywhere above it, is enough. The alphas of nested
// groups aren't multiplied.
bool isFadedOut(const SceneObject* object) {
  for (; object; object = object->Parent())
    if (const auto* group = object->Find<CanvasGroup>(); group && group->alpha < 0.5f) return true;
  return false;
}

// The loop ends at `top` or at null, so a null object gives false.
bool isAtOrBelow(const SceneObject* object, const SceneObject& top) {
  while (object && object != &top) object = object->Parent();
  return object;
}

// The aims are the outer loop, so the middles of all colliders and graphics come before any point
// nearer an edge. reach() takes the first point that works and so prefers a middle.
std::vector<vec2> pointsOn(const SceneObject& top) {
  std::vector<vec2> points;
  for (const vec2 aim : aims) {
    for (const BoxCollider* box : top.FindAllBelow<BoxCollider>()) {
      // A box that is thinner in y than in z lies on the table, so the aim is spread over x and z.
      // With a size of {2, 0.1, 3}, the aim {0.7, -0.7} gives the offset {0.7, 0, -1.05}.
      const bool liesFlat = box->size.y < box->size.z;
      const vec3 offset = box->size / 2.f * (liesFlat ? vec3(aim.x, 0, aim.y) : vec3(aim, 0));
      if (const Camera* camera = Camera::Main())
        points.emplace_back(camera->WorldToScreen(TransformOf(box->Object()).PointToWorld(box->center + offset)));
    }
    for (const Graphic* graphic : top.FindAllBelow<Graphic>()) {
      Canvas* canvas = CanvasOf(graphic->Object());
      if (!canvas) continue;
      const Rect area = RectOf(*graphic).Area();
      const vec3 point = TransformOf(graphic->Object()).PointToWorld(vec3(area.Center() + aim * area.Size() / 2.f, 0));
      const Camera* camera = canvas->EventCamera();
      // Without an event camera, the world point is already taken as the screen point.
      points.emplace_back(camera ? camera->WorldToScreen(point) : point);
    }
  }
  return points;
}

// Returns a point on `aim` at which the pointer hits `top` or an object below it, or nullopt. `counts` returns whether
// hitting that object counts.
template <class Counts>
std::optional<vec2> reach(const SceneObject& aim, const SceneObject& top, Counts counts) {
  const vec2 size = Window::Main().Size();
  std::vector<PointerHit> hits;
  for (const vec2 point : pointsOn(aim)) {
    if (point.x < 1 || point.y < 1 || point.x > size.x - 1 || point.y > size.y - 1) continue;
    hits.clear();
    EventSystem::Current()->RaycastAll(point, hits);
    // Only the first hit is looked at. If something outside `top` is hit first, this point fails,
    // even when `top` comes later in the list, and the next point is tried.
    if (!hits.empty() && isAtOrBelow(hits.front().object.Get(), top) && counts(hits.front().object.Get())) return point;
  }
  return std::nullopt;
}

template <class Counts>
std::optional<vec2> reach(const SceneObject& top, Counts counts) {
  return reach(top, top, counts);
}

std::vector<const TutorialPromptBehaviour*> lessonDialogs() {
  std::vector<const TutorialPromptBehaviour*> dialogs;
  for (const KavonGenericPrompter* prompter : Listed<KavonGenericPrompter>::All())
    for (const auto& shown : prompter->Object().Children())
      if (const auto* dialog = shown->Find<TutorialPromptBehaviour>(); dialog && !shown->Destroyed())
        dialogs.push_back(dialog);
  return dialogs;
}

// The same hint must be on and visible. With an animator, being on is enough; otherwise the hint
// needs a glow object that is active in the scene.
bool showsGlow(const KavonHinter& hinter) {
  return std::ranges::any_of(std::array{Hints::Strong, Hints::DominanceHint}, [&](std::string_view hint) {
    const auto* glow = hinter.shows.Find(std::string(hint));
    return hinter.IsOn(hint) && (hinter.hintAnimator || (glow && *glow && (*glow)->ActiveInHierarchy()));
  });
}

// Returns whether the nearest glow around `hit` is that of `entity`. A piece that glows on a clearing doesn't make the
// clearing glow.
bool nearestGlowIsOf(const SceneObject* hit, const EntityComponent* entity, const std::vector<EntityView*>& glowing) {
  // Views that don't glow are passed over, so a hit on a plain piece still counts for the glowing
  // clearing above it.
  for (; hit; hit = hit->Parent())
    if (EntityView* view = hit->Find<EntityView>(); view && std::ranges::count(glowing, view) > 0)
      return view->Data() == entity;
  return false;
}

// The wording is lowercase, because callers search it for words such as "cancel". A control named
// "Close" with the label "Done" gives "close done". It is also the key under which the player
// counts idle presses.
std::string wordingOf(const SceneObject& control) {
  std::string wording = control.Name();
  for (const Label* label : control.FindAllBelow<Label>()) wording += " " + label->Text();
  // The cast to unsigned char is needed because std::tolower is undefined for negative values,
  // which bytes of non-ASCII text can have.
  for (char& letter : wording) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  return wording;
}

}  // namespace

std::vector<Sighted> ChoosableOnScreen() {
  // This list must be complete before the first ray is cast, because nearestGlowIsOf() compares
  // each hit with all glowing views.
  std::vector<EntityView*> glowing;
  for (const KavonHinter* hinter : Scenes::Main().FindAll<KavonHinter>())
    if (hinter->Parent() && showsGlow(*hinter) && !isFadedOut(&hinter->Object()) &&
        std::ranges::count(glowing, hinter->Parent()) == 0)
      glowing.push_back(hinter->Parent());

  std::vector<Sighted> sighted;
  for (EntityView* view : glowing) {
    const auto takesTap = [&](SceneObject* hit) {
      return HandlerFor<ClickHandler>(hit) && nearestGlowIsOf(hit, view->Data(), glowing);
    };
    if (const auto point = reach(view->Object(), takesTap))
      sighted.push_back({&view->Object(), *point, true, view->Data()});
  }
  for (Selectable* control : Selectable::All()) {
    SceneObject& object = control->Object();
    const bool isPressed = dynamic_cast<Button*>(control) || dynamic_cast<Toggle*>(control);
    if (!isPressed || !control->IsInteractable() || isFadedOut(&object)) continue;
    const auto* view = object.FindAbove<EntityView>();
    // The click must be handled by this very control. A hit on its label can count, but one on
    // another button inside it doesn't.
    if (const auto point = reach(object, [&](SceneObject* hit) { return HandlerFor<ClickHandler>(hit) == &object; }))
      sighted.push_back({&object, *point, false, view ? view->Data() : nullptr, wordingOf(object)});
  }
  return sighted;
}

std::vector<SightedDialog> DialogsOnScreen() {
  std::vector<SightedDialog> sighted;
  for (const TutorialPromptBehaviour* dialog : lessonDialogs()) {
    const TutorialPrompt& said = *dialog->Prompt();
    if (!said.TheySeenMe || said.Resolved()) continue;
    const auto* next = dialog->Object().FindBelow<Button>();
    // A dialog without a button, or with one that can't be reached, gets no point. The player then
    // looks for a mark to press.
    sighted.push_back({said.Text ? said.Text->id : "",
                       next ? reach(next->Object(), [](SceneObject*) { return true; }) : std::nullopt,
                       ScreenAreaOf(dialog->Object().FindBelow<KeepsClear>()->Object())});
  }
  return sighted;
}

// True if there are no dialogs. A resolved dialog that is still in the scene counts as moving, so
// callers wait for it to go.
bool DialogsAreAtRest() {
  return std::ranges::all_of(lessonDialogs(), [](const TutorialPromptBehaviour* dialog) {
    return dialog->Prompt()->TheySeenMe && !dialog->Prompt()->Resolved() &&
           dialog->Object().FindBelow<KeepsClear>()->AtRest();
  });
}

std::vector<SightedMark> MarksOnScreen() {
  std::vector<SightedMark> sighted;
  for (const TutorialMark* mark : Listed<TutorialMark>::All()) {
    const std::vector<SceneObject*> marked = mark->IsShown() ? mark->Marked() : std::vector<SceneObject*>();
    if (marked.empty()) continue;
    SceneObject& thing = *marked.front();
    sighted.push_back({thing.Name(), bool(mark->arrow), ScreenAreaOf(mark->Object())});
    // Without an arrow, the mark is listed but gets no point, as it only shows something.
    if (!mark->arrow) continue;
    // A marked sign or ring may take no clicks itself, but lie on something that does.
    const SceneObject* control = HandlerFor<ClickHandler>(&thing);
    const auto* view = thing.FindAbove<EntityView>();
    // The rays aim at the marked thing, but may hit anything of its owner: the control that takes
    // its clicks, else the entity view around it, else the thing itself.
    const SceneObject& owner = control && control->Find<Selectable>() ? *control : view ? view->Object() : thing;
    sighted.back().point = reach(thing, owner, [](SceneObject*) { return true; });
  }
  return sighted;
}

std::vector<const EntityView*> OpenCardFaces() {
  std::vector<const EntityView*> faces;
  for (const CardZarq* face : Scenes::Main().FindAll<CardZarq>()) {
    const auto* view = face->Object().Find<EntityView>();
    if (view && view->Data() && !isFadedOut(&face->Object())) faces.push_back(view);
  }
  return faces;
}

// Lesson dialogs are left out because DialogsOnScreen() reports them, and spinners because they
// ask nothing.
std::vector<IPrompt*> OpenPrompts() {
  std::vector<IPrompt*> open;
  for (const KavonGenericPrompter* prompter : Listed<KavonGenericPrompter>::All())
    if (IPrompt* prompt = prompter->CurrentPrompt();
        prompt && !dynamic_cast<Spinner*>(prompt) && !dynamic_cast<TutorialPrompt*>(prompt))
      open.push_back(prompt);
  return open;
}

// Prompts of the same type with the same tags share a name, so the player treats the second one as
// already seen.
std::string NameOf(const IPrompt& prompt) {
  std::string name = TypeName(typeid(prompt));
  for (const std::string& flavor : prompt.TemplateLookupTags) name += "-" + flavor;
  return name;
}

}  // namespace client::match

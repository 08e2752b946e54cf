/*
 * Turns the tree of scene objects into a flat list of layers for each frame, and has the output
 * paint where that list differs from the previous one. compose() gathers units of sorting into
 * `groups`, then filters and sorts them for each camera, and show() appends their layers to
 * `current`. viewOf() stands between drawables and layers: it redraws or projects again only what
 * is outdated, and a new stamp marks a result that looks different. changes() compares these
 * stamps with those in `last`, so Draw() swaps the two lists only after painting.
 */
#include "platform/drawing/renderer.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>
#include <tuple>
#include <utility>

#include "platform/content/bundle.h"
#include "platform/drawing/projection.h"
#include "platform/drawing/texture_store.h"
#include "platform/scene/rect_transform.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace platform {
namespace {

// The renderer that was created last, for the functions that have no renderer at hand. Destroying
// an older one leaves it in place.
Renderer* mainRenderer = nullptr;

// One counter serves renderers, drawn shapes and projected views, so no two of them get the same
// number.
std::int64_t lastStamp = 0;

// A rectangle without width counts as empty and is left out, or else its position would stretch
// the result.
Rect united(const Rect& one, const Rect& other) {
  if (one.width <= 0) return other;
  if (other.width <= 0) return one;
  return Rect::Between(glm::min(one.Min(), other.Min()), glm::max(one.Max(), other.Max()));
}

// Rectangles that only share an edge don't meet, because what they have in common has no width or
// no height.
bool meet(const Rect& one, const Rect& other) {
  const Rect common = one.Intersection(other);
  return common.width > 0 && common.height > 0;
}

}  // namespace

// How things are projected to the screen. Things that are drawn over everything have a lens without a camera.
struct Renderer::Lens {
  const Camera* camera;
  mat4 toScreen;  // to pixels, which must be divided by w
  float near;     // nothing nearer than this can be seen
  Rect window;    // the camera's part of the window
};

Renderer::Renderer(Output& output) : output(output), textures(std::make_unique<TextureStore>(output)), id(++lastStamp) {
  mainRenderer = this;
}

Renderer::~Renderer() {
  if (mainRenderer == this) mainRenderer = nullptr;
}

std::vector<Drawable*> DrawnOnCanvases() {
  std::vector<Drawable*> drawn;
  if (!mainRenderer) return drawn;
  for (const Ref<Drawable>& drawable : mainRenderer->OnCanvases())
    if (drawable) drawn.push_back(drawable.Get());
  return drawn;
}

bool LargePicture::IsAwaited() { return mainRenderer && mainRenderer->AwaitsPicture(); }

bool Renderer::AwaitsPicture() const { return textures->AwaitsPicture(); }

Renderer::Lens Renderer::lensOf(Camera* camera) const {
  mat4 flip{1};
  if (!camera) {
    // Without a camera, positions are pixels from the lower left corner, so only y is turned over:
    // 0 becomes the window's height, and the height becomes 0.
    flip[1][1] = -1;
    flip[3][1] = window.y;
    return {nullptr, flip, -1, {0, 0, window.x, window.y}};
  }
  const Rect area = camera->PixelRect();
  // Maps -1 to 1 onto the camera's area, with y downwards. For an area of 800 by 600 that fills
  // the window, (-1, 1) becomes (-400 + 400, -300 + 300), the upper left corner.
  flip[0][0] = area.width / 2;
  flip[1][1] = -area.height / 2;
  flip[3][0] = area.x + area.width / 2;
  flip[3][1] = window.y - area.y - area.height / 2;
  const vec2 upperLeft(area.x, window.y - area.y - area.height);
  // A near distance of -1 switches off the cut for orthographic cameras, where w is 1 everywhere.
  // The corners are rounded rather than the size, so that two areas that touch at 400.4 both end
  // at 400, without a gap.
  return {camera, flip * camera->ViewProjection(), camera->orthographic ? -1 : camera->nearPlane,
          Rect::Between(glm::round(upperLeft), glm::round(upperLeft + area.Size()))
              .Intersection({0, 0, window.x, window.y})};
}

void Renderer::Arrange(ivec2 windowSize) {
  // Makes show() stop before viewOf(), so nothing is drawn or projected, but OnCanvases() and each
  // visibleArea are still brought up to date.
  painting = false;
  compose(windowSize);
  Forget();
}

void Renderer::compose(ivec2 windowSize) {
  // After a change of size, the old layers say nothing about the new window. With `last` empty,
  // changes() returns the whole window.
  if (vec2(windowSize) != window) last.clear();
  window = windowSize;
  gather();

  current.clear();
  publishedWork = 0;
  onCanvasesCount = 0;
  const std::vector<Camera*> cameras = Camera::All();
  // Black goes below everything unless the first camera fills the whole window with its own color.
  if (cameras.empty() || cameras[0]->clear != ClearMode::Color || cameras[0]->viewport != Rect{0, 0, 1, 1})
    clear({0, 0, window.x, window.y}, {0, 0, 0, 1});
  for (Camera* camera : cameras) {
    const Lens lens = lensOf(camera);
    if (camera->clear == ClearMode::Color) clear(lens.window, camera->background);
    const vec3 eye = TransformOf(*camera).Position();
    const vec3 forward = TransformOf(*camera).Forward();
    visible.clear();
    for (Group& group : std::span(groups).first(groupCount)) {
      // A group without a camera of its own can be shown by several cameras, once for each whose
      // mask has the bit of its layer. A mask of 5 shows the layers 0 and 2.
      if (group.overEverything || (group.camera && group.camera != camera)) continue;
      if (!(camera->cullingMask >> group.layer & 1)) continue;
      // Measured along the view direction, not in a straight line, so things on a plane parallel
      // to the screen are equally far. The next camera overwrites it, so the groups must be sorted
      // and shown before that.
      group.distance = glm::dot(forward, group.position - eye);
      visible.push_back(&group);
    }
    showVisible(lens);
  }

  visible.clear();
  for (const Group& group : std::span(groups).first(groupCount))
    if (group.overEverything) visible.push_back(&group);
  showVisible(lensOf(nullptr));
  // Drops what is left over from an earlier frame with more drawables.
  onCanvases.resize(onCanvasesCount);
}

bool Renderer::Draw(ivec2 windowSize) {
  painting = true;
  textures->BeginFrame(/*patient=*/false);
  compose(windowSize);
  const std::vector<Rect> areas = changes();
  if (!areas.empty()) output.Paint(current, areas);
  std::swap(current, last);
  return !areas.empty();
}

void Renderer::DrawSharp(ivec2 windowSize) {
  painting = true;
  textures->BeginFrame(/*patient=*/true);
  // Composes the frame twice, because something that has moved may get a stand-in texture the first time.
  compose(windowSize);
  compose(windowSize);
  // Makes changes() return the whole window. As `current` isn't swapped into `last`, the next
  // Draw() also paints everything.
  Forget();
  output.Paint(current, changes());
}

// The next functions collect what can be seen, in the order of the tree of objects.

void Renderer::gather() {
  // Only the count is reset. The old groups stay, so that the memory of their items is used again.
  groupCount = 0;
  Scenes& scenes = Scenes::Main();
  for (const auto& scene : scenes.Loaded())
    for (const auto& object : scene->Objects()) gatherWorld(*object);
  for (const auto& object : scenes.Persistent()) gatherWorld(*object);
}

// Returns an index, because a reference would dangle when `groups` grows. Each field must be set
// here, since the group may hold values from an earlier frame.
std::size_t Renderer::addGroup(const Component& component, int sortingLayer, int sortingOrder) {
  if (groupCount == groups.size()) groups.emplace_back();
  Group& group = groups[groupCount];
  group.canvas = nullptr;
  group.camera = nullptr;
  group.overEverything = false;
  group.distance = 0;
  group.layer = component.Object().Layer;
  group.sortingLayer = sortingLayer;
  group.sortingOrder = sortingOrder;
  group.position = TransformOf(component).Position();
  group.items.clear();
  return groupCount++;
}

std::size_t Renderer::addCanvas(Canvas& canvas) {
  const std::size_t group = addGroup(canvas, canvas.sortingLayer, canvas.sortingOrder);
  const bool inWorld = canvas.Root().mode == CanvasMode::World;
  groups[group].canvas = &canvas;
  // A canvas in the world is left without a camera, so any camera may show it. Others belong to
  // their event camera or, if they have none, are drawn over everything.
  groups[group].camera = inWorld ? nullptr : canvas.EventCamera();
  groups[group].overEverything = !inWorld && !groups[group].camera;
  return group;
}

void Renderer::gatherWorld(SceneObject& object) {
  if (!object.ActiveInHierarchy() || object.Destroyed()) return;
  // A canvas takes over its whole subtree, so a disabled one hides everything below it, too.
  if (Canvas* canvas = object.Find<Canvas>()) {
    if (!canvas->ActiveAndEnabled()) return;
    const Lens lens = lensOf(canvas->EventCamera());
    return gatherCanvas(object, addCanvas(*canvas), 1, lens.window, lens);
  }
  for (const auto& component : object.Components()) {
    auto* drawable = dynamic_cast<Drawable*>(component.get());
    if (!drawable || !drawable->ActiveAndEnabled()) continue;
    const std::size_t group = addGroup(*drawable, drawable->sortingLayer, drawable->sortingOrder);
    groups[group].items.push_back({drawable, 1, {0, 0, window.x, window.y}});
  }
  for (const auto& child : object.Children()) gatherWorld(*child);
}

// `group`, `alpha` and `clip` are copies, so what an object changes applies to itself and its
// descendants, but not to its siblings. All components are checked before any drawable is added,
// so their order on the object doesn't matter.
void Renderer::gatherCanvas(SceneObject& object, std::size_t group, float alpha, Rect clip, const Lens& lens) {
  if (!object.ActiveInHierarchy() || object.Destroyed()) return;
  bool clips = false;
  for (const auto& component : object.Components()) {
    if (!component->ActiveAndEnabled()) continue;
    if (const auto* fading = dynamic_cast<CanvasGroup*>(component.get())) {
      // Nested groups multiply: 0.5 within 0.5 gives 0.25, or 0.5 if the inner one ignores its
      // parents.
      alpha = fading->ignoreParentGroups ? fading->alpha : alpha * fading->alpha;
    } else if (auto* canvas = dynamic_cast<Canvas*>(component.get())) {
      // The canvas that gatherWorld() has just added comes by here again and must not get a second
      // group.
      if (!canvas->overrideSorting || groups[group].canvas == canvas) continue;
      // A canvas with an order of its own, such as an open list, isn't cut off by the clip areas around it.
      group = addCanvas(*canvas);
      clip = lens.window;
    } else if (dynamic_cast<ClipArea*>(component.get())) {
      clips = true;
    }
  }
  for (const auto& component : object.Components())
    if (auto* drawable = dynamic_cast<Drawable*>(component.get()); drawable && drawable->ActiveAndEnabled())
      groups[group].items.push_back({drawable, alpha, clip});
  // Comes after the object's own drawables were added, so a clip area cuts off only its children.
  // A rotated area clips to the upright rectangle around its corners.
  if (clips) {
    vec2 low(std::numeric_limits<float>::max()), high = -low;
    for (const vec3& corner : RectOf(object).WorldCorners()) {
      const vec4 seen = lens.toScreen * vec4(corner, 1);
      low = glm::min(low, vec2(seen) / seen.w);
      high = glm::max(high, vec2(seen) / seen.w);
    }
    clip = clip.Intersection(Rect::Between(glm::round(low), glm::round(high)));
  }
  for (const auto& child : object.Children()) gatherCanvas(*child, group, alpha, clip, lens);
}

// clear() and show() add the layers of the frame.

void Renderer::clear(const Rect& area, Color color) {
  const auto part = [](float value) { return std::lround(std::clamp(value, 0.0f, 1.0f) * 255); };
  // The color takes the place of the stamp, so a new background counts as a change. Red 1, green
  // 0.5 and blue 0 become 0xFF8000.
  current.push_back({nullptr, part(color.r) << 16 | part(color.g) << 8 | part(color.b), area});
}

void Renderer::showVisible(const Lens& lens) {
  // Groups that are otherwise equal are sorted by their addresses in `groups`. This is also their order in the tree. A
  // stable sort would do the same, but needs a buffer.
  std::ranges::sort(visible, {}, [](const Group* group) {
    // The distance is negated so that farther groups come first and nearer ones are painted over
    // them. It only matters within the same sorting layer and order.
    return std::tuple(group->sortingLayer, group->sortingOrder, -group->distance, group);
  });
  for (const Group* group : visible) show(*group, lens);
}

void Renderer::show(const Group& group, const Lens& lens) {
  for (const Item& item : group.items) {
    const Rect clip = item.clip.Intersection(lens.window);
    if (group.canvas) {
      // visibleArea counts y from the lower edge: in a window 600 high, a clip at 100 with a
      // height of 50 gets 450. If several cameras show a canvas, the last one decides, and the
      // drawable is listed once for each.
      item.drawable->visibleArea = {clip.x, window.y - clip.y - clip.height, clip.width, clip.height};
      if (onCanvasesCount == onCanvases.size()) onCanvases.emplace_back();
      Ref<Drawable>& place = onCanvases[onCanvasesCount++];
      if (place.Get() != item.drawable) place = item.drawable;
    }
    if (!painting || item.alpha <= 0 || clip.width <= 0 || clip.height <= 0) continue;
    if (item.drawable->isPublished && !isAffordable(*item.drawable)) continue;
    const View& view = viewOf(*item.drawable, lens, item.alpha);
    // Views that were kept count as well, so the sum doesn't depend on what happened to change. It
    // is added afterwards, so the drawable that crosses the limit is still shown.
    if (item.drawable->isPublished) publishedWork += view.work;
    if (meet(view.bounds, clip)) current.push_back({&view.pieces, view.stamp, view.bounds.Intersection(clip)});
  }
}

bool Renderer::isAffordable(const Drawable& drawable) {
  if (publishedWork < PublishedLimits::Work) return true;
  // The exchange lets only the first refusal reach the log, not one in every frame.
  if (!std::exchange(isOverBudget, true))
    LogError("\"{}\" isn't shown: what is published takes too much work", drawable.Object().Name());
  return false;
}

// Works in two stages. New shapes are drawn if the drawable asks for it or its rectangle has
// changed, and then the view of this camera is projected if the shapes, the place, the window or
// the opacity differ.
Renderer::View& Renderer::viewOf(Drawable& drawable, const Lens& lens, float alpha) {
  Drawable::Cache& cache = *drawable.cache;
  Transform& transform = TransformOf(drawable);
  const Rect area = transform.Rectangle() ? transform.Rectangle()->Area() : Rect();
  if (!drawable.drawn || area != cache.area) {
    Painter painter;
    painter.shapes = std::move(cache.shapes);
    painter.shapes.clear();
    // Set before draw(), so one that throws isn't tried again in each frame. The shapes it added
    // until then are kept.
    drawable.drawn = true;
    CatchAndLog([&] { drawable.draw(painter); }, &drawable);
    cache.shapes = std::move(painter.shapes);
    cache.area = area;
    cache.looks = ++lastStamp;
  }

  auto found = std::ranges::find(cache.views, lens.camera, [](const auto& view) { return view->camera; });
  // Layers point into the views, so each view is allocated on its own and stays in place when the
  // list grows.
  if (found == cache.views.end())
    found = cache.views.insert(found, std::make_unique<View>(View{.camera = lens.camera}));
  View& view = **found;
  const mat4 toScreen = lens.toScreen * transform.ToWorld();
  if (view.renderer != id) view = {.camera = lens.camera, .renderer = id};
  const ViewChange change{.moved = view.toScreen != toScreen, .redrawn = view.looks != cache.looks};
  if (!change.moved && !change.redrawn && !view.unfinished && view.alpha == alpha && view.window == lens.window)
    return view;
  view.toScreen = toScreen;
  view.window = lens.window;
  view.alpha = alpha;
  view.looks = cache.looks;
  // The stamp stays the same if Project() reports no difference, and then the layer isn't painted
  // again.
  if (Project(cache.shapes, lens.near, change, *textures, view)) view.stamp = ++lastStamp;
  return view;
}

// Where the frame differs from the last one.

std::vector<Rect> Renderer::changes() const {
  if (last.empty()) return {{0, 0, window.x, window.y}};
  // Skips what is equal at both ends. If A B C becomes A X B C, `start` is 1 and `end` is 2, so
  // only X is painted. Subtracting `start` keeps the two ends from overlapping in the shorter
  // list.
  std::size_t start = 0;
  while (start < std::min(current.size(), last.size()) && current[start] == last[start]) ++start;
  std::size_t end = 0;
  while (end < std::min(current.size(), last.size()) - start &&
         current[current.size() - 1 - end] == last[last.size() - 1 - end])
    ++end;

  std::vector<Rect> areas;
  const auto add = [&](Rect area) {
    area = area.Intersection({0, 0, window.x, window.y});
    if (area.width <= 0 || area.height <= 0) return;
    // Merges the area with every other area that it overlaps. If there are eight areas already, it is merged with the
    // first one in any case.
    for (bool grown = true; grown;) {
      // Starts over after each merge, because the larger area may now overlap others. It ends
      // because each merge removes one area, and at most eight remain.
      grown = false;
      for (auto other = areas.begin(); other != areas.end() && !grown; ++other) {
        if (!meet(area, *other) && areas.size() < 8) continue;
        area = united(area, *other);
        areas.erase(other);
        grown = true;
      }
    }
    areas.push_back(area);
  };
  const bool sameCount = current.size() == last.size();
  for (std::size_t i = start; i < current.size() - end; ++i)
    if (!sameCount || current[i] != last[i]) add(current[i].bounds);
  // The old places are painted too, since something that moved or vanished uncovers what was
  // behind it.
  for (std::size_t i = start; i < last.size() - end; ++i)
    if (!sameCount || current[i] != last[i]) add(last[i].bounds);
  return areas;
}

}  // namespace platform

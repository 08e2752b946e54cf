/*
 * Runs automatic layout: it finds the controllers whose inputs have changed and rearranges the
 * object trees they belong to. LayoutPass::Run compares the fingerprint of each live controller
 * with the stored one, and Rebuild then handles a whole tree. For one axis, sizes are measured
 * from the children up and rectangles are set from the parent down; then the other axis follows.
 * Finally settle() stores new fingerprints, so that the pass doesn't react to its own changes.
 * InvalidateLayout() reports what fingerprints don't contain by setting `marked`.
 */
#include "platform/ui/layout.h"

#include <algorithm>

#include "platform/app.h"
#include "platform/scene/scene_json.h"

namespace platform {
namespace {

// The maximum number of times that the layouts are checked in one frame. They are checked repeatedly, because one
// layout may change what another one depends on. Layouts that still change after that are left as they are until the
// next frame.
constexpr int mostRounds = 8;

constexpr Axis axes[] = {Axis::Horizontal, Axis::Vertical};

// Held only while at least one controller exists. The constructor and the destructor of
// LayoutController see to that.
Subscription layoutPass;

const LayoutElement* elementOf(const SceneObject& object) {
  const LayoutElement* element = object.Find<LayoutElement>();
  return element && element->Enabled() ? element : nullptr;
}

bool standsApart(const SceneObject& object) {
  const LayoutElement* element = elementOf(object);
  return element && element->ignoreLayout;
}

// Looks at the child's own active flag, not at its ancestors', so hiding a parent doesn't change
// which children a group places.
bool takesPart(const SceneObject& object) { return object.ActiveSelf() && !object.Destroyed() && !standsApart(object); }

}  // namespace

class LayoutPass {
 public:
  static void Run() {
    // `changes` starts at 1 so that the first round runs, and a round that rebuilds nothing ends
    // the loop. One rebuild also settles the other controllers of its tree, so they are usually
    // skipped when their turn comes.
    for (int round = 0, changes = 1; changes && round < mostRounds; ++round) {
      changes = 0;
      for (std::size_t i = 0; i < Listed<LayoutController>::All().size(); ++i) {
        LayoutController& controller = *Listed<LayoutController>::All()[i];
        if (!IsLive(controller) || (!controller.marked && controller.arranged == printOf(controller))) continue;
        Rebuild(controller.Object());
        ++changes;
      }
    }
  }

  static void Rebuild(SceneObject& object) {
    // Begin with the outermost group whose layout may depend on the size of this object.
    SceneObject* top = &object;
    while (!standsApart(*top) && top->Parent() && top->Parent()->Find<LayoutGroup>()) top = top->Parent();
    // The width must be arranged before the height is measured: a wrapped text can only tell its
    // height once its width is set.
    for (Axis axis : axes) {
      measure(*top, axis);
      arrange(*top, axis);
    }
    settle(*top);
  }

 private:
  static std::uint64_t printOf(LayoutController& controller) {
    Fingerprint print;
    controller.watch(print);
    return print.Value();
  }

  static LayoutGroup* groupOf(const SceneObject& object) {
    LayoutGroup* group = object.Find<LayoutGroup>();
    return group && group->Enabled() ? group : nullptr;
  }

  // Works from the bottom up, because a group's measure() reads the `sizes` that nested groups
  // have just stored. The list of placed children is filled for the horizontal axis and reused for
  // the vertical one, so the horizontal call must come first.
  static void measure(SceneObject& object, Axis axis) {
    LayoutGroup* group = groupOf(object);
    if (!group) return;
    if (axis == Axis::Horizontal) {
      group->placed.clear();
      for (const auto& child : object.Children())
        if (takesPart(*child)) group->placed.push_back(child.get());
    }
    for (SceneObject* child : group->placed) measure(*child, axis);
    group->sizes[static_cast<int>(axis)] = group->measure(axis);
  }

  // Works from the top down, because a group divides the room that its parent has just given it. A
  // SizeFitter goes before the object's other controllers, since they read the size that it sets.
  static void arrange(SceneObject& object, Axis axis) {
    if (auto* fitter = object.Find<SizeFitter>(); fitter && fitter->Enabled())
      static_cast<LayoutController*>(fitter)->arrange(axis);
    for (const auto& component : object.Components()) {
      auto* controller = dynamic_cast<LayoutController*>(component.get());
      if (controller && controller->Enabled() && !dynamic_cast<SizeFitter*>(controller)) controller->arrange(axis);
    }
    if (LayoutGroup* group = groupOf(object))
      for (SceneObject* child : group->placed) arrange(*child, axis);
  }

  // The fingerprints must be taken after arranging, because they include sizes that arranging
  // changes. Taken earlier, they would differ in the next round and cause another rebuild.
  static void settle(const SceneObject& object) {
    for (const auto& component : object.Components()) {
      auto* controller = dynamic_cast<LayoutController*>(component.get());
      if (!controller) continue;
      controller->marked = false;
      controller->arranged = printOf(*controller);
    }
    if (LayoutGroup* group = groupOf(object))
      for (SceneObject* child : group->placed) settle(*child);
  }
};

// The member `listed` is initialized before this body runs, so a count of 1 means that this is the
// first controller.
LayoutController::LayoutController() {
  if (Listed<LayoutController>::All().size() == 1) layoutPass = Platform::Main().OnLayout.Listen(LayoutPass::Run);
}

// `listed` is destroyed after this body, so the last controller still counts itself here.
LayoutController::~LayoutController() {
  if (Listed<LayoutController>::All().size() == 1) layoutPass.reset();
}

void LayoutController::watch(Fingerprint& print) { print << RectOf(*this).Size(); }

// The object itself needs no controller for the walk to go on to its parent. Above it, the walk
// ends at the first ancestor without one, because a size change isn't passed on beyond that.
void InvalidateLayout(const SceneObject& object) {
  for (const SceneObject* above = &object; above; above = above->Parent()) {
    bool controlled = above == &object;
    for (const auto& component : above->Components())
      if (auto* controller = dynamic_cast<LayoutController*>(component.get())) controlled = controller->marked = true;
    if (!controlled) return;
  }
}

void RebuildLayout(const SceneObject& object) { LayoutPass::Rebuild(const_cast<SceneObject&>(object)); }

// Takes the largest wish of all live sources, separately for each field. Then a LayoutElement
// replaces the fields for which it has a value of 0 or more, even if its value is smaller.
LayoutSizes SizesOf(const SceneObject& object, Axis axis) {
  LayoutSizes sizes;
  VisitLive<LayoutSource>(object, [&](LayoutSource& source) {
    const LayoutSizes wish = source.SizesAlong(axis);
    sizes.min = std::max(sizes.min, wish.min);
    sizes.preferred = std::max(sizes.preferred, wish.preferred);
    sizes.flexible = std::max(sizes.flexible, wish.flexible);
    return true;
  });
  if (const LayoutElement* element = elementOf(object)) {
    const bool width = axis == Axis::Horizontal;
    const auto choose = [](float& size, float wish) { size = wish < 0 ? size : wish; };
    choose(sizes.min, width ? element->minWidth : element->minHeight);
    choose(sizes.preferred, width ? element->preferredWidth : element->preferredHeight);
    choose(sizes.flexible, width ? element->flexibleWidth : element->flexibleHeight);
  }
  // Callers rely on the minimum not exceeding the preferred size. If a text prefers 80 and the
  // element sets a minimum of 100, the preferred size becomes 100 too.
  if (sizes.min > sizes.preferred) sizes.preferred = sizes.min;
  return sizes;
}

// The children's addresses are hashed in order, so adding, removing, hiding or reordering a child
// triggers a layout. The fields of a LayoutElement are included because they can be set without a
// call of InvalidateLayout().
void LayoutGroup::watch(Fingerprint& print) {
  LayoutController::watch(print);
  print << padding.left << padding.right << padding.top << padding.bottom << static_cast<int>(childAlignment);
  for (const auto& child : Object().Children()) {
    if (!takesPart(*child)) continue;
    print << static_cast<const void*>(child.get()) << RectOf(*child).SizeDelta();
    if (const LayoutElement* element = elementOf(*child))
      print << element->minWidth << element->minHeight << element->preferredWidth << element->preferredHeight
            << element->flexibleWidth << element->flexibleHeight;
  }
}

float LayoutGroup::paddingAlong(Axis axis) const {
  return axis == Axis::Horizontal ? padding.left + padding.right : padding.top + padding.bottom;
}

// In a width of 200 with a padding of 10 on each side, content of 100 leaves a room of 80. If half
// of it goes before the content, the result is 10 + 40 = 50.
float LayoutGroup::startOffset(Axis axis, float size) {
  const int along = static_cast<int>(axis);
  const float room = RectOf(*this).Size()[along] - paddingAlong(axis) - size;
  return (axis == Axis::Horizontal ? padding.left : padding.top) + room * RoomBefore(childAlignment)[along];
}

void LayoutGroup::place(SceneObject& child, Axis axis, float offset, std::optional<float> size) {
  RectTransform& rect = RectOf(child);
  const int along = static_cast<int>(axis);
  // Read before the anchors change, because the size of a stretched rectangle depends on them.
  const float extent = size ? *size : rect.Size()[along];
  vec2 anchorMin = rect.AnchorMin();
  vec2 anchorMax = rect.AnchorMax();
  vec2 sizeDelta = rect.SizeDelta();
  vec2 position = rect.AnchoredPosition();
  // Both anchors go to the same edge, 0 for left and 1 for top, so that `sizeDelta` is the size
  // itself. The position is that of the pivot, and y points up: with offset 10, extent 40 and a
  // pivot of 0.5, x becomes 30 and y becomes -30.
  anchorMin[along] = anchorMax[along] = axis == Axis::Horizontal ? 0 : 1;
  sizeDelta[along] = extent;
  position[along] =
      axis == Axis::Horizontal ? offset + extent * rect.Pivot().x : -offset - extent * (1 - rect.Pivot().y);
  rect.SetAnchors(anchorMin, anchorMax);
  rect.SetSizeDelta(sizeDelta);
  rect.SetAnchoredPosition(position);
}

void SizeFitter::watch(Fingerprint& print) {
  LayoutController::watch(print);
  print << fitWidth << fitHeight;
}

void SizeFitter::arrange(Axis axis) {
  if (!(axis == Axis::Horizontal ? fitWidth : fitHeight)) return;
  const float preferred = SizesOf(Object(), axis).preferred;
  // Nothing on this object asks for a size, so it keeps the one it has.
  if (preferred < 0) return;
  vec2 size = RectOf(*this).Size();
  size[static_cast<int>(axis)] = preferred;
  RectOf(*this).SetSize(size);
}

DESCRIBE_RECORD(LayoutElement, void, MEMBER(ignoreLayout, "ignoreLayout"), MEMBER(minWidth, "minWidth"),
                MEMBER(minHeight, "minHeight"), MEMBER(preferredWidth, "preferredWidth"),
                MEMBER(preferredHeight, "preferredHeight"), MEMBER(flexibleWidth, "flexibleWidth"),
                MEMBER(flexibleHeight, "flexibleHeight"))
DESCRIBE_RECORD(LayoutGroup, void, MEMBER(padding, "padding"), MEMBER(childAlignment, "childAlignment"))
DESCRIBE_RECORD(SizeFitter, void, MEMBER(fitWidth, "fitWidth"), MEMBER(fitHeight, "fitHeight"))

}  // namespace platform

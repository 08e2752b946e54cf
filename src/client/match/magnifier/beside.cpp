#include "client/match/magnifier/beside.h"

#include <algorithm>
#include <vector>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/screen_rect.h"
#include "client/match/data/playmat_data.h"
#include "client/match/lessons/kept_in_sight.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/ui/views/unit_view.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/image.h"

namespace client::match {
namespace {

// The distance of a box from the thing that it belongs to, and from the edges of the screen.
constexpr float gapToBox = 10, edgePadding = 20;

// Returns the area that the object covers, in units of the canvas.
Rect areaOn(const Canvas& canvas, const SceneObject& object) {
  const Rect pixels = ScreenAreaOf(object);
  return Rect::Between(pixels.Min() / canvas.Scale(), pixels.Max() / canvas.Scale());
}

// Returns the panel of a question if the anchor is a card in it, or nullptr.
const SceneObject* questionPanelOf(const SceneObject& anchor) {
  const auto* question = anchor.FindAbove<CardZarq>() ? anchor.FindAbove<SelectionPromptBehaviour>() : nullptr;
  return question ? question->panel.Get() : nullptr;
}

bool battleIsOn() {
  const KavonEntities* entities = TryMatchEntities();
  return entities && entities->Playmat()->GetOne<CombatInfoData>().InBattle();
}

// Returns the area around the anchor that PlaceBeside() must not cover. If the anchor is a card in a question's panel,
// the area is as high as the panel. Otherwise, the area includes the panels that lie right above the anchor on the same
// canvas, such as the bar of abilities and, above that, the button to claim a dominance card.
Rect areaToLeaveFree(const SceneObject& anchor, const Canvas& overlay) {
  constexpr float farthest = 15;
  const Rect area = areaOn(overlay, anchor);
  if (const SceneObject* question = questionPanelOf(anchor)) {
    const Rect panel = areaOn(overlay, *question);
    return {area.x, panel.y, area.width, panel.height};
  }
  const Canvas* const canvas = CanvasOf(anchor);
  std::vector<Rect> panels;
  for (const KeptInSight* kept : Listed<KeptInSight>::All())
    if (canvas && IsLive(*kept) && CanvasOf(kept->Object()) == canvas)
      panels.push_back(areaOn(overlay, kept->Object()));
  std::ranges::sort(panels, {}, &Rect::y);
  float top = area.Max().y;
  for (const Rect& panel : panels) {
    const float gap = panel.y - top;
    if (gap >= 0 && gap <= farthest && panel.x < area.Max().x && panel.Max().x > area.x) top = panel.Max().y;
  }
  return Rect::Between(area.Min(), {area.Max().x, top});
}

// Returns the corner for an enlarged card of this size that would stand at `corner`. If the card would cover what a
// lesson says, it goes to the nearest place above that text or beside it, if there is room.
vec2 cornerOffTexts(vec2 corner, vec2 size, const Canvas& overlay) {
  const vec2 last = RectOf(overlay).Size() - size - edgePadding;
  for (const KeptInSight* kept : Listed<KeptInSight>::All()) {
    if (!IsLive(*kept) || !kept->Object().Find<KeepsClear>()) continue;
    const Rect text = areaOn(overlay, kept->Object());
    const Rect covered = Rect::Between(corner, corner + size).Intersection(text);
    if (covered.width <= 0 || covered.height <= 0) continue;
    std::vector<vec2> places = {{corner.x, text.Max().y + gapToBox},
                                {text.x - gapToBox - size.x, corner.y},
                                {text.Max().x + gapToBox, corner.y}};
    std::erase_if(places, [&](vec2 place) { return place.x < edgePadding || place.x > last.x || place.y > last.y; });
    if (!places.empty())
      corner = std::ranges::min(places, {}, [&](vec2 place) { return glm::distance(place, corner); });
  }
  return corner;
}

}  // namespace

vec2 CornerBeside(const Rect& anchor, vec2 box, vec2 screen) {
  const vec2 last = screen - box - edgePadding;

  vec2 corner = anchor.Center() - box / 2.f;
  if (const float above = anchor.y + anchor.height + gapToBox; above <= last.y) {
    corner.y = above;
  } else if (const float below = anchor.y - gapToBox - box.y; below >= edgePadding) {
    corner.y = below;
  } else {
    corner.x = anchor.Center().x > screen.x / 2 ? anchor.x - gapToBox - box.x : anchor.x + anchor.width + gapToBox;
  }
  return {std::min(std::max(corner.x, edgePadding), last.x), std::min(std::max(corner.y, edgePadding), last.y)};
}

void PlaceBeside(SceneObject& box, const SceneObject& anchor) {
  // An enlarged card just fits between this corner and what the windows of a battle and of its question show. The
  // template `prompts/match/battle/ambush` reserves the same place, so that the dialogs of lessons keep away from it.
  constexpr vec2 cornerInBattle{8, 8};
  Canvas& overlay = OrThrow(CanvasOf(box));
  const vec2 size = RectOf(box).Size();
  vec2 corner = cornerInBattle;
  if (!questionPanelOf(anchor) || !battleIsOn()) {
    corner = CornerBeside(areaToLeaveFree(anchor, overlay), size, RectOf(overlay).Size());
    if (anchor.FindAbove<CardZarq>()) corner = cornerOffTexts(corner, size, overlay);
  }
  RectOf(box).Place({0, 0}, {0, 0}, corner, size);
}

Rect ScreenAreaOf(const SceneObject& object) {
  std::vector<const SceneObject*> parts;
  if (object.Find<UnitView>())
    for (const Image* image : object.FindAllBelow<Image>())
      if (image->Enabled()) parts.push_back(&image->Object());
  if (parts.empty()) parts.push_back(&object);

  Canvas* const canvas = CanvasOf(object);
  const Camera* camera = canvas ? canvas->EventCamera() : nullptr;
  std::vector<vec3> corners;
  for (const SceneObject* part : parts)
    for (const vec3 corner : RectOf(*part).WorldCorners())
      corners.push_back(camera ? camera->WorldToScreen(corner) : corner);
  const ScreenRect seen = ScreenRect::RectContainingPoints(corners);
  return Rect::Between(seen.Min(), seen.Max());
}

}  // namespace client::match

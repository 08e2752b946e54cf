/*
 * Sizes an image from its picture and its parent. watch() and arrange() both use coveringSize(),
 * so the fingerprint contains exactly the size that is applied.
 */
#include "client/ui/layout/cover_parent.h"

#include <algorithm>

#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "runtime/scene.h"

namespace client::ui {

void CoverParent::watch(Fingerprint& print) { print << coveringSize(); }

void CoverParent::arrange(Axis) { RectOf(*this).SetSize(coveringSize()); }

vec2 CoverParent::coveringSize() const {
  const auto* image = Object().Find<Image>();
  // Without a picture or a parent, the object keeps its size.
  if (!image || !image->Shown() || !Object().Parent()) return RectOf(*this).Size();
  const vec2 picture = image->Shown()->Size();
  const vec2 stretch = RectOf(*Object().Parent()).Size() / picture;
  // The larger ratio covers both axes: a 200 x 100 picture in a 300 x 300 parent has the ratios
  // 1.5 and 3, and becomes 600 x 300.
  return picture * std::max(stretch.x, stretch.y);
}

DESCRIBE_RECORD(CoverParent, void)

}  // namespace client::ui

#pragma once

#include <cstddef>

#include "client/match/match.h"
#include "client/ui/views/update_manager.h"
#include "platform/scene/template.h"
#include "platform/ui/live.h"

// In the strategic view, in which the camera is farthest away, flat icons are shown over the board.

namespace client::match {

class CameraControlProvider;

// Creates an icon that follows this object on the screen. The icon shows the entity of the view to which this object
// belongs.
class StrategicViewElement final : public Component {
 public:
  // Has an EntityView on its root object.
  TemplatePtr iconTemplate;
  bool showOutsideStrategicView = false, showInStrategicView = true;
  // If icons overlap, the one with the largest value is on top.
  int sortOrder = 0;
  // As the camera zooms out, the icon grows to this many times its size.
  float maxScale = 1;

  void PositionFor(const CameraControlProvider& control, SceneObject& overlay, std::size_t index);

  RECORD(StrategicViewElement);

 private:
  void onDisable() override;
  void onDestroy() override;

  Ref<SceneObject> instance;
  const Listed<StrategicViewElement> listed{*this};
};

// Belongs on the canvas that contains the icons of all StrategicViewElements. Updates them in each frame in which the
// camera has moved.
class StrategicViewCanvas final : public DirtyBehaviour {
 public:
  void DirtyUpdate() override;

  RECORD(StrategicViewCanvas);

 private:
  void onStart() override;
};

}  // namespace client::match

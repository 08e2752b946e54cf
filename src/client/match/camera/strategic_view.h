#pragma once

#include <cstddef>

#include "client/match/match.h"
#include "client/ui/views/update_manager.h"
#include "platform/scene/template.h"
#include "platform/ui/live.h"

// In the strategic view, the farthest, things are told by flat icons over the board.

namespace client::match {

class CameraControlProvider;

// Has an icon that follows its object on the screen, and shows the entity of the nearest view.
class StrategicViewElement final : public Component {
 public:
  // With an EntityView at its top.
  TemplatePtr iconTemplate;
  bool showOutsideStrategicView = false, showInStrategicView = true;
  // Of those that overlap, the largest lies on top.
  int sortOrder = 0;
  // With the zoom the icon grows up to so many times its size.
  float maxScale = 1;

  void PositionFor(const CameraControlProvider& control, SceneObject& overlay, std::size_t index);

  RECORD(StrategicViewElement);

 private:
  void onDisable() override;
  void onDestroy() override;

  Ref<SceneObject> instance;
  const Listed<StrategicViewElement> listed{*this};
};

// On the canvas of all the icons. It works only in frames in which the camera has moved.
class StrategicViewCanvas final : public DirtyBehaviour {
 public:
  void DirtyUpdate() override;

  RECORD(StrategicViewCanvas);

 private:
  void onStart() override;
};

}  // namespace client::match

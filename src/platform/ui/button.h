#pragma once

#include "platform/scene/scene_event.h"
#include "platform/ui/selectable.h"

namespace platform {

class Button : public Selectable, public ClickHandler, public SubmitHandler {
 public:
  SceneEvent<> OnClick;

  // For the events of scene files: as a click, where it can be used.
  void Click();
  void Clicked(PointerData& pointer) override;
  void Submitted(EventData& data) override;

  RECORD(Button);
};

}  // namespace platform

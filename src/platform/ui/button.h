#pragma once

#include "platform/scene/scene_event.h"
#include "platform/ui/selectable.h"

namespace platform {

class Button : public Selectable, public ClickHandler, public SubmitHandler {
 public:
  SceneEvent<> OnClick;

  // Clicks the button, if it can be used. Scene files can call this.
  void Click();
  void Clicked(PointerData& pointer) override;
  void Submitted(EventData& data) override;

  RECORD(Button);
};

}  // namespace platform

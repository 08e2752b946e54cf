/*
 * Hands the component types of the user interface to the registry, which is how scene files come
 * to know them. A new type needs its header included above and an entry in one of the lists below.
 */
#include "platform/ui/widgets.h"

#include "platform/scene/components.h"
#include "platform/ui/button.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/layout_groups.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/slider.h"
#include "platform/ui/state_look.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"

namespace platform {

void RegisterWidgets() {
  components::Register<EventSystem, ColliderRaycaster>();
  components::Register<Image, Label, HitArea>();
  // Selectable has an entry of its own, besides Toggle, which derives from it.
  components::Register<Selectable, Button, Toggle, ToggleGroup, Slider, ScrollBar, ScrollView, ScrollbarAutoHider,
                       Dropdown, TextInput, TextCaret, StateLook, FocusFrame>();
  components::Register<LayoutElement, SizeFitter, HorizontalLayout, VerticalLayout, GridLayout, ZipperLayout>();
}

}  // namespace platform

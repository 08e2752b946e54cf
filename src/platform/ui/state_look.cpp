/*
 * Reads from JSON how a control looks in each state, and applies these looks to graphics at or
 * below it. The reader completes each state with the values of Normal, so a component needs a
 * single array lookup to get a whole look. Both components find their control when enabled and
 * compare its state in each late update, so no control has to notify them.
 */
#include "platform/ui/state_look.h"

#include <stdexcept>

#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"

namespace platform {

std::shared_ptr<ControlStyle> ContentType<ControlStyle>::Read(Content& content, const std::string& path) {
  const std::filesystem::path file = content.File(path, {".json"});
  if (file.empty()) return nullptr;
  const auto states = JSON::Parse<OrderedMap<ControlState, ControlStyle::Look>>(Content::ReadFile(file));
  if (states.Find(static_cast<ControlState>(-1))) throw std::runtime_error("a control has no such state");
  auto style = std::make_shared<ControlStyle>();
  for (ControlState state : EnumUtil::Values<ControlState>()) {
    ControlStyle::Look& look = style->looks[static_cast<std::size_t>(state)];
    // Normal goes in first and the state's own members replace it one by one. With {"color":
    // "rust"} for Pressed, the picture of Normal remains.
    if (const auto* normal = states.Find(ControlState::Normal)) look = *normal;
    const auto* own = states.Find(state);
    if (!own) continue;
    if (own->picture) look.picture = own->picture;
    if (own->color) look.color = own->color;
    if (own->offset) look.offset = own->offset;
  }
  return style;
}

void StateLook::onEnable() {
  control = Object().FindAbove<Selectable>();
  // With nothing shown, the next late update applies the look even if the new control is in the
  // same state.
  shown.reset();
}

void StateLook::onLateUpdate() {
  if (!control || !style) return;
  const ControlState state = control->State();
  if (shown == state && shownStyle == style) return;
  shown = state;
  shownStyle = style;
  show(style->Of(state));
}

void StateLook::show(const ControlStyle::Look& look) {
  Graphic* graphic = Object().Find<Graphic>();
  if (!graphic) return;
  if (look.color) graphic->SetTint(look.color);
  if (auto* image = dynamic_cast<Image*>(graphic); image && look.picture) image->SetShown(look.picture);
  // If something else has moved the object meanwhile, the offset counts from its new position.
  RectTransform& rect = RectOf(*this);
  // For example, a part at (10, 5) with the offset (0, -2) goes to (10, 3). If it's still there at
  // the next change, the new offset counts from (10, 5), so offsets don't add up.
  const vec2 place = rect.AnchoredPosition() == moved ? rest : rect.AnchoredPosition();
  rect.SetAnchoredPosition(place + look.offset.value_or(vec2(0)));
  rest = place;
  moved = rect.AnchoredPosition();
}

void FocusFrame::onEnable() {
  if (!control) control = Object().FindAbove<Selectable>();
}

void FocusFrame::onLateUpdate() {
  const EventSystem* events = EventSystem::Current();
  if (auto* graphic = Object().Find<Graphic>())
    graphic->SetEnabled(events && control && events->Selected() == &control->Object());
}

DESCRIBE_RECORD(ControlStyle::Look, void, MEMBER(picture, "picture"), MEMBER(color, "color"), MEMBER(offset, "offset"))
DESCRIBE_RECORD(StateLook, void, MEMBER(style, "style"))
DESCRIBE_RECORD(FocusFrame, void, MEMBER(control, "control"))

}  // namespace platform

#include "client/ui/input/multitouch.h"

#include <algorithm>

#include "platform/app.h"
#include "platform/scene/scene_json.h"

namespace client::ui {

void Gesture::offer(const Touch& touch) {
  if (Active() || std::ranges::count(touches, touch.fingerID, &Touch::fingerID)) return;
  touches.push_back(touch);
  if (Active()) OnStarted.Raise();
}

void Gesture::follow(const Touch& touch) {
  const auto own = std::ranges::find(touches, touch.fingerID, &Touch::fingerID);
  if (own == touches.end()) return;
  *own = touch;
  if (IsDown(touch)) return;
  if (Active()) OnEnded.Raise(*this);
  touches.erase(own);
}

Gesture& MultitouchInputManager::GetGesture(std::size_t fingers) {
  const auto known = std::ranges::find(gestures, fingers, &Gesture::requiredFingers);
  if (known != gestures.end()) return *known;
  Gesture& gesture = gestures.emplace_back(fingers);
  for (const Touch& touch : Platform::Main().Input().touches)
    if (IsDown(touch) && touch.type == TouchType::Direct) gesture.offer(touch);
  return gesture;
}

void MultitouchInputManager::onUpdate() {
  // Fingers that leave make room for those that come. Counted, since listeners may ask for further gestures.
  const std::vector<Touch>& touches = Platform::Main().Input().touches;
  for (const Touch& touch : touches)
    for (std::size_t i = 0; i < gestures.size(); ++i) gestures[i].follow(touch);
  for (const Touch& touch : touches)
    if (touch.phase == TouchPhase::Began && touch.type == TouchType::Direct)
      for (std::size_t i = 0; i < gestures.size(); ++i) gestures[i].offer(touch);
}

DESCRIBE_RECORD(MultitouchInputManager, void)
DESCRIBE_RECORD(ClickConfig, void, MEMBER(clickTimeout, "clickTimeout"))

}  // namespace client::ui

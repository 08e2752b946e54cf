/*
 * Decides when an enlarged view appears, and keeps it placed at its source. Either polling the
 * watcher or the reports of a dispatcher leads to turnTo(), which hides the current view and
 * starts the delayed showLater(). Once the view is active, onLateUpdate() refreshes its data and
 * position until the source or its data is gone. Both use place(), which applies the offsets and
 * then the screen borders.
 */
#include "framework/ui/magnifier/controllers.h"

#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/layout/canvas_space.h"
#include "client/ui/navigation/composite_input_module.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace framework::ui {

vec2 ZarqUtil::GetAdjustedZarqContentPosition(const IZarqContent& content, vec2 screenPosition,
                                              const IZarqSource& source, const std::optional<ScreenRect>& outerBounds,
                                              const std::vector<ZarqContentPositionOffsetSource*>& offsets) {
  for (const ZarqContentPositionOffsetSource* offset : offsets)
    if (offset->Enabled()) offset->OffsetContentScreenPosition(content, source, screenPosition);
  if (!outerBounds) return screenPosition;
  // Measures the area at the position that the offsets have led to, and subtracts the part that
  // sticks out. If the bounds end at x = 100 and the area at 120, the view moves 20 to the left.
  return screenPosition - UGUIUtil::GetScreenRectOutOfBoundsDimensions(
                              content.GetScreenAreaOccupiedAtRootPosition(screenPosition), *outerBounds, true);
}

// Stops a pending wait first, so that a source that was left before its delay was over doesn't
// appear. The new source must be stored before showLater() starts, because that reads it.
void ZarqContentHandler::turnTo(IZarqSource* source) {
  waiting.Stop();
  if (content && content->Active()) content->Deactivate();
  currentSource = source;
  if (source) waiting = Start(showLater());
}

Steps<Wait> ZarqContentHandler::showLater() {
  if (activationDelaySeconds > 0) co_yield Seconds{activationDelaySeconds};
  // The data to show may not have arrived yet.
  while (currentSource && !currentSource->SourceData()) co_yield NextFrame{};
  // The source may have been destroyed during the wait, which also ends the loop above.
  if (!currentSource) co_return;
  OrThrow(content.Get()).Activate(currentSource->SourceData());
  KeepFingersFromClicking();
  place();
}

void ZarqContentHandler::onLateUpdate() {
  // While the view is still pending, missing data must not lead to turnTo(), because showLater()
  // is waiting for that data.
  if (!content || !content->Active()) return;
  // The enlarged object may have been destroyed, or have other data by now.
  const DataCompositionPtr data = currentSource ? currentSource->SourceData() : nullptr;
  if (!data) return turnTo(nullptr);
  if (data != content->TargetData()) content->Activate(data);
  place();
}

void ZarqContentHandler::place() {
  std::optional<ScreenRect> bounds;
  if (screenBordersRect) bounds = ScreenAreaOf(*screenBordersRect);
  content->SetRootScreenPosition(
      ZarqUtil::GetAdjustedZarqContentPosition(*content, currentSource->GetCurrentScreenRect().Center(), *currentSource,
                                               bounds, Object().FindAllBelow<ZarqContentPositionOffsetSource>()));
}

ZarqSourceMarkup* ZarqMarkupWatcher::CurrentZarqSource() const {
  auto* const found = InputManager::Find().CurrentAttention().RestsOn<ZarqSourceMarkup>();
  return found && found->ActiveAndEnabled() ? found : nullptr;
}

void ZarqControllerSimple::onUpdate() {
  IZarqSource* const source = OrThrow(Object().Find<ZarqMarkupWatcher>()).CurrentZarqSource();
  // Calling turnTo() again for the same source would hide its view and restart the delay at every
  // update.
  if (source != CurrentSource()) turnTo(source);
}

ScreenRect ZarqInputDispatcherCamSpace::GetCurrentScreenRect() const {
  return UGUIUtil::GetVisibleScreenRect(OrThrow(Object().Find<ComponentBounds>()));
}

void ZarqInputDispatcherCamSpace::update() {
  // Without data there is nothing to enlarge, so losing the data ends the enlargement just as
  // losing the attention does.
  report(Data() && InputManager::Find().CurrentAttention().RestsOn(Object()));
}

void ZarqInputDispatcherCamSpace::report(bool on) {
  // Passes on changes only: several updates in a row with attention on the object lead to a single
  // OnZarqStarted().
  if (std::exchange(currentlyZarqing, on) == on) return;
  // When a scene ends, the handler may be destroyed before this object.
  auto* handler = Finder::TryFind<IZarqEventHandler>();
  if (!handler) return;
  on ? handler->OnZarqStarted(*this) : handler->OnZarqStopped(*this);
}

DESCRIBE_RECORD(ZarqContentHandler, void, MEMBER(content, "content"), MEMBER(screenBordersRect, "screenBordersRect"),
                MEMBER(activationDelaySeconds, "activationDelaySeconds"))
DESCRIBE_RECORD(ZarqMarkupWatcher, void)
DESCRIBE_RECORD(ZarqControllerSimple, ZarqContentHandler)
DESCRIBE_RECORD(ZarqControllerCamSpace, ZarqContentHandler)
DESCRIBE_RECORD(ZarqInputDispatcherCamSpace, void)

}  // namespace framework::ui

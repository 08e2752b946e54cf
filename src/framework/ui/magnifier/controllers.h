#pragma once

#include <optional>
#include <vector>

#include "framework/ui/magnifier/offsets.h"

namespace framework::ui {

namespace ZarqUtil {

// Returns where to place `content`, which should appear at `screenPosition`. First, the `offsets` move it one after the
// other. Then it is pushed back within `outerBounds`. On an axis on which it doesn't fit, it is centered.
vec2 GetAdjustedZarqContentPosition(const IZarqContent& content, vec2 screenPosition, const IZarqSource& source,
                                    const std::optional<ScreenRect>& outerBounds,
                                    const std::vector<ZarqContentPositionOffsetSource*>& offsets);

}  // namespace ZarqUtil

// Shows an enlarged view of one object at a time. The object is called the source, and `content` is the enlarged view.
// The view appears after a delay, and follows the source.
class ZarqContentHandler : public Component {
 public:
  // The enlarged view. Its object is inactive until it is needed.
  Ref<IZarqContent> content;
  // The rectangle that the content stays within; null if it can be anywhere.
  Ref<SceneObject> screenBordersRect;
  float activationDelaySeconds = 0.5f;

  IZarqSource* CurrentSource() const { return currentSource.Get(); }

  RECORD(ZarqContentHandler);

 protected:
  // Hides the current enlarged view. Shows that of `source`, if any, after `activationDelaySeconds`.
  void turnTo(IZarqSource* source);
  void onLateUpdate() override;
  void onDisable() override { turnTo(nullptr); }

 private:
  Steps<Wait> showLater();
  void place();

  Ref<IZarqSource> currentSource;
  RoutineHandle waiting;
};

// Finds the nearest ZarqSourceMarkup on or above the object that the mouse, a finger or the selection rests on.
class ZarqMarkupWatcher final : public Component {
 public:
  ZarqSourceMarkup* CurrentZarqSource() const;

  RECORD(ZarqMarkupWatcher);
};

// Shows an enlarged view of the object that the mouse, a finger or the selection rests on. The ZarqMarkupWatcher on the
// same object finds out which object that is.
class ZarqControllerSimple final : public ZarqContentHandler {
 public:
  RECORD(ZarqControllerSimple);

 private:
  void onUpdate() override;
};

// The service that an IZarqSource calls when it should be shown enlarged, and when this should end.
class IZarqEventHandler {
 public:
  virtual ~IZarqEventHandler() = default;
  virtual void OnZarqStarted(IZarqSource& source) = 0;
  // Does nothing if `source` isn't the current one.
  virtual void OnZarqStopped(IZarqSource& source) = 0;
};

// Shows an enlarged view of the object whose IZarqSource was last passed to OnZarqStarted().
class ZarqControllerCamSpace final : public ZarqContentHandler, public IZarqEventHandler {
 public:
  void OnZarqStarted(IZarqSource& source) override { turnTo(&source); }
  void OnZarqStopped(IZarqSource& source) override {
    if (CurrentSource() == &source) turnTo(nullptr);
  }

  RECORD(ZarqControllerCamSpace);
};

// Makes its object appear enlarged while the mouse, a finger or the selection rests on it. To do so, it calls the
// scene's IZarqEventHandler. The object needs a ComponentBounds. The data to show comes from the nearest
// SubscriptionProvider on the object or above it.
class ZarqInputDispatcherCamSpace final : public DataSubscriber, public IZarqSource {
 public:
  ScreenRect GetCurrentScreenRect() const override;
  DataCompositionPtr SourceData() const override { return Data(); }

  RECORD(ZarqInputDispatcherCamSpace);

 private:
  void onDisable() override { report(false); }
  void update() override;
  void report(bool on);

  bool currentlyZarqing = false;
};

}  // namespace framework::ui

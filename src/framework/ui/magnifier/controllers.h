#pragma once

#include <optional>
#include <vector>

#include "framework/ui/magnifier/offsets.h"

namespace framework::ui {

namespace ZarqUtil {

// Where a content's root goes that is to stand at a point: the offsets move it in turn, and then it is pushed back
// within the bounds. On an axis on which it doesn't fit, it is centred in them.
vec2 GetAdjustedZarqContentPosition(const IZarqContent& content, vec2 screenPosition, const IZarqSource& source,
                                    const std::optional<ScreenRect>& outerBounds,
                                    const std::vector<ZarqContentPositionOffsetSource*>& offsets);

}  // namespace ZarqUtil

// Shows one source at a time in its content, after a delay, and keeps it beside the source.
class ZarqContentHandler : public Component {
 public:
  // A component on an object that is inactive until it is needed.
  Ref<IZarqContent> content;
  // What the content stays within; none: anywhere.
  Ref<SceneObject> screenBordersRect;
  float activationDelaySeconds = 0.5f;

  IZarqSource* CurrentSource() const { return currentSource.Get(); }

  RECORD(ZarqContentHandler);

 protected:
  // Hides what shows, and begins the delay anew.
  void turnTo(IZarqSource* source);
  void onLateUpdate() override;
  void onDisable() override { turnTo(nullptr); }

 private:
  Steps<Wait> showLater();
  void place();

  Ref<IZarqSource> currentSource;
  RoutineHandle waiting;
};

// The nearest markup at or above what the person rests on.
class ZarqMarkupWatcher final : public Component {
 public:
  ZarqSourceMarkup* CurrentZarqSource() const;

  RECORD(ZarqMarkupWatcher);
};

// Shows what the watcher on its object sees.
class ZarqControllerSimple final : public ZarqContentHandler {
 public:
  RECORD(ZarqControllerSimple);

 private:
  void onUpdate() override;
};

// A service that sources report to.
class IZarqEventHandler {
 public:
  virtual ~IZarqEventHandler() = default;
  virtual void OnZarqStarted(IZarqSource& source) = 0;
  // Means nothing for one that isn't the current source.
  virtual void OnZarqStopped(IZarqSource& source) = 0;
};

// Shows what sources report.
class ZarqControllerCamSpace final : public ZarqContentHandler, public IZarqEventHandler {
 public:
  void OnZarqStarted(IZarqSource& source) override { turnTo(&source); }
  void OnZarqStopped(IZarqSource& source) override {
    if (CurrentSource() == &source) turnTo(nullptr);
  }

  RECORD(ZarqControllerCamSpace);
};

// A source that reports itself while the person rests on its object. It stands beside a ComponentBounds, and shows the
// data of the provider above it.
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

#pragma once

#include <vector>

#include "client/core/data/subscriber.h"
#include "framework/ui/magnifier/space.h"
#include "platform/scene/template.h"
#include "runtime/component.h"

namespace framework::ui {

// What is shown of a source: a component, whose object is active only while it shows something. Its root is the point
// that is placed.
class IZarqContent {
 public:
  virtual ~IZarqContent() = default;
  virtual const DataCompositionPtr& TargetData() const = 0;
  bool Active() const { return TargetData() != nullptr; }
  virtual void Activate(const DataCompositionPtr& data) = 0;
  virtual void Deactivate() = 0;

  // The pixels that it would cover with its root there. Throws while it is inactive.
  virtual ScreenRect GetScreenAreaOccupiedAtRootPosition(vec2 screenPosition) const = 0;
  virtual void SetRootScreenPosition(vec2 screenPosition) = 0;
};

// Shows a copy of a template, which gets the data. Pointers pass through it.
class ZarqContentSimple final : public Component, public IZarqContent, public ZarqSpace {
 public:
  // It reaches as far as its ComponentBounds says or, without one, its rectangle.
  TemplatePtr targetTemplate;
  float targetScale = 1;

  const DataCompositionPtr& TargetData() const override { return targetData; }
  void Activate(const DataCompositionPtr& data) override;
  void Deactivate() override;
  ScreenRect GetScreenAreaOccupiedAtRootPosition(vec2 screenPosition) const override;
  void SetRootScreenPosition(vec2 screenPosition) override;

  RECORD(ZarqContentSimple);

 private:
  DataCompositionPtr targetData;
  Ref<SceneObject> targetInstance;
};

// Shows all contents below it as one. What else is below it is shown with them.
class ZarqContentAggregated final : public Component, public IZarqContent, public ZarqSpace {
 public:
  const DataCompositionPtr& TargetData() const override { return targetData; }
  void Activate(const DataCompositionPtr& data) override;
  void Deactivate() override;
  ScreenRect GetScreenAreaOccupiedAtRootPosition(vec2 screenPosition) const override;
  void SetRootScreenPosition(vec2 screenPosition) override;

  RECORD(ZarqContentAggregated);

 private:
  std::vector<IZarqContent*> parts() const;

  DataCompositionPtr targetData;
};

}  // namespace framework::ui

#pragma once

#include <vector>

#include "client/core/data/subscriber.h"
#include "framework/ui/magnifier/space.h"
#include "platform/scene/template.h"
#include "runtime/component.h"

namespace framework::ui {

// A component that shows something enlarged, such as a card. Its object is active only while it shows something. In the
// names of the functions, "root position" means the position of this object.
class IZarqContent {
 public:
  virtual ~IZarqContent() = default;
  virtual const DataCompositionPtr& TargetData() const = 0;
  bool Active() const { return TargetData() != nullptr; }
  virtual void Activate(const DataCompositionPtr& data) = 0;
  virtual void Deactivate() = 0;

  // Returns the pixels that the content would cover if its root were at `screenPosition`. Throws while it is inactive.
  virtual ScreenRect GetScreenAreaOccupiedAtRootPosition(vec2 screenPosition) const = 0;
  virtual void SetRootScreenPosition(vec2 screenPosition) = 0;
};

// Shows a copy of `targetTemplate`, which displays the data given to Activate(). Clicks and touches pass through the
// copy.
class ZarqContentSimple final : public Component, public IZarqContent, public ZarqSpace {
 public:
  // The template to copy. The copy's size is that of its ComponentBounds or, without one, of its rectangle.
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

// Shows several enlarged views of the same data together, one for each IZarqContent below its object. Other objects
// below it appear and disappear with them.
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

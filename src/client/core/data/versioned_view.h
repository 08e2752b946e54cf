#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

#include "client/core/core.h"
#include "foundation/attributes/versioned_model.h"
#include "runtime/component.h"

namespace client::core {

// All of a VersionedView that doesn't depend on the type of its model.
class VersionedViewBase : public Component {
 protected:
  // Draws. There is a model, and it is new or has changed.
  virtual void dirtyUpdate() = 0;
  virtual void modelChanged() {}
  // For a model that depends on more than its own version tells.
  virtual std::uint64_t currentModelVersion() const { return versioned->Version(); }

  // In place of onStart(), onEnable() and onUpdate(). The last two come after the look at the model.
  virtual void start() {}
  virtual void whenEnabled() {}
  virtual void update() {}

  bool hasModel() const { return versioned && (!modelIsComponent || modelComponent); }
  void follow(const IVersionedModel* model, std::shared_ptr<const void> owner);

 private:
  void onStart() final;
  void onEnable() final;
  void onUpdate() final;
  void look();

  const IVersionedModel* versioned = nullptr;
  std::optional<std::uint64_t> drawnVersion;
  Ref<const Destroyable> modelComponent;
  std::shared_ptr<const void> modelOwner;
  bool modelIsComponent = false;
  bool hasStarted = false;
};

// Shows a model that it is given or finds by itself: it looks at the version once a frame, and at once when it is
// enabled again, and draws when that is another one.
//
//   class ScoreLabel final : public VersionedView<ScoreModel> {
//     void start() override { SetModel(Finder::TryFind<ScoreModel>()); }
//     void dirtyUpdate() override { label->SetText(std::to_string(Model()->Points())); }
//   };
template <class T>
class VersionedView : public VersionedViewBase {
 public:
  // None also when it was a component that has been destroyed.
  T* Model() const { return hasModel() ? model : nullptr; }

  // Another model is drawn at the next look, whatever its version is. A component of the scene may be destroyed at any
  // time, and a facet of a composition is kept alive. Any other model, such as a list inside a facet, is kept alive by
  // `owner`, or outlives the view.
  void SetModel(T* newModel, std::shared_ptr<const void> owner = nullptr) {
    if (newModel == Model()) return;
    model = newModel;
    follow(newModel, std::move(owner));
  }
  template <class U>
  void SetModel(const std::shared_ptr<U>& newModel) {
    SetModel(newModel.get(), newModel);
  }

 private:
  T* model = nullptr;
};

}  // namespace client::core

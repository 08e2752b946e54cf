#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

#include "client/core/core.h"
#include "foundation/attributes/versioned_model.h"
#include "runtime/component.h"

namespace client::core {

// The part of VersionedView that doesn't depend on the type of its model.
class VersionedViewBase : public Component {
 protected:
  // Draws the model. Called only if there is a model, and it is new or has changed.
  virtual void dirtyUpdate() = 0;
  virtual void modelChanged() {}
  // Returns a number that changes whenever dirtyUpdate() has to be called again. By default, this is the model's
  // version. If the view also shows other data, override this and include the version of that data.
  virtual std::uint64_t currentModelVersion() const { return versioned->Version(); }

  // Override start(), whenEnabled() and update() instead of onStart(), onEnable() and onUpdate(). If the model has
  // changed, dirtyUpdate() is called before update(), and also before whenEnabled() when the view is enabled again.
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

// Shows a model that it is given or finds by itself. It checks the model's version once a frame, and at once when it is
// enabled again, and draws if the version has changed.
//
//   class ScoreLabel final : public VersionedView<ScoreModel> {
//     void start() override { SetModel(Finder::TryFind<ScoreModel>()); }
//     void dirtyUpdate() override { label->SetText(std::to_string(Model()->Points())); }
//   };
template <class T>
class VersionedView : public VersionedViewBase {
 public:
  // Returns nullptr if there is no model, or if it was a component that has been destroyed.
  T* Model() const { return hasModel() ? model : nullptr; }

  // A new model is drawn at the next check for changes, whatever its version is. If it is a component of a scene
  // object, it may be destroyed at any time. If it belongs to a DataComposition, the view keeps it alive. Any other
  // model, such as a list inside a data component, must be kept alive by `owner`, or outlive the view.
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

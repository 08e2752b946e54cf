#pragma once

#include <cstdint>
#include <utility>

#include "client/core/core.h"
#include "runtime/component.h"

namespace client::core {

// Shows a component that is an IVersionedModel: looks at its version once a frame, and draws when that is another one.
template <class T>
class VersionedView : public Component {
 public:
  T* Model() const { return model.Get(); }
  // Another model is drawn at the next look, whatever its version is.
  void SetModel(T* newModel) {
    if (newModel == model.Get()) return;
    model = newModel;
    drawnVersion = 0;
  }

 protected:
  virtual void dirtyUpdate() = 0;

 private:
  // What changed while the view was disabled shows at once.
  void onEnable() final { onUpdate(); }
  void onUpdate() final {
    if (!model) return;
    const std::uint64_t version = model->Version();
    if (std::exchange(drawnVersion, version) != version) dirtyUpdate();
  }

  Ref<T> model;
  std::uint64_t drawnVersion = 0;
};

}  // namespace client::core

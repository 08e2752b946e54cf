#pragma once

#include <cstddef>
#include <memory>
#include <unordered_map>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/core/data/versioned_list.h"
#include "client/core/data/versioned_view.h"
#include "platform/scene/scene_event.h"
#include "platform/scene/template.h"

namespace client::core {

using CompositionList = VersionedList<DataCompositionPtr>;

// Shows a list: below its object it keeps one row for each composition, and gives that to the SubscriptionProvider at
// the top of the row. Rows come from a PooledTemplateProvider beside it, else from a TemplateProvider, else from its
// own template. A row that stays in the list is left as and where it is, also when the order has changed. What is
// beyond MostListed isn't shown.
//
//   rows->SetModel(&data.List(), Shared(data));
//   rows->SetItems({Compose(BasicName("Ada")), Compose(BasicName("Bo"))});
class ProviderInstantiator : public VersionedView<const CompositionList> {
 public:
  // For a list that nobody else keeps.
  void SetItems(std::vector<DataCompositionPtr> items) {
    SetModel(std::make_shared<CompositionList>(std::move(items)));
  }

  // Rows have come or gone a moment ago: whoever presses one now has meant what stood there before. Given a row's data,
  // only what has moved that row counts.
  bool HaveJustChanged(const DataComposition* pressed = nullptr) const;

  TemplatePtr BasicTemplate;
  bool zeroOutItem = true;
  // How many other children stand before the rows.
  int siblingIndexOffset = 0;
  // At the end of each frame in which the rows were brought up to date.
  SceneEvent<> onInstantiateComplete;

  RECORD(ProviderInstantiator);

 protected:
  void dirtyUpdate() override;

 private:
  struct Row {
    Ref<SceneObject> object;
    double movedAt;
    vec3 place{0};  // before the last change
  };

  SceneObject* makeRow(const DataComposition& data);
  void placeRow(SceneObject& row, std::size_t index);
  void releaseRow(SceneObject& row);
  Steps<Wait> completeAtEndOfFrame();

  // The list as it was last shown, and its rows; none for a composition that has no template.
  std::vector<DataCompositionPtr> shown;
  std::unordered_map<const DataComposition*, Row> rows;
  double changedAt = -1;
};

}  // namespace client::core

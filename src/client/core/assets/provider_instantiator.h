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

// Shows a list. For each composition in the list, the component's object gets a child object, which is called a row.
// The SubscriptionProvider on the row gets the composition. Rows of compositions that stay in the list are neither
// changed nor moved, even if the order of the list has changed. Only the first MostListed compositions are shown.
//
// If there is a PooledTemplateProvider on the same object as this component, it supplies the rows. Otherwise, a
// TemplateProvider on the same object chooses a template for each row. If there is neither, all rows are made from
// BasicTemplate.
//
//   rows->SetModel(&data.List(), Shared(data));
//   rows->SetItems({Compose(BasicName("Ada")), Compose(BasicName("Bo"))});
class ProviderInstantiator : public VersionedView<const CompositionList> {
 public:
  // Shows these items. To show a CompositionList that already exists, call SetModel() instead.
  void SetItems(std::vector<DataCompositionPtr> items) {
    SetModel(std::make_shared<CompositionList>(std::move(items)));
  }

  // Returns whether the rows changed so shortly before the current press that the user can't have noticed. The caller
  // should then ignore the press, because it was probably meant for another row. If `pressed` is the data of a row,
  // this returns true only if that row itself was just added or moved.
  bool HaveJustChanged(const DataComposition* pressed = nullptr) const;

  TemplatePtr BasicTemplate;
  bool zeroOutItem = true;
  // How many other children stand before the rows.
  int siblingIndexOffset = 0;
  // Raised at the end of each frame in which the rows were updated.
  SceneEvent<> onInstantiateComplete;

  RECORD(ProviderInstantiator);

 protected:
  void dirtyUpdate() override;

 private:
  struct Row {
    Ref<SceneObject> object;
    double movedAt;
    vec3 place{0};  // the position before the last change of the list
  };

  SceneObject* makeRow(const DataComposition& data);
  void placeRow(SceneObject& row, std::size_t index);
  void releaseRow(SceneObject& row);
  Steps<Wait> completeAtEndOfFrame();

  // The items that were last shown, and the row of each. If there was no template for an item, its row has no object.
  std::vector<DataCompositionPtr> shown;
  std::unordered_map<const DataComposition*, Row> rows;
  double changedAt = -1;
};

}  // namespace client::core

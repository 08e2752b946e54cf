#include "client/core/assets/provider_instantiator.h"

#include <algorithm>
#include <ranges>
#include <unordered_set>
#include <utility>

#include "client/core/assets/template_providers.h"
#include "client/core/data/most_listed.h"
#include "client/core/data/subscriber.h"
#include "client/core/scene/scene_objects.h"
#include "platform/scene/transform.h"
#include "platform/ui/pointer_events.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::core {

void ProviderInstantiator::dirtyUpdate() {
  const std::vector<DataCompositionPtr>& items = Model()->Items();
  const auto end = items.begin() + static_cast<std::ptrdiff_t>(std::min(items.size(), MostListed));
  const std::vector<DataCompositionPtr> before = std::exchange(shown, {items.begin(), end});
  const double now = Clock::Main().UnscaledTime();
  if (shown != before) {
    changedAt = now;
    for (Row& row : rows | std::views::values)
      if (row.object) row.place = TransformOf(*row.object).Position();
  }
  const std::unordered_set<DataCompositionPtr> staying(shown.begin(), shown.end());
  for (const DataCompositionPtr& data : before) {
    if (staying.contains(data)) continue;
    if (const auto left = rows.extract(data.get()); left && left.mapped().object) releaseRow(*left.mapped().object);
  }
  for (std::size_t index = 0; index < shown.size(); ++index) {
    const DataCompositionPtr data = shown[index];
    if (rows.contains(data.get())) continue;
    SceneObject* row = makeRow(*data);
    rows[data.get()] = {row, now};
    if (!row) continue;
    placeRow(*row, index);
    GetComponentForced<SubscriptionProvider>(*row).SetData(data);
  }
  Start(completeAtEndOfFrame());
}

// Returns true if the press began so soon after the rows changed that the user can't have seen the change yet. If the
// press began before the change, the user pressed the row that they saw, so this returns false.
bool ProviderInstantiator::HaveJustChanged(const DataComposition* pressed) const {
  constexpr double secondsToSee = 0.3;
  const double since = platform::PressStartTime();
  const auto row = rows.find(pressed);
  const double at = row == rows.end() ? changedAt : row->second.movedAt;
  return at <= since && since < at + secondsToSee;
}

SceneObject* ProviderInstantiator::makeRow(const DataComposition& data) {
  if (auto* pools = Object().Find<PooledTemplateProvider>())
    if (SceneObject* pooled = pools->GetTemplateInstanceForData(data, &Object())) return pooled;

  auto* chooser = Object().Find<TemplateProvider>();
  const TemplatePtr source = chooser ? chooser->GetTemplateForData(data) : BasicTemplate;
  if (!source) {
    WriteLog(LogKind::Error, "Could not find template to instantiate.", this);
    return nullptr;
  }
  SceneObject& row = zeroOutItem ? InstantiateAndZero(*source, &Object()) : source->Instantiate(&Object());
  row.SetActive(true);
  return &row;
}

void ProviderInstantiator::placeRow(SceneObject& row, std::size_t index) {
  const bool tooLarge = std::cmp_greater_equal(siblingIndexOffset, Object().Children().size());
  if (tooLarge) WriteLog(LogKind::Warning, "Looks like you have set siblingIndexOffset to be too large.", this);
  row.SetSiblingIndex(tooLarge || siblingIndexOffset < 0 ? index : index + siblingIndexOffset);
}

void ProviderInstantiator::releaseRow(SceneObject& row) {
  // The removed row may stay among the children of this object: until the end of the frame if it is destroyed, or as an
  // unused row of a pool. It is moved to the end of the children, so that the other rows get the right sibling indices.
  row.SetSiblingIndex(Object().Children().size());
  auto* pools = Object().Find<PooledTemplateProvider>();
  if (pools && pools->HasHandedOut(row)) return pools->ReleaseTemplateInstance(row);
  row.SetActive(false);
  row.Destroy();
}

Steps<Wait> ProviderInstantiator::completeAtEndOfFrame() {
  co_yield EndOfFrame{};
  // Compares positions, because any row may have moved: if a list is scrolled to its end and gets shorter, the rows
  // before the removed ones move, too.
  if (changedAt == Clock::Main().UnscaledTime())
    for (Row& row : rows | std::views::values)
      if (row.object && glm::distance(TransformOf(*row.object).Position(), row.place) > 1) row.movedAt = changedAt;
  onInstantiateComplete.Raise();
}

// clang-format off
DESCRIBE_RECORD(ProviderInstantiator, void,
                MEMBER(BasicTemplate, "template"),
                MEMBER(zeroOutItem, "zeroOutItem"),
                MEMBER(siblingIndexOffset, "siblingIndexOffset"),
                MEMBER(onInstantiateComplete, "onInstantiateComplete"))
// clang-format on

}  // namespace client::core

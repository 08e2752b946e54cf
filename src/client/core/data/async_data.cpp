/*
 * Waits for several sources of asynchronous data. The constructor drops duplicates and fixes the
 * total; execute() requests each source and then, once a frame, strikes out those that are
 * finished or destroyed.
 */
#include "client/core/data/async_data.h"

#include <algorithm>

#include "runtime/type_name.h"

namespace client::core {

LoadAsyncData::LoadAsyncData(const std::vector<IAsyncData*>& sets) {
  for (IAsyncData* data : sets) {
    if (std::ranges::find(pending, data, &Pending::data) != pending.end()) continue;
    // The name is stored now, because the object may be gone when ToString() needs it.
    pending.push_back({data, TypeName(typeid(*data))});
    if (auto* component = dynamic_cast<Destroyable*>(data)) pending.back().component = component;
  }
  total = Remaining();
}

float LoadAsyncData::GetPercent() const {
  // With 4 sets of which 1 remains, this is (4 - 1) / 4 = 0.75. An empty list counts as complete,
  // which avoids dividing by zero.
  return total == 0 ? 1 : static_cast<float>(total - Remaining()) / static_cast<float>(total);
}

std::string LoadAsyncData::ToString() const {
  std::string text = "LoadAsyncData: Remaining: " + std::to_string(Remaining()) + ":";
  for (const Pending& set : pending) text += "\n  " + set.name;
  return text;
}

Steps<Wait> LoadAsyncData::execute() {
  for (const Pending& set : pending)
    if (!set.Gone()) set.data->Request();
  while (true) {
    // Gone() is tested first, so that a destroyed component isn't asked whether it is initialized.
    std::erase_if(pending, [](const Pending& set) { return set.Gone() || set.data->Initialized(); });
    if (pending.empty()) co_return;
    co_yield NextFrame{};
  }
}

}  // namespace client::core

#include "client/ui/views/managed_data.h"

#include "foundation/json/json.h"

namespace client::ui {

void ManagedDataProvider::SetData(DataCompositionPtr composition) {
  if (composition == data) return;
  data = std::move(composition);
  OnRepublish.Raise();
}

DESCRIBE_RECORD(ManagedDataProvider, void)

}  // namespace client::ui

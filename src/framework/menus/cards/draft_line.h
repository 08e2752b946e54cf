#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/data/versioned_view.h"
#include "framework/menus/menus.h"
#include "framework/online/cards/drafts.h"

namespace framework::menus {

// Shows on a label which cards the user has picked in a draft. The label is empty if the user doesn't take part in a
// draft, or if the server doesn't offer drafts.
class DraftLine final : public VersionedView<DraftProvider> {
 public:
  void SetOpen(bool nowOpen);

  RECORD(DraftLine);

 private:
  void start() override;
  void dirtyUpdate() override;
  std::uint64_t currentModelVersion() const override;

  bool open = false;
  // The names of the card lists that were already requested in this session.
  std::vector<std::string> lists;
};

}  // namespace framework::menus

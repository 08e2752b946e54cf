#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/data/versioned_view.h"
#include "framework/menus/menus.h"
#include "framework/online/cards/drafts.h"

namespace framework::menus {

// A label that tells what the user has picked in a draft; nothing while they take part in none, or drafts are closed.
class DraftLine final : public VersionedView<DraftProvider> {
 public:
  void SetOpen(bool nowOpen);

  RECORD(DraftLine);

 private:
  void start() override;
  void dirtyUpdate() override;
  std::uint64_t currentModelVersion() const override;

  bool open = false;
  // The lists of cards that it has asked for.
  std::vector<std::string> lists;
};

}  // namespace framework::menus

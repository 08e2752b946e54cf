#pragma once

#include <string>
#include <vector>

#include "client/core/data/subscriber.h"
#include "client/match/data/piece_data.h"

namespace client::match {

// Shows a picture of the faction in its data. Hides its object if the data has no faction.
class PromptFactionImage final : public VersionedSubscriber<FactionData> {
 public:
  // The first picture that exists is shown. "{0}" stands for the faction, and "{1}" for the first flavor in the data,
  // such as a wanderer's character. Without a flavor, "{1}" is "Cosmetic" if HasCosmeticLook().
  std::vector<std::string> paths;
  // Whether the picture gets the faction's color.
  bool tinted = false;

  RECORD(PromptFactionImage);

 private:
  void dataChanged() override;
  void dirtyUpdate() override;
};

}  // namespace client::match

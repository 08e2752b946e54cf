#pragma once

#include <string>
#include <vector>

#include "client/core/data/subscriber.h"
#include "client/match/data/piece_data.h"

namespace client::match {

// Dresses the image on its object for the faction in its data, and hides it where there is none.
class PromptFactionImage final : public VersionedSubscriber<FactionData> {
 public:
  // The first picture that exists is shown. "{0}" stands for the faction, and "{1}" for the first flavour in the data,
  // such as a wanderer's character.
  std::vector<std::string> paths;
  // It takes the faction's colour.
  bool tinted = false;

  RECORD(PromptFactionImage);

 private:
  void dataChanged() override;
  void dirtyUpdate() override;
};

}  // namespace client::match

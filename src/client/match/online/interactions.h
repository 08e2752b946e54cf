#pragma once

#include <string>

#include "client/core/data/versioned_view.h"
#include "client/match/match.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"

// In an online match, players see which clearings and forests the others tap, even if a tap doesn't choose anything.

namespace client::match {

// What another player has touched last, and how.
class OpponentInteractionModel final : public VersionedModel {
 public:
  EntityID LastInteracted() const { return lastInteracted; }
  const std::string& LastFlavor() const { return lastFlavor; }
  // Marks the model as changed only if one of the values differs.
  void Set(EntityID entity, std::string flavor);

 private:
  EntityID lastInteracted;
  std::string lastFlavor;
};

// Tells the other players which clearing or forest the player taps, and shows a ripple on those that the others tap.
class OpponentInteractions final : public VersionedView<OpponentInteractionModel> {
 public:
  RECORD(OpponentInteractions);

 private:
  void start() override;
  void dirtyUpdate() override;

  std::vector<Subscription> listening;
};

}  // namespace client::match

#pragma once

#include <string>

#include "client/core/data/versioned_view.h"
#include "client/match/match.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"

// What the players of an online match touch, before they decide anything.

namespace client::match {

// What another player was last busy with.
class OpponentInteractionModel final : public VersionedModel {
 public:
  EntityID LastInteracted() const { return lastInteracted; }
  const std::string& LastFlavor() const { return lastFlavor; }
  // Only what differs is a change.
  void Set(EntityID entity, std::string flavor);

 private:
  EntityID lastInteracted;
  std::string lastFlavor;
};

// Tells the others on which clearing or forest the player taps, and lets those ripple on which they tap.
class OpponentInteractions final : public VersionedView<OpponentInteractionModel> {
 public:
  RECORD(OpponentInteractions);

 private:
  void start() override;
  void dirtyUpdate() override;

  std::vector<Subscription> listening;
};

}  // namespace client::match

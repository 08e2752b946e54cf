#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/match/match.h"
#include "client/ui/views/observer.h"
#include "foundation/util/ordered_map.h"

namespace platform {
class Animator;
class BoxCollider;
}  // namespace platform

// Hints are highlights of entities. A command switches a hint on and off by its name, and the templates of the entity's
// views define how it looks.

namespace client::match {

namespace Hints {
inline constexpr std::string_view Strong = "Strong";      // can be chosen now, or is a chosen card
inline constexpr std::string_view Discard = "Discard";    // has already been chosen, for whatever purpose
inline constexpr std::string_view Filtered = "Filtered";  // is offered, but not what a lesson wants
inline constexpr std::string_view MoveFrom = "MoveFrom", MoveTo = "MoveTo";
inline constexpr std::string_view CostHint = "CostHint";
inline constexpr std::string_view BuildingSlot = "BuildingSlot", CantAffordBuild = "CantAffordBuild";
inline constexpr std::string_view Meant = "Meant";  // marks the place that the battle or a line of the log is about
inline constexpr std::string_view IsTurn = "isTurn";
inline constexpr std::string_view DominanceHint = "DominanceHint";
}  // namespace Hints

// Shows the hints of its view's entity, and may be on any object of the view. Only views on the default layer show
// hints.
//
//   {"type": "KavonHinter", "shows": {"Strong": "Glow", "Discard": "Chosen"}}
class KavonHinter : public Observer {
 public:
  // Each object is active while its hint is on.
  OrderedMap<std::string, Ref<SceneObject>> shows;
  // Its bool parameters are true while the hint of the same name is on.
  Ref<Animator> hintAnimator;
  // Enabled while the entity can be chosen.
  Ref<BoxCollider> hintLinkedCollider;

  virtual void SetHint(std::string_view hint, bool on);
  bool IsOn(std::string_view hint) const;

  void DirtyUpdate() override;

  RECORD(KavonHinter);

 private:
  void start() override;
  void despawned() override { showFor({}); }
  void onEnable() override;
  void showFor(EntityID entity);
  void show(std::string_view hint, bool on) const;

  EntityID entityID;
  std::vector<std::string> lit;
  Subscription registration;
};

// Shows the hints of a clearing. On the building slots of the clearing, it also shows where a new building would be
// placed, or that the player can't afford one.
class ClearingHinter final : public KavonHinter {
 public:
  std::vector<Ref<SceneObject>> buildingSlots;
  // Both lists have one object for each slot in `buildingSlots`. While the hint BuildingSlot is on, the first free slot
  // shows its object in `buildingSlotMarks`. While the hint CantAffordBuild is on, all free slots show their objects in
  // `buildingSlotCantAffordIcons`.
  std::vector<Ref<SceneObject>> buildingSlotMarks;
  std::vector<Ref<SceneObject>> buildingSlotCantAffordIcons;

  void SetHint(std::string_view hint, bool on) override;

  RECORD(ClearingHinter);
};

// Returns whether choosing a dominance card now may activate it.
bool MayActivateDominance();

// Shows the hints of a dominance card, but "DominanceHint" instead of "Strong" if choosing the card may activate it.
class DominanceHinter final : public KavonHinter {
 public:
  void SetHint(std::string_view hint, bool on) override;

  RECORD(DominanceHinter);
};

// The service that switches the hints of entities on and off.
class KavonHintManager final : public Component {
 public:
  static KavonHintManager& Get();

  // Switches the hint on until all Subscriptions returned for it are destroyed, also in views that appear later.
  [[nodiscard]] Subscription Hold(EntityID entity, std::string_view hint);

  // Switches the hint only in the views that the entity has now.
  void SetHint(EntityID entity, std::string_view hint, bool on);

  // Passes the entity's hints to `hinter` while the returned Subscription exists.
  [[nodiscard]] Subscription RegisterHinter(EntityID entity, KavonHinter& hinter);

  RECORD(KavonHintManager);

 private:
  void release(EntityID entity, const std::string& hint);

  std::unordered_map<EntityID, std::vector<KavonHinter*>> hinters;
  std::unordered_multimap<EntityID, std::string> held;
};

}  // namespace client::match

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

// A command switches a named hint of an entity on and off; the templates of its views say what that looks like.

namespace client::match {

namespace Hints {
inline constexpr std::string_view Strong = "Strong";      // can be chosen now
inline constexpr std::string_view Discard = "Discard";    // is chosen, while the question goes on
inline constexpr std::string_view Filtered = "Filtered";  // is offered, but not what a lesson wants
inline constexpr std::string_view MoveFrom = "MoveFrom", MoveTo = "MoveTo";
inline constexpr std::string_view CostHint = "CostHint";
inline constexpr std::string_view BuildingSlot = "BuildingSlot", CantAffordBuild = "CantAffordBuild";
inline constexpr std::string_view Meant = "Meant";  // of a place: the battle or the line of the log is about it
inline constexpr std::string_view IsTurn = "isTurn";
inline constexpr std::string_view DominanceHint = "DominanceHint";
}  // namespace Hints

// Anywhere in a view: shows the hints of its entity. Views on other layers than the default one get none.
//
//   {"type": "KavonHinter", "shows": {"Strong": "Glow", "Discard": "Chosen"}}
class KavonHinter : public Observer {
 public:
  // Each object is active while its hint is on.
  OrderedMap<std::string, Ref<SceneObject>> shows;
  // Those of its bools that are named like a hint follow it.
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

// A clearing's: also marks where a building would go, or can't.
class ClearingHinter final : public KavonHinter {
 public:
  std::vector<Ref<SceneObject>> buildingSlots;
  // One of each for each slot. The mark of the first free slot shows "BuildingSlot"; the icons of all free slots show
  // "CantAffordBuild".
  std::vector<Ref<SceneObject>> buildingSlotMarks;
  std::vector<Ref<SceneObject>> buildingSlotCantAffordIcons;

  void SetHint(std::string_view hint, bool on) override;

  RECORD(ClearingHinter);
};

// Whether a dominance card that is chosen now would be activated.
bool MayActivateDominance();

// A dominance card's: where choosing it may activate it, "DominanceHint" takes the place of "Strong".
class DominanceHinter final : public KavonHinter {
 public:
  void SetHint(std::string_view hint, bool on) override;

  RECORD(DominanceHinter);
};

// The service that passes hints on to the hinters of an entity.
class KavonHintManager final : public Component {
 public:
  static KavonHintManager& Get();

  // The hint is on for as long as anybody holds such an answer, also in views that appear meanwhile.
  [[nodiscard]] Subscription Hold(EntityID entity, std::string_view hint);

  // Tells the hinters that the entity has now.
  void SetHint(EntityID entity, std::string_view hint, bool on);

  // It hears of the entity's hints while the answer is held.
  [[nodiscard]] Subscription RegisterHinter(EntityID entity, KavonHinter& hinter);

  RECORD(KavonHintManager);

 private:
  void release(EntityID entity, const std::string& hint);

  std::unordered_map<EntityID, std::vector<KavonHinter*>> hinters;
  std::unordered_multimap<EntityID, std::string> held;
};

}  // namespace client::match

#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "client/ui/views/mirrel_view.h"
#include "client/ui/views/observer.h"
#include "foundation/util/enum_names.h"
#include "framework/match/match.h"

// A hint is a small mark that draws attention to a piece or a control. Each piece or control can have several marks,
// and the hint's flavor selects one of them. The hint's strength, such as "Weak", is the bool parameter that is
// switched on in the mark's animator. (The game has other hints, which show what can be chosen: see
// client/match/selection/hints.h.)

namespace framework::match {

class HintOwner;
class HintView;

// How the mark that shows a hint is created. Instance: the mark exists from the start. Template: the mark is taken from
// a pool when the hint is shown, and goes back there when its animation has ended.
VORN_ENUM(InstantiationMode, Instance, Template);

struct HintViewModel {
  std::string flavor = "Default";
  InstantiationMode instantiationMode = InstantiationMode::Template;
  Ref<HintView> instance;
  TemplatePtr Template;
  // The parent of the hint's mark, if that comes from a pool. If this isn't set, the parent is the HintOwner's object.
  Ref<SceneObject> container;

  RECORD(HintViewModel);
};

// The view of a mark, the small sign that shows a hint. Must be on the mark's top object, together with its animator.
class HintView final : public MirrelView {
 public:
  // The animation clips of the mark call these functions when they end. Both return the mark to its pool, if it came
  // from one. OnHintCompleteOnStrength() does nothing if the animator's parameter `strength` is true again.
  void OnHintComplete();
  void OnHintCompleteOnStrength(std::string strength);

  RECORD(HintView);

 private:
  friend class HintOwner;

  // The owner that has taken this mark from its pool. nullptr for a mark that existed from the start.
  const HintOwner* borrower = nullptr;
};

// The base of the components that show hints on an object. Such a component has a list of hints, and finds each by its
// flavor.
class HintOwner {
 public:
  // If several have the same flavor, the last one is used.
  std::vector<HintViewModel> hints;
  // Shows the hints of flavors that this owner doesn't have.
  Ref<HintOwner> fallback;

  virtual ~HintOwner() = default;

  bool Knows(const std::string& flavor) const;

  // These do nothing if neither this object nor its `fallback` has a hint of this flavor.
  void SetHint(const std::string& flavor, const std::string& strength, bool on);
  void SetTrigger(const std::string& flavor, const std::string& trigger);

 protected:
  // Puts the marks of the hints back into their pool, if they came from one.
  void endHints();

 private:
  virtual SceneObject& place() const = 0;
  // Returns nullptr for a mark that went back to its pool, because another owner may have it now.
  HintView* liveMark(const HintViewModel& model) const;
  HintView* markOf(const std::string& flavor);
};

// Shows the hints of an entity, such as a piece or a card. Belongs on the entity's view or below it. An entity can have
// several views. The HintManager only uses the hinter of the ordinary view, which is on the default layer, and not that
// of a copy, such as an enlarged card.
class Hinter final : public Observer, public HintOwner {
 public:
  // Whether the HintManager has added this Hinter, because the view had no suitable hint.
  bool IsCommon = false;

  void DirtyUpdate() override;

  RECORD(Hinter);

 private:
  void despawned() override;
  void onDestroy() override { registerAs({}); }
  void registerAs(EntityID entity);
  SceneObject& place() const override { return Object(); }

  EntityID entityID;
};

// Shows the hints of something that isn't an entity, such as a button.
class ViewHinter final : public Component, public HintOwner {
 public:
  RECORD(ViewHinter);

 private:
  void onDisable() override { endHints(); }
  SceneObject& place() const override { return Object(); }
};

// The service that shows hints on entities. It uses the Hinter that belongs to the entity's view.
class HintManager final : public Component {
 public:
  static constexpr const char* Weak = "Weak";
  static constexpr const char* Hinted = "Hinted";
  static constexpr const char* Default = "Default";

  // A template with a Hinter at its top. If an entity's view has no hint of the requested flavor, a copy of this
  // template is added to the view.
  TemplatePtr commonHinter;

  void SetHint(EntityID entity, const std::string& flavor, const std::string& strength, bool on);
  void SetTrigger(EntityID entity, const std::string& flavor, const std::string& trigger);

  // Replaces an earlier hinter of this entity.
  void RegisterHinter(EntityID entity, Hinter& hinter) { hinters[entity] = &hinter; }
  void UnRegisterHinter(EntityID entity, const Hinter& hinter);

  RECORD(HintManager);

 private:
  Hinter* find(EntityID entity) const;
  Hinter* hinterFor(EntityID entity, const std::string& flavor);

  std::unordered_map<EntityID, Ref<Hinter>> hinters;
};

}  // namespace framework::match

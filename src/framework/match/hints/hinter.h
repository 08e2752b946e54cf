#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "client/ui/views/mirrel_view.h"
#include "client/ui/views/observer.h"
#include "foundation/util/enum_names.h"
#include "framework/match/match.h"

// A hint is a small mark over a piece or a control, to draw the eye there. Its flavor says which of the marks of a
// thing is meant, and its strength which bool of that mark's animator is on. (The game's own hints, of what can be
// chosen, are in client/match/selection/hints.h.)

namespace framework::match {

class HintOwner;
class HintView;

// Instance: the mark is there from the start. Template: it comes from the pool when it is first needed, and goes back
// when its animation has ended.
VORN_ENUM(InstantiationMode, Instance, Template);

struct HintViewModel {
  std::string flavor = "Default";
  InstantiationMode instantiationMode = InstantiationMode::Template;
  Ref<HintView> instance;
  TemplatePtr Template;
  Ref<SceneObject> container;  // for one from the pool; without it, the hinter's object

  RECORD(HintViewModel);
};

// At the top of a mark, beside its animator.
class HintView final : public MirrelView {
 public:
  // For its clips, as they end. The second leaves a mark whose strength is on again.
  void OnHintComplete();
  void OnHintCompleteOnStrength(std::string strength);

  RECORD(HintView);

 private:
  friend class HintOwner;

  // Whose it is, while it is out of its pool; none for one that was there from the start.
  const HintOwner* borrower = nullptr;
};

// Has marks, and finds them by their flavors.
class HintOwner {
 public:
  // Of equal flavors the last counts.
  std::vector<HintViewModel> hints;
  // Answers for the flavors that this one lacks.
  Ref<HintOwner> fallback;

  virtual ~HintOwner() = default;

  bool Knows(const std::string& flavor) const;

  // These do nothing for a flavor that nobody knows.
  void SetHint(const std::string& flavor, const std::string& strength, bool on);
  void SetTrigger(const std::string& flavor, const std::string& trigger);

 protected:
  // The marks that came from the pool go.
  void endHints();

 private:
  virtual SceneObject& place() const = 0;
  // One that went back to its pool may be anybody's.
  HintView* liveMark(const HintViewModel& model) const;
  HintView* markOf(const std::string& flavor);
};

// The marks of an entity, below its view. The manager knows it while that shows the entity on the default layer.
class Hinter final : public Observer, public HintOwner {
 public:
  // Made by the manager, in want of a better one.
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

// Those of anything else, such as a button.
class ViewHinter final : public Component, public HintOwner {
 public:
  RECORD(ViewHinter);

 private:
  void onDisable() override { endHints(); }
  SceneObject& place() const override { return Object(); }
};

// The service that finds the hinter of an entity.
class HintManager final : public Component {
 public:
  static constexpr const char* Weak = "Weak";
  static constexpr const char* Hinted = "Hinted";
  static constexpr const char* Default = "Default";

  // Has a Hinter at its top. A view gets it when it has none that knows a flavor.
  TemplatePtr commonHinter;

  void SetHint(EntityID entity, const std::string& flavor, const std::string& strength, bool on);
  void SetTrigger(EntityID entity, const std::string& flavor, const std::string& trigger);

  // In place of an earlier one of that entity.
  void RegisterHinter(EntityID entity, Hinter& hinter) { hinters[entity] = &hinter; }
  void UnRegisterHinter(EntityID entity, const Hinter& hinter);

  RECORD(HintManager);

 private:
  Hinter* find(EntityID entity) const;
  Hinter* hinterFor(EntityID entity, const std::string& flavor);

  std::unordered_map<EntityID, Ref<Hinter>> hinters;
};

}  // namespace framework::match

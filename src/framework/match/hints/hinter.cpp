/*
 * Finds the mark for a hint and sets the parameters of its animator. A call to the HintManager
 * goes to the Hinter of the entity's view, and a common one is added if that has no suitable hint.
 * The HintOwner part then picks the mark by flavor and takes it from a pool if necessary. Until
 * the mark goes back, its `borrower` says which owner may use it.
 */
#include "framework/match/hints/hinter.h"

#include <algorithm>
#include <utility>

#include "client/ui/animation/animator_parameters.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace framework::match {

void HintView::OnHintComplete() {
  // Clearing `borrower` first makes a second call harmless. A mark that existed from the start has
  // no borrower, so it stays.
  if (std::exchange(borrower, nullptr)) DestroyNow();
}

void HintView::OnHintCompleteOnStrength(std::string strength) {
  // If "Hinted" is switched on again while the closing clip still runs, the end of that clip must
  // not remove the mark.
  if (!GetBool(strength)) OnHintComplete();
}

bool HintOwner::Knows(const std::string& flavor) const {
  return std::ranges::count(hints, flavor, &HintViewModel::flavor) > 0 || (fallback && fallback->Knows(flavor));
}

// The reference in the model can outlast the loan: the same mark may by now serve another owner. A
// pooled mark therefore counts only while `borrower` is this owner.
HintView* HintOwner::liveMark(const HintViewModel& model) const {
  HintView* mark = model.instance.Get();
  return mark && (model.instantiationMode == InstantiationMode::Instance || mark->borrower == this) ? mark : nullptr;
}

HintView* HintOwner::markOf(const std::string& flavor) {
  // Searches backwards, so that the last of several hints with the same flavor wins.
  const auto model = std::ranges::find(hints.rbegin(), hints.rend(), flavor, &HintViewModel::flavor);
  if (model == hints.rend()) return fallback ? fallback->markOf(flavor) : nullptr;
  if (!liveMark(*model) && model->instantiationMode == InstantiationMode::Template) {
    SceneObject& under = model->container ? *model->container : place();
    model->instance = &PoolManager::Get().Spawn<HintView>(model->Template, &PoolableItem::Of(place()), &under);
    // Without this, liveMark() would reject the new mark, and the next call would take another one
    // from the pool.
    model->instance->borrower = this;
  }
  return liveMark(*model);
}

void HintOwner::SetHint(const std::string& flavor, const std::string& strength, bool on) {
  HintView* mark = Knows(flavor) ? markOf(flavor) : nullptr;
  if (!mark) return;
  // If the mark was invisible, its animator may have to be enabled first.
  if (auto* resting = mark->Object().Find<AnimParamDependencies>())
    resting->SetBoolHandleDependencies(strength, on);
  else
    mark->SetBool(strength, on);
}

void HintOwner::SetTrigger(const std::string& flavor, const std::string& trigger) {
  if (HintView* mark = Knows(flavor) ? markOf(flavor) : nullptr) mark->PlayTrigger(trigger);
}

void HintOwner::endHints() {
  for (const HintViewModel& model : hints)
    if (HintView* mark = liveMark(model)) mark->OnHintComplete();
}

void Hinter::DirtyUpdate() {
  // A view on another layer gets the empty ID, which also withdraws an earlier registration.
  registerAs(Parent() && Parent()->Layer == ViewLayers::Default ? Parent()->EntityId() : EntityID());
}

void Hinter::despawned() {
  registerAs({});
  endHints();
  // The common hinter was added for this use of the view only. If the reference stayed,
  // hinterFor() would take this hinter as complete and not add a new one.
  fallback = nullptr;
}

void Hinter::registerAs(EntityID entity) {
  if (entity == entityID) return;
  auto* manager = Finder::TryFind<HintManager>();
  // The new ID is stored even if there is no manager. The old entry is removed before the new one
  // is made.
  const EntityID before = std::exchange(entityID, entity);
  if (manager && before) manager->UnRegisterHinter(before, *this);
  if (manager && entity) manager->RegisterHinter(entity, *this);
}

void HintManager::UnRegisterHinter(EntityID entity, const Hinter& hinter) {
  // Another hinter may have replaced this one. If A was registered first and then B, the
  // withdrawal of A must leave the entry of B.
  if (const auto found = hinters.find(entity); found != hinters.end() && found->second.Get() == &hinter)
    hinters.erase(found);
}

Hinter* HintManager::find(EntityID entity) const {
  const auto found = hinters.find(entity);
  return found == hinters.end() ? nullptr : found->second.Get();
}

Hinter* HintManager::hinterFor(EntityID entity, const std::string& flavor) {
  Hinter* const own = find(entity);
  // A common hinter, or one that already has a fallback, is returned even if it doesn't know the
  // flavor. Otherwise each request for an unknown flavor would add another common hinter.
  if (own && (own->IsCommon || own->fallback || own->Knows(flavor))) return own;
  EntityView* view = ViewManager::Get().Find(entity);
  if (!view || !commonHinter) return own;
  auto& common = PoolManager::Get().Spawn<Hinter>(commonHinter, &view->Poolable(), &view->Object());
  common.IsCommon = true;
  common.Init();
  if (!own) return &common;
  // The common hinter can register itself for the same entity in DirtyUpdate(). This puts the
  // view's own hinter back in front, and the common one is reached through `fallback`.
  RegisterHinter(entity, *own);
  own->fallback = &common;
  return own;
}

void HintManager::SetHint(EntityID entity, const std::string& flavor, const std::string& strength, bool on) {
  // Switching off never adds a common hinter, since without a hinter there is nothing to switch
  // off.
  Hinter* hinter = on ? hinterFor(entity, flavor) : find(entity);
  if (hinter) hinter->SetHint(flavor, strength, on);
}

void HintManager::SetTrigger(EntityID entity, const std::string& flavor, const std::string& trigger) {
  if (Hinter* hinter = hinterFor(entity, flavor)) hinter->SetTrigger(flavor, trigger);
}

// ViewHinter also describes `fallback`, so a scene file can set it. For a Hinter, the HintManager
// sets it at run time.
DESCRIBE_RECORD(HintViewModel, void, MEMBER(flavor, "flavor"), MEMBER(instantiationMode, "instantiationMode"),
                MEMBER(instance, "instance"), MEMBER(Template, "template"), MEMBER(container, "container"))
DESCRIBE_RECORD(HintView, MirrelView, OPERATION(OnHintComplete, "OnHintComplete"),
                OPERATION(OnHintCompleteOnStrength, "OnHintCompleteOnStrength"))
DESCRIBE_RECORD(Hinter, void, MEMBER(hints, "hints"))
DESCRIBE_RECORD(ViewHinter, void, MEMBER(hints, "hints"), MEMBER(fallback, "fallback"))
DESCRIBE_RECORD(HintManager, void, MEMBER(commonHinter, "commonHinter"))

}  // namespace framework::match

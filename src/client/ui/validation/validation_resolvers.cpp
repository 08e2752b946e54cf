/*
 * Turns the `Valid` flags of an object's validators into one result and applies it to parts of the
 * scene. The base class collects the validators at the start, and in each late update resolve()
 * combines their flags. If the result is new or holds() returns false, onValidate() runs, and the
 * subclass reads the result through Valid().
 */
#include "client/ui/validation/validation_resolvers.h"

#include <algorithm>

#include "client/ui/validation/validators.h"

namespace client::ui {

void AbstractValidationResolver::onStart() {
  // The list is built only once, so a validator that is added to the object later has no
  // influence.
  for (IValidator* validator : Object().FindAll<IValidator>()) validators.emplace_back(validator);
}

void AbstractValidationResolver::onLateUpdate() {
  const bool verdict = resolve();
  // The exchange stores the new verdict before onValidate() reads it through Valid(). At first
  // `valid` is empty, which differs from both true and false, so even a first verdict of false is
  // applied. holds() is asked only if the verdict stayed the same.
  if (std::exchange(valid, verdict) != verdict || !holds()) onValidate();
}

bool AbstractValidationResolver::resolve() const {
  // A null reference counts as invalid: it makes the result false for All, and has no effect for
  // Any.
  const auto isValid = [](const Ref<IValidator>& validator) { return validator && validator->Valid; };
  if (resolveOn == ResolveType::All) return std::ranges::all_of(validators, isValid);
  return resolveOn == ResolveType::Any && std::ranges::any_of(validators, isValid);
}

Component* NamedComponent::Find() const {
  if (!object) return nullptr;
  for (Component* candidate : object->FindAll<Component>())
    if (const components::Kind* kind = components::Of(*candidate); kind && kind->info->name == component)
      return candidate;
  return nullptr;
}

void EnableValidationResolver::onValidate() {
  // The components are looked up anew on each call, and names that match nothing are skipped.
  for (const NamedComponent& named : enableBehaviours)
    if (Component* behaviour = named.Find()) behaviour->SetEnabled(Valid());
}

void EventsOnValidationResolver::onValidate() {
  OnModuleActiveStateChangeInvert.Raise(!Valid());
  OnModuleActiveStateChange.Raise(Valid());
}

void ActiveValidationResolver::onValidate() {
  if (validatable) validatable->SetActive(Valid());
  for (const Ref<SceneObject>& object : validatableSceneObjects)
    if (object) object->SetActive(Valid());
}

Selectable* SelectableValidationResolver::control() const {
  // Some templates contain this resolver without any validators, so that a validator can easily be added. Until then,
  // the resolver must not change the control.
  if (!hasValidators()) return nullptr;
  return validatable ? validatable.Get() : Object().Find<Selectable>();
}

void SelectableValidationResolver::onValidate() {
  if (control()) control()->SetInteractable(Valid());
}

// Without a control there is nothing to restore, so this returns true; otherwise onValidate()
// would run in every frame. If other code makes the control usable while Valid() is false, the
// mismatch gives false here, and the same late update disables it again.
bool SelectableValidationResolver::holds() const { return !control() || control()->Interactable() == Valid(); }

// The subclasses name this record as their base, so `resolveOn` is described only here.
DESCRIBE_RECORD(AbstractValidationResolver, void, MEMBER(resolveOn, "resolveOn"))
DESCRIBE_RECORD(NamedComponent, void, MEMBER(object, "object"), MEMBER(component, "component"))
DESCRIBE_RECORD(EnableValidationResolver, AbstractValidationResolver, MEMBER(enableBehaviours, "enableBehaviours"))
DESCRIBE_RECORD(EventsOnValidationResolver, AbstractValidationResolver,
                MEMBER(OnModuleActiveStateChangeInvert, "onModuleActiveStateChangeInvert"),
                MEMBER(OnModuleActiveStateChange, "onModuleActiveStateChange"))
DESCRIBE_RECORD(ActiveValidationResolver, AbstractValidationResolver, MEMBER(validatable, "validatable"),
                MEMBER(validatableSceneObjects, "validatableSceneObjects"))
DESCRIBE_RECORD(SelectableValidationResolver, AbstractValidationResolver, MEMBER(validatable, "validatable"))

}  // namespace client::ui

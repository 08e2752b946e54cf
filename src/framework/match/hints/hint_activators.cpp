/*
 * Decides when a hint is switched on or off. SelectableHintActivator reacts to the selection
 * events of its own control, SelectionHintActivator checks the selected object in each update, and
 * a ButtonHinter asks once whenever it is enabled. The first two only switch a hint on while the
 * current input module has their `inputType`. Both remember what they switched on, so that they
 * can switch off exactly that.
 */
#include "framework/match/hints/hint_activators.h"

#include <utility>

#include "client/ui/validation/scene_versions.h"
#include "client/ui/views/unit_view.h"
#include "foundation/commands/finder.h"
#include "framework/match/guide/match_stage.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"

namespace framework::match {
namespace {

// Also false if there is no EventSystem, or if its module doesn't tell its type.
bool isAtWork(const std::string& inputType) {
  const EventSystem* events = EventSystem::Current();
  const auto* module = events ? dynamic_cast<const ITypedInputModule*>(events->CurrentModule()) : nullptr;
  return module && module->TypeIdentifier() == inputType;
}

}  // namespace

HintOwner* SelectableHintActivator::hinter() const {
  // Finds inactive owners too, so a mark that is hidden at the moment can still be switched on.
  return (hintRoot ? *hintRoot : Object()).FindBelow<HintOwner>(Inactive::Include);
}

void SelectableHintActivator::Selected(EventData&) {
  if (hintActive || !hinter() || !isAtWork(inputType)) return;
  hintActive = true;
  // With the default strengths, this clears "Weak" before "Hinted" is set.
  hinter()->SetHint(hintFlavor, hintStrengthDisabled, false);
  hinter()->SetHint(hintFlavor, hintStrengthEnabled, true);
}

void SelectableHintActivator::turnOffHints() {
  // Deselected() and onDisable() can both come here for one selection, and the exchange lets only
  // the first of them act. The input type isn't tested, so the hint also goes out after the player
  // has changed to another device.
  if (std::exchange(hintActive, false) && hinter()) hinter()->SetHint(hintFlavor, hintStrengthEnabled, false);
}

void SelectionHintActivator::onUpdate() {
  const SceneObject* selected = isAtWork(inputType) ? EventSystem::Current()->Selected() : nullptr;
  const auto* view = selected ? selected->FindAbove<UnitView>() : nullptr;
  // An empty ID stands for no selection, for an object outside a UnitView and for another input
  // type. All three remove the previous hint in the same way.
  const EntityID entity = view ? view->EntityId() : EntityID();
  // While the selection stays the same, the update ends here, so "Hop" is triggered once for each
  // newly selected entity.
  if (entity == hinted) return;
  auto& hints = Finder::FindOrThrow<HintManager>();
  if (hinted) hints.SetHint(hinted, hintFlavor, hintStrengthEnabled, false);
  hinted = entity;
  if (!hinted) return;
  hints.SetHint(hinted, hintFlavor, hintStrengthEnabled, true);
  hints.SetTrigger(hinted, hintFlavor, "Hop");
}

bool UnplayedScenarioHinter::showHinter() const { return !HasBegun(scenarioName).Get(); }

DESCRIBE_RECORD(SelectableHintActivator, void, MEMBER(hintRoot, "hintRoot"), MEMBER(inputType, "inputType"),
                MEMBER(hintFlavor, "hintFlavor"), MEMBER(hintStrengthEnabled, "hintStrengthEnabled"),
                MEMBER(hintStrengthDisabled, "hintStrengthDisabled"))
DESCRIBE_RECORD(SelectionHintActivator, void, MEMBER(inputType, "inputType"), MEMBER(hintFlavor, "hintFlavor"),
                MEMBER(hintStrengthEnabled, "hintStrengthEnabled"))
DESCRIBE_RECORD(ButtonHinter, void, MEMBER(OnShowHint, "onShowHint"), MEMBER(OnHideHint, "onHideHint"))
DESCRIBE_RECORD(UnplayedScenarioHinter, ButtonHinter, MEMBER(scenarioName, "scenarioName"))

}  // namespace framework::match

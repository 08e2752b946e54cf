/*
 * Makes the component types for hints, text bubbles and highlights known to the scene system in
 * one call. ButtonHinter isn't in the lists because it is abstract, and only a class derived from
 * it can be created.
 */
#include "framework/match/hints/highlights.h"
#include "framework/match/hints/hint_activators.h"
#include "framework/match/hints/hinter.h"
#include "framework/match/hints/info_views.h"
#include "platform/scene/components.h"

namespace framework::match {

void RegisterHints() {
  components::Register<HintManager, Hinter, ViewHinter, HintView, SelectableHintActivator, SelectionHintActivator,
                       UnplayedScenarioHinter>();
  components::Register<InfoView, InfoViewManager, ShowInfoViewOnTapAndHold>();
  components::Register<RegisterFxAsHighlights, RegisterViewAsHighlight, FXPlayHighlight, FXFollow>();
}

}  // namespace framework::match

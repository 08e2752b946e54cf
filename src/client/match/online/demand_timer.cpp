/*
 * Shows a second view of the local player, timer included, while a prompt in one of five scopes
 * covers the table, and hides it otherwise. Each update works out the wanted state anew, and
 * compares it with the container's own active flag.
 */
#include "client/match/online/demand_timer.h"

#include <algorithm>
#include <array>

#include "client/match/model/kavon_entities.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/views/seat_views.h"
#include "client/shell/prompts/prompter.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

// Returns whether a prompt of this scope covers the table. A question that is put aside doesn't.
bool isShown(KavonModalScope scope) {
  const auto* prompter = KavonGenericPrompter::For(scope);
  const auto* aside = SelectionPromptBehaviour::Minimized();
  return prompter && prompter->IsPrompting() && !(aside && aside->Prompt() == prompter->CurrentPrompt());
}

}  // namespace

void OnDemandAnimateTimer::onUpdate() {
  using enum KavonModalScope;
  const KavonEntities* entities = TryMatchEntities();
  EntityComponent* player = entities ? entities->GetActiveLocalPlayer() : nullptr;
  const bool isWanted =
      player &&
      std::ranges::any_of(std::array{PlaymatReveals, CombatSelections, Menus, MenusModals, Settings}, isShown);
  // The container's flag is the only memory, so the view is filled just once, when it goes from
  // hidden to shown.
  if (isWanted == timerContainer->ActiveSelf()) return;
  timerContainer->SetActive(isWanted);
  if (isWanted) ShowPlayerIn(*timerContainer, *player);
}

DESCRIBE_RECORD(OnDemandAnimateTimer, void, MEMBER(timerContainer, "timerContainer"))

}  // namespace client::match

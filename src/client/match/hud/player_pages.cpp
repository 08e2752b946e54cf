/*
 * Opens, turns and closes the information pages about the players. A press or hotkey leads to
 * showPage(), which executes a prompt in the layer picked by ScopeOfPages(); its behaviour builds
 * the page of the wanted faction, and turnBy() replaces that page when the player moves on. The
 * handle of the running slide serves as a lock, since turnBy() does nothing until it ends. From
 * the other side, CallToTable clears the pages through PutPagesAway().
 */
#include "client/match/hud/player_pages.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "client/match/data/game_options_data.h"
#include "client/match/data/piece_data.h"
#include "client/match/input/hotkeys.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/pump/match_hub.h"
#include "client/match/selection/responder.h"
#include "client/match/sequences/watching.h"
#include "client/match/views/flavors.h"
#include "client/match/views/seat_views.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/commands/command_util.h"
#include "platform/animation/tween.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/toggle.h"
#include "runtime/object_path.h"

namespace client::match {

KavonModalScope ScopeOfPages() {
  for (const KavonModalScope above : {KavonModalScope::PlaymatSelections, KavonModalScope::CombatSelections})
    if (const auto* prompter = KavonGenericPrompter::For(above); prompter && prompter->IsPrompting())
      return KavonModalScope::Menus;
  return KavonModalScope::PlaymatReveals;
}

bool PutPagesAway() {
  using enum KavonModalScope;
  bool wereOpen = false;
  for (const KavonModalScope scope : {PlaymatReveals, CombatSelections, Menus, MenusModals}) {
    for (IPrompt* page : KavonGenericPrompter::For(scope)->ShownPrompts()) {
      auto* const cards = dynamic_cast<SelectionPrompt*>(page);
      // A SelectionPrompt with a Step asks a question and stays in whatever scope it is; without
      // one it is closed even in MenusModals. Other prompts stay only in MenusModals. A resolved
      // prompt doesn't count as open.
      if (page->Resolved() || (cards ? bool(cards->Step) : scope == MenusModals)) continue;
      if (cards) cards->WasPutAway = true;
      page->Dismiss();
      wereOpen = true;
    }
  }
  return wereOpen;
}

void CallToTable::onUpdate() {
  if (!TryMatchEntities() || !KavonMatchHub::Get().Options().IsLive()) return;
  const bool isCalled = IsOwnTurn() || Selection::Get().CurrentOffer();
  // The exchange yields the old state, so pages close just on the change from not called to
  // called. A page opened later in the same turn stays open. PutPagesAway() comes last because it
  // acts as well as answers.
  if (std::exchange(wasCalled, isCalled) || !isCalled || !PutPagesAway()) return;
  // The player may have been clicking on the page. But what they write in the chat must not get lost.
  if (!IsTyping()) Start(BlockAccidentalTaps());
}

void PlayerInformationPromptBehaviour::initialize() {
  currentIndex = openedIndex();
  // There is no previous page yet, so this shows the first one without a slide.
  turnBy(0);

  const GameOptionsData& match = KavonMatchHub::Get().Options();
  const std::string* scenario = match.Options.Find("scenario");
  if (navButtons && match.IsTutorial() && scenario && *scenario != "MechaTutorial") navButtons->SetActive(false);
}

std::size_t PlayerInformationPromptBehaviour::openedIndex() const {
  const auto& players = MatchEntities().AllPlayers();
  // If no seat matches, the result is the number of players, which turnBy(0) wraps to the first
  // seat: with 4 players, (4 + 4 + 0) % 4 = 0.
  return std::ranges::find(players, MatchEntities().GetPlayerByFaction(Prompt()->Faction)) - players.begin();
}

Steps<Wait> PlayerInformationPromptBehaviour::turnBack() {
  turnTab->SetOn(false);
  // Without this wait, turnBy() would ignore the call below while a page is still sliding.
  co_yield sliding;
  if (const int pages = static_cast<int>(openedIndex()) - static_cast<int>(currentIndex)) turnBy(pages);
  co_yield sliding;
}

void PlayerInformationPromptBehaviour::turnBy(int pages) {
  if (!sliding.Ended()) return;
  const auto& players = MatchEntities().AllPlayers();
  // The size is added because the index is unsigned: with 3 players, one page back from 0 gives (0
  // + 3 - 1) % 3 = 2, while a wrapped -1 would give 0.
  currentIndex = (currentIndex + players.size() + pages) % players.size();
  EntityComponent& player = *players[currentIndex];
  const Ref<SceneObject> previous = page;
  const TemplatePtr chosen = ChooseTemplate(*this, "match/pages", WithEntityContext({}, player));
  page = &OrThrow(chosen.get()).Instantiate(infoParent.Get());
  ShowPlayerIn(*page, player);
  showFace();
  if (previous) sliding = Start(slide(previous, pages));
}

void PlayerInformationPromptBehaviour::Event_ToggleInfoPage() {
  showsTurn = !showsTurn;
  showFace();
}

// Shows or hides the text about the turn. It is drawn on top of what a faction has added to its page.
void PlayerInformationPromptBehaviour::showFace() const {
  SceneObject& turn = OrThrow(FindChild(*page, "Turn"));
  turn.SetActive(showsTurn);
  turn.SetSiblingIndex(page->Children().size() - 1);
}

void PlayerInformationPromptBehaviour::allowArrows(bool on) const {
  for (Button* arrow : navButtons->FindAllBelow<Button>()) arrow->SetInteractable(on);
}

// The next page comes from the right, and the one before from the left.
Steps<Wait> PlayerInformationPromptBehaviour::slide(Ref<SceneObject> previous, int pages) {
  allowArrows(false);
  // The sign of pages sets the direction. On a canvas 1000 wide, -1 gives -1000: the new page
  // moves from -1000 to 0, and the old one from 0 to 1000.
  const float width = static_cast<float>(pages) * RectOf(OrThrow(CanvasOf(Object()))).Size().x;
  const auto placeAt = [](SceneObject& moved, float x) { RectOf(moved).SetAnchoredPosition({x, 0}); };
  co_yield Each(RealTween(0.25, [=, this](float way) {
    placeAt(*page, width * (1 - way));
    placeAt(*previous, -width * way);
  }));
  previous->Destroy();
  allowArrows(true);
}

EntityComponent* PlayerInformationButton::player() const { return OrThrow(Object().FindAbove<EntityView>()).Data(); }

void PlayerInformationButton::onUpdate() {
  if (!hotkey.empty() && HotkeyWasPressed(hotkey)) showPage();
}

void PlayerInformationButton::Event_ShowInformation() {
  KavonSelectionResponder& responder = KavonSelectionResponder::Get();
  const EntityComponent* asked = player();
  // Checking first keeps a mere request for information from being submitted as an answer. If the
  // submission fails, the page opens after all.
  if (asked && responder.EntityIsSelectable(*asked, false) && responder.AttemptSubmitSelection(asked->ID())) return;
  showPage();
}

void PlayerInformationButton::showPage() {
  // The kept command tells whether the last page is still open, so repeated presses don't stack
  // pages.
  if (!player() || (ShowPrompt && !ShowPrompt->Completed())) return;
  const Factions faction = player()->GetOne<FactionData>().Faction().value_or(Factions::Invalid);
  ShowPrompt = DisplayKavonPrompt(ScopeOfPages(), std::make_shared<PlayerInformationPrompt>(faction));
  Execute(ShowPrompt);
}

DESCRIBE_RECORD(CallToTable, void)
DESCRIBE_RECORD(PlayerInformationPromptBehaviour, void, MEMBER(infoParent, "infoParent"),
                MEMBER(navButtons, "navButtons"), MEMBER(closeButton, "closeButton"), MEMBER(turnTab, "turnTab"),
                OPERATION(Event_ToggleInfoPage, "Event_ToggleInfoPage"), OPERATION(Event_Increment, "Event_Increment"),
                OPERATION(Event_Decrement, "Event_Decrement"))
DESCRIBE_RECORD(PlayerInformationButton, void, MEMBER(hotkey, "hotkey"),
                OPERATION(Event_ShowInformation, "Event_ShowInformation"))

}  // namespace client::match

/*
 * Turns the steps of a lesson into dialogs, marks and icons, and takes them away again. Play()
 * either runs a step at once or, if it belongs to a stage of a question, queues it until
 * RunSelectionScopedActions() reaches that stage; TerminateSelectionScopedActions() then hides it.
 * What is shown is kept by id, dialogs in `dialogs` and highlights, hints and adopted panels in
 * `effects`, so that hide() can find it. Most visible things hang on a Subscription, whose end
 * removes them. Functions that must wait are coroutines that yield frame by frame.
 */
#include "client/match/lessons/tutorial_effects.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/battle/battle_stage.h"
#include "client/match/data/presentation_data.h"
#include "client/match/host/varne_match.h"
#include "client/match/hud/player_pages.h"
#include "client/match/lessons/calls_to_action.h"
#include "client/match/lessons/kept_in_sight.h"
#include "client/match/lessons/tutorial_anchors.h"
#include "client/match/lessons/tutorial_prompt.h"
#include "client/match/log/kavon_action_log.h"
#include "client/match/magnifier/beside.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/battle_form.h"
#include "client/match/nodes/selection.h"
#include "client/match/nodes/selection_node.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/ui/views/update_manager.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "game/lessons/steps_still_to_show.h"
#include "game/lessons/tutorial_constants.h"
#include "game/match/presentation_names.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

// The name of the anchor for pointing at an entity as a whole.
constexpr char wholeEntity[] = "TutorialDoinker";

KavonModalScope scopeOfDialog(const KavonTutorialAction& step) {
  using enum KavonModalScope;
  // The first match wins, so a step with an entity gets Playmat3D even during a battle.
  if (step.entity) return Playmat3D;
  if (InBattleScene()) return CombatTutorials;
  return step.scope == TutorialDialogScope::AboveReveals ? PromptTutorials : PlaymatTutorials;
}

// The view is looked up anew at each call, so the result stays right if the entity gets another
// view. While it has none, FindAt() gets nullptr and the list is empty.
TutorialMark::Targets atEntity(const std::string& anchor, EntityID entity) {
  return [=] { return TutorialAnchors::Get().FindAt(anchor, ViewManager::Get().Find(entity)); };
}

// The Ref lets this outlive `top`. Once that object is gone, the list is empty.
TutorialMark::Targets below(const std::string& anchor, Ref<SceneObject> top) {
  return [=] { return top ? TutorialAnchors::Get().Find(anchor, *top) : std::vector<SceneObject*>(); };
}

// Returns an entity with this name that has a view, or an empty ID. For example, this finds one of the services in the
// prompt that sells them.
EntityID shownEntityNamed(const std::string& name) {
  for (const auto& [id, entity] : MatchEntities().All())
    if (entity->EntityName() == name && ViewManager::Get().HasViewFor(id)) return id;
  return {};
}

void markStepDone(const std::string& note) {
  if (auto* host = Finder::TryFind<VarneMatch>()) host->MarkStepDone(note);
}

// Shows the card enlarged beside its view, as if the pointer rested on it.
Subscription presentCard(EntityID id) {
  EntityView* const view = ViewManager::Get().Find(id);
  // Without a view there is nothing to place the card beside, so the caller gets an empty
  // Subscription.
  if (!view) return nullptr;
  SceneObject& enlarged = Finder::FindOrThrow<ZarqManager>().Enlarge(*view->Data());
  PlaceBeside(enlarged, view->Object());
  // This outweighs a question's panel, which has 300, so a dialog that must cover one of the two
  // leaves the card free.
  enlarged.Add<KeptInSight>().weight = 1000;
  return Subscription(&enlarged, [shown = Ref<SceneObject>(&enlarged)](void*) {
    if (shown) shown->Destroy();
  });
}

// Puts the icons on the clearing's own data and has its views updated. The end of the Subscription
// clears them and updates the views again.
Subscription showCostIcons(EntityComponent& clearing, const std::vector<std::string>& names) {
  std::vector<TargetStrength> strengths;
  for (const std::string& name : names) strengths.push_back(EnumUtil::Parse<TargetStrength>(name));
  clearing.GetOne<HintIconData>().SetHints(std::move(strengths));
  UpdateManager::Get().Add(clearing);
  // The entity and its icon data are held by shared ownership, so they can still be cleared if the
  // match has dropped them. UpdateManager is only referred to, and may be gone by then.
  return Subscription(&clearing, [shown = Shared(clearing), icons = Shared(clearing.GetOne<HintIconData>()),
                                  updates = Ref<UpdateManager>(&UpdateManager::Get())](void*) {
    icons->ClearHints();
    if (updates) updates->Add(*shown);
  });
}

// Waits until the prompt is open, because the step may arrive before it, and then holds the
// Subscription of KeepOpen() as a local. The second loop has no end of its own: it only keeps that
// local alive until the routine is stopped.
Steps<Wait> keepServicesOpen() {
  Panel* services = nullptr;
  while (!(services = FindOpenPanel(IsPromptOf<BuyEbblingServicesPrompt>))) co_yield NextFrame{};
  const Subscription keptOpen = KeepOpen(*services);
  while (true) co_yield NextFrame{};
}

}  // namespace

TutorialEffects& TutorialEffects::Get() { return Finder::FindOrThrow<TutorialEffects>(); }

Steps<Wait> TutorialEffects::Play(KavonTutorialAction step) {
  using enum TutorialStepKind;
  // 0 means that the step isn't tied to a stage. If both flags are set, stage 1 wins.
  const int stage = step.selectionStepOneOnly ? 1 : step.selectionStepTwoOnly ? 2 : 0;
  // A focus and a disabled action are never queued. They run at once, even if the step names a
  // stage.
  if (stage != 0 && step.kind != TutorialFocus && step.kind != DisableClientAction) {
    selectionScopedQueue.push_back({stage, std::move(step)});
    // The empty result lets the lesson go on to its next step. This matters because the queued one
    // waits for the player to reach its stage.
    return {};
  }
  // The tutorial step to hide may still be in the queue. For example, it waits for the second step of a question, but
  // the player never got there. Remove it, so that it doesn't appear in a later question.
  if (step.kind == HideTutorialAction)
    std::erase_if(selectionScopedQueue, [&](const HeldBack& held) { return !held.ranFor && held.step.id == step.id; });
  return run(std::move(step));
}

void TutorialEffects::AfterRecordedSteps(std::function<void()> then) {
  // Otherwise `then` is kept until RunSelectionScopedActions() has played at least one step.
  if (selectionScopedQueue.empty()) return then();
  afterRecordedSteps.push_back(std::move(then));
}

Steps<Wait> TutorialEffects::RunSelectionScopedActions(std::shared_ptr<SelectionNode> node, std::optional<int> stage) {
  std::vector<KavonTutorialAction> due;
  // The due steps are marked and copied before any is played. While this coroutine waits, Play()
  // may add to the queue or erase from it, which would invalidate references into it.
  for (HeldBack& held : selectionScopedQueue) {
    // Without a stage, the root node counts as 1 and any other node as 2. So a step for stage 2 is
    // passed over at the root and played at the next node. A step that already ran for a node
    // isn't played again.
    if (held.ranFor || held.stage != stage.value_or(node->IsRoot() ? 1 : 2)) continue;
    held.ranFor = node.get();
    due.push_back(held.step);
  }
  for (const KavonTutorialAction& step : due) co_yield Each(run(step));
  if (due.empty()) co_return;
  // The list is emptied before the calls, so a callback may call AfterRecordedSteps() without
  // changing the list that is being walked.
  for (const auto& then : std::exchange(afterRecordedSteps, {})) then();
}

// Hides only what was shown for this node, because steps for the next question may have arrived already.
void TutorialEffects::TerminateSelectionScopedActions(const SelectionNode& node) {
  // Only the node's address is compared, so `ranFor` is never dereferenced. The entries are erased
  // after the loop, since their ids are needed for hiding.
  for (const HeldBack& held : selectionScopedQueue)
    if (held.ranFor == &node) hide(held.step.id.value_or(-1));
  std::erase_if(selectionScopedQueue, [&](const HeldBack& held) { return held.ranFor == &node; });
}

// Shows one step without regard to stages. The cases that yield hold up the lesson, and the others
// finish within the call. Kinds that read the id with value() throw if the step has none.
Steps<Wait> TutorialEffects::run(KavonTutorialAction step) {
  using Kind = TutorialStepKind;
  switch (step.kind) {
    case Kind::Dialog:
      co_yield Each(showDialog(step));
      break;
    case Kind::UpdateDialog:
      if (const auto dialog = dialogWith(step.id.value())) {
        dialog->Text = step.text;
      } else {
        LogError("Tried to update an existing prompt but couldn't find it: TutorialID {}", *step.id);
      }
      break;
    case Kind::WaitForContinue:
      if (!dialogWith(step.id.value()))
        LogError("Tried to wait for continue on an existing prompt but couldn't find it: TutorialID {}", *step.id);
      // The dialog is looked up again after the wait. If it was closed instead of continued, it is
      // no longer found and the step isn't noted as done.
      co_yield Each(WaitForContinue(dialogWith(*step.id)));
      if (const auto dialog = dialogWith(*step.id); dialog && dialog->Text) markStepDone(dialog->Text->id);
      break;
    case Kind::VisualHighlight:
      showHighlight(step);
      break;
    case Kind::ShowHint:
      showHint(step);
      break;
    case Kind::TutorialFocus:
      // The next text is about the page that was opened first. The player may have turned to another one.
      if (const Ref<Panel> page = FindOpenPanel(IsPromptOf<PlayerInformationPrompt>)) {
        // Turning back takes time, and the page may be closed meanwhile, so the Ref is checked
        // again before it is marked.
        co_yield OrThrow(page->Object().Find<PlayerInformationPromptBehaviour>()).TurnBack();
        if (page) focus = mark(focusTemplate, below(step.name, &page->Object()));
      }
      break;
    case Kind::CallToAction: {
      // This copy raises the use count of `calling` from 1 to 2, which is what
      // AwaitsCallToAction() tests. It goes away with the scope, so no flag has to be reset.
      const Subscription waiting = calling;
      co_yield Each(RunCallToAction(this, step));
      markStepDone(NoteOf(step));
      break;
    }
    case Kind::DisableClientAction:
      disableClientAction(step);
      break;
    case Kind::HideTutorialAction:
      for (const RoutineHandle closing = hide(step.id.value_or(-1)); !closing.Ended();) co_yield NextFrame{};
      break;
  }
}

// There are two sorts of dialog. One of type ClickToContinue is closed by the player, and a
// blocking step waits until it is gone. The others stay until a later step hides them, and a
// blocking step waits only until they have opened.
Steps<Wait> TutorialEffects::showDialog(KavonTutorialAction step) {
  const bool stays = step.dialogType != TutorialDialogType::ClickToContinue;
  // A dialog that stays can only be updated or closed through its id, so without one it isn't
  // shown at all.
  if (stays && !step.id) {
    LogError("A Persistent tutorial prompt was requested without a tutorial ID! Text: {}",
             step.text ? step.text->id : "");
    co_return;
  }
  // Resolved dialogs are removed first, because dialogWith() looks only at the first entry with an
  // id, and an old one would conceal its successor.
  std::erase_if(dialogs, [](const Dialog& dialog) { return dialog.prompt->Resolved(); });
  // An id has at most one open dialog, and a repeated step shows nothing new. Steps without an id
  // share 0.
  if (dialogWith(step.id.value_or(0))) co_return;

  const auto prompt = std::make_shared<TutorialPrompt>(step);
  const KavonModalScope scope = scopeOfDialog(step);
  if (scope == KavonModalScope::CombatTutorials) prompt->TemplateLookupTags.push_back("BattleScene");
  const RoutineHandle display = Execute(DisplayKavonPrompt(scope, prompt));
  // The handle is kept so that hide() can return it to a step that waits for the closing.
  dialogs.push_back({step.id.value_or(0), prompt, display});
  // If the lesson doesn't wait for the user to close this dialog, the text only explains the current situation. So the
  // dialog closes by itself when the next question begins.
  if (!stays && !step.blocking)
    dialogs.back().outdated = Selection::Get().SelectionBegan.Listen([prompt](RootSelection&) { prompt->Dismiss(); });
  while (step.blocking && !display.Ended() && !(stays && prompt->TheySeenMe)) co_yield NextFrame{};
  // A dialog that stays is noted later, when the player continues from it.
  if (!stays) markStepDone(NoteOf(step));
}

std::shared_ptr<TutorialPrompt> TutorialEffects::dialogWith(int id) const {
  const auto found = std::ranges::find(dialogs, id, &Dialog::id);
  return found == dialogs.end() || found->prompt->Resolved() ? nullptr : found->prompt;
}

std::shared_ptr<TutorialPrompt> TutorialEffects::NewestDialog() const {
  // New dialogs are added at the back, so the first open one from there is the newest.
  const auto found =
      std::find_if(dialogs.rbegin(), dialogs.rend(), [](const Dialog& dialog) { return !dialog.prompt->Resolved(); });
  return found == dialogs.rend() ? nullptr : found->prompt;
}

// Lowers itself to nothing but two conditions: AwaitsContinue is cleared elsewhere when the player
// goes on, and a resolved prompt ends the wait too. The shared_ptr is taken by value, so the
// prompt lives through the wait.
Steps<Wait> TutorialEffects::WaitForContinue(std::shared_ptr<TutorialPrompt> dialog) {
  if (!dialog) co_return;
  for (dialog->AwaitsContinue = true; dialog->AwaitsContinue && !dialog->Resolved();) co_yield NextFrame{};
}

void TutorialEffects::showHighlight(const KavonTutorialAction& step) {
  TutorialMark::Targets targets = targetsOf(step);
  // targetsOf() returns a function only if the step has an id, so the id can be read below without
  // a check.
  if (!targets) return;
  // An unknown name is only logged. The highlight is still made.
  if (step.name != FXNames::PresentEntity && !TutorialAnchors::Get().Knows(step.name))
    LogWarning("No part of the screen carries the highlight {}", step.name);
  const std::string caption = step.description ? step.description->DisplayText() : "";
  effects[*step.id] = {step.name == FXNames::PresentEntity ? presentCard(step.entity) : Highlight(targets, caption)};
}

// Finds the objects to mark. If the step doesn't say what to mark, or names a panel or an entity that isn't on the
// screen, logs an error and returns an empty function.
TutorialMark::Targets TutorialEffects::targetsOf(const KavonTutorialAction& step) const {
  // The sources are tried from the most specific to the most general: a panel by `index`, an
  // entity by name, the battle's window, and last the step's own entity. The first two don't fall
  // through. For example, with index 7 only the panel stored in `effects` under 7 is searched, and
  // if there is none, the step's entity isn't tried.
  if (step.id && !step.name.empty()) {
    if (step.index) {
      const auto effect = effects.find(*step.index);
      if (effect != effects.end() && effect->second.panel) return below(step.name, &effect->second.panel->Object());
      LogError(
          "Tried to show visual highlight on an existing effect but couldn't find it: Target TutorialID {}, "
          "FXName: {}",
          *step.index, step.name);
      return {};
    }
    if (!step.targetEntityName.empty()) {
      if (const EntityID named = shownEntityNamed(step.targetEntityName)) return atEntity(step.name, named);
      LogError(
          "Tried to show visual highlight on a temporary entity but couldn't find it: Target Entity Name {}, "
          "FXName: {}",
          step.targetEntityName, step.name);
      return {};
    }
    // The window is used only if it contains the part right now. Otherwise the step's entity gets
    // its turn.
    const BattleStage* stage = Scenes::Main().Find<BattleStage>();
    if (stage && !TutorialAnchors::Get().Find(step.name, *stage->window).empty())
      return below(step.name, stage->window);
    if (step.entity) return atEntity(step.name, step.entity);
  }
  LogError("Attempted to show a tutorial highlight without sufficient context! ID: {}, Location: {}, Name: {}",
           step.id.value_or(-1), step.entity.ToString(), step.name);
  return {};
}

// Shows the hint's icons at the entity. If the hint has none, puts a mark around the entity. The entity must not glow,
// because that would mean that the player can choose it.
void TutorialEffects::showHint(const KavonTutorialAction& step) {
  EntityComponent* const entity = MatchEntities().Find(step.entity);
  const bool hasIcons = entity && entity->Has<HintIconData>() && !step.tags.empty();
  // The old effect must end before the new one is made. With a plain assignment, the new icons
  // would be set first, and then the end of the old Subscription would clear them from the same
  // entity.
  effects.erase(step.id.value());
  effects[*step.id] = {hasIcons ? showCostIcons(*entity, step.tags) : Highlight(atEntity(wholeEntity, step.entity))};
}

void TutorialEffects::disableClientAction(const KavonTutorialAction& step) {
  // This is the only action that can be disabled. Other names have no effect.
  if (step.name != TutorialConstants::CloseBuyEbblingServices) return;
  Effect& effect = effects[step.id.value()];
  // The routine belongs to the effect, so hiding this id stops it.
  effect = {Subscription(this, [keeping = Start(keepServicesOpen())](void*) { keeping.Stop(); })};
}

RoutineHandle TutorialEffects::hide(int id) {
  // There is one focus at a time, and it ends with whatever step is hidden, even if the id matches
  // nothing.
  focus = nullptr;
  // A dialog takes precedence over an effect with the same id, which then stays.
  if (const auto dialog = dialogWith(id)) {
    dialog->Dismiss();
    // dialogWith() has just found an entry with this id, so the search can't fail.
    return std::ranges::find(dialogs, id, &Dialog::id)->display;
  }
  // The effect leaves the map here, but its Subscription lives until the end of this function.
  const auto effect = effects.extract(id);
  if (const Ref<Panel> panel = effect ? effect.mapped().panel : nullptr) {
    // The panel must be closable again before it is dismissed, because KeepOpen() has disabled it.
    if (panel.Get() == adopted.Get()) ReleasePanel();
    panel->Event_Dismiss();
  }
  return {};
}

// Only the latest panel is kept open, but earlier ones remain in `effects` under their ids. That
// is why hide() compares the panel with `adopted` before releasing it.
void TutorialEffects::Adopt(int id, Panel& panel, Subscription keptOpen) {
  effects[id] = {.panel = &panel};
  adopted = &panel;
  adoptedKeptOpen = std::move(keptOpen);
}

Ref<Panel> TutorialEffects::ReleasePanel() {
  adoptedKeptOpen = nullptr;
  // A second call returns an empty Ref, because the first has cleared `adopted`.
  return std::exchange(adopted, nullptr);
}

Subscription TutorialEffects::ShowSelectionHint(EntityID entity) { return PointAt(atEntity(wholeEntity, entity)); }

Subscription TutorialEffects::PointAt(SceneObject& control) {
  return PointAt([held = Ref<SceneObject>(&control)] { return std::vector{held.Get()}; });
}

// The search starts at `hud`, so the button is found without an entity or a panel.
Subscription TutorialEffects::HintPhaseButton() { return PointAt(below("PhaseButton", TutorialAnchors::Get().hud)); }

Subscription TutorialEffects::PointAt(TutorialMark::Targets targets) {
  return mark(pointerTemplate, std::move(targets));
}

Subscription TutorialEffects::Highlight(TutorialMark::Targets targets, const std::string& caption) {
  return mark(highlightTemplate, std::move(targets), caption);
}

// Each kind of mark is made here and differs only in its template. The mark becomes a child of
// this object, not of what it marks, and follows its targets through the function it is given.
Subscription TutorialEffects::mark(const TemplatePtr& look, TutorialMark::Targets targets, const std::string& caption) {
  auto& made = OrThrow(OrThrow(look.get()).Instantiate(&Object()).Find<TutorialMark>());
  // The targets must be set before Marked() is asked for them below.
  made.Follow(std::move(targets), caption);
  // The log may lie over a rival's panel, and the learner would never find what the lesson wants there.
  if (auto* log = Finder::TryFind<KavonActionLog>()) log->Uncover(made.Marked());
  // The mark plays its outro instead of vanishing. It may already be gone with the scene, so the
  // Ref is checked.
  return Subscription(&made, [shown = Ref<TutorialMark>(&made)](void*) {
    if (shown) shown->TriggerOutro();
  });
}

DESCRIBE_RECORD(TutorialEffects, void, MEMBER(highlightTemplate, "highlightTemplate"),
                MEMBER(pointerTemplate, "pointerTemplate"), MEMBER(focusTemplate, "focusTemplate"))

}  // namespace client::match

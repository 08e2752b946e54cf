/*
 * Runs one step of a question as a coroutine, from the automatic answer through the camera flight
 * and the lesson to the player's answer, and holds the table that maps a step's kind to its
 * command. Taps arrive from the responder while the coroutine waits, and pass TakesInput() and the
 * lesson's filters before a derived class sees them. Effects are stored in `kept` as
 * subscriptions, whose release undoes them. Both the normal end and Interrupted() go through
 * leave(), which therefore has to bear being called twice.
 */
#include "client/match/selection/selection_command.h"

#include <algorithm>
#include <map>
#include <utility>

#include "client/match/battle/battle_director.h"
#include "client/match/data/playmat_data.h"
#include "client/match/data/selection_filters.h"
#include "client/match/host/varne_match.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/selection/entity_list_command.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/responder.h"
#include "client/match/selection/surroundings.h"
#include "client/match/sequences/watching.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/records/playmat_records.h"
#include "platform/ui/pointer_events.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// Used both for a step that follows a hurried battle and for a prompt that opens unexpectedly.
constexpr double secondsToNotice = 0.5;

// The table is created on first use, so registration doesn't depend on the order in which static
// objects are initialized.
std::map<std::string, SelectionCommands::Maker>& commandsByKind() {
  static std::map<std::string, SelectionCommands::Maker> table;
  return table;
}

}  // namespace

// After a hurried battle, presses count only from half a second later. If the command is created
// at 20.0, a press that began at 20.3 is ignored even if it ends at 20.6.
KavonSelectionCommand::KavonSelectionCommand(SelectionNode& node)
    : entities(MatchEntities()),
      responder(KavonSelectionResponder::Get()),
      allowedSince(Clock::Main().UnscaledTime() + (BattleDirector::WasJustHurried() ? secondsToNotice : 0)),
      node(node.Share()) {}

Steps<Wait> KavonSelectionCommand::execute() try {
  // This comes before the waiting and the flight, so a step with nothing to ask passes unseen.
  // `entered` stays false, and exitNode() isn't called for it.
  if (autoAdvance()) co_return;
  while (responder.IsLeaving()) co_yield NextFrame{};
  const SelectionFiltersData* filters = MatchSelectionFilters();
  if (const CommandPtr flight = filters && filters->FilteredBlockCameraMove() ? nullptr : moveCamera()) co_yield flight;

  // `entered` is set before enterNode() runs, so that exitNode() also cleans up after an
  // enterNode() that threw halfway. A command interrupted during the flight hasn't entered, and
  // skips exitNode().
  selectionAllowed = entered = true;
  enterNode();
  co_yield Each(showTutorialActions());
  co_yield Each(idle());
  leave();
} catch (...) {
  // Otherwise the question would stay open, with no way to answer it.
  ReportStuckMatch();
  // The exception is passed on, so that whatever runs the coroutine still learns of the failure.
  throw;
}

void KavonSelectionCommand::Interrupted() {
  // Completed first, so that TakesInput() is already false while exitNode() and the released
  // subscriptions run.
  MarkCompleted();
  leave();
}

// `entered` is reset at once, so a second call doesn't run exitNode() again. The effects are
// released one by one from the back, so a later one is undone before those it may build on.
void KavonSelectionCommand::leave() {
  // If the responder was destroyed, the whole scene is being destroyed, and these steps aren't needed. But `kept` is
  // always cleared, because it may affect things outside of the scene.
  if (std::exchange(entered, false) && !responder.Destroyed()) {
    // The exit command is started on its own, because this command is over. The responder reads it
    // through Exit() and makes the next step wait for it.
    if ((exit = exitNode())) Execute(exit);
    if (auto* lessons = Finder::TryFind<ISelectionLessons>()) lessons->TerminateSelectionScopedActions(*node);
  }
  while (!kept.empty()) kept.pop_back();
}

bool KavonSelectionCommand::TakesInput() const {
  // The start of the press counts, not its end. Closed() is asked before Current(), and the node
  // must still be the current one, because the responder notices a new step only in its late
  // update.
  return selectionAllowed && platform::PressStartTime() >= allowedSince && !Completed() && !node->Root().Closed() &&
         &node->Root().Current() == node.get() && !DialogIsOpen();
}

bool KavonSelectionCommand::HasOpenPrompt() const { return displayed && displayed->TheySeenMe; }

bool KavonSelectionCommand::SubmitSelection(EntityID entity) {
  if (!TakesInput() || !isAllowed(entity)) return false;
  // The undo has passed the same checks as any other tap, so a lesson can forbid it. If the step
  // doesn't offer it, its ID goes to the derived class like any entity.
  if (entity != UndoAbilityID() || !OffersUndo(*node)) return submitSelection(entity);
  AnswerWithUndo(*node);
  Interrupted();
  return true;
}

bool KavonSelectionCommand::isAllowed(EntityID entity) const { return responder.ValidateSelection(entity); }

bool KavonSelectionCommand::CancelSelection() {
  if (!TakesInput()) return false;
  node->Root().Cancel();
  // Ends the command even if the same step stays current. The responder then presents that step
  // again with a new command.
  Interrupted();
  return true;
}

CommandPtr KavonSelectionCommand::moveCamera() {
  // The player wants to see the clearing of a battle, and what falls there when it is over.
  if (entities.Playmat()->GetOne<CombatInfoData>().InBattle()) return nullptr;
  auto* camera = Finder::TryFind<ISelectionCamera>();
  return camera ? camera->FlightBack(entities.GetActiveLocalPlayer()->OwningPlayerID()) : nullptr;
}

CommandPtr KavonSelectionCommand::flyTo(EntityID entity, const std::string& location) {
  auto* camera = Finder::TryFind<ISelectionCamera>();
  return camera ? camera->FlightTo(entity, location) : nullptr;
}

Steps<Wait> KavonSelectionCommand::runLesson(std::optional<int> stage) {
  auto* lessons = Finder::TryFind<ISelectionLessons>();
  // Without lessons, `selectionAllowed` keeps its value. With them it is true afterwards, whatever
  // it was before, so a caller that wants taps blocked has to block them again.
  if (!lessons) co_return;
  selectionAllowed = false;
  co_yield Each(lessons->RunSelectionScopedActions(node, stage));
  selectionAllowed = true;
}

Subscription KavonSelectionCommand::pointAt(EntityID entity) {
  auto* lessons = Finder::TryFind<ISelectionLessons>();
  return lessons ? lessons->ShowSelectionHint(entity) : nullptr;
}

void KavonSelectionCommand::hint(EntityID entity, std::string_view name) {
  keep(KavonHintManager::Get().Hold(entity, name));
}

void KavonSelectionCommand::hintMovingPieces() {
  const auto move = entities.Playmat()->GetAttributeValue(KavonAttributes::MoveInformation);
  const EntityComponent* origin = move ? entities.Find(move->nodeToMoveFrom) : nullptr;
  if (!origin) return;
  hint(origin->ID(), Hints::MoveFrom);
  // The allied player's ID may be empty. The test of `mover` below skips it, so that pieces
  // without an owner aren't taken for an ally's.
  for (const AccountID& mover : {entities.GetActiveLocalPlayerID(), move->alliedPlayer}) {
    const auto figure = std::ranges::find_if(origin->Children(), [&](const EntityComponent* piece) {
      return mover && piece->OwningPlayerID() == mover &&
             Is(*piece, KavonEntityFlags::Warrior | KavonEntityFlags::Pawn);
    });
    if (figure != origin->Children().end()) hint((*figure)->ID(), Hints::MoveFrom);
  }
}

void KavonSelectionCommand::showPromptLine() {
  responder.OnPromptLine.Raise(node.get());
  // The Ref becomes null if the responder is destroyed first, since effects are released even
  // then.
  keep(Subscription(this, [line = Ref<KavonSelectionResponder>(&responder)](void*) {
    if (line) line->OnPromptLine.Raise(nullptr);
  }));
}

EntityComponent& KavonSelectionCommand::temporary(EntityComponent& entity) {
  // Holds the ID and not the reference, because the entity or the whole match may be gone by the
  // time the step is left.
  keep(Subscription(this, [id = entity.ID()](void*) {
    if (KavonEntities* tree = TryMatchEntities()) tree->Remove(id);
  }));
  return entity;
}

void KavonSelectionCommand::display(KavonModalScope scope, std::shared_ptr<SelectionPrompt> prompt) {
  // From here on HasPrompt() is true, and the responder treats the step as one answered in a
  // prompt.
  displayed = prompt;
  prompt->Step = node;
  // Withdrawal is arranged before the prompt is started, and the lambda shares ownership, so the
  // prompt outlives its display until the step is left.
  keep(Subscription(this, [prompt](void*) { prompt->Withdraw(); }));
  displaying = Execute(DisplayKavonPrompt(scope, prompt));
}

bool KavonSelectionCommand::closed() const { return displayed && (displayed->Resolved() || displaying.Ended()); }

Steps<Wait> KavonSelectionCommand::untilNoticed() {
  // Outside their turn, players may be clicking on their hand when the prompt opens over it. In a battle, they may be
  // pressing to hurry it on.
  const bool surprises =
      !IsOwnTurn() || entities.Playmat()->GetOne<CombatInfoData>().InBattle() || BattleDirector::WasJustHurried();
  // Without a surprise, taps count at once, even before the prompt has been seen.
  selectionAllowed = !surprises;
  displayed->ComesAsSurprise = surprises;
  while (!displayed->TheySeenMe && !closed()) co_yield NextFrame{};
  if (surprises) {
    co_yield RealSeconds{secondsToNotice};
    // Also discards presses that began during the wait. If the prompt is seen at 30.0, a press
    // from 30.4 to 30.6 is ignored, because it began before 30.5.
    allowedSince = Clock::Main().UnscaledTime();
  }
  displayed->ComesAsSurprise = false;
  selectionAllowed = true;
}

Steps<Wait> KavonSelectionCommand::untilResolved() {
  while (!closed()) co_yield NextFrame{};
  displayed->Withdraw();
  // The player may have left this step in the frame in which the prompt closed, by pressing a button of the HUD. Then
  // this waits until the command is interrupted, so that it doesn't answer the next step by mistake.
  while (node->Root().Closed() || &node->Root().Current() != node.get()) co_yield NextFrame{};
}

void KavonSelectionCommand::answer(EntityID entity) const {
  // The choice must be made before Advance(), which finishes the step with what is selected.
  list().Select(entity);
  node->Root().Advance();
}

void KavonSelectionCommand::answer(int number) const {
  nodeAs<ISingleIntegerChoice>().Select(number);
  node->Root().Advance();
}

void KavonSelectionCommand::decline() const {
  // Going back is preferred where both are possible, so a dismissed prompt doesn't commit the
  // player to an empty choice.
  if (MayLeave(*node)) return node->Root().Cancel();
  if (node->MayAdvance()) return node->Root().Advance();
  LogError("The prompt of a question of the kind \"{}\" has ended without the answer that it needs.", node->Kind());
  ReportStuckMatch();
}

bool KavonSelectionCommand::takeOnlyChoice() const {
  const std::vector<EntityID> offered = list().AvailableSelections();
  // If the player may cancel, even a single offer is a real decision and is shown. Otherwise one
  // entity is answered at once, while none or two return false.
  if (node->MayCancel() || offered.size() != 1) return false;
  answer(offered.front());
  return true;
}

std::string KavonSelectionCommand::promptText() const {
  // A prompt with an empty ID counts as missing. If the step has such a prompt and the question
  // has a real one, the question's text is returned.
  for (const auto& prompt : {node->Prompt(), node->Root().Prompt()})
    if (prompt && !prompt->id.empty()) return prompt->DisplayText();
  return {};
}

Factions KavonSelectionCommand::localFaction() const {
  return entities.GetActiveLocalPlayer()->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid);
}

void SelectionCommands::Register(const std::string& kind, Maker maker) { commandsByKind()[kind] = std::move(maker); }

std::set<std::string> SelectionCommands::Kinds() {
  std::set<std::string> kinds;
  for (const auto& [kind, maker] : commandsByKind()) kinds.insert(kind);
  return kinds;
}

SelectionCommandPtr SelectionCommands::Create(SelectionNode& node) {
  if (const auto row = commandsByKind().find(node.Kind()); row != commandsByKind().end()) return row->second(node);
  if (node.As<IEntityListSelection>()) return std::make_shared<BasicEntityListSelectionCommand>(node);
  // The responder logs the kind and reports a stuck match when it gets nullptr.
  return nullptr;
}

}  // namespace client::match

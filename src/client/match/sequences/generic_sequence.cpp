#include "client/match/sequences/generic_sequence.h"

#include <algorithm>
#include <exception>

#include "client/match/effects/effect_commands.h"
#include "client/match/effects/effect_looks.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/sequences/group_command.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "client/ui/entities/entity_commands.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "game/match/presentation_names.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// The pause after something that has to be read, on another player's turn.
constexpr double secondsToRead = 0.3;

// Returns whether an animation shows a card or a caption. These disappear afterwards, so the player needs time to read
// them.
bool isToBeRead(const CommandPtr& animation) {
  const auto* effect = dynamic_cast<const KavonPlayFXUnit*>(animation.get());
  const EffectLook* look = effect ? FindEffectLook(effect->FXName) : nullptr;
  return look && (effect->FXName == FXNames::PresentEntity || !look->caption.empty());
}

// Runs `steps`; if they throw, logs that and runs `instead`.
Steps<Wait> orAfterFailure(Steps<Wait> steps, Steps<Wait> instead) {
  try {
    co_yield Each(std::move(steps));
    co_return;
  } catch (...) {
    LogException(std::current_exception());
  }
  co_yield Each(std::move(instead));
}

bool isShown(EntityID pile) { return ViewManager::Get().FindContainer(pile); }

}  // namespace

Steps<Wait> PlayToEnd(CommandPtr command) {
  try {
    co_yield Each(StepsOf(command));
  } catch (...) {
    LogException(std::current_exception());
  }
}

Steps<Wait> PlayTogether(std::vector<CommandPtr> commands) {
  std::vector<RoutineHandle> playing;
  for (const CommandPtr& command : commands) playing.push_back(Finder::FindOrThrow<MatchCommandQueue>().Start(command));
  while (!std::ranges::all_of(playing, &RoutineHandle::Ended)) co_yield NextFrame{};
}

// If executeSequence() throws, the generic steps run. They only do what is left, because a command that has run does
// nothing when it runs again.
Steps<Wait> KavonGenericSequence::execute() {
  return orAfterFailure(executeSequence(), KavonGenericSequence::executeSequence());
}

Steps<Wait> KavonGenericSequence::PlayAnimations() {
  return orAfterFailure(runAnimationCommands(animations), KavonGenericSequence::runAnimationCommands(animations));
}

Steps<Wait> KavonGenericSequence::executeSequence() {
  co_yield Each(fold());
  if (!RunAnimations) co_return;
  const Subscription normalPace = concernsPlayer() ? TurnPace::Get().HoldNormalPace() : nullptr;
  const bool speaks = std::ranges::any_of(animations, isToBeRead);
  co_yield Each(PlayAnimations());
  if (speaks && !IsOwnTurn()) co_yield Seconds{secondsToRead};
}

bool KavonGenericSequence::concernsPlayer() const {
  return std::ranges::any_of(animations, [](const CommandPtr& animation) {
    if (const auto* group = dynamic_cast<const KavonMirrelGroupCommand*>(animation.get()))
      return group->TakesFromPlayer();
    const auto* inner = dynamic_cast<const PlaySequenceAnimationCommand*>(animation.get());
    const auto* generic = inner ? dynamic_cast<const KavonGenericSequence*>(inner->sequence.get()) : nullptr;
    return generic && generic->concernsPlayer();
  });
}

Steps<Wait> KavonGenericSequence::runAnimationCommands(std::vector<CommandPtr> commands) {
  for (const CommandPtr& command : commands) co_yield Each(PlayToEnd(command));
}

Steps<Wait> KavonGenericSequence::fold() {
  while (folded < sequence.size()) {
    const CommandPtr child = sequence[folded++];
    if (auto* handler = dynamic_cast<ISequenceAttributeHandler*>(child.get())) {
      CatchAndLog([&] { handler->HandleAttributes(name, Attributes()); });
    }

    if (const auto move = std::dynamic_pointer_cast<MirrelEntityMovedCommand>(child)) {
      foldMove(move);
    } else if (dynamic_cast<IKavonFXCommand*>(child.get())) {
      animations.push_back(child);
    } else if (const auto inner = std::dynamic_pointer_cast<IKavonAnimationSequence>(child)) {
      inner->RunAnimations = false;
      if (auto* generic = dynamic_cast<KavonGenericSequence*>(inner.get())) generic->movedTo = movedTo;
      co_yield Each(PlayToEnd(child));
      animations.push_back(std::make_shared<PlaySequenceAnimationCommand>(inner));
    } else {
      co_yield Each(PlayToEnd(child));
      if (auto* known = dynamic_cast<MirrelEntityIntroducedCommand*>(child.get())) foldIntroduction(known->entityID);
    }
  }
}

// Adds the move to a group of moves. The move changes the entity tree when the group plays.
//
// If neither of the move's piles is on the screen, the move needs no animation. It still isn't applied at once, because
// it could overtake an earlier move of the same entity, or get a wrong position in the pile. Instead, it is added to
// the last animation if that is a group, even one for other piles, or else to a new group.
void KavonGenericSequence::foldMove(const std::shared_ptr<MirrelEntityMovedCommand>& move) {
  const EntityID start = parentAfterMoves(move->entityID);
  (*movedTo)[move->entityID] = move->destinationID;
  KavonMirrelGroupCommand* group = lastGroup();
  if (!group || isShown(start) || isShown(move->destinationID)) {
    group = &groupFor(start, move->destinationID);
    group->AddToCommand(move->entityID, move->positionInParent);
  }
  group->HoldBack(move);
}

void KavonGenericSequence::foldIntroduction(EntityID entity) {
  if (const EntityID pile = parentAfterMoves(entity); isShown(pile)) groupFor({}, pile).AddToCommand(entity);
}

// Returns the last animation if it is a group for these two piles, otherwise a new group.
KavonMirrelGroupCommand& KavonGenericSequence::groupFor(EntityID start, EntityID dest) {
  if (KavonMirrelGroupCommand* last = lastGroup(); last && last->startId == start && last->destId == dest) return *last;
  const auto group = std::make_shared<KavonMirrelGroupCommand>(start, dest);
  group->HandleAttributes(name, Attributes());
  animations.push_back(group);
  return *group;
}

KavonMirrelGroupCommand* KavonGenericSequence::lastGroup() const {
  return animations.empty() ? nullptr : dynamic_cast<KavonMirrelGroupCommand*>(animations.back().get());
}

EntityID KavonGenericSequence::parentAfterMoves(EntityID id) const {
  if (const auto moved = movedTo->find(id); moved != movedTo->end()) return moved->second;
  const EntityComponent* entity = MatchEntities().Find(id);
  return entity && entity->Parent() ? entity->Parent()->ID() : EntityID();
}

}  // namespace client::match

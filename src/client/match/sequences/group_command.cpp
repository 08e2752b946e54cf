/*
 * Plays a group of moves between two piles as one animation. execute() applies the held-back moves
 * to the entity tree, finds the containers of both piles, collects a view for each unit in
 * `context` and lets moveViews() fly them. If the destination isn't on the screen, the views
 * vanish instead. HandleAttributes() has to come before execute(), because the sound, the anchors
 * and the paths depend on the names and overrides that it stores.
 */
#include "client/match/sequences/group_command.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/match/data/template_lookup.h"
#include "client/match/effects/table_sounds.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/effect_units.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "client/ui/moves/path_animator.h"
#include "client/ui/views/container_view.h"
#include "client/ui/views/view_manager.h"
#include "game/attributes.h"
#include "runtime/log.h"

namespace client::match {

KavonMirrelGroupCommand::KavonMirrelGroupCommand(EntityID startId, EntityID destId)
    : MirrelMoveCommand(std::make_shared<KavonMoveContext>()), startId(startId), destId(destId) {}

EntityComponent* KavonMirrelGroupCommand::StartingPile() const { return MatchEntities().Find(startId); }

EntityComponent* KavonMirrelGroupCommand::DestinationPile() const { return MatchEntities().Find(destId); }

bool KavonMirrelGroupCommand::IsMoveFor(EntityID id) const { return std::ranges::count(units, id, &Unit::entity) > 0; }

// Between piles off the board, the owners of the piles decide: a card that goes from a local
// player's hand to a remote player's pile counts, but one that stays among the local player's
// piles doesn't. From the board, one piece of a local player is enough. A missing pile, as with
// introductions, or a destination on the board gives false.
bool KavonMirrelGroupCommand::TakesFromPlayer() const {
  const EntityComponent *start = StartingPile(), *dest = DestinationPile();
  if (!start || !dest || Is(*dest, KavonEntityFlags::BoardNode)) return false;
  if (!Is(*start, KavonEntityFlags::BoardNode))
    return IsPlayedHere(start->OwningPlayerID()) && !IsPlayedHere(dest->OwningPlayerID());
  return std::ranges::any_of(units, [](const Unit& unit) {
    const EntityComponent* entity = MatchEntities().Find(unit.entity);
    return entity && IsPlayedHere(entity->OwningPlayerID());
  });
}

void KavonMirrelGroupCommand::ApplyMoves() {
  // The list is emptied first, so a later call doesn't apply the moves again. Each move has its
  // own CatchAndLog(), so one that throws doesn't stop those after it.
  for (const CommandPtr& held : std::exchange(moves, {})) CatchAndLog([&] { held->Step(); });
}

void KavonMirrelGroupCommand::SkipToEnd() {
  // The tree has to change first, because the piles are then initialized again from their data.
  ApplyMoves();
  const ViewManager& views = ViewManager::Get();
  if (!views.FindContainer(destId)) letVanish();
  for (const EntityID pile : {startId, destId})
    if (ContainerView* shown = views.FindContainer(pile)) shown->Init(shown->Data(), shown->Parent());
}

// If a unit was to go from A to B, but the tree already has it in C, it is dropped here. Units
// whose entity no longer exists stay in the list, and execute() passes over them.
void KavonMirrelGroupCommand::DropWhatHasMovedOn() {
  std::erase_if(units, [this](const Unit& unit) {
    const EntityComponent* entity = MatchEntities().Find(unit.entity);
    return entity && entity->Parent() != DestinationPile();
  });
}

void KavonMirrelGroupCommand::HandleAttributes(const std::string& sequenceName, const ReadOnlyAttributes& attributes) {
  context->sequenceName = sequenceName;
  sources = attributes.GetAttributeValue(KavonAttributes::AnimationSourceOverrides);
  destinations = attributes.GetAttributeValue(KavonAttributes::AnimationDestinationOverrides);
  sequenceNames = attributes.GetAttributeValue(KavonAttributes::VfxSequenceNameOverrides);
  for (std::string& tag : attributes.GetAttributeValue(KavonAttributes::VFXTags, {})) {
    move().VFXFlavors.insert(std::move(tag));
  }
}

std::string KavonMirrelGroupCommand::ToString() const {
  return fmt::format("[KavonMirrelGroupCommand {} {}]", context->sequenceName, context->views.size());
}

Steps<Wait> KavonMirrelGroupCommand::execute() {
  // This comes before every early return, so the tree changes even if nothing can be shown. It
  // also lets gather() and emptiesItsStack() see the piles as they are after the moves.
  ApplyMoves();
  const ViewManager& views = ViewManager::Get();
  context->start = views.FindContainer(startId);
  context->dest = views.FindContainer(destId);
  if (context->start || context->dest) sound();
  if (!context->dest) co_return letVanish();

  context->newSize = static_cast<int>(context->dest->Views().size());
  for (const Unit& unit : units) {
    // Another command of the same sequence may have destroyed the entity.
    if (EntityComponent* entity = MatchEntities().Find(unit.entity)) gather(unit, *entity);
  }
  if (context->views.empty()) co_return;
  views.AddPathToContext(*context);

  // A unit whose previous move hasn't been shown yet is still in a pile that it left earlier, not in `start`. That pile
  // must be laid out again, too.
  std::vector<Ref<ContainerView>> alsoLeft;
  // The holders have to be noted before moveViews() takes the views out of them. They are kept as
  // Refs and checked afterwards, because a pile may disappear during the animation.
  for (const auto& view : context->views) {
    ContainerView* holder = view ? view->Holder() : nullptr;
    if (holder && holder != context->start.Get() && holder != context->dest.Get()) alsoLeft.emplace_back(holder);
  }
  const std::size_t shown = context->views.size();
  co_yield Each(moveViews());
  if (IsOwnHand(destId)) TurnPace::Get().GiveTimeToRead(shown);
  for (const Ref<ContainerView>& pile : alsoLeft) {
    if (pile) pile->LayoutViews();
  }
}

void KavonMirrelGroupCommand::sound() const {
  const EntityComponent* first = units.empty() ? nullptr : MatchEntities().Find(units[0].entity);
  const EntityComponent* dest = DestinationPile();
  // The first unit stands for the whole group, so a group makes one sound however many units it
  // has.
  if (first && dest) PlayTableSound(SoundOfMove(context->sequenceName, *first, StartingPile(), *dest));
}

void KavonMirrelGroupCommand::gather(const Unit& unit, EntityComponent& entity) {
  UnitView* view = viewThatMoves(entity);
  if (!view) return;
  // A negative position means that none was given. The entity's index in its pile, which
  // ApplyMoves() has already updated, is used instead.
  const int position =
      unit.position < 0 && entity.Parent() ? entity.Parent()->Children().IndexOf(&entity) : unit.position;
  // The position counts all children of the pile, even those that it doesn't show, so it may be too high.
  const int lastSlot = context->start == context->dest ? context->newSize - 1 : context->newSize;
  // With a `newSize` of 4 and a position of 6, a unit from another pile gets slot 4, behind the
  // last view. Within the same pile it gets slot 3, because the unit itself is one of the 4.
  AddView(std::min(position, lastSlot), *view);
  if (const std::string* name = sequenceNames ? sequenceNames->Find(unit.entity) : nullptr) {
    // The name applies to the whole context, so if several units have an override, the last one
    // gathered decides.
    context->sequenceName = *name;
  }
}

// Returns the view that will move, and creates it if necessary; null if there is nothing to show.
UnitView* KavonMirrelGroupCommand::viewThatMoves(EntityComponent& entity) {
  ViewManager& views = ViewManager::Get();
  // Without a starting pile, the entity is only being introduced, so a view that already exists
  // has nowhere to come from and stays as it is.
  if (views.HasViewFor(entity.ID())) return startId ? views.RegenerateViewFor(entity.ID()) : nullptr;
  if (context->dest->ViewForComponent(&entity)) return nullptr;

  if (ContainerView* start = context->start.Get()) {
    // The new view is put into the starting pile, so that it has a place there to fly from.
    UnitView& view = start->CreateView(entity);
    start->AddView(view, -1);
    return &view;
  }
  UnitView& view = context->dest->CreateView(entity);
  // With no starting pile on the screen, the view is created at its destination. The request keeps
  // it hidden until setsOff() erases it.
  hidden[&view] = view.Request({.Parent = view.Object().Parent(), .MoveLayer = context->MoveLayer, .Show = false});
  return &view;
}

void KavonMirrelGroupCommand::letVanish() {
  for (const Unit& unit : units) {
    auto* view = dynamic_cast<UnitView*>(ViewManager::Get().Find(unit.entity));
    if (view && view->Holder()) view->UnparentAndDespawn();
  }
  // SkipToEnd() can call this before execute() has set `start`. It then initializes the starting
  // pile itself.
  if (context->start) context->start->LayoutViews();
}

bool KavonMirrelGroupCommand::setsOff(UnitView& view) {
  hidden.erase(&view);
  return true;
}

void KavonMirrelGroupCommand::aim(UnitView& view, Flight& flight) {
  flight.from = anchorFor(sources, view.EntityId());
  if (SceneObject* anchor = anchorFor(destinations, view.EntityId())) {
    flight.parent = anchor;
    // The place was meant for the pile, so it is cleared when the flight ends at an anchor
    // instead.
    flight.place = {};
  }
  // This command may end long before the unit arrives. So each arrival lays out the destination pile again.
  flight.onComplete = [dest = context->dest] {
    // The lambda holds a copy of the reference instead of `this`, and checks it because the pile
    // may be gone on arrival.
    if (dest) dest->LayoutViews();
  };
  // If three equal pieces leave a clearing together, the tree has already lost all three, and
  // emptiesItsStack() would be true for each. Only the last view gets the flavor. The path is then
  // looked up again, because execute() did that before the flavor was there.
  if (context->views.back().Get() == &view && emptiesItsStack(*view.Data())) {
    move().VFXFlavors.insert("LastInStack");
    ViewManager::Get().AddPathToContext(*context);
  }
}

// `remap` can name another entity, whose view `entity` should fly from or to. Returns an object in that view, or
// nullptr.
SceneObject* KavonMirrelGroupCommand::anchorFor(const Remap& remap, EntityID entity) const {
  const EntityID* other = remap ? remap->Find(entity) : nullptr;
  EntityView* view = other ? ViewManager::Get().Find(*other) : nullptr;
  if (!view) return nullptr;
  const auto* anchors = view->Object().FindBelow<EntityFXLocator>();
  SceneObject* anchor = anchors ? anchors->GetFXTransform(context->sequenceName) : nullptr;
  // A view without a locator, or without an anchor for this sequence, is used as a whole.
  return anchor ? anchor : &view->Object();
}

// Returns whether the entity has left a clearing in which no piece with the same look remains.
bool KavonMirrelGroupCommand::emptiesItsStack(const EntityComponent& entity) const {
  const EntityComponent* start = StartingPile();
  const auto* look = entity.TryGetOne<TemplateLookupData>();
  // A starting pile that isn't a clearing, or doesn't exist, ends the check here, before `start`
  // is dereferenced.
  if (!look || !std::ranges::count(MatchEntities().Clearings(), start)) return false;
  // The moved pieces are no longer among the children, so a clearing that is now empty gives true.
  // Pieces without TemplateLookupData don't count as equal.
  return std::ranges::none_of(start->Children(), [&](const EntityComponent* piece) {
    const auto* other = piece->TryGetOne<TemplateLookupData>();
    return other && std::ranges::equal(other->Flavors(), look->Flavors());
  });
}

}  // namespace client::match

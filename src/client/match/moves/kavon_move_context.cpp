/*
 * Describes a move as a set of keywords and chooses its path by them. WithMoveContext() gathers
 * words from the move, its piles and the state of the match. AddPathToContext() adds words for the
 * entity and its owner, then writes the chosen path and its stagger into the same context. The
 * words form a set, so a word that several sources supply counts once.
 */
#include "client/match/moves/kavon_move_context.h"

#include <algorithm>

#include "client/match/data/playmat_data.h"
#include "client/match/layouts/layout_pile.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/battle_form.h"
#include "foundation/json/json.h"
#include "game/attributes.h"

namespace client::match {
namespace {

using Words = OrderedSet<std::string>;

std::string pileName(const ContainerView& pile) {
  // A pile with neither a destinationID nor an entity has an empty name, which leaves just "To" or
  // "From" as the keyword.
  return pile.destinationID.empty() && pile.Data() ? pile.Data()->EntityName() : pile.destinationID;
}

bool pileIs(const ContainerView& pile, const std::string& flavor) {
  const auto* flavors = pile.Object().Find<PileFlavors>();
  return (flavors && flavors->Has(flavor)) || (flavor == "Hidden" && dynamic_cast<const HiddenPile*>(&pile));
}

AccountID ownerOfView(const EntityView* view) {
  return view && view->Data() ? view->Data()->OwningPlayerID() : AccountID();
}

void addPiles(Words& words, const ContainerView* start, const ContainerView& dest) {
  words.insert(start ? "Move" : "Introduce");
  words.insert("To" + pileName(dest));
  if (!start) return;
  words.insert("From" + pileName(*start));
  // Only the start's list of neighbors is read. A move from A to B is "OnRiver" if the
  // RiverNeighbors of A contain the ID of B, whatever the list of B says.
  if (start->Data() &&
      std::ranges::count(OrEmpty(start->Data()->GetAttributeValue(KavonAttributes::RiverNeighbors)), dest.EntityId()))
    words.insert("OnRiver");
  for (const char* flavor : {"Hidden", "PnPOpponent"})
    if (pileIs(*start, flavor) && pileIs(dest, flavor)) words.insert(flavor);
}

void addBattle(Words& words, const CombatInfo& battle, const MoveContext& move, const EntityView* anchor) {
  AccountID parties[] = {ownerOfView(move.start.Get()), ownerOfView(move.dest.Get())};
  // The anchor's owner stands in only if both piles are without an owner. A move from the
  // attacker's pile to the defender's gets both words.
  if (!parties[0] && !parties[1]) parties[0] = ownerOfView(anchor);
  for (const AccountID party : parties) {
    // The test for an empty ID keeps a pile without an owner from matching a side whose ID is
    // empty too.
    if (party && party == battle.attacker) words.insert("Attacker");
    if (party && party == battle.defender) words.insert("Defender");
  }
  if (UseQuickBattle()) words.insert("QuickBattle");
}

}  // namespace

TemplateFlavorContext WithMoveContext(TemplateFlavorContext context, const MoveContext& move) {
  Words& words = context.Flavors;
  const auto* kavon = dynamic_cast<const KavonMoveContext*>(&move);
  const EntityView* anchor = kavon ? kavon->FXAnchorView.Get() : nullptr;

  if (!move.sequenceName.empty()) words.insert(move.sequenceName);
  // A move with a start but no destination gets no pile words here, and no "At" word below either.
  if (move.dest) addPiles(words, move.start.Get(), *move.dest);
  if (!move.start && !move.dest && anchor && anchor->Data()) words.insert("At" + anchor->Data()->EntityName());
  if (kavon)
    for (const std::string& flavor : kavon->VFXFlavors) words.insert(flavor);

  // Before the match has arrived there is no playmat to ask, so its words are left out instead of
  // throwing.
  if (const KavonEntities* entities = TryMatchEntities()) {
    const EntityComponent& playmat = *entities->Playmat();
    if (const auto* combat = playmat.TryGetOne<CombatInfoData>(); combat && combat->InBattle())
      addBattle(words, combat->Record(), move, anchor);
    for (const std::string& tag : playmat.GetAttributeValue(KavonAttributes::DisabledMoveTags, {})) words.insert(tag);
  }
  return context;
}

TemplateFlavorContext WithCameraMoveContext(TemplateFlavorContext context, vec3 from, vec3 to) {
  const auto levelOf = [](float height) {
    return height <= 7 ? "Low" : height <= 15 ? "Mid" : height <= 25 ? "High" : "Strategic";
  };
  // The bounds differ in kind: a distance of 2 is still "Tiny", but 6 is already "Medium" and 10
  // is "Far". Heights include their upper bound. A flight straight down from height 20 to 10
  // therefore gives "DistanceFar", "FromHigh" and "ToMid".
  const float distance = glm::distance(from, to);
  const char* const way = distance <= 2 ? "Tiny" : distance < 6 ? "Near" : distance < 10 ? "Medium" : "Far";
  context.Flavors.insert(std::string("Distance") + way);
  context.Flavors.insert(std::string("From") + levelOf(from.y));
  context.Flavors.insert(std::string("To") + levelOf(to.y));
  return context;
}

void FlavoredPathProvider::AddPathToContext(MoveContext& context) {
  TemplateFlavorContext wanted = WithMoveContext({}, context);
  EntityComponent* subject = !context.views.empty() && context.views[0] ? context.views[0]->Data() : nullptr;
  if (subject) wanted = WithEntityContext(std::move(wanted), *subject);
  // Must follow the entity words: the destination's entity stands in for the ownership words only,
  // and must not describe itself as the thing that moves.
  if (!subject && context.dest) subject = context.dest->Data();
  if (subject) wanted = WithOwnershipContext(std::move(wanted), *subject, MatchEntities().GetActiveLocalPlayer());

  context.Path = ChooseTemplate(*this, "match/paths", wanted);
  // Without MultiMoveData the stagger is reset, so a context that is used again doesn't keep the
  // delays of its former path.
  const auto* several = context.Path ? PoolManager::Get().Prototype(context.Path).Find<MultiMoveData>() : nullptr;
  context.stagger = several ? Stagger{several->minimumStaggerDelay, several->maximumStaggerDelay} : Stagger{};
}

DESCRIBE_RECORD(FlavoredPathProvider, void)
DESCRIBE_RECORD(MultiMoveData, void, MEMBER(minimumStaggerDelay, "minimumStaggerDelay"),
                MEMBER(maximumStaggerDelay, "maximumStaggerDelay"), MEMBER(FXUnitCount, "fxUnitCount"))

}  // namespace client::match

/*
 * Compares what is sighted on the screen with the entities, prompts and hints that the client
 * holds, and words each mismatch as a sentence. The checks only read state and return their
 * findings, so the caller decides when to run them and what to do with the faults. Two of them
 * belong together: PromptCopies() is called while a question is open, and its result goes to
 * Leftovers() once the question is closed. Prompts and card faces may show copies, so entities are
 * mostly compared by RealID().
 */
#include "support/player/audit.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/match/data/presentation_data.h"
#include "client/match/data/template_lookup.h"
#include "client/match/hud/ability_buttons.h"
#include "client/match/hud/undo_button.h"
#include "client/match/magnifier/beside.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choices.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/offers.h"
#include "client/match/selection/responder.h"
#include "client/match/sequences/watching.h"
#include "client/shell/prompts/prompter.h"
#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/views/unit_view.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "platform/ui/selectable.h"
#include "platform/window/window.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

using Kind = KavonEntityFlags;

// Pieces are interchangeable if they have the same parent and the same flavors in the same order.
// Two equal warriors in different places are not alike, because choosing one means choosing its
// place.
bool looksLike(const EntityComponent& piece, const EntityComponent& other) {
  const auto *mine = piece.TryGetOne<TemplateLookupData>(), *theirs = other.TryGetOne<TemplateLookupData>();
  return mine && theirs && piece.Parent() == other.Parent() && std::ranges::equal(mine->Flavors(), theirs->Flavors());
}

bool holds(const IPrompt& prompt, EntityID entity) {
  const auto* shown = dynamic_cast<const EntitiesPrompt*>(&prompt);
  // The choices of a prompt can be copies with IDs of their own, so each is traced back to the
  // entity it represents.
  return shown && std::ranges::count(shown->Choices, entity, [](const auto* copy) { return RealID(*copy); }) > 0;
}

// Returns whether a prompt holds the entity, on any page, since the player can turn the pages.
bool isInAPrompt(EntityID offered) {
  return std::ranges::any_of(OpenPrompts(), [&](const IPrompt* prompt) { return holds(*prompt, offered); });
}

// Returns whether an open prompt reveals the card because of a card's power or an outrage.
bool isBeingRevealed(EntityID card) {
  return std::ranges::any_of(OpenPrompts(), [&](const IPrompt* prompt) {
    return std::ranges::count(prompt->TemplateLookupTags, "RevealHand") > 0 && holds(*prompt, card);
  });
}

// Judges the card by where it is and who is looking. Cards without a player, and cards of a player
// outside the hand and the supporters, are open to everyone. The exceptions come before the viewer
// is considered, so they also hold during a computer's turn.
bool isSecret(EntityComponent& card) {
  const EntityComponent* holder = GetParentPlayer(card);
  if (!holder) return false;
  const bool isInHand = card.Parent()->EntityName() == EntityNames::Hand;
  if (!isInHand && card.Parent()->EntityName() != EntityNames::Supporters) return false;
  // This faction plays with an open hand. Its supporters are not exempt, which is why the place is
  // checked as well.
  if (isInHand && holder == MatchEntities().GetPlayerByFaction(Factions::EbblingCompany)) return false;
  if (std::ranges::count(holder->GetAttributeValue(KavonAttributes::RevealedHand, {}), card.ID()) > 0) return false;
  // During a computer's turn, any of the players may be watching the screen, so the cards of all players are secret.
  const EntityComponent* viewer = MatchEntities().GetActiveLocalPlayer();
  // On a person's turn, the person's own cards are open, and those of others are secret unless a
  // prompt is revealing them.
  return IsComputer(*viewer) || (holder != viewer && !isBeingRevealed(card.ID()));
}

}  // namespace

// Accepts three kinds of match: the entity or a copy of it, the holder of an offered ability, and
// a glowing piece that looks like the offered one. If one of five equal warriors in a clearing is
// offered, any of the five that glows will do.
bool StandsFor(const Sighted& seen, const EntityComponent& offered) {
  if (!seen.entity) return false;
  if (RealID(*seen.entity) == offered.ID()) return true;
  // An ability is reached through the entity two levels above it. If that is a player, it must
  // glow, since a player is in sight for other reasons too.
  if (Is(offered, Kind::Ability))
    return seen.entity == offered.Parent()->Parent() && (seen.glows || !Is(*seen.entity, Kind::Player));
  return seen.glows && Is(offered, Kind::Warrior | Kind::Token) && looksLike(offered, *seen.entity);
}

std::vector<std::string> OffersWithoutAWay(const SelectionNode& step, const std::vector<Sighted>& sighted) {
  std::vector<std::string> faults;
  const KavonSelectionResponder& responder = KavonSelectionResponder::Get();
  // The undo is checked by the text of its button, because no piece on the board stands for it.
  // The loop over the offers skips it for this reason.
  if (OffersUndo(step) && responder.ValidateSelection(UndoAbilityID()) &&
      std::ranges::none_of(sighted, [](const Sighted& seen) { return seen.Says("undo"); }))
    faults.push_back("The undo is offered, but no button for it can be reached");
  for (const Sighted& seen : sighted)
    if (seen.glows && !seen.object->FindBelow<Selectable>())
      faults.push_back(seen.object->Name() + " glows, but keys can't reach it");
  // A step that isn't a list has no entities to look for, so the check can only ask for some open
  // prompt.
  const auto* list = step.As<IEntityListSelection>();
  if (!list && OpenPrompts().empty()) faults.push_back("No prompt asks");
  for (const EntityID& id : list ? list->AvailableSelections() : std::vector<EntityID>()) {
    const EntityComponent& offered = MatchEntities()[id];
    // Skips what needs no place on the board: the undo, entities that a prompt holds on any page,
    // and choices that the responder or the lesson refuses at the moment.
    if (id == UndoAbilityID() || isInAPrompt(id) || !responder.ValidateSelection(id) || LessonKeepsBack(id)) continue;
    if (std::ranges::none_of(sighted, [&](const Sighted& seen) { return StandsFor(seen, offered); }))
      faults.push_back(fmt::format("{} is offered, but can't be chosen on the screen", offered.GetPath()));
  }
  return faults;
}

std::vector<std::string> FocusFlaws(const std::vector<Sighted>& sighted) {
  const auto* keys = dynamic_cast<const CompositeInputModule*>(EventSystem::Current()->CurrentModule());
  // Without a lasting selection, as the input module reports it, no focus is expected, so there is
  // nothing to check.
  if (!keys || !keys->AllowPersistentSelection()) return {};
  const SceneObject* selected = EventSystem::Current()->Selected();
  if (!selected) return {"The focus is on nothing"};
  const auto isSensible = [&](const Sighted& seen) {
    // The focus may be on the sighted object or on a control inside it. A button within a glowing
    // card thus counts as the card.
    if (!seen.object || (seen.object.Get() != selected && !selected->IsBelow(*seen.object))) return false;
    return seen.glows || seen.Says("phasebutton") || selected->Find<AbilityButton>() || selected->Find<UndoButton>() ||
           selected->FindAbove<KavonGenericPrompter>();
  };
  if (std::ranges::any_of(sighted, isSensible)) return {};
  return {"With a new question, the focus is on " + selected->Name()};
}

std::vector<std::string> LessonFlaws() {
  std::vector<std::string> faults;
  const std::vector<SightedMark> marks = MarksOnScreen();
  const Rect window = Rect::Between(vec2(0), Window::Main().Size());
  // Returns the part of the first area that lies in the second, so the order of the arguments
  // matters. A mark of 100 by 50 with a strip of 20 by 50 under a dialog gives 0.2, however large
  // the dialog is.
  const auto share = [](const Rect& part, const Rect& cover) {
    const Rect both = part.Intersection(cover);
    return both.width * both.height / (part.width * part.height);
  };
  for (const SightedDialog& dialog : DialogsOnScreen()) {
    if (share(dialog.area, window) < 0.999f) faults.push_back("A dialog leaves the window: " + dialog.key);
    for (const SightedMark& mark : marks)
      if (share(mark.area, dialog.area) > 0.05f) faults.push_back(fmt::format("{} covers {}", dialog.key, mark.name));
    for (const ZarqManager* magnifier : Scenes::Main().FindAll<ZarqManager>())
      if (magnifier->Shown() && share(dialog.area, ScreenAreaOf(*magnifier->Shown())) > 0.05f)
        faults.push_back("The magnifier covers " + dialog.key);
  }
  for (const SightedMark& mark : marks)
    if (!(share(mark.area, window) > 0.6f)) faults.push_back(mark.name + " is marked, but not in the window");
  return faults;
}

std::vector<std::string> SecretsOnScreen() {
  std::vector<std::string> faults;
  for (const EntityView* face : OpenCardFaces()) {
    // A face can show a copy, but the secret is the real card, whose place and holder decide.
    // Faces without a real card in the match are skipped.
    EntityComponent* card = MatchEntities().Find(RealID(*face->Data()));
    if (!card || !isSecret(*card)) continue;
    std::string place;
    // Walks up to the root and puts each name in front, so the fault shows where in the scene the
    // card lies.
    for (const SceneObject* object = &face->Object(); object; object = object->Parent())
      place = "/" + object->Name() + place;
    faults.push_back(fmt::format("The secret {} is shown at {}", card->GetPath(), place));
  }
  return faults;
}

std::vector<EntityID> PromptCopies() {
  std::vector<EntityID> copies;
  // A copy has no parent and either stands for an entity with another ID or carries the index of
  // an option. Entities with a parent are part of the match and are left out.
  for (const auto& [id, entity] : MatchEntities().All())
    if (!entity->Parent() && (RealID(*entity) != id || entity->Has<EntityIndexData>())) copies.push_back(id);
  return copies;
}

std::vector<std::string> Leftovers(const std::vector<EntityID>& copies) {
  std::vector<std::string> faults;
  // Works with IDs rather than pointers, since a copy that was removed as it should be can no
  // longer be accessed. Find() returns null for it.
  for (const EntityID& id : copies)
    if (const EntityComponent* copy = MatchEntities().Find(id))
      faults.push_back("A copy is left: " + copy->EntityName());
  for (const IPrompt* prompt : OpenPrompts())
    if (const auto* asking = dynamic_cast<const SelectionPrompt*>(prompt))
      if (asking->Step && !asking->Resolved()) faults.push_back("A prompt is left: " + NameOf(*prompt));
  for (const KavonHinter* hinter : Scenes::Main().FindAll<KavonHinter>())
    for (const auto hint : {Hints::Strong, Hints::Discard, Hints::MoveFrom, Hints::MoveTo, Hints::CostHint,
                            Hints::BuildingSlot, Hints::CantAffordBuild, Hints::DominanceHint})
      if (hinter->IsOn(hint)) faults.push_back(fmt::format("The hint {} is left on {}", hint, hinter->Name()));
  for (const UnitView* view : Scenes::Main().FindAll<UnitView>())
    if (std::ranges::count(view->Positions(), MoveLayers::ClickAndDrag, &UnitPosition::MoveLayer) > 0)
      faults.push_back("A place of a drag is left for " + view->Name());
  return faults;
}

}  // namespace client::match

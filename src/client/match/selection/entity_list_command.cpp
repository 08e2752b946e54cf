/*
 * Turns taps on pieces, cards and clearings into choices from a list of entities. shownFor() and
 * tappedFor() lead from an offered entity to those that stand for it on the screen, and meantBy()
 * leads back from a tap. Marks and taps both use this mapping, so what glows is also what can be
 * tapped. enterNode() sets up the marks, each accepted tap changes the list and renews them, and
 * idle() waits until nothing is left to choose and then advances the question.
 */
#include "client/match/selection/entity_list_command.h"

#include <algorithm>
#include <array>
#include <memory>
#include <string>
#include <utility>

#include "client/match/data/selection_filters.h"
#include "client/match/data/template_lookup.h"
#include "client/match/input/draggable_card.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/responder.h"
#include "client/match/selection/surroundings.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/factions/wendrik/wendrik_prompts.h"

namespace client::match {
namespace {

// Pieces stack if they have the same owner and the same flavors in the same order. `other` may
// lack the lookup data and then doesn't stack, but `piece` must have it if the owners match.
bool stacksWith(const EntityComponent& piece, const EntityComponent& other) {
  const auto* looks = other.TryGetOne<TemplateLookupData>();
  return looks && piece.OwningPlayerID() == other.OwningPlayerID() &&
         std::ranges::equal(looks->Flavors(), piece.GetOne<TemplateLookupData>().Flavors());
}

// Returns whether the player must tap the piece itself, because the chosen ability removes it. In other questions for a
// single piece on the map, only its owner and its clearing matter.
bool asksForOnePiece(const SelectionNode& node) {
  constexpr std::array abilities{game::abilities::CultConvertAbility, game::abilities::CultSanctifyAbility,
                                 game::abilities::WendrikStrikeAbility, game::abilities::LevymanAbility};
  const EntityComponent* chosen = MatchEntities().Find(ChosenFirst(node));
  return chosen && std::ranges::count(abilities, chosen->GetAttributeValue(CoreAttributes::AbilityIDAttribute)) > 0;
}

// Returns whether the player chooses whom or what to attack.
bool asksForAttack(const SelectionNode& node) {
  static const std::array<std::string, 7> questions{
      "kavon.varne.abilities.OstrelBryxAbilities.BattleAbility",
      "kavon.varne.abilities.DawnfightAbility",
      "kavon.varne.abilities.WendrikAbilities.WendrikBattleAbility",
      "kavon.varne.abilities.WendrikAbilities.WendrikStrikeAbility",
      game::WendrikPrompts::Defender,
      game::VessaPrompts::Crusade,
      game::SkerraPrompts::Resolve(DecreeTypes::Battle),
  };
  // A step inside a larger question may have no prompt, or one without an ID. The prompt of the
  // whole question then decides.
  auto prompt = node.Prompt();
  if (!prompt || prompt->id.empty()) prompt = node.Root().Prompt();
  return prompt && std::ranges::count(questions, prompt->id) > 0;
}

}  // namespace

// An ability lies two levels below its card, so the card is its parent's parent. The ability
// stands for itself if that owner is missing or is a player, or if the ability is among the active
// local player's PossibleAvailableSelections. Entities other than abilities always stand for
// themselves.
EntityComponent& BasicEntityListSelectionCommand::shownFor(EntityID offered) const {
  EntityComponent& entity = entities[offered];
  EntityComponent* const owner = entity.Parent() ? entity.Parent()->Parent() : nullptr;
  if (!owner || !Is(entity, KavonEntityFlags::Ability) || Is(*owner, KavonEntityFlags::Player)) return entity;
  const auto buttons = entities.GetActiveLocalPlayer()->GetAttributeValue(KavonAttributes::PossibleAvailableSelections);
  return std::ranges::count(OrEmpty(buttons), offered) > 0 ? entity : *owner;
}

std::vector<EntityID> BasicEntityListSelectionCommand::tappedFor(EntityID offered) const {
  const EntityComponent& shown = shownFor(offered);
  std::vector<EntityID> tapped{shown.ID()};
  const EntityComponent* place = shown.Parent();
  if (!place) return tapped;
  const bool isRivals = Is(*place, KavonEntityFlags::BoardNode) && shown.OwningPlayerID() &&
                        shown.OwningPlayerID() != entities.GetActiveLocalPlayer()->OwningPlayerID();
  // If a rival's warrior is offered and one entity may be selected, a tap on the same rival's
  // building in the clearing means the warrior, too. If two may be selected, it matters which
  // pieces they are, so only the warrior's stack counts.
  const bool asksWhose = isRivals && list().MaxToSelect() == 1 && !asksForOnePiece(Node());
  const bool isInStack = Is(shown, KavonEntityFlags::Warrior | KavonEntityFlags::Token);
  for (const EntityComponent* other : place->Children())
    if (other != &shown &&
        (asksWhose ? other->OwningPlayerID() == shown.OwningPlayerID() : isInStack && stacksWith(shown, *other)))
      tapped.push_back(other->ID());
  return tapped;
}

EntityID BasicEntityListSelectionCommand::meantBy(EntityID tapped, const std::vector<EntityID>& candidates) const {
  // An exact hit goes first: with three warriors of a stack on offer, a tap on one of them chooses
  // that one and not another. Stacks and cards come next, and the clearing as a whole is tried
  // last. The result is an empty ID if nothing fits.
  if (std::ranges::count(candidates, tapped) > 0) return tapped;
  // If a card has several abilities, chooses the last.
  const auto meant = std::find_if(candidates.rbegin(), candidates.rend(),
                                  [&](EntityID each) { return std::ranges::count(tappedFor(each), tapped) > 0; });
  return meant == candidates.rend() ? ownWarriorIn(tapped, candidates) : *meant;
}

EntityID BasicEntityListSelectionCommand::ownWarriorIn(EntityID clearing,
                                                       const std::vector<EntityID>& candidates) const {
  // The second click of a double click may be meant for the step before this one.
  if (asksForOnePiece(Node()) || responder.HasJustChosen(clearing)) return {};
  EntityID warrior;
  for (const EntityID& each : candidates) {
    const EntityComponent& shown = shownFor(each);
    // Candidates in other places don't matter. If two of the player's warriors are offered here,
    // the later one is returned; if a warrior and a building are, neither is, because the tap
    // could mean both.
    if (!shown.Parent() || shown.Parent()->ID() != clearing) continue;
    const bool isOwn = shown.OwningPlayerID() == entities.GetActiveLocalPlayer()->OwningPlayerID();
    if (!isOwn || !Is(shown, KavonEntityFlags::Warrior)) return {};
    warrior = each;
  }
  return warrior;
}

CommandPtr BasicEntityListSelectionCommand::moveCamera() {
  std::vector<EntityComponent*> places;
  for (const EntityID& offered : list().AvailableSelections()) places.push_back(shownFor(offered).Parent());
  // With four choices, the first one's place must be counted four times: the camera flies there
  // only if all of them share it. Entities without a parent give null, so the first place is
  // checked before it is used.
  if (!places.empty() && places[0] && std::ranges::count(places, places[0]) == std::ssize(places)) {
    if (Is(*places[0], KavonEntityFlags::BoardNode)) return flyTo(places[0]->ID(), "Default");
    // These choices get no flight at all, not even that of the base class.
    if (Is(*places[0], KavonEntityFlags::PlayArea | KavonEntityFlags::ItemArea)) return nullptr;
  }
  const SelectionFiltersData* filters = ActiveSelectionFilters();
  // A lesson may want a clearing or a piece in one, so the entity itself is tried first and then
  // its parent.
  if (EntityComponent* wanted = filters ? entities.Find(filters->FilteredEntity(Node())) : nullptr)
    for (const EntityComponent* place : {wanted, wanted->Parent()})
      if (place && Is(*place, KavonEntityFlags::BoardNode)) return flyTo(place->ID(), "TutorialSelection");
  return KavonSelectionCommand::moveCamera();
}

void BasicEntityListSelectionCommand::enterNode() {
  // `marks` is a plain pointer into a vector that keep() holds, so the marks end with everything
  // else the command keeps. It must be set before markChoices() uses it.
  const auto held = std::make_shared<std::vector<Subscription>>();
  marks = held.get();
  keep(held);
  markChoices();
  showPromptLine();

  const EntityComponent* first = entities.Find(ChosenFirst(Node()));
  if (first && Is(*first, KavonEntityFlags::Card) && !DraggableCard::CurrentlyDraggedCard())
    hint(first->ID(), Hints::Discard);
  hintMovingPieces();
  showCosts();
}

void BasicEntityListSelectionCommand::markChoices() {
  KavonHintManager& hints = KavonHintManager::Get();
  // The old marks are released last, so that entities which stay marked don't flicker.
  const std::vector<Subscription> old = std::exchange(*marks, {});
  // An offered entity that the responder refuses stays unmarked.
  for (const EntityID& offered : list().AvailableSelections())
    if (responder.ValidateSelection(offered))
      for (const EntityID& tapped : tappedFor(offered)) marks->push_back(hints.Hold(tapped, Hints::Strong));
  // Chosen entities stay marked, in another way, because a tap on them can undo the choice. A
  // chosen card has both marks at once.
  for (const EntityID& chosen : list().PreviousSelections()) {
    for (const EntityID& tapped : tappedFor(chosen)) marks->push_back(hints.Hold(tapped, Hints::Discard));
    if (Is(shownFor(chosen), KavonEntityFlags::Card))
      marks->push_back(hints.Hold(shownFor(chosen).ID(), Hints::Strong));
  }
}

void BasicEntityListSelectionCommand::showCosts() {
  // Looks for costs at the node, then at its parent, and works out the risks of an attack only if
  // neither has any.
  auto costs = Node().Attributes().GetAttributeValue(KavonAttributes::KavonHinting);
  if (OrEmpty(costs).empty() && Node().Parent())
    costs = Node().Parent()->Attributes().GetAttributeValue(KavonAttributes::KavonHinting);
  // Must be settled before `costs` is replaced, because the icons are told below which kind of
  // hint they get.
  const bool onlyRisks = OrEmpty(costs).empty();
  if (onlyRisks) costs = risksOfAttacks();
  for (const auto& [id, cost] : OrEmpty(costs)) {
    const EntityComponent* clearing = entities.Find(id);
    HintIconData* icons = clearing ? clearing->TryGetOne<HintIconData>() : nullptr;
    if (!icons) continue;
    icons->SetNewStyleHints(costs, onlyRisks);
    UpdateManager::Report(*clearing);
    // The callback owns a share of the icons' data, so it can still clear them when the
    // subscription ends. Each change is reported, or the clearing's views wouldn't hear of it.
    keep(Subscription(icons, [shown = Shared(*icons), clearing](void*) {
      shown->ClearNewStyleHints();
      UpdateManager::Report(*clearing);
    }));
    hint(id, Hints::CostHint);
  }
}

std::shared_ptr<HintIconData::NewStyleHints> BasicEntityListSelectionCommand::risksOfAttacks() const {
  const auto risks = std::make_shared<HintIconData::NewStyleHints>();
  // The result is empty for other questions, but never null.
  if (!asksForAttack(Node())) return risks;
  MutableAttributes outrage;
  outrage.SetAttribute(KavonAttributes::WillCauseOutrage, true);
  for (const EntityID& offered : list().AvailableSelections()) {
    const EntityComponent* clearing = entities[offered].Parent();
    // Checks every piece whose tap would choose the offered one. If a warrior is offered and its
    // owner's sympathy lies beside it, the clearing is at risk, unless only the warrior's own
    // stack may be tapped.
    const bool isAtStake = std::ranges::any_of(tappedFor(offered), [&](EntityID piece) {
      return entities[piece].GetAttributeValue(KavonAttributes::TokenType) == TokenTypes::Sympathy;
    });
    // Several offered pieces in one clearing give one hint, since try_emplace() keeps the first.
    if (isAtStake) risks->try_emplace(clearing->ID(), std::make_shared<ReadOnlyAttributes>(outrage));
  }
  return risks;
}

void BasicEntityListSelectionCommand::showFilterHints() {
  const SelectionFiltersData* filters = ActiveSelectionFilters();
  if (!filters) return;
  if (const EntityID wanted = filters->FilteredEntity(Node()); Offers(Node(), wanted)) {
    keep(pointAt(shownFor(wanted).ID()));
    // Compares what is shown, not what is offered: if a card has two abilities and the lesson
    // wants one, the card isn't dimmed on account of the other.
    for (const EntityID& offered : list().AvailableSelections())
      if (&shownFor(offered) != &shownFor(wanted)) hint(shownFor(offered).ID(), Hints::Filtered);
  }
  if (auto* lessons = Finder::TryFind<ISelectionLessons>(); lessons && filters->MustAdvance())
    keep(lessons->HintPhaseButton());
}

// Refuses a tap only if a lesson allows neither the tapped entity nor the one that the tap would choose.
bool BasicEntityListSelectionCommand::isAllowed(EntityID tapped) const {
  // If a lesson allows only an ability, a tap on its card must pass as well.
  const EntityID offered = meantBy(tapped, list().AvailableSelections());
  return KavonSelectionCommand::isAllowed(tapped) || (offered && KavonSelectionCommand::isAllowed(offered));
}

bool BasicEntityListSelectionCommand::submitSelection(EntityID tapped) {
  // After the last choice, taps change nothing more until idle() advances.
  if (isComplete()) return false;
  // Available choices go before chosen ones. If one of two stacked warriors is chosen and the
  // other is still available, a tap on either chooses the other. Only when no available choice
  // fits does a tap undo one.
  if (const EntityID offered = meantBy(tapped, list().AvailableSelections())) {
    list().Select(offered);
  } else if (const EntityID chosen = meantBy(tapped, list().PreviousSelections())) {
    // The second click of a double click would undo what the first has chosen, so it is accepted
    // without any effect.
    if (responder.HasJustChosen(tapped)) return true;
    list().Unselect(chosen);
  } else {
    return false;
  }
  markChoices();
  return true;
}

bool BasicEntityListSelectionCommand::isComplete() const {
  // A question that allows no choices counts as answered from the start.
  const bool anyChosen = !list().PreviousSelections().empty() || list().MaxToSelect() == 0;
  const auto isUndo = [undo = UndoAbilityID()](EntityID offered) { return offered == undo; };
  // Undo may still be offered after the last choice, but it mustn't hold up the step. all_of() is
  // also true for an empty list.
  return anyChosen && Node().MayAdvance() && std::ranges::all_of(list().AvailableSelections(), isUndo);
}

Steps<Wait> BasicEntityListSelectionCommand::idle() {
  showFilterHints();
  // Even a complete step waits until input is taken. If it is closed meanwhile, it is declined
  // instead of advanced.
  while (!TakesInput() || !isComplete()) {
    if (closed()) co_return decline();
    co_yield NextFrame{};
  }
  Node().Root().Advance();
}

}  // namespace client::match

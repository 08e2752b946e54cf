/*
 * Runs a wanderer's set-up as a loop over three steps: character, forest and confirmation. The
 * current step is read from the playmat in each round, so a resumed match continues at the pending
 * step, and an undo only has to restore the pieces and the old number. Each choice leaves an undo
 * node with the step and the player, from which the undo functions work. After the confirmation,
 * the undo stack is cleared, and the quests and items are put in place without further questions.
 */
#include "game/factions/wendrik/wendrik_setup.h"

#include <algorithm>
#include <array>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/choice_pickers.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/util/shuffle.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/content/kavon_archetypes.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/ruins.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"
#include "game/setup/match_init_data.h"
#include "game/turn/ability_loops.h"

namespace game {
namespace {

using PlayerSetupActionUtils::SetTurnOnPlaymat;

// The playmat's PlayerTurnLocation at which the set-up of the first and of the second wanderer begins.
constexpr int firstWanderersSetup = 30;
// Each set-up takes three consecutive values, so the first wanderer uses 30 to 32 and the second
// 41 to 43.
constexpr int secondWanderersSetup = 41;

constexpr int openQuests = 3;
constexpr std::array hiddenInRuins = {ItemTypes::Sack, ItemTypes::Boot, ItemTypes::Hammer, ItemTypes::Sword};

// Compares characters instead of cards, because each wanderer has its own set of cards. Players
// who aren't wanderers, or who haven't chosen yet, block nothing.
bool isTaken(const Entity& character, const KavonMatch& match) {
  return std::ranges::any_of(match.players, [&](const KavonPlayerEntity* other) {
    const auto* wanderer = dynamic_cast<const IWendrikPlayerProperties*>(other);
    const Entity* held = wanderer ? wanderer->CharacterCard() : nullptr;
    return held && WendrikCharacter(*held) == WendrikCharacter(character);
  });
}

// The buttons are in the order of the deck, so the index of a button is also that of its card: the
// third button gives 2, and chooseCharacter() takes cards[2]. Taken characters are therefore
// disabled and not left out, which would shift the indices.
std::shared_ptr<ArchetypeCustomChoice> askForCharacter(WendrikPlayer& player) {
  ArchetypeCustomChoice::Buttons buttons;
  for (const Entity* card : player.deck->Children()) {
    const auto button = Make<MutableAttributes>();
    button->UpdateWith(*dynamic_cast<const KavonEntity&>(*card).archetype->SerializeAttributes());
    button->SetAttribute(KavonAttributes::Disabled, isTaken(*card, player.match));
    buttons.push_back(button);
  }
  const auto pick = Make<ArchetypeCustomChoice>(std::move(buttons), player.match);
  pick->Ask(player, Prompts::Character);
  pick->kind = "WendrikIdentitySelection";
  return pick;
}

// Gives the player and its pawn the look and the abilities of the chosen character. If the choice was undone, removes
// them again.
Steps<ActionPtr> showCharacter(WendrikPlayer* player) {
  // Goes by the card that lies in activeCardArea now, so callers must yield the card's move first.
  // After an undo the area is empty, and the null card leads to an empty list of looks and an
  // unknown character.
  const Entity* card = player->CharacterCard();
  std::vector<std::string> looks;
  if (card) looks.push_back(card->GetAttributeValue(KavonAttributes::CardImage, ""));
  co_yield ChangeAttribute(*player->Wendrik(), KavonAttributes::VFXTags, looks);
  co_yield ChangeAttribute(*player, KavonAttributes::VFXTags, looks);
  co_yield ChangeAttribute(*player, KavonAttributes::WendrikCharacter,
                           card ? WendrikCharacter(*card) : WendrikCharacters::Unknown);
  co_yield ChangeAttribute(*player, KavonAttributes::PossibleAvailableSelections,
                           player->GetPossibleDaylightAbilities());
}

// Sets the location back to the one that noteStep() recorded, so that execute() asks the same
// question again.
ActionPtr returnToStep(const UndoNode& node) {
  return SetTurnOnPlaymat(WandererOf(node).match, node.GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0));
}

ActionPtr createRuinItem(ItemTypes type, Entity& place, PlayerEntity* owner) {
  Entity& item = Create<KavonItem>(dynamic_cast<KavonMatch&>(place.match), type, owner);
  item.MoveTo(place);
  item.SetAttribute(KavonAttributes::ItemSource, ItemSources::Ruins);
  return Make<AddEntity>(item);
}

}  // namespace

// The other two steps are computed from characterStep by their initializers in the class, so it
// must stay declared before them.
WendrikSetup::WendrikSetup(WendrikPlayer& player)
    : PlayerSetupAction(player.match),
      player(player),
      characterStep(player.faction == Factions::SecondWendrik ? secondWanderersSetup : firstWanderersSetup) {}

int WendrikSetup::step() const { return match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0); }

Steps<ActionPtr> WendrikSetup::execute() {
  // A resumed set-up may already be past its first step, so the location is only changed if it is
  // still lower.
  if (step() < characterStep) co_yield SetTurnOnPlaymat(match, characterStep);
  // A step that ends without an answer leaves the location as it is and runs again. The loop ends
  // when the location has gone past confirmationStep, so confirm() must leave it there once it has
  // created the items.
  while (step() <= confirmationStep && !match.forceGameOver) {
    player.SaveGame({.clearDisplayActions = true});
    co_yield Each(step() == characterStep ? chooseCharacter() : step() == forestStep ? chooseForest() : confirm());
  }
}

// Must run before the location moves on, because step() is recorded as the place to return to. For
// the forest of the first wanderer that is 31; the location then becomes 32, and an undo sets it
// back to 31. WandererOf() finds the player by ChosenEntity.
Steps<ActionPtr> WendrikSetup::noteStep(KavonMatch::UndoEntry entry, ActionUndoID handler) {
  co_yield entry.add;
  co_yield entry.node.ChangeAttribute(TCAttributes::ActionUndoID, handler);
  co_yield entry.node.ChangeAttribute(KavonAttributes::PlayerTurnLocation, step());
  co_yield entry.node.ChangeAttribute(KavonAttributes::ChosenEntity, player.entityID);
}

// ---- The character

// If the player chooses no character, or one that another player already has, the set-up stays at this step, and the
// player is asked again.
Steps<ActionPtr> WendrikSetup::chooseCharacter() {
  const Pieces cards = player.deck->Children();
  const auto preset = std::ranges::find(cards, player.tpMatchInitData->startingCharacter,
                                        [](const Entity* card) { return WendrikCharacter(*card); });
  // A preset character that isn't in the deck or is already taken is ignored, and the player is
  // asked instead.
  Entity* chosen = preset == cards.end() || isTaken(**preset, match) ? nullptr : *preset;
  const bool wasAsked = !chosen;
  if (wasAsked) {
    if (!match.IsTutorial()) co_yield FirstTimeHint(FirstTimeHints::WendrikSelect, player);
    const auto pick = askForCharacter(player);
    co_yield pick;
    // A negative target is no index into the cards, so this must be tested before the lookup
    // below.
    if (!pick->succeeded || pick->targets.front() < 0) co_return;
    chosen = cards[pick->targets.front()];
    // The disabled buttons only reflect what was taken when the question was built, so the answer
    // is tested again.
    if (isTaken(*chosen, match)) co_return;
  }
  co_yield Each(become(chosen));
  // Undoing a preset character would lead back to this step, which would pick the same one again.
  // Its undo node is therefore dropped.
  if (!wasAsked) co_yield ClearUndoStack(match);
  if (!match.IsTutorial()) co_yield HideFirstTimeHint(FirstTimeHints::WendrikSelect, player);
  co_yield SetTurnOnPlaymat(match, forestStep);
}

Steps<ActionPtr> WendrikSetup::become(Entity* card) {
  // The position has to be found while the card is still in the deck. The undo puts the card back
  // there, which keeps the order of the buttons.
  const auto position = std::ranges::find(player.deck->Children(), card) - player.deck->Children().begin();
  const KavonMatch::UndoEntry undo = match.CreateNewUndoEntry(player);
  co_yield Each(noteStep(undo, ActionUndoIDs::SetWendrikCharacter));
  co_yield undo.node.ChangeAttribute(KavonAttributes::Index, static_cast<int>(position));

  co_yield Make<Move>(*card, *player.activeCardArea, match);
  co_yield Each(showCharacter(&player));
  co_yield AddGameLog(
      KavonGameLog("Log.Wendrik.Character").WithWendrikFactionAndCharacterSeparate(player).WithName(*card), match,
      &undo.node);
}

Steps<ActionPtr> UndoSetWendrikCharacter(UndoNode* node) {
  WendrikPlayer& player = WandererOf(*node);
  co_yield Make<Move>(*player.CharacterCard(), *player.deck, player.match,
                      node->GetAttributeValue(KavonAttributes::Index, Move::End));
  co_yield Each(showCharacter(&player));
  co_yield returnToStep(*node);
}

// ---- The forest

Steps<ActionPtr> WendrikSetup::chooseForest() {
  Pieces choices;
  std::ranges::copy_if(match.playmat->board->nodes, std::back_inserter(choices), &KavonBoardNode::IsForest);
  match.playmat->undo->AddUndoToSelection(choices, &player);
  const auto pick = Make<SelectedFrom>(choices, match);
  pick->Ask(player, WendrikPrompts::StartingForest);
  pick->min = 1;
  co_yield pick;
  if (!pick->succeeded) co_return;
  Entity& chosen = *pick->targets.front();
  // The undo ability can be among the targets, so it must be ruled out before the target is used
  // as a forest. Undoing the character changes the location, and execute() then goes on from
  // there.
  if (&chosen == match.playmat->undo) {
    co_yield RunUndoAbility(*match.playmat->undo, Context(player));
    co_return;
  }

  const SequenceHelper sequence("Setup", match);
  co_yield sequence.Start();
  co_yield MoveCameraTo(chosen);
  co_yield Make<Move>(*player.Wendrik(), chosen, match);
  co_yield sequence.Stop();
  co_yield Each(noteStep(match.CreateNewUndoEntry(player), ActionUndoIDs::PlaceInitialWendrikPawn));
  co_yield SetTurnOnPlaymat(match, confirmationStep);
}

// Returns the pawn to its player, where it was before the forest was chosen.
Steps<ActionPtr> UndoPlaceInitialWendrikPawn(UndoNode* node) {
  WendrikPlayer& player = WandererOf(*node);
  co_yield Make<Move>(*player.Wendrik(), player, player.match);
  co_yield returnToStep(*node);
}

// ---- What follows by itself

Steps<ActionPtr> WendrikSetup::confirm() {
  // Without a question to ask, the set-up goes on at once.
  if (const auto pick = LastChanceToUndo(player, "kavon.varne.undo.wendrikSetupUndo")) {
    pick->kind = "BasicEntityList";
    co_yield pick;
  }
  // If the player took back the forest, the location is at forestStep again. Nothing has been
  // dealt yet, so execute() can simply repeat that step.
  if (step() != confirmationStep || match.forceGameOver) co_return;

  // The steps below record no undo nodes. If the older nodes stayed, the player could take back
  // the character and keep the items that came with it.
  co_yield ClearUndoStack(match);
  const SequenceHelper sequence("Setup", match);
  co_yield sequence.Start();
  co_yield Each(dealQuests());
  co_yield Each(SetupRuinItems(&player));
  co_yield Each(createStartingItems());
  co_yield sequence.Stop();

  co_yield PlayerSetupActionUtils::MoveToNextPlayerSetup(player);
  // Saved only after the move to the next set-up, so that a resumed match doesn't create the items
  // a second time.
  player.SaveGame({.clearDisplayActions = true});
  co_yield FireEvent("PostWendrikSetup", match);
}

// Does nothing for the second wanderer of a match, because the two share the open quests.
Steps<ActionPtr> WendrikSetup::dealQuests() {
  Entity& row = *match.playmat->availableQuests;
  const Entity& deck = *match.playmat->questsDeck;
  if (!row.Children().empty() || !match.matchInitData->scenarioRules.hasQuests) co_return;

  // Named quests replace the first three of the deck. A name that isn't found is skipped, so the
  // row may end up shorter. The deck is searched anew for each name, so naming a quest twice takes
  // two such cards.
  const std::vector<ArchetypeID> named = player.tpMatchInitData->startingQuests;
  if (named.empty()) co_yield MoveAll(FirstOf(deck.Children(), openQuests), row);
  for (const ArchetypeID& wanted : named) {
    const auto quest = std::ranges::find(deck.Children(), wanted, [](const Entity* card) { return ArchID(*card); });
    if (quest != deck.Children().end()) co_yield Make<Move>(**quest, row, match);
  }
}

Steps<ActionPtr> WendrikSetup::createStartingItems() {
  const std::vector<ItemTypes> named = player.tpMatchInitData->startingItems;
  // Named items replace those of the character and aren't added to them. The character card must
  // be in place by now, which holds because the confirmation comes after that choice.
  for (ItemTypes type : named.empty() ? ItemList(*player.CharacterCard()) : named) {
    Entity& item = Create<KavonItem>(match, type, &player);
    item.MoveTo(player.GetItemHome(type));
    item.SetAttribute(KavonAttributes::Faction, player.faction);
    co_yield Make<AddEntity>(item);
  }
}

Steps<ActionPtr> SetupRuinItems(KavonPlayerEntity* player) {
  const KavonBoard& board = *player->match.playmat->board;
  const std::vector<RuinItemLocations> named = player->tpMatchInitData->startingRuinItems;
  for (const RuinItemLocations& loose : named) {
    // Each named location must be the index of an entity on the board, because the result is
    // dereferenced.
    co_yield createRuinItem(loose.itemType, *board.GetEntityWithIndex(loose.location), player);
  }
  if (!named.empty()) co_return;

  // Goes through the board's ruin places in order and gives each the next item of the shuffled
  // list. With fewer than four places, the remaining items aren't created. Items that are already
  // there aren't considered, so with four places and two wanderers, each place gets two.
  std::array items = hiddenInRuins;
  Shuffle(items);
  std::size_t hidden = 0;
  for (KavonBoardNode* node : board.nodes) {
    if (hidden == items.size() || !node->GetAttributeValue(KavonAttributes::RuinLocation, false)) continue;
    // Where no ruin piece stands, the item lies directly on the node.
    Entity* ruin = RuinIn(*node);
    co_yield createRuinItem(items[hidden++], ruin ? *ruin : *node, nullptr);
  }
}

}  // namespace game

/*
 * Builds the shared table of a match, lays out a new game on it and answers questions about piles
 * and building slots. The constructor for a new match creates the child entities, while the other
 * one takes them from stored data. Both end in findAreas(), which sets the pointers that later
 * methods dereference. Initialize() needs the players to be in the match already, because the
 * first seat, the dominance cards and the quests depend on them. Methods that return an ActionPtr
 * hand the change to the caller as an action.
 */
#include "game/entities/kavon_playmat.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/board/path_segment.h"
#include "game/content/kavon_archetypes.h"
#include "game/entities/entity_names.h"
#include "game/match/kavon_match.h"
#include "game/setup/faction_utils.h"
#include "game/setup/match_init_data.h"
#include "game/setup/standard_decks.h"

namespace game {
namespace {

// The cards of the deck with this name. The dominance cards of a match are added separately.
std::vector<ArchetypeID> scenarioDeck(std::string_view name) {
  const StandardDecks::ScenarioDeck deck = StandardDecks::ForScenario(name);
  std::vector<ArchetypeID> cards;
  // The whole list is repeated, not each card: two copies of A, B give A, B, A, B. With zero
  // copies the result is empty.
  for (int copy = 0; copy < deck.copies; ++copy) cards.insert(cards.end(), deck.cards.begin(), deck.cards.end());
  return cards;
}

}  // namespace

KavonPlaymat::KavonPlaymat(KavonMatch& match) : Entity(match, EntityNames::KavonPlaymat), match(match) {
  using namespace EntityNames;
  const auto place = [this](Entity& entity) { entity.MoveTo(this); };
  place(Create<KavonItemArea>(match, ItemArea));
  place(Create<KavonBoard>(match));
  for (const char* area : {Deck, Discard, DominanceArea, Box, QuestsDeck, AvailableQuests}) {
    place(Create<KavonPlayArea>(match, area));
  }
  place(Create<Entity>(match, LogHolder));
  place(Create<Entity>(match, UndoStack));
  place(Create<engine::UndoAbility>(match));
  // Outside a tutorial these two children don't exist, so findAreas() has nothing to find for
  // them.
  if (match.IsTutorial()) {
    place(Create<Entity>(match, SelectionAttrsEnt));
    place(Create<Entity>(match, AISelectionAttrsEnt));
  }
  // The lookup goes by name among the children, so it has to follow their creation.
  findAreas();

  const KavonMatchInitData& settings = *match.matchInitData;
  SetAttribute(KavonAttributes::PlayerTurnLocation, settings.playmatTurnIndicator);
  SetAttribute(TCAttributes::OnTurn, 0);
  // Without a scenario name the attribute stays unset. Otherwise it holds the display text, not
  // the key.
  if (!settings.scenarioName.empty()) {
    SetAttribute(KavonAttributes::ScenarioName, LocalizableText(settings.scenarioName).DisplayText());
  }
}

// Children and attributes come from the stored entity, so nothing is created or reset here. Only
// the pointers have to be found again.
KavonPlaymat::KavonPlaymat(KavonMatch& match, const SerializedEntity& stored)
    : Entity(match, stored, nullptr), match(match) {
  findAreas();
}

void KavonPlaymat::findAreas() {
  itemArea = FindChild<KavonItemArea>(*this, EntityNames::ItemArea);
  // The board and the undo ability are created without a name argument, so these lookups rely on
  // their classes using the same EntityNames constants.
  board = FindChild<KavonBoard>(*this, EntityNames::Board);
  deck = FindChild<KavonPlayArea>(*this, EntityNames::Deck);
  discard = FindChild<KavonPlayArea>(*this, EntityNames::Discard);
  dominanceArea = FindChild<KavonPlayArea>(*this, EntityNames::DominanceArea);
  box = FindChild<KavonPlayArea>(*this, EntityNames::Box);
  questsDeck = FindChild<KavonPlayArea>(*this, EntityNames::QuestsDeck);
  availableQuests = FindChild<KavonPlayArea>(*this, EntityNames::AvailableQuests);
  logHolder = GetChild(EntityNames::LogHolder);
  undoStack = GetChild(EntityNames::UndoStack);
  undo = FindChild<UndoAbility>(*this, EntityNames::UndoAbility);
  selectionAttrsEnt = GetChild(EntityNames::SelectionAttrsEnt);
  aiSelectionAttrsEnt = GetChild(EntityNames::AISelectionAttrsEnt);
}

// ---- A new game

void KavonPlaymat::Initialize() {
  const KavonMatchInitData& settings = *match.matchInitData;
  SetAttribute(TCAttributes::Name, Make<LocalizableText>(name));
  SetAttribute(KavonAttributes::CurrentTurnPlayer, firstToSetUp());
  if (settings.scenarioRules.hidesDecreeInSetup) {
    SetAttribute(KavonAttributes::DisabledMoveTags, {"DisableDecreeMove"});
  }

  using enum ItemTypes;
  // One item is created per entry, so a repeated type is a further copy: twelve items of seven
  // types.
  for (ItemTypes item :
       {Sack, Sack, Boot, Boot, Crossbow, Hammer, Sword, Sword, TeaPot, TeaPot, GoldStack, GoldStack}) {
    Create<KavonItem>(match, item).MoveTo(itemArea);
  }
  board->Initialize();
  createDeck();
  // The quests must be shuffled before the deck. Both shuffles take a seed from `match.selectionRandom`. In the other
  // order, the same seed of the match would lead to other cards.
  createQuests();
  deck->ShuffleChildren(settings.deckNumberToNotShuffle, match.selectionRandom.Next());
  if (!settings.skipRuins) createRuins();
}

// Goes through the factions in set-up order and skips those that nobody plays. If no faction in
// that order has a player, the active account is used.
AccountID KavonPlaymat::firstToSetUp() const {
  for (Factions faction : KavonMatch::FactionSetupOrder) {
    if (const KavonPlayerEntity* player = match.GetPlayerForFaction(faction)) return player->accountID;
  }
  return match.activeAccountID;
}

// Collects the card list first and creates the entities at the end. The order of the steps decides
// what the filter reaches: with A stacked, a scenario deck of A, B, a filter of A and an added A,
// the list becomes B, A.
void KavonPlaymat::createDeck() {
  const KavonMatchInitData& settings = *match.matchInitData;
  const auto isFilteredOut = [&](const ArchetypeID& card) {
    return std::ranges::find(*settings.filterFromDeck, card) != settings.filterFromDeck->end();
  };
  std::vector<ArchetypeID> cards = settings.deckStacking;
  std::ranges::copy(scenarioDeck(settings.scenarioRules.deck), std::back_inserter(cards));
  // Removes every copy of a filtered card, stacked ones included. Cards from addToDeck come later
  // and are therefore kept even if the filter names them.
  std::erase_if(cards, isFilteredOut);
  cards.insert(cards.end(), settings.addToDeck->begin(), settings.addToDeck->end());

  const auto players = std::ranges::count_if(
      match.players, [](KavonPlayerEntity* player) { return !FactionUtils::IsTickwellFaction(player->faction); });
  // The dominance cards are appended after the filter has run, so they are filtered separately
  // while being copied.
  if (StandardDecks::HaveDominanceCards(players, match.IsTutorial(), settings.CooperativeMode()))
    std::ranges::remove_copy_if(StandardDecks::DominanceCards, std::back_inserter(cards), isFilteredOut);
  for (const ArchetypeID& card : cards) CreateCard(card, *deck);
}

void KavonPlaymat::createQuests() {
  const bool hasWanderer = std::ranges::any_of(match.players, [](KavonPlayerEntity* player) {
    return FactionUtils::KindOf(player->faction) == Factions::Wendrik;
  });
  // Returning here also skips the shuffle, so no seed is drawn for quests and the deck gets the
  // one they would have used.
  if (!hasWanderer) return;
  for (const ArchetypeID& quest : StandardDecks::WendrikQuestDeck) CreateCard(quest, *questsDeck);
  questsDeck->Shuffle();
}

void KavonPlaymat::createRuins() {
  for (KavonBoardNode* node : board->nodes) {
    // A node without the attribute counts as having no ruin.
    if (!node->GetAttributeValue(KavonAttributes::RuinLocation, false)) continue;
    KavonEntity& ruin = Create<KavonEntity>(match, EntityNames::Ruin);
    // As a building, the ruin is counted by CanBuildAt() and takes up one of the node's spots.
    ruin.SetAttribute(KavonAttributes::PieceType, PieceTypes::Building);
    ruin.SetAttribute(KavonAttributes::BuildingType, BuildingTypes::Ruin);
    ruin.MoveTo(node);
  }
}

Entity& KavonPlaymat::CreateCard(const ArchetypeID& content, Entity& parent) {
  Entity& card = KavonArchetypes::Instance().Get(content).Build(match, nullptr, parent);
  // Set after Build(), so that each card made here carries this type whatever its archetype is.
  card.SetAttribute(KavonAttributes::PieceType, PieceTypes::Card);
  return card;
}

// ---- The rules

int KavonPlaymat::OnTurn() const { return GetAttributeValue(TCAttributes::OnTurn, 0); }

// A destination claimed by a player comes before the shared piles, even for a dominance card. If
// several players claim one, the first in match.players wins.
Entity& KavonPlaymat::GetDiscardFor(const Entity& card) const {
  for (KavonPlayerEntity* player : match.players) {
    Entity* claimed = player->GetDiscardDestination();
    // A claimed pile that already holds the card is passed over. Otherwise, discarding from that
    // pile would send the card back to where it is.
    if (claimed && claimed != card.Parent()) return *claimed;
  }
  return HasCardTrait(card, CardTrait::DominanceCard) ? *dominanceArea : *discard;
}

bool KavonPlaymat::CanBuildAt(const Entity& area, const KavonPlayerEntity& player) const {
  const auto* node = dynamic_cast<const KavonBoardNode*>(&area);
  if (!node) return false;
  // Buildings count whoever owns them. With two spots, one building leaves room for another, and
  // two make the result false.
  const auto buildings =
      std::ranges::count_if(node->Children(), [](Entity* piece) { return PieceType(*piece) == PieceTypes::Building; });
  return buildings < node->BuildableSpots() && node->CanPlacePiece(player);
}

ActionPtr KavonPlaymat::SetNonPromptText(std::string_view key, TextVariables variables) {
  return ChangeAttribute(*this, KavonAttributes::NonSelectionPromptText,
                         Make<LocalizableTextVariables>(key, std::move(variables)));
}

// Clearing stores a text with an empty id instead of removing the attribute, so both a missing
// text and an empty one mean that there is nothing to clear. This is decided when the method is
// called, not when the action runs.
ActionPtr KavonPlaymat::ClearNonPromptText() {
  const auto text = GetAttributeValue(KavonAttributes::NonSelectionPromptText);
  const ActionPtr clear = text && !text->id.empty() ? SetNonPromptText("", {}) : Make<NoopAction>(match);
  return WithContext(clear, *this);
}

OrderedMap<PathSegment, Suits> KavonPlaymat::CurrentRiverFish() const {
  return GetAttributeValue(KavonAttributes::CurrentRiverFish, {});
}

// Replaces the whole map. To change one path, start from the copy that CurrentRiverFish() returns,
// which is empty if nothing was set.
ActionPtr KavonPlaymat::SetCurrentRiverFish(OrderedMap<PathSegment, Suits> fish) {
  return ChangeAttribute(*this, KavonAttributes::CurrentRiverFish, std::move(fish));
}

}  // namespace game

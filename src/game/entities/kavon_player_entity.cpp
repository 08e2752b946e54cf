/*
 * Implements what the seats of all factions share: building a seat, placing scenario pieces,
 * tracking and saving the turn, and setting up the computer. A new seat writes its settings into
 * attributes, creates its areas and then looks them up; a resumed seat reads faction and settings
 * back from its attributes, looks up the areas that were restored with it, and joins the match
 * itself. After that, the turn location drives the game: a step changes it through an action that
 * also saves, so a resumed match continues from there. The functions at the end are empty defaults
 * for steps that a faction may override.
 */
#include "game/entities/kavon_player_entity.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/content/factions.h"
#include "game/content/kavon_archetypes.h"
#include "game/entities/ai_judgement.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/match/save_game_action.h"
#include "game/setup/faction_utils.h"
#include "game/setup/game_options.h"
#include "game/setup/match_init_data.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

using Settings = std::shared_ptr<KavonPlayerMatchInitData>;

// Returns the settings that were saved with the seat. If there are none, returns those that the match has for the
// seat's account, or else new ones.
Settings settingsOf(const PlayerEntity& seat, const KavonMatch& match) {
  // Settings kept with the seat win over those of the match.
  if (const Settings kept = seat.GetAttributeValue(KavonAttributes::PlayerMatchInitData)) return kept;
  const auto& seats = match.matchInitData->kavonPlayers;
  const auto found = std::ranges::find(seats, seat.accountID, &KavonPlayerMatchInitData::accountID);
  // Copies the shared pointer, so the seat and the match refer to the same settings object.
  if (found != seats.end()) return *found;
  const auto name = seat.GetAttributeValue(TCAttributes::Name);
  return Make<KavonPlayerMatchInitData>(name ? name->id : "", seat.accountID);
}

const KavonArchetype& contentOf(Factions faction) {
  return KavonArchetypes::Instance().Get(FactionUtils::ArchIDForFaction(faction));
}

}  // namespace

// The order of initialization matters. The base reads the account from `settings` before the
// pointer is moved into tpMatchInitData. After that `settings` is empty, so `faction` reads from
// the member, and `archetype` needs `faction`. Members are initialized in the order of their
// declaration in the class, so don't reorder them there.
KavonPlayerEntity::KavonPlayerEntity(KavonMatch& match, Settings settings, std::string entityName)
    : PlayerEntity(match, settings->accountID, std::move(entityName)),
      match(match),
      tpMatchInitData(std::move(settings)),
      faction(tpMatchInitData->faction),
      archetype(contentOf(faction)) {
  // A seat marked as human still counts as a computer if its faction is an automated one.
  const bool isPerson = tpMatchInitData->isHuman && !IsAutomated();
  SetAttribute(KavonAttributes::PlayerMatchInitData, tpMatchInitData);
  SetAttribute(TCAttributes::Name,
               Make<LocalizableText>(isPerson ? std::string_view(tpMatchInitData->name) : AIPlayerName(faction)));
  SetAttribute(KavonAttributes::Faction, faction);
  const auto& metadata = tpMatchInitData->metadata;
  if (const std::string* version = metadata.Find("clientVersion")) {
    SetAttribute(KavonAttributes::ClientVersion, *version);
  }
  if (const std::string* platform = metadata.Find("clientPlatform")) {
    SetAttribute(KavonAttributes::ClientPlatform, *platform);
  }
  if (const std::string* steamID = metadata.Find("steamID")) SetAttribute(CoreAttributes::SteamID, *steamID);
  SetAttribute(CoreAttributes::PlayerTurnTimer, TurnTimerSeconds(match.matchInitData->options));
  // Automated factions use level 0 whatever the settings say. A person's seat skips the call and
  // so takes no random number from the match.
  if (!isPerson) SetAILevel(IsAutomated() ? 0 : tpMatchInitData->aiLevel);
  SetAttribute(TCAttributes::IsAIPlayer, !isPerson);

  using namespace EntityNames;
  for (const char* area : {Hand, Deck, Discard, PersistentArea, WarriorArea, TokensArea, BuildingsArea}) {
    Create<KavonPlayArea>(match, area, this);
  }
  Create<KavonItemArea>(match, ItemArea, this);
  // A plain Entity doesn't attach itself to its owner as a KavonPlayArea does, so it is moved
  // explicitly. This must happen before findAreas().
  Create<Entity>(match, Abilities).MoveTo(*this, 0);
  findAreas();

  // Only a new seat sets these three. Doing so in the other constructor would reset the progress
  // and the points of a resumed game.
  SetAttribute(KavonAttributes::EndDaylight, false);
  SetAttribute(KavonAttributes::PlayerTurnLocation, tpMatchInitData->playerTurnIndicator);
  SetAttribute(KavonAttributes::VictoryPoints, tpMatchInitData->startingVP);
}

// The base comes first and restores the attributes and the account, which settingsOf() then reads.
// The stored faction takes precedence over the one in the settings.
KavonPlayerEntity::KavonPlayerEntity(KavonMatch& match, const SerializedEntity& stored, Entity* parent)
    : PlayerEntity(match, stored, parent),
      match(match),
      tpMatchInitData(settingsOf(*this, match)),
      faction(GetAttributeValue(KavonAttributes::Faction, tpMatchInitData->faction)),
      archetype(contentOf(faction)) {
  // Settings that came from the match or were newly made become part of the seat here, so the next
  // save includes them.
  SetAttribute(KavonAttributes::PlayerMatchInitData, tpMatchInitData);
  findAreas();
  // The derived class isn't constructed yet at this point, so a virtual call on this seat from
  // AddPlayer() would not reach the overrides of the faction.
  match.AddPlayer(*this);
}

// Defined here because the header only forward-declares IAIProfile, and std::unique_ptr needs the
// complete type to delete it.
KavonPlayerEntity::~KavonPlayerEntity() = default;

// A pointer becomes nullptr if the child is missing or has another class. For example, an ItemArea
// that was restored as a plain KavonPlayArea would leave itemArea empty.
void KavonPlayerEntity::findAreas() {
  abilities = GetChild(EntityNames::Abilities);
  hand = FindChild<KavonPlayArea>(*this, EntityNames::Hand);
  deck = FindChild<KavonPlayArea>(*this, EntityNames::Deck);
  discard = FindChild<KavonPlayArea>(*this, EntityNames::Discard);
  persistentArea = FindChild<KavonPlayArea>(*this, EntityNames::PersistentArea);
  warriorArea = FindChild<KavonPlayArea>(*this, EntityNames::WarriorArea);
  tokensArea = FindChild<KavonPlayArea>(*this, EntityNames::TokensArea);
  buildingsArea = FindChild<KavonPlayArea>(*this, EntityNames::BuildingsArea);
  itemArea = FindChild<KavonItemArea>(*this, EntityNames::ItemArea);
}

std::string KavonPlayerEntity::PlayerName() const {
  const auto name = GetAttributeValue(TCAttributes::Name);
  return name ? name->DisplayText() : "???";
}

// ---- A new game

void KavonPlayerEntity::InitTutorial() {
  // Needs the playmat with its board, and the pieces of the faction already in their supplies.
  KavonBoard& board = *match.playmat->board;
  for (int index : tpMatchInitData->startingWarriors) {
    KavonBoardNode* node = board.GetEntityWithIndex(index);
    // Each move takes the front warrior out of the supply. With startingWarriors 3, 3, 5, node 3
    // gets two warriors and node 5 one; once the supply is empty, further entries are skipped.
    if (node && !warriorArea->Children().empty()) warriorArea->Children().front()->MoveTo(*node);
  }
  for (const auto& [type, index] : tpMatchInitData->startingBuildings) {
    KavonBoardNode* node = board.GetEntityWithIndex(index);
    // An unknown index gives no node, and then no building is searched for, since the search needs
    // a valid node.
    if (Entity* building = node ? GetBuildingForBoardNode(type, *node) : nullptr) building->MoveTo(*node);
  }
  for (const ArchetypeID& card : tpMatchInitData->cardsInHand) match.playmat->CreateCard(card, *hand);
  for (const ArchetypeID& card : tpMatchInitData->cardsInPlay) match.playmat->CreateCard(card, *persistentArea);
}

Entity* KavonPlayerEntity::GetBuildingForBoardNode(BuildingTypes type, KavonBoardNode& node) {
  const KavonPlayArea* supply = SupplyForBuildingType(type);
  if (!supply) return nullptr;
  // The default GoodBuildingForZone() accepts any building, so the first one in the supply is
  // found unless the faction is choosier. The building is only looked up; the caller moves it.
  const auto suits = [&](Entity* building) { return GoodBuildingForZone(node, *building); };
  const auto found = std::ranges::find_if(supply->Children(), suits);
  return found == supply->Children().end() ? nullptr : *found;
}

KavonEntity& KavonPlayerEntity::CreatePiece(Entity& parent, std::string name) {
  KavonEntity& piece = Create<KavonEntity>(match, std::move(name), this);
  piece.MoveTo(parent);
  return piece;
}

KavonEntity& KavonPlayerEntity::CreateEntityFor(const ArchetypeID& content, Entity& parent, std::string name) {
  return KavonArchetypes::Instance().Get(content).Build(match, this, parent, std::move(name));
}

// ---- The turn

int KavonPlayerEntity::CurrentTurnLocation() const {
  // Checked before the attribute, so the stored location stays as it was when the game ended.
  if (match.WinnerExists() || match.forceGameOver) return Checkpoints::GameOver;
  return GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0);
}

ActionPtr KavonPlayerEntity::SetCurrentTurnLocation(int amt, bool clearDisplayActions, bool dontSendNotification) {
  const SaveOptions save{.clearDisplayActions = clearDisplayActions, .dontSendNotification = dontSendNotification};
  // The change comes before the save, so that the saved state has the new location. In the other
  // order, a resumed match would repeat the step.
  return AsAction({ChangeAttribute(*this, KavonAttributes::PlayerTurnLocation, amt), Make<SaveGameAction>(*this, save)},
                  match);
}

ActionPtr KavonPlayerEntity::TransitionCurrentTurnLocation(int from, int to, bool clearDisplayActions,
                                                           bool dontSendNotification) {
  // With from 3 and to 4, a second call after the first action has run sees 4 and changes nothing.
  // Once the game is over, the same call does nothing either, because the location is then
  // GameOver. The result is an action in both cases, so callers needn't check for nullptr.
  if (CurrentTurnLocation() != from) return Make<NoopAction>(match);
  return SetCurrentTurnLocation(to, clearDisplayActions, dontSendNotification);
}

void KavonPlayerEntity::SaveGame(const SaveOptions& options) {
  // Usually, nothing is saved during a computer's turn. A casual match is different, because its players aren't online
  // at the same time. If a person is asked something during a computer's turn, that person opens the match later, from
  // the last save. So the last save must contain the question.
  const bool isNeeded = options.force || !IsAI() || match.MatchType() == KavonMatchTypes::CasualType;
  // These checks come before the state of the whole match is collected, so a save that isn't
  // wanted doesn't cost that work.
  if (!isNeeded || !match.saveData || !match.ShouldStoreGame()) return;
  const auto state = match.WholeState()->GetState();
  match.SavePlayerTurn({.completedTurnPlayer = accountID,
                        .nextPlayer = options.nextPlayer ? options.nextPlayer : accountID,
                        .gameState = state,
                        .turn = match.playmat->OnTurn(),
                        .startOfTurn = options.dontSendNotification,
                        .clearDisplayActions = options.clearDisplayActions});
}

bool KavonPlayerEntity::NotDisabled(std::string_view step) const {
  // A seat without the attribute has no forbidden steps. The names must match exactly.
  const auto disabled = GetAttributeValue(KavonAttributes::TutorialDisabledActions);
  return !disabled || std::ranges::find(*disabled, step) == disabled->end();
}

void KavonPlayerEntity::NotifyPlayerOfTheirTurn() {
  const std::string type = match.MatchType();
  if (type != KavonMatchTypes::LiveType && type != KavonMatchTypes::CasualType) return;
  match.SendNotificationToPlayer(accountID, "It is your turn to play Vorn.");
}

// ---- Relationships

bool KavonPlayerEntity::IsHostileClearing(const Entity& clearing) const {
  // Looks at the direct children of the clearing. IsHostileWith() is false by default, so the
  // result is false for a faction that doesn't override it.
  return std::ranges::any_of(clearing.Children(), [this](Entity* piece) {
    return PieceType(*piece) == PieceTypes::Warrior && Faction(*piece) != Factions::Invalid &&
           IsHostileWith(Faction(*piece));
  });
}

// ---- The computer

void KavonPlayerEntity::SetAILevel(int level) {
  // Levels up to 2 give 1, levels 3 to 6 give 4, and higher ones give 8. Level 5, for example,
  // sets Level to 4 plus the random part, while AILevel keeps the 5.
  const int strength = level <= 2 ? 1 : level <= 6 ? 4 : 8;
  SetAttribute(TCAttributes::Level, strength + match.random.Next(4));
  SetAttribute(KavonAttributes::AILevel, level);
}

bool KavonPlayerEntity::IsAutomated() const { return FactionUtils::IsTickwellFaction(faction); }

// The factory is a hook that may be unset, and then the seat has no profile. A new profile
// replaces the previous one, so don't keep pointers to it.
void KavonPlayerEntity::SetAIProfile() { aiProfile = IAIProfile::make ? IAIProfile::make(*this) : nullptr; }

// ---- Steps that most factions don't have

Steps<ActionPtr> KavonPlayerEntity::DeferredFieldHospital() { co_return; }
// The co_return makes each of these bodies a coroutine that ends without producing an action. An
// empty body would be an ordinary function that fails to return its value.
Steps<ActionPtr> KavonPlayerEntity::OfferServices(KavonPlayerEntity*) { co_return; }
Steps<ActionPtr> KavonPlayerEntity::RestlessSoulsSwap() { co_return; }
Steps<ActionPtr> KavonPlayerEntity::BeforeUndo(UndoNode*) { co_return; }
Steps<ActionPtr> KavonPlayerEntity::BeforeCombatRemoval(Entity*) { co_return; }
Steps<ActionPtr> KavonPlayerEntity::BaseDestroyed(Entity*, UndoNode*) { co_return; }
Steps<ActionPtr> KavonPlayerEntity::SettleLosses() { co_return; }
Steps<ActionPtr> KavonPlayerEntity::DamageThreeItems(KavonPlayerEntity*, bool) { co_return; }
Steps<ActionPtr> KavonPlayerEntity::BecomeHostile(Factions, UndoNode*) { co_return; }
Steps<ActionPtr> KavonPlayerEntity::FormCoalition(KavonPlayerEntity*, Entity*, UndoNode*) { co_return; }
Steps<ActionPtr> KavonPlayerEntity::UndoCoalition(UndoNode*) { co_return; }

}  // namespace game

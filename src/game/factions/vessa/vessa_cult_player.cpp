/*
 * Sets up the cult's seat and answers the rules' questions about it: what its gardens are worth,
 * which cards can score, where the outcast is, and where lost pieces and discarded cards go.
 * Initialize() creates the areas, tracks and marker that the other methods dereference, so it has
 * to run first. Little is stored as a number: points and draws follow from the gardens that have
 * left their tracks, and the outcast is read from its marker. SettleLosses() is the step here that
 * makes the cult pay for lost gardens.
 */
#include "game/factions/vessa/vessa_cult_player.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/choice_pickers.h"
#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/seats.h"
#include "game/factions/equipment.h"
#include "game/factions/take_hits.h"
#include "game/factions/tracks.h"
#include "game/factions/vessa/convert_and_sanctify.h"
#include "game/factions/vessa/crusades.h"
#include "game/factions/vessa/outcast.h"
#include "game/factions/vessa/revealed_cards.h"
#include "game/factions/vessa/rituals.h"
#include "game/factions/vessa/vessa_setup.h"
#include "game/factions/vessa/vessa_turn.h"
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/undo_actions.h"
#include "game/setup/player_init_data.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

constexpr int warriors = 25;
// Equals the number of entries in each list of createGardens(), one for each garden of the track.
constexpr int gardensPerSuit = 5;

void createGardens(VessaCultPlayer& cult, Suits suit) {
  KavonEntity& track = cult.CreatePiece(*cult.gardens, EntityNames::GardensTrack);
  track.SetAttribute(KavonAttributes::Suit, suit);
  // The two lists are read differently. Points are those of the last uncovered slot alone, so a
  // track uncovered up to its fourth slot scores 3, not 0 + 2 + 2 + 3. Draws are added up in
  // AdditionalDraws(), where each track gives at most 1.
  SetTrack(track, {.victoryPoints = {0, 2, 2, 3, 4}, .drawRate = {0, 1, 0, 0, 0}});
  for (int made = 0; made < gardensPerSuit; ++made) {
    CreateBuilding(cult, BuildingTypes::Garden, EntityNames::Garden, track);
  }
}

}  // namespace

void RegisterVessaCult() {
  Seats::Add<VessaCultPlayer>("VessaCultPlayer", {Factions::VessaCult});
  RegisterAbility<CultCrusadeBattleAbility>(abilities::CultCrusadeBattleAbility);
  RegisterAbility<CultCrusadeMoveAndBattleAbility>(abilities::CultCrusadeMoveAndBattleAbility);
  RegisterAbility<CultConvertAbility>(abilities::CultConvertAbility);
  RegisterAbility<CultSanctifyAbility>(abilities::CultSanctifyAbility);
  RegisterAbility<CultBuildAbility>(abilities::CultBuildAbility);
  RegisterAbility<CultRecruitAbility>(abilities::CultRecruitAbility);
  RegisterAbility<CultScoreAbility>(abilities::CultScoreAbility);
  RegisterAbility<CultSacrificeAbility>(abilities::CultSacrificeAbility);
  // Rituals bring their own Undo(). Other steps, such as the return of the revealed cards, carry
  // an ActionUndoID instead, and these entries connect it to the function that undoes them.
  KavonUndoActions::Add(ActionUndoIDs::VessaCultSetStartingLocation, UndoSetStartingLocationForCult);
  KavonUndoActions::Add(ActionUndoIDs::VessaCultChooseOutcast, UndoSetInitialOutcast);
  KavonUndoActions::Add(ActionUndoIDs::VessaCultAdjustOutcast, UndoAdjustOutcast);
  KavonUndoActions::Add(ActionUndoIDs::VessaCultReturnRevealed, UndoReturnRevealed);
}

// Finds the cult from any entity of its match. The match must have a cult player, because the
// result is dereferenced unchecked; a match of another type than KavonMatch makes the cast throw.
VessaCultPlayer& CultOf(const Entity& entity) {
  return *dynamic_cast<KavonMatch&>(entity.match).GetPlayerOfType<VessaCultPlayer>();
}

void VessaCultPlayer::Initialize() {
  SetAttribute(KavonAttributes::RevealedHand, std::vector<EntityID>());
  acolytes = CreateArea(*this, EntityNames::Acolytes);
  lostSouls = CreateArea(*this, EntityNames::LostSouls);
  gardens = CreateArea(*this, EntityNames::Gardens);
  revealArea = CreateArea(*this, EntityNames::RevealArea);

  KavonEntity& marker = CreatePiece(*tokensArea, EntityNames::OutcastMarker);
  marker.SetAttribute(KavonAttributes::PieceType, PieceTypes::Token);
  marker.SetAttribute(KavonAttributes::OutcastType, OutcastTypes::Hated);
  // Invalid stands for no outcast yet. GetDiscardDestination() tests for it.
  marker.SetAttribute(KavonAttributes::Suit, Suits::Invalid);
  for (Suits suit : ClearingSuits) createGardens(*this, suit);
  CreateWarriors(*this, warriors, *warriorArea);

  CreateFactionAbilities(*this);
  // Has to follow CreateFactionAbilities(), since it collects from the abilities that the player
  // has by then.
  std::vector<EntityID> possible = GetPossibleActions(AbilityTypes::BirdsongActivated);
  std::ranges::copy(GetPossibleActions(AbilityTypes::DaylightActivated), std::back_inserter(possible));
  SetAttribute(KavonAttributes::PossibleAvailableSelections, std::move(possible));
}

std::shared_ptr<PlayerSetupAction> VessaCultPlayer::GetSetupActions() { return Make<VessaCultSetup>(*this); }
ActionPtr VessaCultPlayer::GetBirdsongActions() { return Make<VessaCultBirdsongAction>(*this); }
ActionPtr VessaCultPlayer::GetDaylightActions() { return Make<VessaCultDaylightAction>(*this); }
ActionPtr VessaCultPlayer::GetEveningActions() { return Make<VessaCultEveningAction>(*this); }
bool VessaCultPlayer::AtEndOfTurn() { return CurrentTurnLocation() == VessaCheckpoints::TurnDone; }

std::vector<EntityID> VessaCultPlayer::GetPossibleActions(AbilityTypes type) const {
  const auto isOfType = [type](const AbilityDefinition& ability) {
    return ability.GetAttributeValue(KavonAttributes::AbilityType) == type;
  };
  return PossibleSelections(*this, isOfType, isOfType);
}

// Matches the suit exactly: bird cards are returned only when Bird is asked for. RevealCardCost
// relies on this.
std::vector<Entity*> VessaCultPlayer::HandOfSuit(Suits suit) const {
  std::vector<Entity*> cards = hand->Children();
  std::erase_if(cards, [suit](const Entity* card) { return Suit(*card) != suit; });
  return cards;
}

// ---- Gardens

Entity* VessaCultPlayer::TrackFor(Suits suit) const {
  // A suit outside ClearingSuits has no track, so callers must expect nullptr unless the suit is
  // that of a clearing.
  const std::vector<Entity*>& tracks = gardens->Children();
  const auto found = std::ranges::find(tracks, suit, [](const Entity* track) { return Suit(*track); });
  return found == tracks.end() ? nullptr : *found;
}

Entity* VessaCultPlayer::NextGardenForSuit(Suits suit) const {
  const Entity* track = TrackFor(suit);
  // Gardens are taken from the end of the track's children. An empty track gives nullptr, which
  // keeps CultBuildAbility from offering clearings of that suit.
  return track && !track->Children().empty() ? track->Children().back() : nullptr;
}

Entity* VessaCultPlayer::GetBuildingForBoardNode(BuildingTypes, KavonBoardNode& node) {
  // The building type can be ignored, as the cult creates no buildings but gardens.
  return NextGardenForSuit(Suit(node));
}

bool VessaCultPlayer::HasGardenAt(const Entity* clearing) const {
  return clearing && std::ranges::any_of(clearing->Children(), [](const Entity* piece) {
           return BuildingType(*piece) == BuildingTypes::Garden;
         });
}

std::optional<int> VessaCultPlayer::GetGardenVP(Suits suit) const {
  const Entity* track = TrackFor(suit);
  // No value means that the suit has no track, while 0 means that its track isn't worth anything
  // yet. GetCardsForScoring() drops the cards in both cases.
  return track ? std::optional(Track(*track).LastUncovered().victoryPoints) : std::nullopt;
}

std::vector<Entity*> VessaCultPlayer::GetCardsForScoring() const {
  const std::vector<Suits> scored = GetAttributeValue(KavonAttributes::ScoredSuits, {});
  std::vector<Entity*> cards = hand->Children();
  std::erase_if(cards, [&](const Entity* card) {
    return GetGardenVP(Suit(*card)).value_or(0) < 1 || std::ranges::count(scored, Suit(*card)) > 0;
  });
  return cards;
}

int VessaCultPlayer::AdditionalDraws() {
  int draws = 0;
  for (const Entity* track : gardens->Children()) draws += Track(*track).UncoveredDraws();
  return draws;
}

std::vector<Entity*> VessaCultPlayer::GetCraftingLocations() {
  std::vector<Entity*> built = GetActiveBuildings(BuildingTypes::Garden);
  // The suit of the clearing decides, so gardens elsewhere can't craft, and a moved outcast
  // changes the list at once.
  std::erase_if(built, [outcast = OutcastSuit()](const Entity* garden) { return Suit(*garden->Parent()) != outcast; });
  return built;
}

bool VessaCultPlayer::CanCardBeCrafted(const Entity& card, const Entity* inLocation, int withCraftingPieceDiff) {
  // The comparison relies on the checkpoints being numbered in the order of the turn.
  return CurrentTurnLocation() >= Checkpoints::DaylightDone &&
         KavonPlayerEntity::CanCardBeCrafted(card, inLocation, withCraftingPieceDiff);
}

// ---- The outcast

Entity* VessaCultPlayer::OutcastMarker() const { return tokensArea->GetChild(EntityNames::OutcastMarker); }

// The marker is looked up in tokensArea on each call and dereferenced unchecked, so it must stay
// there when the outcast changes.
Suits VessaCultPlayer::OutcastSuit() const { return Suit(*OutcastMarker()); }

OutcastTypes VessaCultPlayer::OutcastType() const {
  return OutcastMarker()->GetAttributeValue(KavonAttributes::OutcastType, OutcastTypes::Outcast);
}

std::vector<KavonBoardNode*> VessaCultPlayer::OutcastClearings() const {
  std::vector<KavonBoardNode*> clearings = match.playmat->board->nodes;
  std::erase_if(clearings, [outcast = OutcastSuit()](const KavonBoardNode* node) {
    return !node->IsClearing() || Suit(*node) != outcast;
  });
  return clearings;
}

std::shared_ptr<ArchetypeCustomChoice> VessaCultPlayer::ChooseOutcastPrompt() {
  ArchetypeCustomChoice::Buttons buttons;
  for (Suits suit : ClearingSuits) {
    auto button = Make<MutableAttributes>();
    button->SetAttribute(KavonAttributes::Suit, suit);
    button->SetAttribute(KavonAttributes::Faction, faction);
    buttons.push_back(button);
  }
  MutableAttributes undo;
  undo.SetAttribute(KavonAttributes::AbilityIDs, std::vector{UndoAbility::AbilityID});
  // Undo becomes one more button in the same list, so it has to be added before the list is moved
  // into the picker. Whoever handles the answer must therefore expect a button without a suit.
  match.playmat->undo->AddUndoToSelection(buttons, this, undo);

  auto pick = Make<ArchetypeCustomChoice>(std::move(buttons), match);
  pick->Ask(*this, Prompts::Outcast);
  pick->kind = "ChooseOutcast";
  pick->source = entityID;
  return pick;
}

Entity* VessaCultPlayer::GetDiscardDestination() { return OutcastSuit() == Suits::Invalid ? nullptr : lostSouls; }

// ---- Battles and losses

bool VessaCultPlayer::ConquestRuleEnabled() const { return tpMatchInitData->cultConquestRule; }

Entity* VessaCultPlayer::GetCaptureDestination(const KavonPlayerEntity& owner) {
  const auto battle = match.GetCombatDetails();
  // The cult captures only as the attacker, and only warriors of others. The test for `this`
  // matters when the cult causes its own losses: they mustn't count as captured.
  return ConquestRuleEnabled() && &owner != this && battle && battle->attacker == accountID ? acolytes : nullptr;
}

Entity& VessaCultPlayer::GetWarriorRemoveDestination(KavonPlayerEntity& causePlayer) {
  // A capture by the player who caused the loss comes first, even if the revenge rule would apply
  // too. After that, warriors lost in defence become acolytes under the revenge rule, and the rest
  // return to the supply.
  if (Entity* captured = causePlayer.GetCaptureDestination(*this)) return *captured;
  const auto battle = match.GetCombatDetails();
  return RevengeRuleEnabled() && battle && battle->defender == accountID ? *acolytes : *warriorArea;
}

Steps<ActionPtr> VessaCultPlayer::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  return TakeHits(this, damageAmt, source, nodeWhereBattleWas, Casualties::InOrder);
}

Entity& VessaCultPlayer::GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) {
  if (PieceType(piece) == PieceTypes::Warrior) return GetWarriorRemoveDestination(causePlayer);
  // The track is found by the suit of the clearing, so this must be asked while the garden still
  // stands there.
  if (PieceType(piece) == PieceTypes::Building) return *TrackFor(Suit(*piece.Parent()));
  return *match.playmat->box;
}

Steps<ActionPtr> VessaCultPlayer::SettleLosses() {
  const std::size_t lost = GetAttributeValue(KavonAttributes::ZealwakeLocations, {}).size();
  // One random card is discarded for each noted location, as long as the hand lasts: three
  // locations and two cards cost two cards. The hand's size is read anew each time, because every
  // discard shrinks it.
  for (std::size_t settled = 0; settled < lost && !hand->Children().empty(); ++settled) {
    Entity& card = *hand->Children()[match.random.Next(static_cast<int>(hand->Children().size()))];
    const SequenceHelper sequence("FearTheFaithful", match);
    co_yield sequence.Start();
    co_yield Make<Discard>(card);
    // The suit tells dominance cards apart. It has no placeholder of its own, because entries in older saves and from
    // some game services have only a name.
    KavonGameLog line("log.cult.lost.garden");
    const std::string name = card.GetAttributeValue(TCAttributes::Name)->DisplayText();
    co_yield AddGameLog(line.WithFaction(*this).WithVar("[name]", LogBuilder::GetSuit(card) + " " + name), match);
    co_yield sequence.Stop();
  }
  // Emptied even if the hand ran out first, so the unpaid rest isn't charged later.
  co_yield ChangeAttribute(*this, KavonAttributes::ZealwakeLocations, std::vector<EntityID>());
  // Without losses, the earlier steps can still be undone.
  if (lost == 0) co_return;
  co_yield ClearUndoStack(match);  // undoing an earlier step wouldn't bring the cards back
  // The save goes through the player whose turn it is, who needn't be the cult.
  match.CurrentPlayer()->SaveGame({.force = true});
}

}  // namespace game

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
#include "game/match/prompts.h"
#include "game/records/playmat_records.h"
#include "game/rules/kavon_game_log.h"
#include "game/setup/player_init_data.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

constexpr int endOfEvening = 630;

constexpr int warriors = 25;
constexpr int gardensPerSuit = 5;
constexpr Suits clearingSuits[] = {Suits::Rabbit, Suits::Fox, Suits::Mouse};

void createGardens(VessaCultPlayer& cult, Suits suit) {
  KavonEntity& track = cult.CreatePiece(*cult.gardens, EntityNames::GardensTrack);
  track.SetAttribute(KavonAttributes::Suit, suit);
  SetTrack(track, {.victoryPoints = {0, 2, 2, 3, 4}, .drawRate = {0, 1, 0, 0, 0}});
  for (int made = 0; made < gardensPerSuit; ++made) {
    CreateBuilding(cult, BuildingTypes::Garden, EntityNames::Garden, track);
  }
}

}  // namespace

void RegisterVessaCult() { Seats::AddWithoutRules<VessaCultPlayer>("VessaCultPlayer", {Factions::VessaCult}); }

void VessaCultPlayer::Initialize() {
  SetAttribute(KavonAttributes::RevealedHand, std::vector<EntityID>());
  acolytes = CreateArea(*this, EntityNames::Acolytes);
  lostSouls = CreateArea(*this, EntityNames::LostSouls);
  gardens = CreateArea(*this, EntityNames::Gardens);
  revealArea = CreateArea(*this, EntityNames::RevealArea);

  KavonEntity& marker = CreatePiece(*tokensArea, EntityNames::OutcastMarker);
  marker.SetAttribute(KavonAttributes::PieceType, PieceTypes::Token);
  marker.SetAttribute(KavonAttributes::OutcastType, OutcastTypes::Hated);
  marker.SetAttribute(KavonAttributes::Suit, Suits::Invalid);
  for (Suits suit : clearingSuits) createGardens(*this, suit);
  CreateWarriors(*this, warriors, *warriorArea);

  CreateFactionAbilities(*this);
  std::vector<EntityID> possible = GetPossibleActions(AbilityTypes::BirdsongActivated);
  std::ranges::copy(GetPossibleActions(AbilityTypes::DaylightActivated), std::back_inserter(possible));
  SetAttribute(KavonAttributes::PossibleAvailableSelections, std::move(possible));
}

bool VessaCultPlayer::AtEndOfTurn() { return CurrentTurnLocation() == endOfEvening; }

std::vector<EntityID> VessaCultPlayer::GetPossibleActions(AbilityTypes type) const {
  const auto isOfType = [type](const AbilityDefinition& ability) {
    return ability.GetAttributeValue(KavonAttributes::AbilityType) == type;
  };
  return PossibleSelections(*this, isOfType, isOfType);
}

// ---- Gardens

Entity* VessaCultPlayer::trackFor(Suits suit) const {
  const std::vector<Entity*>& tracks = gardens->Children();
  const auto found = std::ranges::find(tracks, suit, [](const Entity* track) { return Suit(*track); });
  return found == tracks.end() ? nullptr : *found;
}

Entity* VessaCultPlayer::NextGardenForSuit(Suits suit) const {
  const Entity* track = trackFor(suit);
  return track && !track->Children().empty() ? track->Children().back() : nullptr;
}

Entity* VessaCultPlayer::GetBuildingForBoardNode(BuildingTypes, KavonBoardNode& node) {
  return NextGardenForSuit(Suit(node));
}

bool VessaCultPlayer::HasGardenAt(const Entity* clearing) const {
  return clearing && std::ranges::any_of(clearing->Children(), [](const Entity* piece) {
           return BuildingType(*piece) == BuildingTypes::Garden;
         });
}

std::optional<int> VessaCultPlayer::GetGardenVP(Suits suit) const {
  const Entity* track = trackFor(suit);
  return track ? std::optional(Track(*track).LastUncovered().victoryPoints) : std::nullopt;
}

int VessaCultPlayer::AdditionalDraws() {
  int draws = 0;
  for (const Entity* track : gardens->Children()) draws += Track(*track).UncoveredDraws();
  return draws;
}

std::vector<Entity*> VessaCultPlayer::GetCraftingLocations() {
  std::vector<Entity*> built = GetActiveBuildings(BuildingTypes::Garden);
  std::erase_if(built, [outcast = OutcastSuit()](const Entity* garden) { return Suit(*garden->Parent()) != outcast; });
  return built;
}

bool VessaCultPlayer::CanCardBeCrafted(const Entity& card, const Entity* inLocation, int withCraftingPieceDiff) {
  return CurrentTurnLocation() >= Checkpoints::DaylightDone &&
         KavonPlayerEntity::CanCardBeCrafted(card, inLocation, withCraftingPieceDiff);
}

// ---- The outcast

Entity* VessaCultPlayer::OutcastMarker() const { return tokensArea->GetChild(EntityNames::OutcastMarker); }

Suits VessaCultPlayer::OutcastSuit() const { return Suit(*OutcastMarker()); }

OutcastTypes VessaCultPlayer::OutcastType() const {
  return OutcastMarker()->GetAttributeValue(KavonAttributes::OutcastType, OutcastTypes::Outcast);
}

std::shared_ptr<ArchetypeCustomChoice> VessaCultPlayer::ChooseOutcastPrompt() {
  ArchetypeCustomChoice::Buttons buttons;
  for (Suits suit : clearingSuits) {
    auto button = Make<MutableAttributes>();
    button->SetAttribute(KavonAttributes::Suit, suit);
    button->SetAttribute(KavonAttributes::Faction, faction);
    buttons.push_back(button);
  }
  MutableAttributes undo;
  undo.SetAttribute(KavonAttributes::AbilityIDs, std::vector{UndoAbility::AbilityID});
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
  return ConquestRuleEnabled() && &owner != this && battle && battle->attacker == accountID ? acolytes : nullptr;
}

Entity& VessaCultPlayer::GetWarriorRemoveDestination(KavonPlayerEntity& causePlayer) {
  if (Entity* captured = causePlayer.GetCaptureDestination(*this)) return *captured;
  const auto battle = match.GetCombatDetails();
  return RevengeRuleEnabled() && battle && battle->defender == accountID ? *acolytes : *warriorArea;
}

Steps<ActionPtr> VessaCultPlayer::GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) {
  return TakeHits(this, damageAmt, source, nodeWhereBattleWas, Casualties::InOrder);
}

Entity& VessaCultPlayer::GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) {
  if (PieceType(piece) == PieceTypes::Warrior) return GetWarriorRemoveDestination(causePlayer);
  if (PieceType(piece) == PieceTypes::Building) return *trackFor(Suit(*piece.Parent()));
  return *match.playmat->box;
}

Steps<ActionPtr> VessaCultPlayer::SettleLosses() {
  const std::size_t lost = GetAttributeValue(KavonAttributes::ZealwakeLocations, {}).size();
  for (std::size_t settled = 0; settled < lost && !hand->Children().empty(); ++settled) {
    Entity& card = *hand->Children()[match.random.Next(static_cast<int>(hand->Children().size()))];
    const SequenceHelper sequence("FearTheFaithful", match);
    co_yield sequence.Start();
    co_yield Make<Discard>(card);
    co_yield AddGameLog(KavonGameLog("log.cult.lost.garden").WithFaction(*this).WithName(card), match);
    co_yield sequence.Stop();
  }
  co_yield ChangeAttribute(*this, KavonAttributes::ZealwakeLocations, std::vector<EntityID>());
  if (lost > 0) match.CurrentPlayer()->SaveGame({});
}

}  // namespace game

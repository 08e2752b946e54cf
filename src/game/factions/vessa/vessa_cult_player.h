#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "game/entities/kavon_player_entity.h"

namespace engine {
class ArchetypeCustomChoice;
}

namespace game {

// The cult. It scores its gardens, which have a track for each suit. Some of the warriors that fall in battle become
// its acolytes, which pay for conspiracies in the clearings of one suit, the outcast. The cards that all players
// discard decide which suit that is.
class VessaCultPlayer : public KavonPlayerEntity {
 public:
  using KavonPlayerEntity::KavonPlayerEntity;

  // The suits that have gardens, and can be the outcast.
  static constexpr std::array ClearingSuits = {Suits::Rabbit, Suits::Fox, Suits::Mouse};

  KavonPlayArea* acolytes = FindChild<KavonPlayArea>(*this, EntityNames::Acolytes);
  KavonPlayArea* lostSouls = FindChild<KavonPlayArea>(*this, EntityNames::LostSouls);  // discarded cards
  KavonPlayArea* gardens = FindChild<KavonPlayArea>(*this, EntityNames::Gardens);  // a track of gardens for each suit
  KavonPlayArea* revealArea = FindChild<KavonPlayArea>(*this, EntityNames::RevealArea);  // cards shown for rituals

  void Initialize() override;
  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  bool AtEndOfTurn() override;
  // Returns all abilities of this type that may ever be offered, and the undo ability. If a lesson limits the
  // abilities, returns only the allowed abilities of this type, without the undo ability.
  std::vector<EntityID> GetPossibleActions(AbilityTypes type) const;

  // The cards of the hand that have exactly that suit.
  std::vector<Entity*> HandOfSuit(Suits suit) const;

  // ---- Gardens

  // Returns the track with the gardens of this suit that aren't on the board, or nullptr for birds.
  Entity* TrackFor(Suits suit) const;
  // Returns the garden that is placed next in a clearing of this suit, or nullptr.
  Entity* NextGardenForSuit(Suits suit) const;
  Entity* GetBuildingForBoardNode(BuildingTypes type, KavonBoardNode& node) override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes) override { return nullptr; }
  bool GoodBuildingForZone(KavonBoardNode&, Entity&) override { return false; }
  bool HasGardenAt(const Entity* clearing) const;
  // Returns the points for the gardens of this suit on the board, or nullopt if the suit isn't one of ClearingSuits.
  std::optional<int> GetGardenVP(Suits suit) const;
  // Returns the cards of the hand for which the cult can score: the gardens of their suit are worth points, and haven't
  // scored this turn.
  std::vector<Entity*> GetCardsForScoring() const;
  int AdditionalDraws() override;

  // Returns the gardens in outcast clearings, with which the cult crafts in the evening.
  std::vector<Entity*> GetCraftingLocations() override;
  bool CanCardBeCrafted(const Entity& card, const Entity* inLocation = nullptr, int withCraftingPieceDiff = 0) override;

  // ---- The outcast

  // Returns the token whose attributes Suit and OutcastType describe the outcast.
  Entity* OutcastMarker() const;
  // Returns Invalid until the first outcast is chosen.
  Suits OutcastSuit() const;
  OutcastTypes OutcastType() const;
  // Returns the clearings of the outcast suit, where the cult can use conspiracies.
  std::vector<KavonBoardNode*> OutcastClearings() const;
  // Returns the question which suit is the first outcast. The answer is the index of a suit in ClearingSuits, or 3 if
  // the player chose to undo a step.
  std::shared_ptr<ArchetypeCustomChoice> ChooseOutcastPrompt();
  // Returns `lostSouls` once there is an outcast, and nullptr before, so that discarded cards go to the usual piles.
  Entity* GetDiscardDestination() override;
  // Exchanges the hand for random cards of the lost souls. All cards of the hand become lost souls, and up to seven of
  // the previous lost souls go to the hand.
  Steps<ActionPtr> RestlessSoulsSwap() override;

  // ---- Battles and losses

  // One of these two rules is in force. With conquest, warriors that the cult removes as the attacker become acolytes.
  // With revenge, warriors that the cult loses as the defender become acolytes.
  bool ConquestRuleEnabled() const;
  bool RevengeRuleEnabled() const { return !ConquestRuleEnabled(); }
  Entity* GetCaptureDestination(const KavonPlayerEntity& owner) override;
  Entity& GetWarriorRemoveDestination(KavonPlayerEntity& causePlayer) override;
  std::vector<Entity*> UnknownOwnerEntities() override { return acolytes->Children(); }

  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  // Carries out the fear of the faithful: for each garden that was lost, a random card of the hand is discarded.
  Steps<ActionPtr> SettleLosses() override;
};

// Returns the cult in the match of `entity`. There must be one.
VessaCultPlayer& CultOf(const Entity& entity);

// Registers the class of the cult's player, its abilities, and the functions that undo its steps.
void RegisterVessaCult();

}  // namespace game

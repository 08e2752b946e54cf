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

// The cult. Its gardens score, with a track for each suit. Fallen warriors become its acolytes, who pay for
// conspiracies in the clearings of one suit, the outcast; what all players discard decides which suit that is.
class VessaCultPlayer : public KavonPlayerEntity {
 public:
  using KavonPlayerEntity::KavonPlayerEntity;

  // Those that have gardens, and can be the outcast.
  static constexpr std::array ClearingSuits = {Suits::Rabbit, Suits::Fox, Suits::Mouse};

  KavonPlayArea* acolytes = FindChild<KavonPlayArea>(*this, EntityNames::Acolytes);
  KavonPlayArea* lostSouls = FindChild<KavonPlayArea>(*this, EntityNames::LostSouls);    // discarded cards
  KavonPlayArea* gardens = FindChild<KavonPlayArea>(*this, EntityNames::Gardens);        // the three tracks
  KavonPlayArea* revealArea = FindChild<KavonPlayArea>(*this, EntityNames::RevealArea);  // cards shown for rituals

  void Initialize() override;
  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  bool AtEndOfTurn() override;
  // All abilities of that type that may ever be offered, or what a lesson allows of them.
  std::vector<EntityID> GetPossibleActions(AbilityTypes type) const;

  // The cards of the hand that have exactly that suit.
  std::vector<Entity*> HandOfSuit(Suits suit) const;

  // ---- Gardens

  // Where those of a suit wait that aren't on the board; none for birds.
  Entity* TrackFor(Suits suit) const;
  // The garden that is placed next in a clearing of that suit, or none.
  Entity* NextGardenForSuit(Suits suit) const;
  Entity* GetBuildingForBoardNode(BuildingTypes type, KavonBoardNode& node) override;
  KavonPlayArea* SupplyForBuildingType(BuildingTypes) override { return nullptr; }
  bool GoodBuildingForZone(KavonBoardNode&, Entity&) override { return false; }
  bool HasGardenAt(const Entity* clearing) const;
  // What the gardens of a suit on the board score; nothing for a suit that has no track.
  std::optional<int> GetGardenVP(Suits suit) const;
  // The cards of the hand whose gardens would score, and haven't this turn.
  std::vector<Entity*> GetCardsForScoring() const;
  int AdditionalDraws() override;

  // The cult crafts in the evening, with its gardens in outcast clearings.
  std::vector<Entity*> GetCraftingLocations() override;
  bool CanCardBeCrafted(const Entity& card, const Entity* inLocation = nullptr, int withCraftingPieceDiff = 0) override;

  // ---- The outcast

  // The token that holds the next two.
  Entity* OutcastMarker() const;
  // Invalid until the first one is chosen.
  Suits OutcastSuit() const;
  OutcastTypes OutcastType() const;
  // Where the cult conspires.
  std::vector<KavonBoardNode*> OutcastClearings() const;
  // The question for the first outcast. Its target is the number of a suit, or 3 when the player takes back a step.
  std::shared_ptr<ArchetypeCustomChoice> ChooseOutcastPrompt();
  // Once there is an outcast, all discarded cards are lost souls.
  Entity* GetDiscardDestination() override;
  // The hand joins the lost souls, and up to seven of those that lay there before, drawn by lot, take its place.
  Steps<ActionPtr> RestlessSoulsSwap() override;

  // ---- Battles and losses

  // One of the two is in force. By conquest, the warriors that the cult removes when it attacks become acolytes; by
  // revenge, those that it loses when it defends.
  bool ConquestRuleEnabled() const;
  bool RevengeRuleEnabled() const { return !ConquestRuleEnabled(); }
  Entity* GetCaptureDestination(const KavonPlayerEntity& owner) override;
  Entity& GetWarriorRemoveDestination(KavonPlayerEntity& causePlayer) override;
  std::vector<Entity*> UnknownOwnerEntities() override { return acolytes->Children(); }

  Steps<ActionPtr> GetDamageActions(int damageAmt, Entity* source, Entity* nodeWhereBattleWas) override;
  Entity& GetRemoveDestination(Entity& piece, KavonPlayerEntity& causePlayer) override;
  // The fear of the faithful: each garden that was lost costs a card of the hand, drawn by lot.
  Steps<ActionPtr> SettleLosses() override;
};

// The seat in the match of that entity. There must be one.
VessaCultPlayer& CultOf(const Entity& entity);

// Enters the seat, its abilities, and what takes back its steps.
void RegisterVessaCult();

}  // namespace game

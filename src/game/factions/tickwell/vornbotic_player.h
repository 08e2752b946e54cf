#pragma once

#include <vector>

#include "game/entities/kavon_player_entity.h"

namespace game {

// An automated opponent. It has no hand and makes no choices. It draws an order card each turn, and a fixed script
// decides by the suit of this card what the opponent does. Its personality consists of a difficulty and any number of
// traits, and is fixed when the player is created.
class VornboticPlayer : public KavonPlayerEntity {
 public:
  // If `settings` asks for random traits, chooses them. Also replaces a general difficulty card by the faction's own
  // card of the same level. Writes the result into `settings`.
  VornboticPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings, std::string entityName);
  VornboticPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  KavonPlayArea* activeOrderZone = FindChild<KavonPlayArea>(*this, EntityNames::ActiveOrderZone);
  // Holds the difficulty card and the trait cards.
  KavonPlayArea* tickwellPersonality = FindChild<KavonPlayArea>(*this, EntityNames::TickwellPersonality);
  Entity* difficulty = nullptr;
  std::vector<Entity*> traits;

  VornbotDifficulty GetDifficulty() const;
  bool HasTickwellTrait(const ArchetypeID& trait) override;
  // Returns the order card of this turn, or nullptr if there is none in `activeOrderZone`.
  Entity* OrderCard() const;

  // These return the actions of the faction's script (turn_script.h).
  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  // Always returns true. This function is only called after the action for the evening has ended, and an automated
  // opponent has nothing left to do then.
  bool AtEndOfTurn() override { return true; }

 protected:
  // Creates `activeOrderZone`. Must be called at the end of Initialize().
  void commonVornbotInitialize();

 private:
  void findPersonality();
};

// Registers the classes of all four automated opponents.
void RegisterAutomatedOpponents();

}  // namespace game

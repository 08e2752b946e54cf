#pragma once

#include <vector>

#include "game/entities/kavon_player_entity.h"

namespace game {

// An automated opponent. It has no hand and makes no choices: a script plays its turn by the suit of an order card. Its
// personality, a level and any traits, is settled when it is made and never changes.
class VornboticPlayer : public KavonPlayerEntity {
 public:
  // Writes what was left to chance back into the start settings.
  VornboticPlayer(KavonMatch& match, std::shared_ptr<KavonPlayerMatchInitData> settings, std::string entityName);
  VornboticPlayer(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  KavonPlayArea* activeOrderZone = FindChild<KavonPlayArea>(*this, EntityNames::ActiveOrderZone);
  // The card of the level, and those of the traits.
  KavonPlayArea* tickwellPersonality = FindChild<KavonPlayArea>(*this, EntityNames::TickwellPersonality);
  Entity* difficulty = nullptr;
  std::vector<Entity*> traits;

  VornbotDifficulty GetDifficulty() const;
  bool HasTickwellTrait(const ArchetypeID& trait) override;
  // That of this turn, or none.
  Entity* OrderCard() const;

  // Its script supplies these.
  std::shared_ptr<PlayerSetupAction> GetSetupActions() override;
  ActionPtr GetBirdsongActions() override;
  ActionPtr GetDaylightActions() override;
  ActionPtr GetEveningActions() override;
  // A script has no checkpoint for it: the turn is over when its evening is.
  bool AtEndOfTurn() override { return true; }

 protected:
  // The last step of Initialize().
  void commonVornbotInitialize();

 private:
  void findPersonality();
};

// Enters the seats of all four.
void RegisterAutomatedOpponents();

}  // namespace game

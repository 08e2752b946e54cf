#pragma once

#include <optional>
#include <string_view>

#include "ai/profile/ai_profile.h"
#include "game/factions/wendrik/wendrik_judgement.h"
#include "game/factions/wendrik/wendrik_player.h"

namespace ai {

// How the computer plays a wanderer. Its strength is its items: it goes where it can gain some or use them, makes
// friends, and turns on whoever runs away with the game. What a place is worth stands in place_values.h.
class WendrikAIProfile : public AIProfile, public IWendrikJudgement {
 public:
  explicit WendrikAIProfile(KavonPlayerEntity& seat) : AIProfile(seat), player(dynamic_cast<WendrikPlayer&>(seat)) {}

  WendrikPlayer& player;

  // Where the pawn stands.
  KavonBoardNode& Here() const;

  // ---- What it could do, and what its items are worth (item_scores.cpp)

  bool CanAddItem() const { return player.OpenItemSlots() > 0; }
  bool HasItem(ItemTypes type) const;
  bool HasAvailableItem(ItemTypes type) const { return player.FreshItems(type) > 0; }
  // As far as the player knows: it doesn't peek into a ruin that it hasn't searched.
  bool HasRuinWithPotentialItems(const Entity& location) const;
  bool CanExploreRuin(const Entity& location) const;
  // Here, or one move away.
  bool Explorable() const;
  bool QuestIsCompletable(const Entity& location) const;
  bool CanCraft(const Entity& location, int extraHammers = 0) const;
  bool CanUseSpecial() const;
  // The mender prefers its hideout, as long as that repairs all.
  bool ShouldUseForestToRepairItems() const;
  bool EnoughHammersForFavorCard() const;
  // By now a match would be over if the cards in hand were of any use.
  bool IsLongMatch() const;
  // The card in hand that the player could craft somewhere with all its hammers. None where there are several.
  const Entity* OnlyUsefulCard() const;
  // Whether the pile holds a favour that the hammers would do for; of that suit, if one is given.
  bool UsableFavorCardIn(const Entity& pile, std::optional<Suits> suit = {}) const;

  // The higher, the more it wants such an item, would miss it, and wants it fresh again.
  int ScoreToTakeItem(ItemTypes type) const;
  int ScoreToDisableItem(ItemTypes type) override;
  int GetRefreshAmount(ItemTypes type) const;

  int GetCraftScore(const Entity& card) override;
  int FactionSpecificProgressTowardsVictory() override;
  // It pays by exhausting items: those that it misses least.
  ServiceCurrency EbblingServiceCurrencyInfo() override;

  int ExploreRank(const Entity& clearing) override;
  int RepairRank(const Entity& item) override;
  int SalvageRank(const Entity& card) override;

  // ---- Friends and enemies (friend_or_foe.cpp)

  bool ShouldSabotagePlayer(Factions faction) const;
  bool WillingToFight(Factions faction, const Entity& location) const;
  // Anybody there.
  bool WillingToFight(const Entity& location) const;
  // The pieces of an enemy that a battle there would remove, each of which scores; none of any other faction.
  int ExpectedInfamy(Factions faction, const Entity& location) const;
  int BattleScore(const Entity& location, Factions enemy) override;
  // What a battle of two others is worth: the more fall on either side, the better.
  int OthersBattleScoreWithModifications(const Entity& location, Factions attacker, Factions defender) const;

  int BattleRank(const Entity& piece) override;
  int StrikeRank(const Entity& piece) override;
  int AidRank(const Entity& piece) override;
  int InstigateRank(const Entity& attackingPiece) override;
  int ScorchRank(const Entity& clearing) override;

 protected:
  void choose(const KavonAIChoiceContext& context) override;
  std::string_view logColor() const override { return "<color=white>"; }

 private:
  using Question = SelectionWithTargetsRequired;

  bool is(const ArchetypeID& character) const { return player.WendrikArchetype() == character; }
  int itemSpecificRefreshAmount(ItemTypes type) const;

  bool dominatesAround(Factions faction) const;
  BattlePredictions predictAttack(Factions faction, const Entity& location) const;
  int dominanceBuff(int weight) const;
  int challengeBuff(const Entity& location, std::initializer_list<Factions> owners) const;

  // ---- The questions of its turn (wendrik_answers.cpp)

  bool answerWithTargets(const Question& question, const KavonAIChoiceContext& context);
  int chooseCharacter(const ArchetypeCustomChoiceRequired& question);
  void chooseForest(const Question& question);
  void chooseDestination(const Question& question, bool isSlip);
  bool wantsToRest() const;
  void chooseInDaylight(const Question& question, const KavonAIChoiceContext& context);
  void passTheTime(const Question& question, const KavonAIChoiceContext& context);
  bool hasOnlyWalked() const;
  bool offersPastime(const KavonBoardNode& place) const;
  int nearnessToPastime(const KavonBoardNode& place) const;
  int valueOfAbility(const AbilityID& id, int rank);
  int valueOfMoving();
  void chooseCardToGive(const Question& question);
  void chooseItemToTake(const Question& question);
  int chooseQuestReward() const;
  void shareDamage(const Question& question);
};

}  // namespace ai

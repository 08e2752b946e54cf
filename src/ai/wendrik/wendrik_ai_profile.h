#pragma once

#include <optional>
#include <string_view>

#include "ai/profile/ai_profile.h"
#include "game/factions/wendrik/wendrik_judgement.h"
#include "game/factions/wendrik/wendrik_player.h"

namespace ai {

// Plays a wanderer, whose strength is its items. It goes where it can gain or use items, makes friends, and turns
// against players who get too strong. What a place is worth is in place_values.h.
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
  // Returns whether a ruin may have items, as far as the player knows: it doesn't look into a ruin that it hasn't
  // searched.
  bool HasRuinWithPotentialItems(const Entity& location) const;
  bool CanExploreRuin(const Entity& location) const;
  // Returns whether there is a ruin to explore here or one move away.
  bool Explorable() const;
  bool QuestIsCompletable(const Entity& location) const;
  bool CanCraft(const Entity& location, int extraHammers = 0) const;
  bool CanUseSpecial() const;
  // Returns false for a mender who can repair all items with its hideout ability instead.
  bool ShouldUseForestToRepairItems() const;
  bool EnoughHammersForFavorCard() const;
  // Returns whether the match has already lasted unusually long. Cards that the player still hasn't used by then are
  // probably useless.
  bool IsLongMatch() const;
  // Returns the card in the hand that the player could craft in some clearing if no hammer were exhausted, or nullptr
  // if there isn't exactly one.
  const Entity* OnlyUsefulCard() const;
  // Returns whether the pile has a favor card that the player has enough hammers for. With `suit`, only that suit
  // counts.
  bool UsableFavorCardIn(const Entity& pile, std::optional<Suits> suit = {}) const;

  // These return how much the player wants to take an item of this type, would miss it, and wants to refresh it.
  int ScoreToTakeItem(ItemTypes type) const;
  int ScoreToDisableItem(ItemTypes type) override;
  int GetRefreshAmount(ItemTypes type) const;

  int GetCraftScore(const Entity& card) override;
  int FactionSpecificProgressTowardsVictory() override;
  // The player pays by exhausting the items that it would miss least.
  ServiceCurrency EbblingServiceCurrencyInfo() override;

  int ExploreRank(const Entity& clearing) override;
  int RepairRank(const Entity& item) override;
  int SalvageRank(const Entity& card) override;

  // ---- Friends and enemies (friend_or_foe.cpp)

  bool ShouldSabotagePlayer(Factions faction) const;
  bool WillingToFight(Factions faction, const Entity& location) const;
  // Returns whether the player would fight at least one faction at the location.
  bool WillingToFight(const Entity& location) const;
  // Returns how many extra points a battle would bring on average because the faction is hostile: one for each removed
  // piece. Returns 0 if the faction isn't hostile.
  int ExpectedInfamy(Factions faction, const Entity& location) const;
  int BattleScore(const Entity& location, Factions enemy) override;
  // Returns what a battle between two other factions is worth. The more pieces fall on either side, the better.
  int OthersBattleScoreWithModifications(const Entity& location, Factions attacker, Factions defender) const;

  int BattleRank(const Entity& piece) override;
  int StrikeRank(const Entity& piece) override;
  int AidRank(const Entity& piece) override;
  int InstigateRank(const Entity& attackingPiece) override;
  int RankOfInstigating(Factions attacker, Factions defender);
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

  // ---- Answers to questions (wendrik_answers.cpp)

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

/*
 * Puts numbers on locations and battles, using the pieces on the board, the cards in play and in
 * hand, and the constants of the player's level. BattleScore() is the centre: it combines expected
 * hits with the helpers for cards, wanderers, outrage and revolts, whose results share one scale
 * so that they can be added. EvaluateBattle() takes a separate path and leaves the work to
 * BattleEvaluation, which gets the profile's own modifiers as a callback.
 */
#include <algorithm>
#include <cmath>

#include "ai/combat/battle_evaluation.h"
#include "ai/profile/ai_profile.h"
#include "foundation/util/extremes.h"
#include "game/content/archetype_ids.h"
#include "game/setup/faction_utils.h"

// The value of clearings, and rough scores for battles in them.
namespace ai {
namespace {

// If this many warriors defend them, the dice of a single battle can't hit buildings and tokens.
constexpr int safeGuard = 3;

// Keeps small positive amounts from vanishing: 0.2 becomes 1, while 0 stays 0.
int roundedUp(float number) { return static_cast<int>(std::ceil(number)); }

}  // namespace

int AIProfile::EnemyTokenScore(const Entity& location, Factions enemy) const {
  // With one warrior on guard, two are missing, so two enemy tokens count 2 * 2 = 4 times the
  // scalar. From three guards on, the score is 0.
  const int missingGuards = std::max(0, safeGuard - WarriorsOfFaction(location, enemy));
  return EnemyTokens(location, enemy) * missingGuards * Constants().EnemyTokenScalar;
}

int AIProfile::EnemyClearingValue(const Entity& location, Factions enemy) {
  return EnemyTokenScore(location, enemy) +
         roundedUp(Constants().AdjacentEnemyWarriorsClearingValue * AdjacentEnemyWarriors(location, enemy));
}

// Not limited at 0: a location with warriors but no buildings or tokens gives a negative value.
int AIProfile::FriendlyClearingValue(const Entity& location) const {
  return PlayerTokens(location, player) * Constants().PlayerTokenClearingValue - PlayerWarriors(location, player);
}

int AIProfile::PossiblePointsScoredFromAttack(const Entity& location, Factions enemy) const {
  const int guards = WarriorsOfFaction(location, enemy);
  if (guards >= safeGuard) return 0;
  // Counts one point for each attacker in excess of the guards, up to the number of pieces there.
  // Five attackers against one guard and three tokens give min(4, 3) = 3, and fewer attackers than
  // guards give 0.
  return std::clamp(PlayerWarriors(location, player) - guards, 0, EnemyTokens(location, enemy));
}

int AIProfile::BattleScore(const Entity& location, Factions enemy) {
  const AIConstantsRef& constants = Constants();
  const int attackers = PlayerWarriors(location, player);
  const int defenders = WarriorsOfFaction(location, enemy);
  const HitsOfBoth hits = ExpectedHits(attackers, defenders, enemy);
  // Hits fall on warriors first, and just the surplus reaches buildings and tokens. With 1.5
  // expected hits against one defender and two tokens, `dealt` is 1 and `removed` is 0.5. The
  // player's own losses are split in the same way.
  const Decimal dealt = std::min<Decimal>(defenders, hits.attacker);
  const Decimal taken = std::min<Decimal>(attackers, hits.defender);
  const Decimal removed = std::clamp<Decimal>(hits.attacker - defenders, 0, EnemyTokens(location, enemy));
  const Decimal lost = std::clamp<Decimal>(hits.defender - attackers, 0, PlayerTokens(location, player));

  const int pieces = RoundToInt(dealt - taken) +
                     RoundToInt(constants.EnemyTokenScalar * removed - constants.PlayerTokenClearingValue * lost);
  const int cards = MyAvailableCardScore(location) - EnemyAvailableCardScore(enemy);
  const int support = roundedUp(constants.AdjacentWarriorsBattleScore * AdjacentPlayerWarriors(location, player));
  // The signs differ: WendrikStanding() is already negative when it is a penalty, while
  // OutragePenalty() is positive and has to be subtracted. It is multiplied by the expected
  // removals, so a battle that is unlikely to reach the sympathy costs little.
  const int aftermath =
      WendrikStanding(enemy) + RevoltRisk(location, enemy) - RoundToInt(OutragePenalty(location, enemy) * removed);
  return pieces + cards + support + aftermath;
}

int AIProfile::MyAvailableCardScore(const Entity& location) const {
  const AIConstantsRef& constants = Constants();
  int score = 0;
  for (const Entity* card : player.hand->Children()) {
    if (Suit(*card) != Suit(location)) continue;
    if (HasCardTrait(*card, CardTrait::AmbushCard)) score += constants.AmbushBuff;
  }
  // Unlike the cards in hand, these count whatever their suit is, and several of them add up.
  for (const Entity* card : player.persistentArea->Children()) {
    const ArchetypeID content = ArchID(*card);
    if (content == archetypes::PricedHitBird) score += constants.AttackInterruptBuff;
    if (content == archetypes::HitWardBird) score += constants.BattleInterruptBirdBuff;
    if (content == archetypes::AmbushGuardMouse) score += constants.CannotBeAmbushedBuff;
  }
  return score;
}

// Returns 0 if nobody plays the faction. In a scenario, the board may have pieces of such a faction.
int AIProfile::EnemyAvailableCardScore(Factions enemy) const {
  const KavonPlayerEntity* defender = kavonMatch.GetPlayerForFaction(enemy);
  if (!defender) return 0;
  int score = 0;
  // Looks at the cards in the persistent area and leaves the enemy's hand out of account.
  // BattleScore() subtracts the sum, so a positive constant lowers the score.
  for (const Entity* card : defender->persistentArea->Children()) {
    const ArchetypeID content = ArchID(*card);
    if (content == archetypes::CounterHitBird) score += Constants().DefenderInterruptDebuff;
    if (content == archetypes::HitWardBird) score += Constants().BattleInterruptDebuff;
  }
  return score;
}

int AIProfile::WendrikStanding(Factions enemy) const {
  const KavonPlayerEntity* wanderer = FactionUtils::IsWanderer(enemy) ? kavonMatch.GetPlayerForFaction(enemy) : nullptr;
  if (!wanderer) return 0;
  // The condition covers both tests, so either one is enough for the bonus. A wanderer who isn't
  // hostile gives -20 at 20 points, and 2 at 21.
  return wanderer->IsHostileWith(player.faction) || VictoryPoints(*wanderer) >= 21 ? 2 : -20;
}

// Assumes that the most valuable eligible card is lost. If the best matching card is worth 25 and
// a bird card 10, the bird card counts 40, which adds 40 / 10 = 4 to the base penalty.
int AIProfile::OutragePenalty(const Entity& location, Factions enemy) {
  if (enemy != Factions::FenlowAlliance) return 0;
  std::vector<int> atStake;
  for (const Entity* card : player.hand->Children()) {
    const Suits suit = Suit(*card);
    if (suit == Suits::Bird) atStake.push_back(CardValue(*card) + 30);
    // Without the test for Invalid, a card without a suit would match a location without one.
    if (suit == Suit(location) && suit != Suits::Invalid) atStake.push_back(CardValue(*card));
  }
  // Applies to an empty hand too, not just to a single card.
  const int forLastCard = player.hand->Children().size() <= 1 ? 2 : 0;
  return MaxOrElse(atStake, 0) / 10 + forLastCard + Constants().BaseOutragePenalty;
}

bool AIProfile::RevoltThreatens(const Entity& location) const {
  const KavonPlayerEntity* alliance = kavonMatch.GetPlayerForFaction(Factions::FenlowAlliance);
  // The area holds the bases that are not on the board, so a base of this suit found here can
  // still be placed by a revolt.
  return alliance && SympatheticClearing(location) &&
         std::ranges::any_of(alliance->buildingsArea->Children(),
                             [&](const Entity* base) { return Suit(*base) == Suit(location); });
}

int AIProfile::RevoltRisk(const Entity& location, Factions enemy) const {
  if (enemy != Factions::FenlowAlliance || !RevoltThreatens(location)) return 0;
  // Counts all of the player's pieces there as lost: three warriors and two tokens give 3 plus
  // twice the scalar.
  return PlayerWarriors(location, player) + PlayerTokens(location, player) * Constants().RevoltTokenRemovalScalar;
}

std::shared_ptr<AIChoiceSelectionWithTargets> AIProfile::EvaluateBattle(AbilityDefinition& ability,
                                                                        const KavonAIChoiceContext& context) {
  // The call through the bound pointer is virtual, so a derived profile's override supplies the
  // modifiers.
  const auto ofFaction = std::bind_front(&AIProfile::AdditionalBattleScoreModifiers, this);
  return BattleEvaluation::EvaluateReturningBattlePredictions(*this, ability, context, ofFaction).choice;
}

}  // namespace ai

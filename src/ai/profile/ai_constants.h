#pragma once

#include "ai/ai.h"
#include "foundation/json/class_info.h"

namespace ai {

// clang-format off
#define AI_CONSTANTS(ROW)                                                            \
  /*                                                       novice  normal    hard */ \
  /* ---- All factions: chance, battles and clearings */                             \
  ROW(float, RandomDecisionChance,                          0.1,   0.05,      0)     \
  ROW(int,   EnemyTokenScalar,                                1,      3,     10)     \
  ROW(float, CombatWarriorDifferenceFactor,              0.6666, 0.3333,    0.1)     \
  ROW(float, CombatInterventionFactor,                        0,   0.05,  0.075)     \
  ROW(int,   AmbushBuff,                                      0,      1,      2)     \
  ROW(int,   CannotBeAmbushedBuff,                            0,      1,      2)     \
  ROW(int,   AttackInterruptBuff,                             0,      1,      1)     \
  ROW(int,   BattleInterruptBirdBuff,                         0,      1,      1)     \
  ROW(int,   DefenderInterruptDebuff,                         0,      1,      2)     \
  ROW(int,   BattleInterruptDebuff,                           0,      1,      3)     \
  ROW(int,   BaseOutragePenalty,                              1,      2,      5)     \
  ROW(int,   RevoltTokenRemovalScalar,                       10,      7,      5)     \
  ROW(float, AdjacentEnemyWarriorsClearingValue,              0,    0.2,    0.5)     \
  ROW(int,   PlayerTokenClearingValue,                        0,      2,      4)     \
  ROW(int,   EnemyWarriorsClearingValue,                      0,      1,      2)     \
  ROW(float, AdjacentWarriorsBattleScore,                   0.3,    0.4,    0.5)     \
  ROW(int,   MoveToValuableLocationBuff,                     20,     20,     20)     \
  /* ---- Turning against the leader */                                              \
  ROW(float, InterveneWithTurnsToWin,                         0,      2,    3.5)     \
  ROW(float, MinValueForIntervention,                         5,      2,      1)     \
  /* ---- The industrial faction */                                                  \
  ROW(float, VulnerableAssetThreshold,                       12,     10,      8)     \
  ROW(int,   OstrelAttackThreshold,                          25,     30,     35)     \
  ROW(int,   OstrelBattleRankThreshold,                       0,      5,      8)     \
  ROW(int,   OstrelBattleWeightAttack,                       15,     15,     15)     \
  ROW(int,   OstrelDefenseThreshold,                         20,     15,     10)     \
  ROW(int,   OstrelDefendWeight,                             11,     13,     15)     \
  ROW(int,   OstrelBuildWeight,                              20,     20,     30)     \
  ROW(int,   OstrelOverworkWeight,                            5,     10,     15)     \
  ROW(int,   OstrelHaveRecruited,                             2,      4,      5)     \
  ROW(int,   OstrelHaveMarched,                               0,      1,      1)     \
  ROW(int,   StartingCatNodeValuation,                       10,     10,     10)     \
  ROW(float, OstrelExpansionPressureCoefficient,             15,    7.5,     15)     \
  /* ---- The faction of the decree */                                               \
  ROW(float, SkerraInvisiblyRandomDecisionChance,           0.3,   0.08,      0)     \
  ROW(float, SkerraVisiblyRandomDecisionChance,             0.1,   0.03,      0)     \
  ROW(float, SkerraChanceToAvoidSecondDecreeAssignment,     0.9,    0.3,      0)     \
  /* ---- The insurgents, and the least rank that anybody acts on in daylight */     \
  ROW(int,   ActivatedBirdsongThreshold,                      5,      4,      3)     \
  ROW(int,   FenlowRevoltThreshold,                           2,      1,      0)     \
  ROW(int,   FenlowRevoltPieceRemovedThreshold,               4,      2,      0)     \
  ROW(int,   ActivatedDaylightThreshold,                      3,      2,      1)     \
  ROW(int,   FenlowBattleThreshold,                           4,      6,      7)     \
  ROW(int,   FenlowMoveToThreshold,                           2,      1,      0)     \
  ROW(int,   FenlowBaseMinDefenders,                          0,      0,      1)     \
  ROW(int,   FenlowAttackThreshold,                          14,     12,     10)     \
  ROW(int,   FenlowGetAMoveOnThreshold,                      14,     12,     10)     \
  /* ---- The wanderer */                                                            \
  ROW(int,   WendrikCostToMove,                               4,      7,     10)     \
  ROW(int,   WendrikMoveToTrade,                             15,     20,     25)     \
  ROW(int,   WendrikMoveToFriendlyTrade,                     16,     21,     26)     \
  ROW(int,   WendrikMoveCloserToTrade,                        5,      4,      3)     \
  ROW(int,   WendrikMoveToRuin,                              35,     45,     55)     \
  ROW(int,   WendrikMoveCloserToRuin,                        12,     16,     20)     \
  ROW(int,   WendrikMoveToQuest,                             25,     30,     35)     \
  ROW(int,   WendrikMoveCloserToQuest,                        9,     12,     15)     \
  ROW(int,   WendrikMoveToGrabFavorCard,                     15,     25,     35)     \
  ROW(int,   WendrikMoveToUseFavorCard,                      25,     40,     55)     \
  ROW(int,   WendrikMoveToAvoid,                             16,     13,     10)     \
  ROW(int,   WendrikMoveToFight,                             17,     14,     11)     \
  ROW(int,   WendrikMoveToCraft,                             22,     15,      8)     \
  ROW(int,   WendrikMoveCloserToCraft,                        9,      6,      3)     \
  ROW(int,   WendrikExplore,                                 30,     40,     50)     \
  ROW(int,   WendrikQuestWeight,                             25,     30,     35)     \
  ROW(int,   WendrikRepairWeight,                            25,     20,     15)     \
  ROW(int,   WendrikStrikeHostileBuff,                       15,     20,     25)     \
  ROW(int,   WendrikStrikeValuableLocationBuff,              20,     15,     10)     \
  ROW(int,   WendrikBattleForValuableLocationBuff,           10,     15,     20)     \
  ROW(int,   WendrikStrikeRemovesToken,                      25,     50,     75)     \
  ROW(int,   WendrikHideoutAbilityWeight,                    20,     15,     10)     \
  ROW(int,   WendrikSalvageAbilityWeight,                    30,     25,     20)     \
  ROW(int,   WendrikStealAbilityWeight,                      30,     25,     20)     \
  ROW(int,   WendrikAlliedAid,                               50,     75,    100)     \
  ROW(int,   WendrikAidForItemWeight,                        30,     40,     50)     \
  ROW(int,   WendrikAidUpThreshold,                          15,     20,     25)     \
  ROW(int,   WendrikMoveTowardValuableItem,                   5,     10,     15)     \
  ROW(int,   WendrikInstigateAbilityWeight,                  10,     20,     40)     \
  ROW(int,   WendrikScorchedEarthAbilityWeight,              10,     50,     80)     \
  /* ---- The cult */                                                                \
  ROW(int,   CultUnhatedAcolyteCost,                          0,      5,     10)     \
  ROW(int,   CultGardenMinDefenders,                          0,      1,      2)     \
  ROW(int,   CultMoveToProtectWeight,                         2,      3,      5)     \
  ROW(int,   CultRecruitWeight,                               4,      3,      2)     \
  ROW(int,   CultBuildWeight,                                10,     15,     20)     \
  ROW(int,   CultBuildThreshold,                             10,     20,     30)     \
  ROW(int,   CultSanctifyThreshold,                          20,     25,     30)     \
  ROW(int,   CultBattleThreshold,                             0,      4,      8)     \
  ROW(int,   CultSacrificeWeight,                             6,      4,      2)     \
  /* ---- The trading faction, and those who buy from it */                          \
  ROW(float, EbblingServicePriceRandomness,                 0.2,    0.1,      0)     \
  ROW(float, EbblingServiceAbsoluteUtilizationThreshold,    0.9,    1.2,    1.5)     \
  ROW(float, EbblingServiceRelativeUtilizationThreshold,   0.15,   0.25,   0.33)     \
  ROW(float, BuyingEbblingServiceCostThreshold,            0.35,   0.35,   0.35)     \
  ROW(float, BuyingEbblingServiceHandCardFactor,              8,      8,      8)     \
  ROW(float, BuyingEbblingServiceRiverboatsFactor,            3,    2.5,      2)     \
  ROW(float, BuyingEbblingServiceMercenariesFactor,         0.8,    0.8,    0.8)     \
  ROW(int,   EbblingBenefitPerFund,                           2,      3,      4)     \
  ROW(float, EbblingSplitStartingWarriorsChance,           0.08,   0.04,      0)     \
  ROW(float, EbblingBattleAvoidanceFactor,                    1,      2,      3)     \
  ROW(float, EbblingMoveAvoidanceFactor,                   1.25,   1.25,    1.5)     \
  ROW(float, EbblingMoveThreshold,                            0,      2,      3)     \
  ROW(int,   EbblingTradePostMinDefenders,                    0,      0,      1)     \
  ROW(int,   EbblingStopDrawingAtHandValue,                 225,    175,    150)     \
  ROW(float, EbblingDrawImportanceFactor,                   0.2,    0.1,   0.15)     \
  ROW(int,   EbblingTradePostInherentValue,                   5,      7,     10)     \
  ROW(float, EbblingPreemptiveDefensiveness,                1.5,      2,      3)     \
  ROW(int,   EbblingCraftForVPFactor,                         1,      8,     15)     \
  /* ---- Scenarios */                                                               \
  ROW(int,   ChallengeHeroicBuildingDestructionBuff,        100,    100,    100)     \
  ROW(int,   ChallengeBuildingDestructionBuff,               46,     46,     46)
// clang-format on

// Numbers that make a computer player stronger or weaker. The code is nearly the same at every level. A scenario may
// replace the numbers of the novice with a JSON object that has these names as keys. If a name is missing there, the
// number of the hard level is used.
struct AIConstantsRef {
#define ROW(Type, Name, novice, normal, hard) Type Name = hard;
  AI_CONSTANTS(ROW)
#undef ROW

  RECORD(AIConstantsRef);
};

namespace AIConstants {

enum Level { Novice, Normal, Hard };

// Returns the constants for a difficulty level. An unknown level plays as a novice.
const AIConstantsRef& ForLevel(int level);

}  // namespace AIConstants

}  // namespace ai

#pragma once

#include "game/match/prompts.h"

// The questions of a wanderer, as computer players and lessons know them. Those for its character, its slip and its
// daylight concern all of them, and stand among the Prompts.
namespace game::WendrikPrompts {

inline constexpr const char* StartingForest = "kavon.varne.actions.WendrikActions.WendrikSetup.ChooseStartingLocation";
inline constexpr const char* Refresh = "kavon.varne.actions.WendrikActions.WendrikBirdsongActionRefresh";
inline constexpr const char* DiscardItems = "kavon.varne.actions.WendrikActions.DiscardItems";

inline constexpr const char* CardToGive = "kavon.varne.actions.WendrikActions.AidActions.ChooseCardForAiding";
inline constexpr const char* ItemToExhaust = "kavon.varne.actions.CostActions.ExhaustSelectedItem";
inline constexpr const char* ItemToTake = "kavon.varne.actions.WendrikActions.AidActions.ChooseItemToTake";

inline constexpr const char* RuinItem = "kavon.varne.actions.WendrikActions.Explore.ChooseItemToTake";
inline constexpr const char* QuestReward = "kavon.varne.actions.WendrikActions.ChooseQuestOption";
inline constexpr const char* Defender = "kavon.varne.abilities.WendrikAbilities.InstigateAbility.SelectDefender";

inline constexpr const char* Damage = "kavon.varne.actions.WendrikActions.WendrikDamageActionSelections";
inline constexpr const char* DamageWithAllies =
    "kavon.varne.actions.WendrikActions.WendrikDamageActionSelectionsWithAllies";

// The buttons of the question for a quest's reward.
enum QuestRewards { DrawCards, ScorePoints };

}  // namespace game::WendrikPrompts

#pragma once

#include "game/match/prompts.h"

// The text keys of a wanderer's questions, by which computer players and lessons recognize them. The keys for its
// character, its slip (a free move) and its daylight are in game::Prompts, because more parts of the program need them.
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

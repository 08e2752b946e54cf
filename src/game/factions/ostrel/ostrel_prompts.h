#pragma once

#include <string>

#include "game/enums.h"

// The prompts by which the client, computer players and lessons recognize the questions of the industrial faction.
namespace game::OstrelPrompts {

inline constexpr const char* Keep = "kavon.varne.actions.OstrelBryxActions.OstrelBryxSetup.ChooseStarting";
inline std::string StartingBuilding(BuildingTypes type) {
  return "kavon.varne.actions.OstrelBryxActions.OstrelPlaceStartingBuildings." + EnumUtil::ToString(type);
}

inline constexpr const char* Daylight = "kavon.varne.actions.OstrelBryxActions.OstrelBryxChoicePhase";
inline constexpr const char* Building = "kavon.varne.abilities.OstrelBryxAbilities.ChooseBuilding";
inline constexpr const char* Overwork = "kavon.varne.abilities.OstrelBryxAbilities.OverworkAbility";
inline constexpr const char* FieldHospital = "kavon.varne.actions.OstrelBryxActions.FieldHospitalSelection";
// Like FieldHospital, but for warriors that were lost in a forest. Only some scenarios place warriors there.
inline constexpr const char* FieldHospitalInForest =
    "kavon.varne.actions.OstrelBryxActions.FieldHospitalSelection.Forest";

}  // namespace game::OstrelPrompts

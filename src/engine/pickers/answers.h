#pragma once

#include <memory>
#include <optional>

#include "engine/pickers/picker.h"
#include "foundation/json/value.h"

namespace foundation {
struct EntityIDTargetResponses;
}

// How pickers read a player's answer.
namespace engine {

// Returns what a player has chosen of the offered targets. Returns nullptr if the player has passed, if there is no
// answer, or if the answer has another form.
std::shared_ptr<EntityIDTargetResponses> ChosenTargets(const Value& answer);

// Like `ChosenTargets(answer)`, but also returns nullptr if the answer names anything that isn't in `offered`, and logs
// this. Meant for questions whose answer is carried out without further checks.
std::shared_ptr<EntityIDTargetResponses> ChosenTargets(const Value& answer, const TargetMap& offered);

// Returns the chosen number, or the index of the chosen button, which is -1 if none was pressed. Returns nullopt if
// there is no answer, or if it has another form.
std::optional<int> ChosenNumber(const Value& answer);

}  // namespace engine

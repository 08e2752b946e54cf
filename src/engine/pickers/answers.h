#pragma once

#include <memory>
#include <optional>

#include "engine/pickers/picker.h"
#include "foundation/json/value.h"

namespace foundation {
struct EntityIDTargetResponses;
}

// How pickers read an answer.
namespace engine {

// What was chosen of offered targets. None for a pass, for no answer, and for an answer of another form.
std::shared_ptr<EntityIDTargetResponses> ChosenTargets(const Value& answer);

// The same for a question whose answer is run as it stands. One that names anything that wasn't offered is logged, and
// counts as a pass.
std::shared_ptr<EntityIDTargetResponses> ChosenTargets(const Value& answer, const TargetMap& offered);

// The number that was chosen, or that of the button, which is -1 when none was pressed. None for no answer, and for an
// answer of another form.
std::optional<int> ChosenNumber(const Value& answer);

}  // namespace engine

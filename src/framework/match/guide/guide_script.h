#pragma once

namespace framework::match {

// Registers the rules of the Guide, a lesson of a few minutes in which the learner marches and wins a battle. What the
// Guide shows is defined in content/framework/guide/.
void RegisterGuideScript();

}  // namespace framework::match

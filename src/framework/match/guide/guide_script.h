#pragma once

namespace framework::match {

// Enters the rules' half of the Guide: a lesson of a few minutes, in which the learner marches and wins a battle. What
// is shown meanwhile stands in content/framework/guide/.
void RegisterGuideScript();

}  // namespace framework::match

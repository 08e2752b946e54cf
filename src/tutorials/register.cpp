/*
 * Ties each listed lesson to its scenario and sets both hooks for first-time hints, or resets them
 * to null when hints are withheld.
 */
#include "tutorials/register.h"

#include "tutorials/hints/first_time_hints.h"
#include "tutorials/lessons/lessons.h"

namespace tutorials {

void RegisterTutorials(Hints hints) {
  for (const auto& [scenario, lesson] : Lessons) AddLesson(scenario, lesson);
  tellFirstTimeHint = hints == Hints::Told ? TutorialCampaignEmitter::Tell : nullptr;
  hideFirstTimeHint = hints == Hints::Told ? TutorialCampaignEmitter::HideDialog : nullptr;
}

}  // namespace tutorials

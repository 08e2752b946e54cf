#include "tutorials/register.h"

#include "tutorials/lessons/lessons.h"

namespace tutorials {

void RegisterTutorials() {
  for (const auto& [scenario, lesson] : Lessons) AddLesson(scenario, lesson);
}

}  // namespace tutorials

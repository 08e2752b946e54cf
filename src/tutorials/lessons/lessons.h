#pragma once

#include <utility>

#include "tutorials/script/lesson.h"

namespace tutorials {

// Ostrel Bryx: marching, ruling, building, recruiting and battle.
Lesson BasicsLesson();

// The Fenlow Alliance: supporters, sympathy, revolt and officers.
Lesson FenlowLesson();

// Wendrik: items, ruins, aid, hostility, damage and quests.
Lesson WandererLesson();

// An ordinary game of two, with a word of encouragement.
Lesson PracticeGame();

// By the names of their scenarios, whose presets are in content/presets/KavonTutorialMatches.json.
inline constexpr std::pair<const char*, Lesson (*)()> Lessons[] = {
    {"Tutorial01", BasicsLesson},

    {"Tutorial04", FenlowLesson},
    {"Tutorial05", WandererLesson},

    {"Practice", PracticeGame},
};

}  // namespace tutorials

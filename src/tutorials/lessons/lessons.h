#pragma once

#include <utility>

#include "tutorials/script/lesson.h"

namespace tutorials {

// Ostrel Bryx: marching, ruling, building, recruiting and battle.
Lesson BasicsLesson();
// Ostrel Bryx from the set-up on: crafting, the field hospital, overwork, bird cards and the ambush.
Lesson OstrelLesson();
// The Skerra: leaders, the decree, roosts and turmoil.
Lesson SkerraLesson();
// How an automated opponent plays: orders, traits and the priority of clearings.
Lesson AutomatedLesson();

// The Fenlow Alliance: supporters, sympathy, revolt and officers.
Lesson FenlowLesson();

// Wendrik: items, ruins, aid, hostility, damage and quests.
Lesson WandererLesson();

// The Vessa Cult: rituals, gardens, the outcast and conspiracies.
Lesson CultLesson();

// The Ebbling Company: services, funds, trade posts and dividends.
Lesson TradingLesson();

// An ordinary game of two, with a word of encouragement.
Lesson PracticeGame();

// By the names of their scenarios, whose presets are in content/presets/KavonTutorialMatches.json.
inline constexpr std::pair<const char*, Lesson (*)()> Lessons[] = {
    {"Tutorial01", BasicsLesson}, {"Tutorial02", OstrelLesson},
    {"Tutorial03", SkerraLesson}, {"MechaTutorial", AutomatedLesson},

    {"Tutorial04", FenlowLesson}, {"Tutorial05", WandererLesson},

    {"TutorialR01", CultLesson},  {"TutorialR02", TradingLesson},

    {"Practice", PracticeGame},
};

}  // namespace tutorials

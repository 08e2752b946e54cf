#pragma once

#include <utility>

#include "tutorials/script/lesson.h"

namespace tutorials {

// Teaches the faction Ostrel Bryx: marching, ruling, building, recruiting and battle.
Lesson BasicsLesson();
// Teaches Ostrel Bryx from the setup on: crafting, the field hospital, overwork, bird cards and the ambush.
Lesson OstrelLesson();
// Teaches the Skerra: leaders, the decree, roosts and turmoil.
Lesson SkerraLesson();
// Explains how an automated opponent plays: orders, traits and the priority of clearings.
Lesson AutomatedLesson();

// Teaches the Fenlow Alliance: supporters, sympathy, revolt and officers.
Lesson FenlowLesson();

// Teaches the wanderer Wendrik: items, ruins, aid, hostility, damage and quests.
Lesson WandererLesson();

// Teaches the Vessa Cult: rituals, gardens, the outcast and conspiracies.
Lesson CultLesson();

// Teaches the Ebbling Company: services, funds, trade posts and dividends.
Lesson TradingLesson();

// An ordinary game for two players, which begins with a word of encouragement.
Lesson PracticeGame();

// The lessons by the names of their scenarios, whose presets are in content/presets/KavonTutorialMatches.json.
inline constexpr std::pair<const char*, Lesson (*)()> Lessons[] = {
    {"Tutorial01", BasicsLesson}, {"Tutorial02", OstrelLesson},
    {"Tutorial03", SkerraLesson}, {"MechaTutorial", AutomatedLesson},

    {"Tutorial04", FenlowLesson}, {"Tutorial05", WandererLesson},

    {"TutorialR01", CultLesson},  {"TutorialR02", TradingLesson},

    {"Practice", PracticeGame},
};

}  // namespace tutorials

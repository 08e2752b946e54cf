#pragma once

// All the words in which a lesson is written; see the room's README.

#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/content/archetype_ids.h"
#include "game/match/kavon_match.h"
#include "game/match/prompts.h"
#include "tutorials/script/directions.h"
#include "tutorials/script/lesson.h"
#include "tutorials/script/objectives.h"
#include "tutorials/script/steps.h"

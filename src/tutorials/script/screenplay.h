#pragma once

// Includes what most lessons need; see the README of src/tutorials.

#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/content/archetype_ids.h"
#include "game/match/kavon_match.h"
#include "game/match/prompts.h"
#include "tutorials/script/directions.h"
#include "tutorials/script/lesson.h"
#include "tutorials/script/objectives.h"
#include "tutorials/script/steps.h"

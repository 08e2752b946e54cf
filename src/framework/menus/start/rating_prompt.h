#pragma once

#include "framework/menus/menus.h"

// The store's question whether the user would like to rate the program.
namespace framework::menus::RatingPromptHandler {

// Called when the program was launched. Gives the store the prompt's texts in the user's language.
void SetupRatingPromptText();
// Gives the store the prompt's texts again, because the language may have changed.
void UpdateRatingPromptText();

// Called at a good moment to ask the user for a rating of the program. The user is only asked at every third call.
void UpdateSignificantEventCount();

}  // namespace framework::menus::RatingPromptHandler

#pragma once

#include "framework/menus/menus.h"

// The store's question whether the user would like to rate the program.
namespace framework::menus::RatingPromptHandler {

// The program was launched: the store gets the texts in the user's language.
void SetupRatingPromptText();
// The language may have changed since.
void UpdateRatingPromptText();

// Something happened after which a user may be asked. Every third time they are.
void UpdateSignificantEventCount();

}  // namespace framework::menus::RatingPromptHandler

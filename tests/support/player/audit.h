#pragma once

#include <string>
#include <vector>

#include "client/match/nodes/selection_node.h"
#include "support/player/sight.h"

// Checks that compare the screen with what the client knows. Each returns one sentence for each fault. The scripted
// player runs these checks, but doesn't use their results to play.

namespace client::match {

// Returns whether pressing `seen` chooses `offered`.
bool StandsFor(const Sighted& seen, const EntityComponent& offered);
// Checks that everything that the step offers can be seen and reached.
std::vector<std::string> OffersWithoutAWay(const SelectionNode& step, const std::vector<Sighted>& sighted);

// Checks where the focus of keys and gamepads is when a new question opens. It must be on one of the question's
// choices, or on a button with which the player can go on.
std::vector<std::string> FocusFlaws(const std::vector<Sighted>& sighted);

// Checks that a lesson's dialogs and marks are in the window, and that no dialog covers a mark.
std::vector<std::string> LessonFlaws();

// Checks that cards in a hand or among the supporters are shown only to their owner, unless the rules reveal them.
std::vector<std::string> SecretsOnScreen();

// Returns the temporary copies of entities that the client has now.
std::vector<EntityID> PromptCopies();
// Checks that nothing is left of the last question. Call this while no question is open. `copies` are the temporary
// entities that the last question has made.
std::vector<std::string> Leftovers(const std::vector<EntityID>& copies);

}  // namespace client::match

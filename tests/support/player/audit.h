#pragma once

#include <string>
#include <vector>

#include "client/match/nodes/selection_node.h"
#include "support/player/sight.h"

// Holds the screen against what the client knows. Each answers one sentence for each fault. The scripted player has
// these checks made, and learns nothing from them.

namespace client::match {

// Whether pressing that chooses what is offered.
bool StandsFor(const Sighted& seen, const EntityComponent& offered);
// Whatever the step offers can be seen and reached.
std::vector<std::string> OffersWithoutAWay(const SelectionNode& step, const std::vector<Sighted>& sighted);

// With a new question, keys and gamepads start from one of its choices or from a button that moves it on.
std::vector<std::string> FocusFlaws(const std::vector<Sighted>& sighted);

// A lesson's dialogs lie in the window and cover nothing that it marks.
std::vector<std::string> LessonFlaws();

// No face shows a card of a hand or of the supporters but to the person whose they are, unless the rules open it.
std::vector<std::string> SecretsOnScreen();

// The temporary copies that are in the tree now.
std::vector<EntityID> PromptCopies();
// While no question is open: nothing of one is left. `copies` are those that the last one has made.
std::vector<std::string> Leftovers(const std::vector<EntityID>& copies);

}  // namespace client::match

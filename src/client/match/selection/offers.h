#pragma once

#include <optional>
#include <string>

#include "client/match/nodes/selection_node.h"
#include "game/enums.h"

// What a step of a question offers, whichever class it is of.

namespace client::match {

class SelectionFiltersData;

// The entity that takes the last step back; none in a match without it.
EntityID UndoAbilityID();

bool Offers(const SelectionNode& node, EntityID entity);
// What was chosen in the first step of the node's question; none while it is that step itself.
EntityID ChosenFirst(const SelectionNode& node);

// Which button in the corner the rules name for the step.
PhaseButtonTypes GetCurrentPhaseState(const SelectionNode& node);
// Whether the player may leave the step without an answer to it: the rules and a lesson allow it.
bool MayLeave(const SelectionNode& node);
// Whether leaving it leads to an earlier step, and so answers nothing.
bool LeadsBack(const SelectionNode& node);

// What the step says where it could hit only the player's own side, as a key; empty for one that hits nobody.
std::string WordsForPartners(const SelectionNode& node);

// The index of the button that takes the last step back.
std::optional<int> UndoButtonOf(const SelectionNode& node);
bool OffersUndo(const SelectionNode& node);
// Whether there is nothing to choose but the undo.
bool HasNothingToChoose(const SelectionNode& node);
// Answers a step that offers it with the undo, whatever was chosen so far.
void AnswerWithUndo(SelectionNode& node);

// The rules offer a player all abilities, also those that a lesson hasn't come to. These have no button yet.
bool LessonKeepsBack(EntityID offered);

// How a lesson steers the match. The second is none while the player's choice is free.
const SelectionFiltersData* MatchSelectionFilters();
const SelectionFiltersData* ActiveSelectionFilters();

}  // namespace client::match

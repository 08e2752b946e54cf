#pragma once

#include <optional>
#include <string>

#include "client/match/nodes/selection_node.h"
#include "game/enums.h"

// A question consists of one or several steps, and each step is a SelectionNode. These functions find out what the
// player can do in a step. They work for nodes of any class.

namespace client::match {

class SelectionFiltersData;

// Returns the entity that stands for undoing the last step, or an empty ID if the match has no undo.
EntityID UndoAbilityID();

bool Offers(const SelectionNode& node, EntityID entity);
// Returns the entity chosen in the first step of the node's question. Empty if `node` is that first step.
EntityID ChosenFirst(const SelectionNode& node);

// Returns the type that the rules want the phase button to have during the step.
PhaseButtonTypes GetCurrentPhaseState(const SelectionNode& node);
// Returns whether the rules and a lesson let the player leave the step without answering it.
bool MayLeave(const SelectionNode& node);
// Returns whether leaving the step leads back to an earlier one. Otherwise it declines the whole question.
bool LeadsBack(const SelectionNode& node);

// Returns the key of the text that the step shows if only players on the user's own side can be chosen. Empty for steps
// that don't harm the chosen player.
std::string WordsForPartners(const SelectionNode& node);

// Returns the index of the button that undoes the last step, or nullopt.
std::optional<int> UndoButtonOf(const SelectionNode& node);
bool OffersUndo(const SelectionNode& node);
// Whether there is nothing to choose but the undo.
bool HasNothingToChoose(const SelectionNode& node);
// Answers the step by choosing the undo, and drops what was chosen so far. The step must offer the undo.
void AnswerWithUndo(SelectionNode& node);

// Returns whether `offered` is an ability that the lesson hasn't taught yet. The rules offer all abilities, but these
// get no button.
bool LessonKeepsBack(EntityID offered);

// Both return the filters with which a lesson steers the player, or nullptr. ActiveSelectionFilters() also returns
// nullptr while the player may choose freely.
const SelectionFiltersData* MatchSelectionFilters();
const SelectionFiltersData* ActiveSelectionFilters();

}  // namespace client::match

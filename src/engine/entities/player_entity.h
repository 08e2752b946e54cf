#pragma once

#include <memory>
#include <string>

#include "engine/entities/entity.h"
#include "foundation/json/value.h"
#include "runtime/wait.h"

namespace foundation {
struct SelectionMessage;
}

namespace engine {

// A player's seat in the match. What belongs to the player alone, such as a hand of cards, is a descendant of this
// entity. The entity is its own `owningPlayer`.
//
// The computer can play any seat: from the start, or because a person leaves or takes too long. This class then answers
// at random; games derive classes from it that play better.
class PlayerEntity : public Entity {
 public:
  PlayerEntity(Match& match, AccountID accountID, std::string name);
  PlayerEntity(Match& match, const SerializedEntity& stored, Entity* parent);

  const AccountID accountID;
  // How many timed questions in a row the player hasn't answered in time. Usually, a player who reaches 2 is removed
  // from the match. The count starts at 1, so missing the very first question is already enough.
  int consecutiveAITimeouts = 1;

  bool IsAI() const;

  // Makes the computer answer a question a moment later, never within this call. Does nothing if the match no longer
  // waits for the answer by then. If the computer's answer fails, a random one is given, so that the game goes on.
  RoutineHandle StartAnswering(std::shared_ptr<SelectionMessage> question);

  // Returns an action that runs before the computer answers.
  virtual ActionPtr GetPlayerPreAIDecisionAction(const std::shared_ptr<SelectionMessage>& question);
  // Called when the computer takes over a person's turn.
  virtual void NotifyPlayerOfAITakeover() {}

  // Writes a random answer to the match.
  void DefaultRandomChoice(const SelectionMessage& question);
  // Returns a random answer, or a null Value if this function doesn't know the kind of question.
  Value DetermineDefaultRandomChoice(const SelectionMessage& question);

 protected:
  // Chooses the computer's answer and writes it to the match, which is waiting for it. `question` is a copy that may be
  // changed.
  virtual void SelectFrom(const std::shared_ptr<SelectionMessage>& question);

 private:
  Steps<Wait> answer(std::shared_ptr<SelectionMessage> question);
};

}  // namespace engine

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

// A seat of the match: the entity under which everything stands that the seat owns. It belongs to itself.
//
// Any seat can be played by the computer: for good, or when a person leaves or takes too long. This class answers at
// random; the game puts its own players in its place.
class PlayerEntity : public Entity {
 public:
  PlayerEntity(Match& match, AccountID accountID, std::string name);
  PlayerEntity(Match& match, const SerializedEntity& stored, Entity* parent);

  const AccountID accountID;
  // How many timed questions in a row the seat left to the computer. It starts at 1, so a seat that has never answered
  // in time loses its player at the first.
  int consecutiveAITimeouts = 1;

  bool IsAI() const;

  // Has the computer answer a question in a moment: never on the stack of the caller, and only if the match still waits
  // for the answer then. Should that fail, the seat answers at random, so that the game goes on.
  RoutineHandle StartAnswering(std::shared_ptr<SelectionMessage> question);

  // Runs before the computer answers.
  virtual ActionPtr GetPlayerPreAIDecisionAction(const std::shared_ptr<SelectionMessage>& question);
  // The computer takes a person's turn.
  virtual void NotifyPlayerOfAITakeover() {}

  // Writes a random valid answer to the match.
  void DefaultRandomChoice(const SelectionMessage& question);
  // That answer, or none for a kind of question that is unknown here.
  Value DetermineDefaultRandomChoice(const SelectionMessage& question);

 protected:
  // Writes the computer's answer to the match, which waits for it. The question is a copy that may be changed.
  virtual void SelectFrom(const std::shared_ptr<SelectionMessage>& question);

 private:
  Steps<Wait> answer(std::shared_ptr<SelectionMessage> question);
};

}  // namespace engine

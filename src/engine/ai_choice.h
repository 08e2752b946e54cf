#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/entities/intent_fitness.h"
#include "engine/match/context.h"
#include "foundation/ids/typed_id.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/util/ordered_map.h"

namespace engine {

class AbilityDefinition;

// What a computer player would do, and with what.
struct IntentTarget {
  IntentFitness intentFitness;
  EntityID target;

  std::string ToString() const;
};

// The best target so far.
struct SimpleAIChoice {
  EntityID target;
  int rank = -1;

  // Whether nothing has been chosen yet.
  bool IsDefaultChoice() const { return rank == -1 && !target; }
};

// A question to a computer player that looks for its answer. Games add what they know of the player.
struct AIChoiceContext {
  AIChoiceContext(Match& match, std::shared_ptr<SelectionMessage> selection)
      : match(match), selection(std::move(selection)) {}
  virtual ~AIChoiceContext() = default;

  Match& match;
  std::shared_ptr<SelectionMessage> selection;
  std::optional<Context> offlineContext;  // for the abilities that are asked what they could do
  OrderedMap<std::string, int> intents;   // how well each intent fits; one that is new fits by 0
  std::vector<IntentFitness> rankedIntents;

  // The first of that name, or none.
  const IntentFitness* RankedIntentFor(std::string_view intent) const;
  std::string ToString() const;
};

// A possible answer to a question, on behalf of an ability, or of none. A computer player makes several, ranks them,
// and sends the best one:
//
//   auto choice = std::make_shared<AIChoiceSelectionWithTargets>(this, context, 0);
//   for (const EntityID& clearing : choice->GetTargetInfo()->validTargets)
//     choice->UpdateChoice(Score(clearing), clearing);
class AIChoice {
 public:
  AIChoice(AbilityDefinition* ability, const AIChoiceContext& context, int rank)
      : rank(rank), ability(ability), match(context.match) {}
  virtual ~AIChoice() = default;

  int rank;  // higher is better
  AbilityDefinition* const ability;
  std::string notes;  // for the log

  // Writes the answer to the match, which then goes on. Does nothing when the question is no longer open.
  void SendResponse() const;

  virtual std::string ToString() const;

 protected:
  // The rank in its colour: "<color=green>85</color>".
  std::string colorNumber() const;
  virtual const SelectionMessage& question() const = 0;
  virtual Value answer() const = 0;

  Match& match;
};

// An answer to a question that offers targets: what the kinds below have in common.
class AIChoiceOfTargets : public AIChoice {
 public:
  // Throws std::bad_cast when the question is another one.
  AIChoiceOfTargets(AbilityDefinition* ability, const AIChoiceContext& context, int rank);

  const std::shared_ptr<SelectionWithTargetsRequired> selection;
  EntityID chosen;           // of those on offer: the ability, unless something else is set
  TargetResponses response;  // what is chosen in the steps of that; empty at first

  // Raises the rank, if the new one is higher.
  void UpdateChoice(int newRank) { rank = std::max(rank, newRank); }

 protected:
  // Raises the rank, and answers whether a target of that rank takes the place of what was chosen: of equal ones the
  // first stays.
  bool takesOver(int newRank);
  // The first step that the question has for the ability, or else for the first entity on offer. May be none.
  TargetInformation* firstStep() const;

  const SelectionMessage& question() const override { return *selection; }
  Value answer() const override;
};

// Chooses entities.
class AIChoiceSelectionWithTargets : public AIChoiceOfTargets {
 public:
  using AIChoiceOfTargets::AIChoiceOfTargets;

  using AIChoiceOfTargets::UpdateChoice;
  // Chooses the target when its rank is higher, or when there is no target yet.
  void UpdateChoice(int newRank, const EntityID& target);

  void SetTarget(const EntityID& target) { SetTargets({target}); }
  void SetTargets(std::vector<EntityID> targets);
  void AddTarget(const EntityID& target);
  // As many as the player may choose, at random.
  void DefaultTarget();

  // What is on offer. None for a step of another kind.
  EntityListTargetInformation* GetTargetInfo() const;
  // The first entity on offer, or none.
  EntityID FirstTarget() const;
  // The first entity that was chosen, or none.
  EntityID FirstResponse() const;

  std::string ToString() const override;
};

// Chooses entities that only make sense together.
class AIChoiceEntityGrouping : public AIChoiceSelectionWithTargets {
 public:
  using AIChoiceSelectionWithTargets::AIChoiceSelectionWithTargets;

  void SetTarget(std::vector<EntityID> targets) { SetTargets(std::move(targets)); }
};

// Chooses a button.
class AIChoiceSelectionWithTargetsCustomChoice : public AIChoiceOfTargets {
 public:
  using AIChoiceOfTargets::AIChoiceOfTargets;

  using AIChoiceOfTargets::UpdateChoice;
  void UpdateChoice(int newRank, int target);
  void SetTarget(int target);
  void DefaultTarget();

  CustomChoiceTargetInformation* GetTargetInfo() const;
};

// Chooses one of the entities on offer, and one target of its first step.
class AIChoiceSelectionWithTargetsAndSubtargets : public AIChoiceOfTargets {
 public:
  using AIChoiceOfTargets::AIChoiceOfTargets;

  using AIChoiceOfTargets::UpdateChoice;
  void UpdateChoice(int newRank, const EntityID& target, const EntityID& subtarget);
  void SetTarget(const EntityID& target, const EntityID& subtarget);
  // The first entity that has targets, with any of them.
  void DefaultTarget();
};

// Answers a question that offers buttons.
class AIChoiceCustom : public AIChoice {
 public:
  // Throws std::bad_cast when the question is another one.
  AIChoiceCustom(AbilityDefinition* ability, const AIChoiceContext& context, int rank);

  const std::shared_ptr<CustomChoiceRequired> selection;
  int response = 0;

  // Chooses the button when its rank is higher.
  void UpdateChoice(int newRank, int button);

  std::string ToString() const override;

 private:
  const SelectionMessage& question() const override { return *selection; }
  Value answer() const override;
};

}  // namespace engine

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

// What a computer player intends to do, and the target that it has chosen for that.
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

// A question that a computer player has to answer, together with what the player knows about the situation. Games
// derive classes from this that contain more of this knowledge.
struct AIChoiceContext {
  AIChoiceContext(Match& match, std::shared_ptr<SelectionMessage> selection)
      : match(match), selection(std::move(selection)) {}
  virtual ~AIChoiceContext() = default;

  Match& match;
  std::shared_ptr<SelectionMessage> selection;
  std::optional<Context> offlineContext;  // a context for finding out what an ability could do, without running it
  OrderedMap<std::string, int> intents;   // how well each intention fits the situation, by name
  std::vector<IntentFitness> rankedIntents;

  // Returns the first entry of `rankedIntents` with this name, or nullptr.
  const IntentFitness* RankedIntentFor(std::string_view intent) const;
  std::string ToString() const;
};

// A possible answer to a question. If the answer belongs to an ability, `ability` points to it, otherwise it is
// nullptr. A computer player makes several possible answers, ranks them, and sends the best one:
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
  // Returns the answer's rank as text in a color that depends on it: "<color=green>85</color>".
  std::string colorNumber() const;
  virtual const SelectionMessage& question() const = 0;
  virtual Value answer() const = 0;

  Match& match;
};

// An answer to a question that offers targets. This is the base of the classes below.
class AIChoiceOfTargets : public AIChoice {
 public:
  // Throws std::bad_cast if the question doesn't offer targets.
  AIChoiceOfTargets(AbilityDefinition* ability, const AIChoiceContext& context, int rank);

  const std::shared_ptr<SelectionWithTargetsRequired> selection;
  EntityID chosen;  // the offered entity that the player chooses; at first `ability`, if that is set
  // After choosing an entity, the player may have to choose targets for it, in one or more steps. This list has one
  // response for each step. It is empty at first.
  TargetResponses response;

  // Raises the answer's rank to `newRank`, if that is higher.
  void UpdateChoice(int newRank) { rank = std::max(rank, newRank); }

 protected:
  // Returns whether a new target should replace the one chosen so far. This is the case if its rank, `newRank`, is
  // higher than the answer's `rank`, or if nothing was chosen before. Also raises `rank` to `newRank` if that is
  // higher.
  bool takesOver(int newRank);
  // Returns the first step in which the player chooses targets for an entity on offer. This entity is `ability` or, if
  // the question doesn't offer that, the first one on offer. Returns nullptr if there is no such step.
  TargetInformation* firstStep() const;

  const SelectionMessage& question() const override { return *selection; }
  Value answer() const override;
};

// Chooses entities.
class AIChoiceSelectionWithTargets : public AIChoiceOfTargets {
 public:
  using AIChoiceOfTargets::AIChoiceOfTargets;

  using AIChoiceOfTargets::UpdateChoice;
  // Chooses `target` if `newRank` is higher than the answer's rank, or if no target was chosen before.
  void UpdateChoice(int newRank, const EntityID& target);

  void SetTarget(const EntityID& target) { SetTargets({target}); }
  void SetTargets(std::vector<EntityID> targets);
  void AddTarget(const EntityID& target);
  // Chooses entities at random, as many as the player may choose.
  void DefaultTarget();

  // Returns firstStep() if it offers a plain list of entities, otherwise nullptr.
  EntityListTargetInformation* GetTargetInfo() const;
  // Returns the first entity that GetTargetInfo() offers, or an empty ID.
  EntityID FirstTarget() const;
  // Returns the first entity that was chosen, or an empty ID.
  EntityID FirstResponse() const;

  std::string ToString() const override;
};

// Chooses entities that only make sense together.
class AIChoiceEntityGrouping : public AIChoiceSelectionWithTargets {
 public:
  using AIChoiceSelectionWithTargets::AIChoiceSelectionWithTargets;

  void SetTarget(std::vector<EntityID> targets) { SetTargets(std::move(targets)); }
};

// Chooses one of the buttons on offer.
class AIChoiceSelectionWithTargetsCustomChoice : public AIChoiceOfTargets {
 public:
  using AIChoiceOfTargets::AIChoiceOfTargets;

  using AIChoiceOfTargets::UpdateChoice;
  void UpdateChoice(int newRank, int target);
  void SetTarget(int target);
  void DefaultTarget();

  CustomChoiceTargetInformation* GetTargetInfo() const;
};

// Chooses one of the entities on offer, such as a card, and one target for it. If the entity needs targets in several
// steps, only the first step gets one.
class AIChoiceSelectionWithTargetsAndSubtargets : public AIChoiceOfTargets {
 public:
  using AIChoiceOfTargets::AIChoiceOfTargets;

  using AIChoiceOfTargets::UpdateChoice;
  void UpdateChoice(int newRank, const EntityID& target, const EntityID& subtarget);
  void SetTarget(const EntityID& target, const EntityID& subtarget);
  // Chooses the first entity that has targets, and one of these at random.
  void DefaultTarget();
};

// Answers a question that offers buttons with a text.
class AIChoiceCustom : public AIChoice {
 public:
  // Throws std::bad_cast if the question isn't a CustomChoiceRequired.
  AIChoiceCustom(AbilityDefinition* ability, const AIChoiceContext& context, int rank);

  const std::shared_ptr<CustomChoiceRequired> selection;
  int response = 0;

  // Chooses `button` if `newRank` is higher than the answer's rank.
  void UpdateChoice(int newRank, int button);

  std::string ToString() const override;

 private:
  const SelectionMessage& question() const override { return *selection; }
  Value answer() const override;
};

}  // namespace engine

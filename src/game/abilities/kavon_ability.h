#pragma once

#include <concepts>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/actions/cost_action.h"
#include "engine/entities/ability.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/selection_targets.h"
#include "game/content/ability_ids.h"
#include "game/content/kavon_archetypes.h"
#include "game/match/kavon_match.h"

namespace engine {
class AIChoice;
}

namespace game {

struct KavonAIChoiceContext;

using TargetInformations = std::vector<std::shared_ptr<TargetInformation>>;

// When an ability is offered. What is left out isn't written.
struct AbilityKind {
  std::optional<AbilityTypes> type = {};  // which loop of the turn offers it
  std::optional<Phases> phase = {};
  std::vector<CardTrait> traits = {};  // the windows in which the ability of a card acts
};

// An ability of this game: an action of a faction, or what a card can do.
//
//   class OrganizeAbility : public KavonAbilityDefinition, public IAbilityDefinitionWithUndo {
//    public:
//     explicit OrganizeAbility(KavonMatch& match)
//         : KavonAbilityDefinition(match, abilities::OrganizeAbility, "OrganizeAbility", {.phase = Phases::Evening}) {}
//     using KavonAbilityDefinition::KavonAbilityDefinition;
//
//     CostPtr Cost(const Context&) override { return HasTokensOfType(TokenTypes::Sympathy, match); }
//     TargetInformations Targets(Context&) override { return BuildEntityListTI(warriors(), Prompt); }
//     Steps<ActionPtr> Action(Context context) override {
//       Entity* warrior = GetAbilityEntityTarget(context);
//       if (!warrior) co_return;
//       const auto [undo, add] = match.CreateNewUndoEntry(Player(), this);
//       ...
//
// Start-up enters the class with `RegisterAbility<OrganizeAbility>(abilities::OrganizeAbility)`.
class KavonAbilityDefinition : public AbilityDefinition {
 public:
  // For a new game. The name is that of the class.
  KavonAbilityDefinition(KavonMatch& match, const AbilityID& id, std::string name, const AbilityKind& kind = {});
  // For a resumed one: it is all that was stored, its identifier included.
  KavonAbilityDefinition(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  KavonMatch& match;

  AbilityID GetAbilityID() const final { return abilityID; }

  // The card or seat that has the ability.
  Entity& Carrier() const { return *Parent()->Parent(); }
  // Who uses it: the player whose turn or choice it is. The ability of a faction may ask for the class of its seat.
  template <std::derived_from<KavonPlayerEntity> Seat = KavonPlayerEntity>
  Seat& Player() const {
    return dynamic_cast<Seat&>(*match.CurrentPlayer());
  }

  // ---- For computer players

  // The best answer that uses this ability, with its rank; none when the question is of no kind that it knows. Unless
  // an ability knows better, that is any answer, at rank 1.
  virtual std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context);
  // What the player could score with it now.
  virtual int GetPossibleVPFromAbility(KavonPlayerEntity& /*player*/) { return 0; }

 protected:
  // ---- Asking and reading

  struct TargetOptions {
    int max = 1;
    int min = 1;
    std::string kind = {};  // tells how the choice is presented
    bool forced = false;
    HintTargetMap hints = {};
    std::shared_ptr<ReadOnlyAttributes> attributes = {};
    TextVariables textVariables = {};
  };
  // One step in which Player() chooses of these entities: one, unless the options say otherwise. An empty prompt is
  // none.
  template <std::derived_from<Entity> T>
  TargetInformations BuildEntityListTI(const std::vector<T*>& targets, std::string_view prompt,
                                       TargetOptions options) const {
    std::vector<EntityID> ids;
    for (const T* target : targets) ids.push_back(target->entityID);
    return {entityListStep(std::move(ids), prompt, std::move(options))};
  }
  template <std::derived_from<Entity> T>
  TargetInformations BuildEntityListTI(const std::vector<T*>& targets, std::string_view prompt) const {
    return BuildEntityListTI(targets, prompt, TargetOptions());
  }

  // Takes the answer to the next step from the context, whatever it is, and tells the entities of that class in it.
  template <std::derived_from<Entity> T = Entity>
  std::vector<T*> GetAbilityEntityTargets(const Context& context) const {
    return AsEntities<T>(takeAnswer(context), match);
  }
  // The same for a step that asks for one entity: none when there is no such answer.
  template <std::derived_from<Entity> T = Entity>
  T* GetAbilityEntityTarget(const Context& context) const {
    const std::vector<T*> targets = GetAbilityEntityTargets<T>(context);
    return targets.empty() ? nullptr : targets.front();
  }

  // ---- Being interrupted

  // An IResumableAbility yields the first when it begins and the second on every way out: a match that is resumed in
  // between goes on with Resume(). Both write to the player who is Player() when they are called.
  ActionPtr SetChosenAbility() const;
  ActionPtr ClearChosenAbility() const;

 private:
  std::shared_ptr<TargetInformation> entityListStep(std::vector<EntityID> targets, std::string_view prompt,
                                                    TargetOptions options) const;
  static std::vector<EntityID> takeAnswer(const Context& context);

  const AbilityID abilityID;
};

// An ability that can't be taken back, but may be cancelled at a question of its own. The steps before it can be taken
// back until it goes on from there. So it yields ClearUndoStack() itself, unless a battle does.
class ICancellableAbility {
 public:
  virtual ~ICancellableAbility() = default;
};

// Enters the class of an ability in the factory, unless it stands there already.
template <std::derived_from<KavonAbilityDefinition> Class>
void RegisterAbility(const AbilityID& id) {
  auto& factory = KavonArchetypes::Instance().abilityFactory;
  if (!factory.HasEntry(id)) factory.AddEntry<Class>(id);
}

}  // namespace game

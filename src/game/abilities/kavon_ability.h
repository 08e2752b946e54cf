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

// Determines when an ability is offered. A field that is left out isn't written to the ability's attributes.
struct AbilityKind {
  std::optional<AbilityTypes> type = {};  // abilities of the same type, such as DaylightActivated, are offered together
  std::optional<Phases> phase = {};
  std::vector<CardTrait> traits = {};  // for the ability of a card: the moments at which it is offered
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
// Start-up registers the class with `RegisterAbility<OrganizeAbility>(abilities::OrganizeAbility)`.
class KavonAbilityDefinition : public AbilityDefinition {
 public:
  // Creates the ability for a new match. `name` is the name of the class.
  KavonAbilityDefinition(KavonMatch& match, const AbilityID& id, std::string name, const AbilityKind& kind = {});
  // Restores the ability in a resumed match. Everything comes from `stored`, including the identifier.
  KavonAbilityDefinition(KavonMatch& match, const SerializedEntity& stored, Entity* parent);

  KavonMatch& match;

  AbilityID GetAbilityID() const final { return abilityID; }

  // Returns the card or the player that has the ability.
  Entity& Carrier() const { return *Parent()->Parent(); }
  // Returns the player whose turn it is. This is the player who uses the ability, but in a battle, another player may
  // use the ability of a card. An ability that only one faction has can pass the player class of that faction as
  // `Seat`.
  template <std::derived_from<KavonPlayerEntity> Seat = KavonPlayerEntity>
  Seat& Player() const {
    return dynamic_cast<Seat&>(*match.CurrentPlayer());
  }

  // ---- For computer players

  // Returns the best answer that uses this ability, with its rank (higher is better); nullptr if the ability can't
  // answer this kind of question. Unless an ability overrides this, the answer is an arbitrary one with rank 1.
  virtual std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context);
  // Returns how many points the player could score with this ability now.
  virtual int GetPossibleVPFromAbility(KavonPlayerEntity& /*player*/) { return 0; }

 protected:
  // ---- Asking for targets, and reading the answer

  struct TargetOptions {
    int max = 1;
    int min = 1;
    std::string kind = {};  // tells how the choice is presented
    bool forced = false;
    HintTargetMap hints = {};
    std::shared_ptr<ReadOnlyAttributes> attributes = {};
    TextVariables textVariables = {};
  };
  // Returns one step, in which Player() chooses from `targets`. The player chooses exactly one entity, unless the
  // options say otherwise. If `prompt` is empty, the step has no prompt.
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

  // Returns the entities of type T in the player's next answer, and removes this answer from the context. So call this
  // function once for each step, in the order of the steps. If the answer isn't a list of entities, it is removed as
  // well, and the result is empty.
  template <std::derived_from<Entity> T = Entity>
  std::vector<T*> GetAbilityEntityTargets(const Context& context) const {
    return AsEntities<T>(takeAnswer(context), match);
  }
  // Like GetAbilityEntityTargets(), but for a step that asks for one entity. Returns nullptr if the answer has none.
  template <std::derived_from<Entity> T = Entity>
  T* GetAbilityEntityTarget(const Context& context) const {
    const std::vector<T*> targets = GetAbilityEntityTargets<T>(context);
    return targets.empty() ? nullptr : targets.front();
  }

  // ---- Interruptions

  // An IResumableAbility yields SetChosenAbility() when it begins, and ClearChosenAbility() before it ends, even if it
  // ends early. If the match is left in between, the resumed match calls the ability's Resume(). The ability is
  // recorded on the current player. This is the player at the time of the call, not when the returned action runs.
  ActionPtr SetChosenAbility() const;
  ActionPtr ClearChosenAbility() const;

 private:
  std::shared_ptr<TargetInformation> entityListStep(std::vector<EntityID> targets, std::string_view prompt,
                                                    TargetOptions options) const;
  static std::vector<EntityID> takeAnswer(const Context& context);

  const AbilityID abilityID;
};

// An ability that can't be undone, but that the player can cancel at one of its own questions.
//
// After other abilities that can't be undone, PayAndRun() clears the undo stack. It doesn't do so after an
// ICancellableAbility, so that a player who cancels can still undo earlier steps. Instead, the ability has to yield
// ClearUndoStack() as soon as it can't be canceled anymore. This isn't necessary if it starts a battle, because every
// battle clears the undo stack.
class ICancellableAbility {
 public:
  virtual ~ICancellableAbility() = default;
};

// Registers the class of an ability in the factory, unless `id` is registered already.
template <std::derived_from<KavonAbilityDefinition> Class>
void RegisterAbility(const AbilityID& id) {
  auto& factory = KavonArchetypes::Instance().abilityFactory;
  if (!factory.HasEntry(id)) factory.AddEntry<Class>(id);
}

}  // namespace game

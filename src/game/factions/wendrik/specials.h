#pragma once

#include "game/factions/wendrik/wendrik_ability.h"

// The special abilities of the wanderer's characters. Each costs a torch. The warden's special isn't among them,
// because it acts in other players' battles: see WendrikPlayer::OfferProtection().
namespace game {

// The pilferer takes a random card from the hand of a player in its clearing. An automated opponent has no hand, so the
// pilferer draws a card from the deck instead.
class StealAbility : public WendrikAbility {
 public:
  explicit StealAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::StealAbility, "StealAbility", {.type = AbilityTypes::DaylightActivated}) {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// The mender repairs up to three items, which ends its daylight.
class HideoutAbility : public WendrikAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit HideoutAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::HideoutAbility, "HideoutAbility", {.type = AbilityTypes::DaylightActivated}) {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// The salvager takes a card that matches its clearing from the discard pile.
class SalvagerAbility : public WendrikAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit SalvagerAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::SalvagerAbility, "SalvagerAbility",
                       {.type = AbilityTypes::DaylightActivated}) {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// The agitator makes one player in its clearing attack another. All pieces that fall count as removed by the agitator.
class InstigateAbility : public WendrikAbility, public IResumableAbility, public ICancellableAbility {
 public:
  explicit InstigateAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::InstigateAbility, "InstigateAbility",
                       {.type = AbilityTypes::DaylightActivated}) {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;
};

// The firebrand leaves its torch in the clearing. This removes all enemy pieces there except pawns, and nobody can move
// or place pieces there any more.
class ScorchedEarthAbility : public WendrikAbility, public IResumableAbility, public IAbilityDefinitionWithUndo {
 public:
  explicit ScorchedEarthAbility(KavonMatch& match)
      : WendrikAbility(match, abilities::ScorchedEarthAbility, "ScorchedEarthAbility",
                       {.type = AbilityTypes::DaylightActivated}) {}
  using WendrikAbility::WendrikAbility;

  CostPtr Cost(const Context& context) override;
  TargetInformations Targets(Context& context) override;
  Steps<ActionPtr> Action(Context context) override;
  Steps<ActionPtr> Resume() override;
  Steps<ActionPtr> Undo(UndoNode* node, Context context) override;
  std::shared_ptr<AIChoice> Evaluate(const KavonAIChoiceContext& context) override;

 private:
  Steps<ActionPtr> noteRelationships(std::vector<Entity*> victims, UndoNode* undo);
};

}  // namespace game

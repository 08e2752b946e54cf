/*
 * Makes effects travel with cards. The command takes the current cards from the manager, pretends
 * that the target lies where the source is, and instantiates the effect with that as its
 * beginning. From then on the animator is an ordinary requester: whenever the manager collects the
 * cards, it passes the target's real place to the effect's render root. The command itself only
 * waits for the signal that ends it.
 */
#include "framework/ui/cards/card_effect.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/scene_objects.h"
#include "client/ui/animation/blocking_animation.h"
#include "framework/ui/cards/render_root.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace framework::ui {

// Pairs roots and cards by index and ignores a surplus on either side. With three roots and two
// cards, the third root gets neither a beginning nor updates.
void RenderAnimator::Initialize(const CardConfigurations& start, std::vector<DataCompositionPtr> newCompositions) {
  compositions = std::move(newCompositions);
  const std::vector<RenderRoot*> found = Object().FindAllBelow<RenderRoot>(Inactive::Include);
  roots.assign(found.begin(), found.end());
  for (std::size_t i = 0; i < std::min(roots.size(), compositions.size()); ++i) {
    const VisibilityConfiguration* place = start.Find(compositions[i]);
    if (!place) throw std::invalid_argument("No initial configuration found for a card");
    roots[i]->SetInitialConfig(*place);
  }
}

// Makes each RenderRoot follow its card. Skips cards that have left the table meanwhile. Doesn't call getConfig(),
// because that would add them again.
void RenderAnimator::updateCards(CardConfigurations& cards) {
  for (std::size_t i = 0; i < std::min(roots.size(), compositions.size()); ++i)
    if (const VisibilityConfiguration* place = cards.Find(compositions[i]); place && roots[i])
      roots[i]->UpdateCard(*compositions[i], *place);
}

TargetedCardEffect::TargetedCardEffect(TemplatePtr effect, SceneObject& parent, DataCompositionPtr source,
                                       DataCompositionPtr target)
    : effect(std::move(effect)), parent(&parent), source(std::move(source)), target(std::move(target)) {}

Steps<Wait> TargetedCardEffect::execute() {
  // This is a copy, because the place of the target is overwritten below. Through a reference to
  // the manager's own collection, that change would be seen by others who hold the result.
  CardConfigurations cards = RendererManager::Get().GetCards();
  if (!cards.contains(source)) co_return LogError("Trying to fire a projectile from nowhere.");
  if (!cards.contains(target)) co_return LogError("Trying to fire a projectile to nowhere.");
  if (!parent) co_return;
  cards[target].Transform = cards[source].Transform;
  SceneObject& made = effect->Instantiate(
      parent.Get(), [&](SceneObject& copy) { OrThrow(copy.Find<RenderAnimator>()).Initialize(cards, {target}); });
  co_yield Each(GetComponentForced<AnimationSignal>(made).WaitForSignal("Unblock"));
}

DESCRIBE_RECORD(RenderAnimator, void, MEMBER(layer, "layer"), OPERATION(SelfDestruct, "SelfDestruct"))

}  // namespace framework::ui

/*
 * Adapts the hand, animators and scene objects to the state of a battle. The hand is switched by
 * calls from outside, while the other components look at the battle data or a preference
 * themselves.
 */
#include "client/match/battle/battle_companions.h"

#include <algorithm>
#include <utility>

#include "client/match/model/kavon_entities.h"
#include "client/match/selection/hints.h"
#include "client/shell/settings/prefs.h"
#include "game/battle/battle_phases.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::match {

void HideHandDuringBattleIntro::HideHand() {
  hidden = true;
  // Clearing the opposite trigger keeps a request that is still pending from undoing this one.
  handAnimator->ResetTrigger("ShowHand");
  handAnimator->SetTrigger("HideHand");
}

void HideHandDuringBattleIntro::ShowHand() {
  hidden = false;
  handAnimator->ResetTrigger("HideHand");
  handAnimator->SetTrigger("ShowHand");
}

void HideHandDuringBattleIntro::onUpdate() {
  // "Asked" is only kept up to date while the hand is hidden; afterwards it keeps its last value.
  if (!hidden) return;
  const auto hinters = Object().FindAllBelow<KavonHinter>();
  handAnimator->SetBool("Asked", std::ranges::any_of(hinters, [](auto* card) { return card->IsOn(Hints::Strong); }));
}

void HideHandDuringBattleIntro::HideTheHand(bool hide) {
  const auto hands = Scenes::Main().FindAll<HideHandDuringBattleIntro>();
  if (hands.size() > 1) {
    LogError("Found multiple HideHandDuringBattleIntro components, hand hiding during battle will not function.");
    for (const auto* hand : hands) LogError(" - {}", hand->Object().Name());
  } else if (!hands.empty()) {
    hide ? hands[0]->HideHand() : hands[0]->ShowHand();
  }
}

void KavonBattleStateAnimator::onUpdate() {
  const KavonEntities* entities = TryMatchEntities();
  // Without a match, the phase counts as None, so the animator leaves its battle state.
  const int phase = entities ? entities->Playmat()->GetOne<CombatInfoData>().Record().phase : DisplayPhases::None;
  // exchange() stores the new phase and returns the old one, so the animator is only touched when
  // the phase changes.
  if (std::exchange(cachedPhase, phase) != phase) animator->SetBool(battlingParam, phase != DisplayPhases::None);
}

void EnableAfterBattleAmbush::versionChanged() {
  // This relies on the order of the phases: objects are inactive up to and including
  // AmbushSelection, and are switched off again when the phase returns there.
  for (const Ref<SceneObject>& each : sceneObjectsToEnable)
    each->SetActive(Model()->Record().phase > DisplayPhases::AmbushSelection);
}

void QuestButtonBattleRenderer::onStart() {
  // The preference is read once, at the start, so changing it later doesn't affect a button that
  // already exists.
  if (KavonPrefs().QuickBattle.Get()) Object().SetActive(false);
}

DESCRIBE_RECORD(HideHandDuringBattleIntro, void, MEMBER(handAnimator, "handAnimator"))
DESCRIBE_RECORD(KavonBattleStateAnimator, void, MEMBER(animator, "animator"), MEMBER(battlingParam, "battlingParam"))
DESCRIBE_RECORD(EnableAfterBattleAmbush, void, MEMBER(sceneObjectsToEnable, "sceneObjectsToEnable"))
DESCRIBE_RECORD(QuestButtonBattleRenderer, void)

}  // namespace client::match

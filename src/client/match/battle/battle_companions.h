#pragma once

#include <string>
#include <vector>

#include "client/match/data/playmat_data.h"
#include "client/ui/views/observer.h"
#include "platform/animation/animator.h"

// What else on the screen goes by a battle.

namespace client::match {

// Takes the hand away while the battle scene opens, which has its prompts where that is. The animator brings it back,
// at the latest when a card in it is asked for.
class HideHandDuringBattleIntro final : public Component {
 public:
  Ref<Animator> handAnimator;

  void HideHand();
  // While the scene is put aside.
  void ShowHand();

  // For the one hand of the scene. Several are logged, and stay.
  static void HideTheHand(bool hide);

  RECORD(HideHandDuringBattleIntro);

 private:
  void onUpdate() override;

  bool hidden = false;
};

// Tells an animator whether a battle is going on.
class KavonBattleStateAnimator final : public Component {
 public:
  Ref<Animator> animator;
  std::string battlingParam;

  RECORD(KavonBattleStateAnimator);

 private:
  void onUpdate() override;

  int cachedPhase = 0;
};

// In a view of the playmat: has objects active from the moment on when nobody can play an ambush any more.
class EnableAfterBattleAmbush final : public VersionedDataComponentObserver<CombatInfoData> {
 public:
  std::vector<Ref<SceneObject>> sceneObjectsToEnable;

  RECORD(EnableAfterBattleAmbush);

 private:
  void versionChanged() override;
};

// On the battle scene's button for the quests: who prefers quick battles does without.
class QuestButtonBattleRenderer final : public Component {
 public:
  RECORD(QuestButtonBattleRenderer);

 private:
  void onStart() override;
};

}  // namespace client::match

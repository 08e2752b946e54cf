#pragma once

#include <string>
#include <vector>

#include "client/match/data/playmat_data.h"
#include "client/ui/views/observer.h"
#include "platform/animation/animator.h"

// Components that react to a battle.

namespace client::match {

// Hides the hand when the battle scene opens, because the scene has its prompts in the same place. The animator shows
// the hand again when the battle is over, and while the player is asked to choose a card from the hand.
class HideHandDuringBattleIntro final : public Component {
 public:
  Ref<Animator> handAnimator;

  void HideHand();
  // Called when a battle is closed or fades out to show the board, and when the window of a quick battle opens.
  void ShowHand();

  // Hides or shows the only hand of the match. If there are several, logs an error and changes none.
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

// Activates objects for the part of a battle in which nobody can play an ambush any more. Belongs in a view of the
// playmat.
class EnableAfterBattleAmbush final : public VersionedDataComponentObserver<CombatInfoData> {
 public:
  std::vector<Ref<SceneObject>> sceneObjectsToEnable;

  RECORD(EnableAfterBattleAmbush);

 private:
  void versionChanged() override;
};

// Hides its object, the quest button of the battle scene, if the player prefers quick battles.
class QuestButtonBattleRenderer final : public Component {
 public:
  RECORD(QuestButtonBattleRenderer);

 private:
  void onStart() override;
};

}  // namespace client::match

#pragma once

#include <memory>
#include <string>

#include "client/match/match.h"
#include "client/shell/prompts/modal_scope.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

namespace client::match {

// A message that crosses the screen while a sequence plays, and takes no input. It opens when it is made, or when the
// one before it has closed:
//
//   const Banner banner("SkerraTurmoilPrompt", Compose(VictoryPointsData(-3)));
//   co_yield Each(KavonGenericSequence::executeSequence());
//   co_yield Each(banner.Close());
//
// Its template lies in content/prompts/banners/. No wait outlasts a banner that can't be shown, and one that is dropped
// closes by itself.
class Banner {
 public:
  explicit Banner(std::string flavor, DataCompositionPtr data = Compose(),
                  KavonModalScope scope = KavonModalScope::BehindUI);
  ~Banner();
  Banner(const Banner&) = delete;
  Banner& operator=(const Banner&) = delete;

  // Whether one is to be read over the board.
  static bool IsUp();

  // Until it has opened, and stood long enough to be read.
  Steps<Wait> UntilSeen() const;
  // Until it has been seen, and is gone. Who only looks on reads it while the game goes on.
  Steps<Wait> Close() const;

 private:
  bool isWaiting() const;

  const KavonModalScope scope;
  const PromptPtr prompt;
  mutable bool leftStanding = false;
  const RoutineHandle display;
};

// Where a banner belongs that may come in the middle of a battle: over the battle's scene, if that is in use.
KavonModalScope BattleBannerScope();

// At the top of a banner's template. The name, description, picture and points in the prompt's data take the place of
// what the template says; a part that is left with nothing is hidden.
class BannerBehaviour final : public PromptAnims {
 public:
  Ref<Label> title, message, points;
  Ref<Image> picture;
  // Localization keys.
  std::string titleKey, messageKey;
  // How long it stands before it counts as seen, in seconds.
  float stands = 0.8f;

  Steps<Wait> AnimateOpen() override;

  RECORD(BannerBehaviour);

 private:
  void initialize() override;
};

}  // namespace client::match

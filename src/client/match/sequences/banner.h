#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "client/shell/prompts/modal_scope.h"
#include "client/ui/prompts/prompt_behaviour.h"

namespace platform {
class Image;
class Label;
}  // namespace platform

namespace client::match {

// A message that appears on the screen while a sequence plays, and takes no input. It opens when it is created, or when
// the banner before it has closed:
//
//   const Banner banner("SkerraTurmoilPrompt", Compose(VictoryPointsData(-3)));
//   co_yield Each(KavonGenericSequence::executeSequence());
//   co_yield Each(banner.Close());
//
// Its template is in content/prompts/banners/. If a banner can't be shown, nothing waits for it. One that is destroyed
// without Close() closes by itself.
class Banner {
 public:
  explicit Banner(std::string flavor, DataCompositionPtr data = Compose(),
                  KavonModalScope scope = KavonModalScope::BehindUI);
  ~Banner();
  Banner(const Banner&) = delete;
  Banner& operator=(const Banner&) = delete;

  // Returns whether a banner, or another prompt in KavonModalScope::BehindUI, is shown over the board. Banners in the
  // battle scene don't count.
  static bool IsUp();

  // Waits until the banner has opened and stood long enough to be read.
  Steps<Wait> UntilSeen() const;
  // Waits until the banner has been seen, and closes it. If the player only watches, this waits just until the banner
  // opens. The banner then closes by itself while the game goes on.
  Steps<Wait> Close() const;

 private:
  bool isWaiting() const;

  const KavonModalScope scope;
  const PromptPtr prompt;
  mutable bool leftStanding = false;
  const RoutineHandle display;
};

// Returns the scope for a banner that may appear during a battle: over the battle scene if that is in use, otherwise
// over the board.
KavonModalScope BattleBannerScope();

// Belongs at the top of a banner's template. The name, description and picture in the prompt's data replace those of
// the template. Empty texts and missing points are hidden.
class BannerBehaviour final : public PromptAnims {
 public:
  Ref<Label> title, message, points;
  Ref<Image> picture;
  // Localization keys.
  std::string titleKey, messageKey;
  // How long the banner stands before it counts as seen, in seconds.
  float stands = 0.8f;

  Steps<Wait> AnimateOpen() override;

  RECORD(BannerBehaviour);

 private:
  void initialize() override;

  // The prompt line, which has the same place, is hidden while these exist.
  std::vector<Subscription> silence;
};

}  // namespace client::match

/*
 * Declares the flow that sets up the practice match, the question it asks and the behaviour behind
 * that question's two buttons. The flow overrides just the setup of a new game. Its question ends
 * with a faction if a button is pressed, or with nullopt if it is dismissed.
 */
#pragma once

#include <optional>
#include <string_view>

#include "client/menus/local_play/local_play.h"
#include "client/menus/setup/choice_tile.h"
#include "game/enums.h"

// The practice match of the Ostrel Bryx against the Skerra Dynasties. The player chooses a side.

namespace client::menus {

// The menu of lessons finds the match in the catalogue by this name, and also chooses the flow by
// it.
inline constexpr std::string_view PracticeScenario = "Practice";

class RunTutorialPracticeGameFlow final : public RunConfigureOfflineMatchFlow {
 public:
  using RunConfigureOfflineMatchFlow::RunConfigureOfflineMatchFlow;

 private:
  Steps<Wait> setUpNewGame() override;
};

class PracticeGameOstrelSkerraPrompt final : public ResolvablePrompt<std::optional<Factions>> {
 public:
  void Dismiss() override { Resolve(std::nullopt); }
};

class PracticeGameOstrelSkerraPromptBehaviour final : public ResolvablePromptBehaviour<std::optional<Factions>> {
 public:
  Ref<ChoiceTile> ostrel, skerra;

  void Event_PlayOstrel() { Event_Resolve(Factions::OstrelBryx); }
  void Event_PlaySkerra() { Event_Resolve(Factions::SkerraDynasties); }

  RECORD(PracticeGameOstrelSkerraPromptBehaviour);

 private:
  void initialize() override;
};

}  // namespace client::menus

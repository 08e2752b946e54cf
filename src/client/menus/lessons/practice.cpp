/*
 * Sets up a new practice match. setUpNewGame() shows the question and waits until a button or a
 * dismissal resolves it, then writes the chosen faction and the opposing one into the configured
 * match.
 */
#include "client/menus/lessons/practice.h"

#include <memory>

#include "client/core/data/text_data.h"
#include "client/menus/setup/match_config.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"

namespace client::menus {

Steps<Wait> RunTutorialPracticeGameFlow::setUpNewGame() {
  using enum Factions;
  const auto question = std::make_shared<PracticeGameOstrelSkerraPrompt>();
  question->PromptData = Compose(BasicName(L::LT("tutorial.title.practice")));
  // Set before the answer is known, so that the menu of lessons doesn't suggest the match again
  // even if the player dismisses the question.
  KavonPrefs().SeenTutorialPracticeGamePrompt.Set(true);
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  if (!question->Result) co_return;

  ConfiguredResult = matchData->Match;
  // Player 0 gets the chosen side and player 1 the other. at() throws if the match has fewer than
  // two players.
  ConfiguredResult->kavonPlayers.at(0)->faction = *question->Result;
  ConfiguredResult->kavonPlayers.at(1)->faction = question->Result == OstrelBryx ? SkerraDynasties : OstrelBryx;
}

void PracticeGameOstrelSkerraPromptBehaviour::initialize() {
  ostrel->ShowFaction(Factions::OstrelBryx);
  skerra->ShowFaction(Factions::SkerraDynasties);
}

DESCRIBE_RECORD(PracticeGameOstrelSkerraPromptBehaviour, void, MEMBER(ostrel, "ostrel"), MEMBER(skerra, "skerra"),
                OPERATION(Event_PlayOstrel, "Event_PlayOstrel"), OPERATION(Event_PlaySkerra, "Event_PlaySkerra"))

}  // namespace client::menus

/*
 * Gathers the registrations of the match guide in one call: first the scenario components, then
 * the guide's services and views, and last what is found by kind or name, such as triggers, arrow
 * messages and sequences.
 */
#include "client/match/pump/command_tables.h"
#include "framework/match/guide/arrow.h"
#include "framework/match/guide/client_triggers.h"
#include "framework/match/guide/guide_script.h"
#include "framework/match/guide/guide_sequence.h"
#include "framework/match/guide/match_stage.h"
#include "framework/match/guide/path_preview.h"
#include "framework/match/guide/playbill.h"
#include "framework/match/guide/popup.h"
#include "framework/match/guide/predictions.h"
#include "framework/match/guide/prompt_bar.h"
#include "framework/match/guide/scenario_triggers.h"
#include "platform/scene/components.h"

namespace framework::match {

void RegisterGuide() {
  components::Register<ScenarioActionGroup, ScenarioCutScene, ScenarioWhen, ScenarioWhenOnce, ScenarioTurn,
                       ScenarioRunOnePerEvent>();
  components::Register<MatchStage, StageDirector, PromptRenderer, PromptsForQuestions, TutorialRenderer, UIArrow,
                       ArrowPresenter, UIArrowTester, ClientEventResponses, PrescienceAuthority, PathPreview, Playbill,
                       PlaybillLine>();
  RegisterClientTriggers();
  RegisterArrowMessages();
  // Only ties the command to kinds of steps. The command looks for PromptsForQuestions and
  // PromptRenderer when a step begins or ends, and does nothing without them.
  RegisterPromptBar();
  SequenceCommands::Register<GuideSequence>(GuideSequence::Name);
  RegisterGuideScript();
}

}  // namespace framework::match

/*
 * Connects the lesson classes with the systems that create them: components with the scene, and
 * commands with the messages that they show. TutorialEventCommand is chosen by the type of its
 * message, but UpdatedObjectivesCommand by a string, which must equal the name of the sequence.
 */
#include "client/match/lessons/goals_panel.h"
#include "client/match/lessons/kept_in_sight.h"
#include "client/match/lessons/tutorial_anchors.h"
#include "client/match/lessons/tutorial_commands.h"
#include "client/match/lessons/tutorial_effects.h"
#include "client/match/lessons/tutorial_mark.h"
#include "client/match/lessons/tutorial_prompt.h"
#include "client/match/pump/command_tables.h"
#include "engine/messages/messages.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterLessons() {
  components::Register<TutorialEffects, TutorialAnchors, TutorialUIElements, TutorialMark, TutorialPromptBehaviour,
                       KeptInSight, KeepsClear, GoalsPanel>();
  MessageCommands::Register<TutorialEvent, TutorialEventCommand>();
  SequenceCommands::Register<UpdatedObjectivesCommand>("UpdatedObjectives");
}

}  // namespace client::match

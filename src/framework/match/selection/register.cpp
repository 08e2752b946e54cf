/*
 * Registers the component that runs selection commands and the one that holds back messages
 * meanwhile.
 */
#include "framework/match/selection/node_command.h"
#include "framework/match/selection/predict_play_queue.h"
#include "platform/scene/components.h"

namespace framework::match {

void RegisterNodeCommands() { components::Register<FlavoredSelectionNodeCommandFactory, PredictPlayQueue>(); }

}  // namespace framework::match

/*
 * Enters the message classes of this library, and NoReward, into the class registry, one call per
 * group of related classes. The registry is what lets a reader get from a name to a class. This
 * matters where a field is declared with a base type: SequenceMessage holds its `msg` as an
 * IGameMessage, so the declaration alone doesn't tell which class to create.
 */
#include "foundation/register.h"

#include "foundation/attributes/reward_definition.h"
#include "foundation/json/json.h"
#include "foundation/messages/chat.h"
#include "foundation/messages/client_events.h"
#include "foundation/messages/effects.h"
#include "foundation/messages/game_flow.h"
#include "foundation/messages/live_match.h"
#include "foundation/messages/lobby.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/selection_targets.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/messages/timers.h"

namespace foundation {

// The classes are template arguments, so a misspelled one doesn't compile, but nothing here
// notices one that was forgotten. A new message class needs its header above and an entry in a
// list. Without the entry for StartSequence, for example, readers couldn't find that class by its
// name.
void RegisterFoundation() {
  // attributes
  classes::Register<NoReward>();
  // match state
  classes::Register<SerializedGameState, EntityAdded, EntityIntroduced, EntityMoved, EntityDestroyed, AttributeModified,
                    AttributesReset, ActivePlayerSet, Shuffled>();
  // sequences
  classes::Register<SequenceMessage, StartSequence, StopSequence>();
  // effects
  classes::Register<EffectMessage, EffectPlayed, CameraTransitionEffect, AIDelayEffect, FXUnitMessage, PlayFXUnit,
                    DespawnFXUnit>();
  // selections
  classes::Register<SelectionWithTargetsRequired, CustomChoiceRequired, ArchetypeCustomChoiceRequired,
                    IntChoiceRequired, SelectionFinished>();
  // Names that differ only by a prefix, such as EntityListTargetInformation and
  // RevealEntityListTargetInformation, are separate classes, and each needs its own entry.
  classes::Register<EntityListTargetInformation, RevealEntityListTargetInformation, KnapsackEntityListTargetInformation,
                    EntityGroupingTargetInformation, CustomChoiceTargetInformation, XTargetInformation>();
  classes::Register<EntityListTargetResponse, IntTargetResponse, SelectionWithTargets, GameCustomChoice>();
  // timers
  classes::Register<SetTimer, ClearTimer, SetSimultaneousTimer, ClearSimultaneousTimer, DisplayTimer, HideTimer>();
  // game flow
  classes::Register<IdleResignFromGame, PBMMatchFound, PBMTurnReady, PBMGameResigned, PBMGameEnded, ResignPBMGame>();
  // chat
  classes::Register<GetGameChat, GameChatMessages, AddGameChat, GameChatAdded>();
  // client actions
  classes::Register<InstallEventResponse, UninstallEventResponse, ShowPopup>();
  // live match
  classes::Register<JoinGameSession, ReJoinGameSession, GameSessionJoined, GameSessionLeft, JoinGameError, GameError,
                    AckMsg, PingMsg, PongMsg, ServerResign, LeaveWithoutResigningSession, CancelPBMTurn,
                    ResignedFromGame>();
  // lobby
  classes::Register<RegisterLobbyUser, GetLobbyGames, CreateLobbyGame, JoinLobbyGame, LeaveLobbyGame,
                    StartLobbyGameEarly, UpdateLobbyGamePlayerMetadata>();
  // Each call adds to what is registered already, so one group can be spread over two calls.
  classes::Register<LobbyUserRegistered, LobbyGameList, LobbyGameAdded, LobbyJoined, LobbyJoinFailed, LobbyLeft,
                    LobbyGameRemoved, LobbyGameStarted, MatchFound, LobbyGamePlayerMetadataUpdated>();
}

}  // namespace foundation

#pragma once

#include <memory>

#include "engine/engine.h"
#include "foundation/attributes/attribute_table.h"
#include "foundation/ids/typed_id.h"

namespace foundation {
class LocalizableText;
class LocalizableTextVariables;
}  // namespace foundation

namespace engine {

struct IntentFitness;
struct OpponentReaction;
struct SerializedGameLog;
struct StackModifier;
struct Trigger;

#define TC_ATTRIBUTES(KEY)                                                                                   \
  KEY(AccountSettings, 10230, MapKey<int, int>)                                                              \
  KEY(Name, 10140, ObjectKey<LocalizableText>)                                                               \
  KEY(Description, 10141, ObjectKey<LocalizableText>)                                                        \
  KEY(CurrentTurnPlayer, 1200110, ValueKey<AccountID>)                                                       \
  KEY(Level, 10330, IntKey) /* of an account or a computer player */                                         \
  KEY(ModifierStack, 300037, ListKey<StackModifier>)                                                         \
  KEY(OnTurn, 1200070, IntKey) /* how many turns have been played */                                         \
  KEY(ChallengeProgress, 1200140, MapKey<int, int>)                                                          \
  KEY(ScreenName, 10360, TextKey)                                                                            \
  KEY(ScreenNameID, 10361, TextKey)                                                                          \
  KEY(Points, 1200100, IntKey)                                                                               \
  KEY(Reactions, 300076, ListKey<OpponentReaction>) /* that the player has yet to make */                    \
  KEY(TriggerPhases, 300035, IntKey)                                                                         \
  KEY(Synergies, 300075, ListKey<IntentFitness>)                                                             \
  KEY(ModifierMap, 300090, MapKey<EntityID, StackModifier>)                                                  \
  KEY(IsAIPlayer, 300093, BoolKey) /* the seat is the computer's */                                          \
  KEY(NeighborArchs, 600000, ListKey<ArchetypeID>)                                                           \
  KEY(NeighborEntities, 600001, ListKey<EntityID>)                                                           \
  KEY(Triggers, 300104, ListKey<std::shared_ptr<Trigger>>) /* on the playmat: effects that run at a phase */ \
  KEY(SelectionCounter, 600002, IntKey)                    /* on the playmat: the next question's number */  \
  KEY(GeneralEvents, 1200101, ListKey<std::string>)                                                          \
                                                                                                             \
  /* The game log and its entries. */                                                                        \
  KEY(GameLogs, 600003, ListKey<SerializedGameLog>)                                                          \
  KEY(LogText, 600004, ObjectKey<LocalizableTextVariables>)                                                  \
  KEY(LogIndex, 600005, IntKey)                                                                              \
                                                                                                             \
  /* What an undo node remembers. */                                                                         \
  KEY(LogIndices, 1200105, ListKey<int>) /* the LogIndex of each log entry of the step */                    \
  KEY(UndoAbility, 610032, ValueKey<EntityID>)                                                               \
  KEY(ActionUndoID, 1200106, ValueKey<foundation::ActionUndoID>)                                             \
  KEY(ActionLogUndoIndex, 1200107, IntKey) /* on a log entry: the LogIndex of the entry that it cancels */

// The attributes that the rules engine uses for turns, players, logs and undo. Some of them aren't read anywhere. They
// are only kept so that no new attribute gets their numbers.
namespace TCAttributes {
DECLARE_ATTRIBUTES(TC_ATTRIBUTES)
}

}  // namespace engine

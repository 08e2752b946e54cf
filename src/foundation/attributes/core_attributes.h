#pragma once

#include "foundation/attributes/attribute_table.h"
#include "foundation/ids/typed_id.h"

namespace foundation {

class LocalizableText;
class RewardDefinition;

#define CORE_ATTRIBUTES(KEY)                                                                                           \
  KEY(ClientStorageVersion, 10497, IntKey)                                                                             \
  KEY(Name, 10140, ObjectKey<LocalizableText>)                                                                         \
  KEY(Rewards, 10630, ListKey<std::shared_ptr<RewardDefinition>>) /* of an achievement */                              \
  KEY(AbilityIDAttribute, 989898, ValueKey<AbilityID>)            /* the ability an entity stands for */               \
  KEY(EntityIDAttribute, 979797, ValueKey<EntityID>)              /* what a trigger or a step of a lesson refers to */ \
  KEY(ReferencedArchetypeIDs, 10001, ListKey<ArchetypeID>)                                                             \
  KEY(ArchID, 10000, ValueKey<ArchetypeID>) /* the archetype that an entity was created from */                        \
                                                                                                                       \
  /* The only answer that a question accepts (Filter...), or gets without asking (Force...): the */                    \
  /* entity for each of two steps, a number or the index of a button, or that the player is done. */                   \
  KEY(ForceSelectionStepOne, 100050, ValueKey<EntityID>)                                                               \
  KEY(ForceSelectionStepTwo, 100051, ValueKey<EntityID>)                                                               \
  KEY(FilterSelectionStepOne, 100052, ValueKey<EntityID>)                                                              \
  KEY(FilterSelectionStepTwo, 100053, ValueKey<EntityID>)                                                              \
  KEY(ForceIntChoice, 100054, IntKey)                                                                                  \
  KEY(FilterIntChoice, 100055, IntKey)                                                                                 \
  KEY(FilterDone, 100056, BoolKey)                                                                                     \
  KEY(ForceDone, 100057, BoolKey)                                                                                      \
                                                                                                                       \
  /* The actions of a lesson's script. */                                                                              \
  KEY(TutorialScriptType, 100058, TextKey) /* such as "Dialog" or "VisualHighlight" */                                 \
  KEY(DialogType, 100059, TextKey)                                                                                     \
  KEY(Blocking, 100060, BoolKey)                                                                                       \
  KEY(TutorialVisualHighlight, 100061, TextKey) /* what to highlight on screen */                                      \
  KEY(TutorialID, 100062, IntKey)                                                                                      \
  KEY(TutorialEventTriggers, 100063, ListKey<int>) /* the numbers of the reactions that have run */                    \
                                                                                                                       \
  /* Accounts and players. */                                                                                          \
  KEY(SteamID, 100065, TextKey)                                                                                        \
  KEY(ScreenName, 10360, TextKey)                                                                                      \
  KEY(ScreenNameID, 10361, TextKey)                                                                                    \
  KEY(BadSelections, 100080, IntKey)                                                                                   \
  KEY(AITakesPlayerTurn, 100081, BoolKey) /* until this turn ends */                                                   \
  KEY(PlayerTurnTimer, 100082, IntKey)

// Keys that don't belong to any particular game: names, references to content, selections, lessons and accounts.
namespace CoreAttributes {
DECLARE_ATTRIBUTES(CORE_ATTRIBUTES)
}

}  // namespace foundation

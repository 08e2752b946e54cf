/*
 * Describes the classes and records of requests.h for reflection, pairing each member with the
 * name it goes by there, and registers the classes. That name isn't always the C++ one:
 * targetInfoList is described as "targetInfoLst", revealEntities as "validTargetEntities", and
 * targetPreferences as "optimalPlayMap" in one request but "optimalChoices" in another. A member
 * can therefore be renamed in C++ while its string stays as it is, and the strings shouldn't be
 * adjusted just to match the code.
 */
#include "client/match/nodes/requests.h"

#include "foundation/attributes/attributes.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"

namespace client::match {

// clang-format off
DESCRIBE(MulliganChoiceRequired, SelectionMessage)
DESCRIBE_AS(ClassKind::Hinted, TargetInfo, void,
            MEMBER(entity, "entity"),
            MEMBER(noDupe, "noDupe"),
            MEMBER(pickFirst, "pickFirst"))
DESCRIBE_RECORD(MultipleTargetInformation, void,
                MEMBER(targetPrompt, "targetPrompt"),
                MEMBER(targets, "targets"),
                MEMBER(numberToSelect, "numberToSelect"),
                MEMBER(mustBeSelectedAlone, "mustBeSelectedAlone"),
                MEMBER(accountID, "accountID"),
                MEMBER(attributes, "attributes"))
DESCRIBE(MultipleSelectionWithTargetsRequired, SelectionMessage,
         MEMBER(forcedTargets, "forcedTargets"),
         MEMBER(targetMap, "targetMap"),
         MEMBER(forced, "forced"))
DESCRIBE_RECORD(SelectableAction, void,
                MEMBER(gameID, "gameID"),
                MEMBER(actionID, "actionID"),
                MEMBER(description, "description"),
                MEMBER(selectionType, "selectionType"))
DESCRIBE_RECORD(SelectionWithTargetsAndActionsRequired::TargetsAndActions, void,
                MEMBER(entityID, "entityID"),
                MEMBER(selectableAction, "selectableAction"),
                MEMBER(targetInfoList, "targetInfoLst"))
DESCRIBE(SelectionWithTargetsAndActionsRequired, SelectionMessage,
         MEMBER(targetMap, "targetMap"),
         MEMBER(targetPreferences, "optimalPlayMap"),
         MEMBER(forced, "forced"),
         MEMBER(targetType, "targetType"),
         MEMBER(selectionParams, "selectionParams"))
DESCRIBE(CustomChoiceWithTargetsRequired, SelectionMessage,
         MEMBER(forced, "forced"),
         MEMBER(ignoreFirst, "ignoreFirst"),
         MEMBER(choiceKind, "choiceKind"),
         MEMBER(choices, "choices"),
         MEMBER(choiceTargets, "choiceTargets"),
         MEMBER(targetPreferences, "optimalChoices"),
         MEMBER(sourceEntity, "sourceEntity"),
         MEMBER(selectionParams, "selectionParams"))
DESCRIBE_AS(ClassKind::Message, CustomChoiceWithTargets, void,
            MEMBER(gameID, "gameID"),
            MEMBER(counter, "counter"),
            MEMBER(selection, "selection"))
DESCRIBE(RevealDetailedEntityListTargetInformation, EntityListTargetInformation,
         MEMBER(revealEntities, "validTargetEntities"),
         MEMBER(validTargetCounts, "validTargetCounts"))
// clang-format on

void RegisterRequests() {
  // Lists the classes described with DESCRIBE or DESCRIBE_AS. Those described with DESCRIBE_RECORD
  // aren't listed; they occur here only as the types of members, such as SelectableAction within
  // TargetsAndActions. A new class has to be added both above and here.
  classes::Register<MulliganChoiceRequired, TargetInfo, MultipleSelectionWithTargetsRequired,
                    SelectionWithTargetsAndActionsRequired, CustomChoiceWithTargetsRequired, CustomChoiceWithTargets,
                    RevealDetailedEntityListTargetInformation>();
}

}  // namespace client::match

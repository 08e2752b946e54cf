#pragma once

#include "engine/actions/action.h"
#include "foundation/ids/typed_id.h"
#include "game/game.h"

namespace engine {
class UndoNode;
}

namespace game {

class KavonPlayerEntity;

// If a step is the use of an ability, the ability undoes it. All other steps are undone by functions, which have these
// IDs. The undo node of such a step contains the ID of its function:
//
//   co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::FenlowRevoltUndo);
//
// Saved matches contain these IDs, so they must never change.
namespace ActionUndoIDs {

inline constexpr ActionUndoID KeepUndoAction{"7f111a11-1a09-4bd4-963b-5a21102fb068"};
inline constexpr ActionUndoID SetupBuildingUndo{"304b317f-86d3-4cdb-9ff5-b869a15d79bd"};
inline constexpr ActionUndoID SetWendrikCharacter{"13c7b37c-3210-458b-b62f-3eb7f49b5ec2"};
inline constexpr ActionUndoID PlaceInitialWendrikPawn{"9f7a9dd8-771d-4a0a-bf6d-17d6e5e519ce"};
inline constexpr ActionUndoID OstrelFieldHospital{"e0833f50-c442-4778-b858-c7a0f7983384"};
inline constexpr ActionUndoID OstrelPlaceBirdsongWood{"a748ace7-7b15-470f-bddd-d65e92025b25"};
inline constexpr ActionUndoID OstrelDeferFieldHospital{"82a05b73-f829-4b51-80a0-63133c4b35b5"};
inline constexpr ActionUndoID SkerraBuildUndo{"356310a7-e2af-4beb-9582-cd9217344c98"};
inline constexpr ActionUndoID SkerraRecruitUndo{"01acf278-6262-4ced-a851-3d96e7dc08c9"};
inline constexpr ActionUndoID SkerraMoveUndo{"444a6090-18f5-4b63-9c6c-a8445bca6d74"};
inline constexpr ActionUndoID SkerraRestoreRoost{"95df2add-b8b1-41a1-8721-e0399c1ca674"};
inline constexpr ActionUndoID SkerraReturnToDecreeAssignment{"0037048b-2bc6-4907-b051-3a1a0b351c79"};
inline constexpr ActionUndoID FenlowSpreadSympathy{"a8bdb291-65a2-4b99-bd05-c5e9fa47c5d1"};
inline constexpr ActionUndoID FenlowRevoltUndo{"8552a173-224d-4c44-a0a8-fb6c1d979612"};
inline constexpr ActionUndoID FenlowBaseDestroyed{"018d1e67-36ac-43a6-bd91-23232c1dc532"};
inline constexpr ActionUndoID WendrikBirdsongRefresh{"338a15a6-a8a3-411b-90bb-4146f51be68e"};
inline constexpr ActionUndoID WendrikBirdsongSlip{"1dd0e400-97cd-4d0c-ab26-076b67684d35"};
inline constexpr ActionUndoID ReturnToPassedSelection{"0a89ff04-df6c-436d-bac3-01d367368257"};
inline constexpr ActionUndoID WendrikItemDiscard{"8d0cb2dc-c868-48c7-bc86-feb0d92f12f6"};
inline constexpr ActionUndoID VessaCultSetStartingLocation{"597e3730-95d6-4b2b-8748-a3b2174f90b6"};
inline constexpr ActionUndoID VessaCultChooseOutcast{"52457d8a-c745-469a-ac87-24ffdad395a4"};
inline constexpr ActionUndoID VessaCultReturnRevealed{"4b4eafc4-216b-4bff-95ba-eb6833f61afa"};
inline constexpr ActionUndoID VessaCultAdjustOutcast{"be9e98fe-b91e-43f0-8b22-1e71c01fdfb9"};
inline constexpr ActionUndoID EbblingSetupWarriors{"fb2a750d-b5a0-4eea-9ca7-8a8a7cb23cb1"};
inline constexpr ActionUndoID EbblingSetPrices{"1ceb3522-71e1-4b4a-b30c-3ac74c3b6b4a"};
inline constexpr ActionUndoID EbblingGatherFunds{"098275fc-6148-4c24-a898-106928bf3420"};
inline constexpr ActionUndoID BuyEbblingService{"34db6f85-82f5-4bc6-8294-e3cd48e1ffbf"};
inline constexpr ActionUndoID DiscardAtLimit{"1a411ac5-dd5a-4bd7-b58b-aebbb44065c4"};

}  // namespace ActionUndoIDs

namespace KavonUndoActions {

// A function that undoes a step. `node` is the undo node of the step, on which the necessary data was recorded.
using Handler = Steps<ActionPtr> (*)(UndoNode* node);

// Registers the function that undoes steps with this ID. RegisterGame() does so for each ID.
void Add(const ActionUndoID& id, Handler handler);
// Undoes the step of `node` by the handler for `id`. Does nothing if there is no handler.
Steps<ActionPtr> GetActionForID(ActionUndoID id, UndoNode* node);

// Undoes the steps that are children of a node, the newest first.
Steps<ActionPtr> UndoChildNodes(UndoNode* node);

// Records that the player has passed a question. Undoing this returns to the question. Steps that happen automatically
// afterwards may add their nodes as children of this one.
ActionPtr CreateReturnToPassedSelectionNode(KavonPlayerEntity& player);

}  // namespace KavonUndoActions

}  // namespace game

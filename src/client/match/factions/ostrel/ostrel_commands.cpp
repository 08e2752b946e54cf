#include "client/match/factions/ostrel/ostrel_commands.h"

#include <string>

#include "client/core/data/text_data.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/piece_data.h"
#include "client/match/pump/match_hub.h"
#include "client/match/selection/entity_list_command.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/prompt_commands.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "game/attributes.h"

namespace client::match {
namespace {

Steps<Wait> makeHome(Ref<CameraLocationManager> camera, EntityID corner) {
  co_yield camera->GoToLocationCommand(corner, "SetupCorner");
  if (camera) camera->RecordPlayerLocation();
}

// From then on the camera comes back to the corner of the keep. A lesson leads the camera by itself.
class OstrelKeepSelectionCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  CommandPtr exitNode() override {
    auto* camera = Finder::TryFind<CameraLocationManager>();
    if (!camera || list().PreviousSelections().empty() || KavonMatchHub::Get().Options().IsTutorial()) return nullptr;
    return AsCommand(makeHome(camera, list().PreviousSelections().front()));
  }
};

// Also marks where the faction rules, but lacks the wood.
class OstrelSelectBuildingClearingCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  void enterNode() override {
    for (const EntityComponent* clearing : entities.Clearings())
      if (clearing->GetOne<FactionData>().Faction() == Factions::OstrelBryx && !Offers(Node(), clearing->ID()))
        hint(clearing->ID(), Hints::CantAffordBuild);
    BasicEntityListSelectionCommand::enterNode();
  }
};

class OstrelSelectBuildingCommand final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  EntityID clearing() const { return nodeAs<IArchetypeCustomChoice>().SourceEntity(); }

  CommandPtr moveCamera() override { return flyTo(clearing(), "Dialog"); }

  void enterNode() override {
    hint(clearing(), Hints::BuildingSlot);
    showPromptLine();
    offerButtons([](const ReadOnlyAttributes& button) {
      return std::string(EnumUtil::ToString(button.GetAttributeValue(KavonAttributes::BuildingType).value()));
    });
    ask<OstrelBryxSelectBuildingPrompt>(KavonModalScope::PlaymatSelections).PromptData->GetOne<BasicName>().SetName("");
  }

  // A lesson speaks of the dialog, so it waits for that.
  Steps<Wait> showTutorialActions() override { return {}; }
  Steps<Wait> whenSeen() override { return runLesson(); }
};

}  // namespace

void RegisterOstrelCommands() {
  using SelectionCommands::Register;
  Register<OstrelKeepSelectionCommand>("OstrelKeepPlacement");
  Register<OstrelSelectBuildingClearingCommand>("OstrelBuildingClearingSelection");
  Register<OstrelSelectBuildingCommand>("OstrelBuildingSelection");
  Register<BasicEntityListSelectionCommand>("OstrelRemoveWood");
}

}  // namespace client::match

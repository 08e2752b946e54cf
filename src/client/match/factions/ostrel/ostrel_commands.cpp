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

// Once the keep is placed, its corner becomes the place to which the camera returns. In lessons it doesn't, because
// they control the camera themselves.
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

// Asks in which clearing to build. Also marks the clearings that the player rules, but can't build in because there
// isn't enough wood.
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

  // The lesson speaks about the prompt, so it begins only when the prompt has opened.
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

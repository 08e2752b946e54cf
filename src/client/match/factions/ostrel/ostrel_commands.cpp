#include "client/match/factions/ostrel/ostrel_commands.h"

#include <string>

#include "client/core/data/text_data.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/prompt_commands.h"
#include "game/attributes.h"

namespace client::match {
namespace {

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
      return std::string(EnumUtil::ToString(*button.GetAttributeValue(KavonAttributes::BuildingType)));
    });
    ask<OstrelBryxSelectBuildingPrompt>(KavonModalScope::PlaymatSelections).PromptData->GetOne<BasicName>().SetName("");
  }

  // A lesson speaks of the dialog, so it waits for that.
  Steps<Wait> showTutorialActions() override { return {}; }
  Steps<Wait> whenSeen() override { return runLesson(); }
};

}  // namespace

void RegisterOstrelCommands() { SelectionCommands::Register<OstrelSelectBuildingCommand>("OstrelBuildingSelection"); }

}  // namespace client::match

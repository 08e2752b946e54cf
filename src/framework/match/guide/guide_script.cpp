#include "framework/match/guide/guide_script.h"

#include <algorithm>

#include "engine/actions/message_action.h"
#include "engine/actions/presentation.h"
#include "engine/actions/sequence.h"
#include "foundation/localization/localizable_text.h"
#include "framework/match/guide/arrow.h"
#include "framework/match/guide/client_triggers.h"
#include "framework/match/guide/guide_sequence.h"
#include "framework/match/guide/scenario_triggers.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/match/scenario_scripts.h"
#include "tutorials/script/screenplay.h"

// The learner has three warriors in the corner 8. A single warrior of the Skerra stands next to it, in 7, and takes no
// turns. Marching there and defeating it is all that there is to do.
namespace framework::match {
namespace {

using namespace tutorials;

constexpr int home = 8, goal = 7, sawmill = 9;
enum Goal { FirstBattle = 101 };

// clang-format off

class GuideFilters final : public KavonPlayerSelectionFiltering {
 public:
  using KavonPlayerSelectionFiltering::KavonPlayerSelectionFiltering;

  void Init() override {
    const Prompt daylight = OstrelPrompts::Daylight;
    filters = {
        MarchChoice(0, home, daylight, WarriorsAt(3, home)),
        SelectStepTwoLocation(0, goal, Prompts::Destination, WarriorsAt(3, home)),
        MarchAmount(AnyTurn, 1, Steer::Force),
        MoveSourceChoice(0, home, Prompts::Origin),
        SelectStepTwoLocation(0, sawmill, Prompts::Destination),
        BattleAgainstWarrior(AnyTurn, daylight),
        ClearChoices(AnyTurn, daylight),
    };
  }
};

// clang-format on

Beat Popup(std::string text, std::string title, bool blocking = false) {
  return [=](const Stage& stage) { return Make<ShowTutorialPopup>(text, title, blocking, stage.match); };
}

// Sends what is made of the match when the time has come.
template <class MakeMessage>
Beat Tell(MakeMessage make) {
  return [=](const Stage& stage) { return Send(make(stage), stage.match); };
}

auto respondTo(std::shared_ptr<ClientEvent> event, std::vector<std::shared_ptr<ClientAction>> actions) {
  const auto response = Make<ClientEventResponse>();
  response->event = std::move(event);
  response->action = std::move(actions);
  response->handle = ClientEventResponseID::New();
  return Make<InstallEventResponse>(response);
}

const ArrowID marchArrow("5b0c7f5e-3a55-4b39-9a0c-0d5a6f6c2a11");

std::shared_ptr<ShowArrow> arrowToGoal(const Stage& stage) {
  const auto arrow = Make<ShowArrow>();
  arrow->EntityIDs = {Require(Node(home), stage).entityID, Require(Node(goal), stage).entityID};
  arrow->Handle = marchArrow;
  arrow->AdditionalParams = "reticle";
  arrow->Label = Make<LocalizableText>("framework.guide.arrow.march");
  return arrow;
}

Lesson GuideLesson() {
  const Subject opponent = Seat(Factions::SkerraDynasties);
  return {
      .wonBy = {FirstBattle},
      .filters = SteeredBy<GuideFilters>,
      .opening =
          {
              Disable(Playmat, {"Tooltips"}),
              Set(Playmat, KavonAttributes::SkipCameraIntro, true),
              Offer({abilities::MarchAbility}),
          },
      .cues =
          {
              Once(1, "GameStarted",
                   {
                       Disable(Learner, {"Craft", "Draw", "BuildWorkshop", "Undo"}),
                       Disable(opponent, {"PlayerTurn", "Turmoil", "Draw"}),
                       SetObjective({FirstBattle, "framework.guide.goal", 0, 1}),
                       Popup("framework.guide.welcome", "framework.guide.title.welcome"),
                       // "Show me" in the prompt bar.
                       Tell([](const Stage& stage) {
                         return respondTo(Make<CustomChoiceSelected>(OstrelPrompts::Daylight, 0), {arrowToGoal(stage)});
                       }),
                       // Once a warrior has come to the other one.
                       Tell([](const Stage&) {
                         const auto arrived = Make<PileHolds>("BoardNode_7", 2);
                         return respondTo(
                             Make<StateCheckEvent>(std::vector<std::shared_ptr<ConditionalState>>{arrived}),
                             {Make<HideArrow>(marchArrow)});
                       }),
                   }),
              Once(2, "PostMarchAction",
                   {
                       Offer({abilities::BattleAbility}),
                       Popup("framework.guide.battle", "framework.guide.title.battle"),
                   }),
              Once(3, "PostBattleLocationSelected", {FixRoll(Learner, 2), FixRoll(opponent, 0)}),
              Once(4, "PostBattle",
                   {
                       Popup("framework.guide.victory", "framework.guide.title.victory"),
                       IncrementAndCompleteObjective(FirstBattle),
                   }),
          },
  };
}

}  // namespace

void RegisterGuideScript() {
  const auto rules = [](KavonMatch& match, bool isResume) {
    if (!isResume) std::ranges::for_each(match.players, &KavonPlayerEntity::InitTutorial);
    const auto triggers = Content::Main().Load<Template>("framework/guide/script");
    return AsAction({ActionOf(triggers, match), GetLessonAction(GuideLesson(), match, isResume)}, match);
  };
  AddScenarioScript("Guide", {rules, SteeredBy<GuideFilters>});
}

}  // namespace framework::match

#include "framework/match/guide/guide_script.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/match/effects/stage_directions.h"
#include "engine/actions/message_action.h"
#include "engine/actions/presentation.h"
#include "engine/actions/sequence.h"
#include "foundation/localization/localizable_text.h"
#include "framework/match/guide/arrow.h"
#include "framework/match/guide/client_triggers.h"
#include "framework/match/guide/guide_sequence.h"
#include "framework/match/guide/playbill.h"
#include "framework/match/guide/scenario_triggers.h"
#include "game/board/kavon_board.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/match/scenario_scripts.h"
#include "game/setup/match_init_data.h"
#include "tutorials/script/screenplay.h"

// The learner has three warriors in clearing 8, a corner. A single warrior of the Skerra stands next to it, in clearing
// 7, and takes no turns. Marching there and defeating it is all that there is to do.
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

// Sends the message that `make` creates when the script gets to this point.
template <class MakeMessage>
Beat Tell(MakeMessage make) {
  return [=](const Stage& stage) { return Send(make(stage), stage.match); };
}

using Events = std::vector<std::shared_ptr<ClientEvent>>;
using Actions = std::vector<std::shared_ptr<ClientAction>>;

// Returns the message that makes the client play `actions` when `event` happens, in place of an earlier response with
// the same handle.
auto respond(ClientEventResponseID handle, std::shared_ptr<ClientEvent> event, Actions actions) {
  const auto response = Make<ClientEventResponse>();
  response->event = std::move(event);
  response->action = std::move(actions);
  response->handle = handle;
  return Make<InstallEventResponse>(response);
}

const ArrowID tourArrow("5b0c7f5e-3a55-4b39-9a0c-0d5a6f6c2a10");
const ArrowID marchArrow("5b0c7f5e-3a55-4b39-9a0c-0d5a6f6c2a11");
const ClientEventResponseID showsTheWay("5b0c7f5e-3a55-4b39-9a0c-0d5a6f6c2a12");
const ClientEventResponseID pointsThere("5b0c7f5e-3a55-4b39-9a0c-0d5a6f6c2a17");
const ClientEventResponseID marksTheGoal("5b0c7f5e-3a55-4b39-9a0c-0d5a6f6c2a13");
const ClientEventResponseID endsTheAdvice("5b0c7f5e-3a55-4b39-9a0c-0d5a6f6c2a14");
const ClientEventResponseID holdsBack("5b0c7f5e-3a55-4b39-9a0c-0d5a6f6c2a15");
const ClientEventResponseID endsTheTour("5b0c7f5e-3a55-4b39-9a0c-0d5a6f6c2a16");

constexpr const char* goalGlow = "StrangerGlow";
constexpr const char* road = "Road";

std::shared_ptr<ShowArrow> arrowToGoal(const Stage& stage) {
  const auto arrow = Make<ShowArrow>();
  arrow->EntityIDs = {Require(Node(home), stage).entityID, Require(Node(goal), stage).entityID};
  arrow->Handle = marchArrow;
  arrow->AdditionalParams = "reticle";
  arrow->Label = Make<LocalizableText>("framework.guide.arrow.march");
  return arrow;
}

// Points an arrow at the recruiter, because the tour waits until the learner clicks the recruiter. The arrow disappears
// with this click. If the tour is skipped, the arrow disappears when the next question comes.
ActionPtr PointOutRecruiter(const Stage& stage) {
  const auto arrow = Make<ShowArrow>();
  arrow->EntityIDs = {Require(Within(Node(home), EntityNames::Recruiter), stage).entityID};
  arrow->Handle = tourArrow;
  arrow->Label = Make<LocalizableText>("framework.guide.arrow.recruiter");
  arrow->WaitMilliseconds = 2500;  // the camera has arrived by then
  const auto end = respond(endsTheTour, Make<AnyClientEvent>(),
                           {Make<HideArrow>(tourArrow), Make<UninstallEventResponse>(endsTheTour)});
  return AsAction({Send(end, stage.match), Send(arrow, stage.match)}, stage.match);
}

ActionPtr FreeCamera(const Stage& stage) { return ReleaseCamera(stage.match); }

// Tells the client how to respond when the learner uses the prompt bar, or could end the turn too early.
ActionPtr Advise(const Stage& stage) {
  const auto pressed = [](int button) { return Make<CustomChoiceSelected>(OstrelPrompts::Daylight, button); };
  const auto haveMet = Make<StateCheckEvent>(std::vector<std::shared_ptr<ConditionalState>>{
      Make<PileHolds>(fmt::format("{}{}", KavonBoardNode::NamePrefix, goal), 2)});
  const auto glow = Make<ShowHighlightMessage>(goalGlow, true);
  const auto tell = [&stage](const auto& message) { return Send(message, stage.match); };
  return AsAction(
      {
          tell(respond(showsTheWay, pressed(0), {Make<ShowHighlightMessage>(road, true)})),
          tell(respond(pointsThere, pressed(1),
                       {arrowToGoal(stage), Make<WaitForMouse>(), Make<HideArrow>(marchArrow)})),
          tell(respond(marksTheGoal, Make<OrClientEvent>(Events{pressed(0), pressed(1)}), {glow})),
          tell(respond(holdsBack, Make<NeverClientEvent>(), {glow})),
          tell(respond(endsTheAdvice, haveMet,
                       {Make<ShowHighlightMessage>(road, false), Make<ShowHighlightMessage>(goalGlow, false),
                        Make<UninstallEventResponse>(showsTheWay), Make<UninstallEventResponse>(endsTheAdvice),
                        // From now on, the opponent's clearing glows whenever the learner could end the turn.
                        respond(holdsBack, Make<PreDrawSelection>(), {glow})})),
      },
      stage.match);
}

Lesson GuideLesson() {
  const Subject opponent = Seat(Factions::SkerraDynasties);
  return {
      .wonBy = {FirstBattle},
      .filters = MakeFilters<GuideFilters>,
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
                       PointOutRecruiter,
                   }),
              Once(2, "PrePlayerTurn", {FreeCamera, Advise}),
              Always("GameResumed", {Advise}),
              Once(3, "PostMarchAction",
                   {
                       FreeCamera,
                       Offer({abilities::BattleAbility}),
                       Popup("framework.guide.battle", "framework.guide.title.battle"),
                   }),
              Once(4, "PostBattleLocationSelected", {FixRoll(Learner, 1), FixRoll(opponent, 0)}),
              Once(5, "PostBattle",
                   {
                       Tell([](const Stage&) { return Make<ShowHighlightMessage>(goalGlow, false); }),
                       // Moves the camera to the clearing that was won. "{0}" stands for the number of the learner's
                       // seat.
                       [](const Stage& stage) {
                         return TransitionCamera("Seat{0}", stage.match, stage.learner.accountID);
                       },
                       IncrementAndCompleteObjective(FirstBattle),
                       Popup("framework.guide.victory", "framework.guide.title.victory"),
                   }),
          },
  };
}

void announce(KavonMatch& match) {
  OrderedMap<std::string, std::string> options;
  PlaybillTexts{.texts = {{"title", "framework.guide.playbill"}},
                .cast = {{"framework.guide.cast.self", "framework.guide.cast.self.aside"},
                         {"framework.guide.cast.stranger", "framework.guide.cast.stranger.aside"}}}
      .PackInto(options);
  for (const auto& [name, value] : options) match.matchInitData->options[name] = value;
}

}  // namespace

void RegisterGuideScript() {
  const auto rules = [](KavonMatch& match, bool isResume) {
    if (!isResume) {
      std::ranges::for_each(match.players, &KavonPlayerEntity::InitTutorial);
      announce(match);
    }
    const auto triggers = Content::Main().Load<Template>("framework/guide/script");
    return AsAction({ActionOf(triggers, match), GetLessonAction(GuideLesson(), match, isResume)}, match);
  };
  AddScenarioScript("Guide", {rules, MakeFilters<GuideFilters>});
}

}  // namespace framework::match

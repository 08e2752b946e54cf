#include "client/match/host/play_match.h"

#include <exception>
#include <stdexcept>

#include "client/match/data/game_options_data.h"
#include "client/match/host/exit_match.h"
#include "client/match/host/load_board.h"
#include "client/match/host/varne_match.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/online/own_matches.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/sequences/pass_to_player.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/service/way_out.h"
#include "client/ui/audio/sounds.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "platform/drawing/large_picture.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::match {
namespace {

struct QuietStart {
  QuietStart() { AudioUtil::MatchStartAudioSkip = true; }
  ~QuietStart() { AudioUtil::MatchStartAudioSkip = false; }
};

// Not expired while a match is being entered. Only the coroutine PlayMatchCommand::execute() owns the object behind
// this pointer, which expires when that coroutine ends, for whatever reason.
std::weak_ptr<void> entrant;

// Waits until other threads have drawn the large pictures, such as the map, so that the player doesn't see a bare
// table. Gives up after `patience` seconds.
Steps<Wait> untilTheMapIsDrawn() {
  constexpr double patience = 10;
  // Wait until all views have requested their pictures, which takes two frames. New views start in the first frame, and
  // request their pictures when they are drawn at the end of that frame.
  for (int frame = 0; frame < 2; ++frame) co_yield NextFrame{};
  co_yield AsCommand(While{&LargePicture::IsAwaited}) | InterruptAfter(patience);
}

}  // namespace

Steps<Wait> PlayMatchCommand::execute() {
  if (!entrant.expired()) {
    error = AlreadyEntering;
    co_return;
  }
  const auto only = std::make_shared<bool>();
  entrant = only;
  const Subscription entering = Whereabouts::EnterMatch();

  const FailablePtr preparing = establishMatchContext() | WithWayOut();
  co_yield preparing;
  if (preparing->Status().Failed()) error = StartFailed;
  if (error.Failed()) co_return;

  // If the player was just leaving another match, the change to the menus has to finish first.
  co_yield While{[] { return !Finder::FindOrThrow<SceneChangeModel>().LoadingScene.empty(); }};
  // Ask before the curtain comes down, because it would hide any question that the player has to answer first.
  const auto request = std::make_shared<SceneChangeRequest>(KavonSceneNames::Playmat);
  co_yield Finder::FindOrThrow<SceneChangeEndorser>().Endorse(request);
  if (auto* own = Finder::TryFind<OwnMatches>(); own && !request->Denied)
    co_yield Each(own->AskBeforeMatch(matchID(), request));
  if (request->Denied) {
    error = AlreadyEntering;
    co_return;
  }

  const QuietStart quiet;
  co_yield behindTheCurtain() | BehindCurtain();
  if (error.Failed()) {
    if (!failureKey.empty())
      Execute(
          DisplayKavonPrompt(KavonModalScope::MenusModals, std::make_shared<FlavoredDismissablePrompt>(failureKey)));
    co_return;
  }
  Whereabouts::Arrive(Place::Match);
  if (auto* consumer = Finder::TryFind<KavonMatchMessageConsumer>()) consumer->Resume();
}

Steps<Wait> PlayMatchCommand::behindTheCurtain() {
  const FailablePtr entering = enterMatch() | ThenMaybe(setupSessionRelay() | Then(awaitFirstState()) | WithWayOut());
  co_yield entering;
  if (entering->Status().Succeeded() && TryMatchEntities()) {
    // In a continued match, the players already have cards in hand. The cards stay hidden until somebody has been
    // handed the device.
    if (KavonMatchHub::Get().Options().IsPassAndPlay()) HideSeat();
    co_yield Each(untilTheMapIsDrawn());
    co_return;
  }
  if (TimedOut(entering->Status())) failureKey.clear();

  error = {StartFailed, std::make_exception_ptr(std::runtime_error(failureKey))};
  LogError(error.ToString());
  co_yield ReturnToLanding();
}

Steps<Wait> PlayMatchCommand::enterMatch() {
  const DataCompositionPtr data = createGameData();
  StopPump();  // if the player comes from another match, stops showing the events of that match
  co_yield KavonChangeScene(KavonSceneNames::Playmat);
  if (KavonMatchHub::Get().MatchData()) throw std::runtime_error("Another match is still on the playmat.");
  KavonMatchHub::Get().SetGameData(data);
  co_yield LoadBoard(data->GetOne<GameOptionsData>().MapType);

  // Wait until the components of the playmat, the board and the battlefield have started.
  co_yield NextFrame{};
  Finder::FindOrThrow<KavonMatchMessageConsumer>().Suspend();
}

Steps<Wait> PlayMatchCommand::awaitFirstState() {
  const auto hasCome = [] {
    const auto* host = Finder::TryFind<VarneMatch>();
    return TryMatchEntities() || (host && host->IsStuck());
  };
  const double deadline = Clock::Main().RealTime() + 45;
  if (!hasCome()) co_yield Until{[=] { return hasCome() || Clock::Main().RealTime() >= deadline; }};
  if (!hasCome()) failureKey = "dialogmessages.playmat.timeout";
}

}  // namespace client::match

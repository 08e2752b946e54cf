/*
 * Turns messages from the host into commands that act on the client's scene.
 * RegisterStageDirections() ties each message type to its command, and must run before such
 * messages can be played. Most commands keep their message and look up the service or object they
 * need when they execute, so a scene may lack some of them. The camera and popup commands first
 * offer their message to the scene's IStageDirector, and do the work themselves only if they get
 * no command back. Static variables carry the open popup and the hidden prompt line from one
 * message to the next.
 */
#include "client/match/effects/stage_directions.h"

#include <algorithm>
#include <filesystem>
#include <memory>

#include "client/core/data/text_data.h"
#include "client/match/board/highlight_renderer.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/camera/dolly.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/command_tables.h"
#include "client/match/sequences/generic_sequence.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/ui/pools/effects.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// The longest delay that a message can cause, in seconds.
constexpr double longestDelay = 10;

// Base of the commands that read their message while they execute. It shares ownership of the
// message, because a command may run over many frames, and it ignores attributes.
template <class Message>
class StageDirection : public Command, public IKavonFXCommand {
 public:
  explicit StageDirection(std::shared_ptr<Message> message) : message(std::move(message)) {}
  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}

 protected:
  const std::shared_ptr<const Message> message;
};

// Returns nullptr both when the scene has no director and when the director declines, so callers
// need a single check. The member pointer `way` selects which of the director's methods gets the
// message.
template <class Message>
CommandPtr directed(CommandPtr (IStageDirector::*way)(const Message&), const Message& message) {
  auto* director = Finder::TryFind<IStageDirector>();
  return director ? (director->*way)(message) : nullptr;
}

// Keeps a host from stalling the match or passing a negative time: -3 becomes 0, 4 stays 4, and 60
// becomes 10.
Seconds delayOf(double seconds) { return {std::clamp(seconds, 0.0, longestDelay)}; }

// Serves two message types. The time is worked out in the constructor, so the message itself isn't
// kept.
struct Delay final : Command, IKavonFXCommand {
  explicit Delay(const AIDelayEffect& effect) : seconds(delayOf(effect.delayMagnitude)) {}
  explicit Delay(const AnimationDelayEffect& effect) : seconds(delayOf(effect.duration)) {}
  void HandleAttributes(const std::string&, const ReadOnlyAttributes&) override {}

 private:
  Steps<Wait> execute() override { co_yield seconds; }

  const Seconds seconds;
};

class DespawnFXUnitCommand final : public StageDirection<DespawnFXUnit> {
 public:
  using StageDirection::StageDirection;

 private:
  Steps<Wait> execute() override {
    if (FXHelper* effects = whoShowsIt()) effects->FXDespawnPersisted(message->fx);
    // Waits a frame even if nothing was found to despawn.
    co_yield NextFrame{};
  }

  // A location that has a view decides the answer, even if that view has no FXHelper. The
  // highlights are asked only if the message names no location at all. A location without a view
  // gives nullptr.
  FXHelper* whoShowsIt() const {
    if (EntityView* view = ViewManager::Get().Find(message->locationID)) return view->Object().Find<FXHelper>();
    const auto* highlights = message->locationID ? nullptr : Finder::TryFind<HighlightRenderer>();
    return highlights ? highlights->HelperForKey(message->fx) : nullptr;
  }
};

class ShowHighlightMessageCommand final : public StageDirection<ShowHighlightMessage> {
 public:
  using StageDirection::StageDirection;

 private:
  Steps<Wait> execute() override {
    if (auto* highlights = Finder::TryFind<HighlightRenderer>()) highlights->SetVisible(message->key, message->show);
    co_return;
  }
};

class CameraTransitionEffectCommand final : public StageDirection<CameraTransitionEffect> {
 public:
  using StageDirection::StageDirection;

 private:
  Steps<Wait> execute() override {
    // The director's command replaces the game's own camera movement, but delayAfter still
    // applies. This comes before the player check below, so a director also gets messages that are
    // meant for another player.
    if (const CommandPtr own = directed(&IStageDirector::MoveCamera, *message)) {
      co_yield own;
      co_yield delayOf(message->delayAfter);
      co_return;
    }
    // A message without a player moves the camera for everyone.
    if (message->playerID && message->playerID != MatchEntities().GetActiveLocalPlayerID()) co_return;
    // The ID names a place for the camera or a whole camera shot.
    co_yield Each(PlayToEnd(CameraLocationManager::Get().GoToFullBoardCommand(message->cameraID)));
    // Needs a DollyGrip in the scene: unlike the optional services in the other commands, a
    // missing one is an error here.
    co_yield Each(Finder::FindOrThrow<DollyGrip>().PlayDollyAnimation(message->cameraID));
    co_yield delayOf(message->delayAfter);
  }
};

// Shows a message from the host. The match waits until the player has closed the popup. Despite its name, `blocking`
// lets the match go on instead. The next ShowPopup then closes the popup if it is still open. A fixed title shows that
// the message comes from the host. Escape opens the settings, so that the player can leave the match even if the host
// sends one popup after another.
class ShowPopupCommand final : public StageDirection<ShowPopup> {
 public:
  using StageDirection::StageDirection;

 private:
  Steps<Wait> execute() override {
    if (const CommandPtr own = directed(&IStageDirector::Popup, *message)) {
      co_yield own;
      co_return;
    }
    // Static, so that the next command finds the popup of the last one. Weak, so that a popup that
    // has gone away isn't kept alive by it.
    static std::weak_ptr<FlavoredDismissablePrompt> standing;
    // Comes before the check for an empty message, so a ShowPopup with neither title nor text just
    // closes the popup that is still open.
    if (const auto shown = standing.lock()) shown->Dismiss();
    if (!message->text && !message->title) co_return;
    // The title "Hello" and the text "Welcome" give "<b>Hello</b><br>Welcome". The break is added
    // only if both are there.
    std::string words = message->title ? "<b>" + message->title->DisplayText() + "</b>" : "";
    if (message->title && message->text) words += "<br>";
    if (message->text) words += message->text->DisplayText();
    const auto popup = std::make_shared<FlavoredDismissablePrompt>(
        Compose(BasicName(L::LT("match.hostmessage.title")), BasicDescription(words)),
        std::vector<std::string>{"Host"});
    standing = popup;
    // The display runs as a routine of its own. If `blocking` is set, the loop below is never
    // entered and this command ends while the popup stays open.
    const RoutineHandle display = Execute(DisplayKavonPrompt(KavonModalScope::PlaymatSelections, popup));
    while (!message->blocking && !display.Ended()) co_yield NextFrame{};
  }
};

class SetObjectActiveCommand final : public StageDirection<SetObjectActive> {
 public:
  using StageDirection::StageDirection;

 private:
  Steps<Wait> execute() override {
    const auto& named = Listed<SetObjectActiveRenderer>::All();
    // If several objects have the same key, only the first one is changed.
    const auto found = std::ranges::find(named, message->id, &SetObjectActiveRenderer::key);
    if (found != named.end())
      (*found)->Object().SetActive(message->active);
    else
      LogError("Set Active Object Controller Missing Key: {}", message->id);
    co_return;
  }
};

class SetPromptCommand final : public StageDirection<SetPrompt> {
 public:
  using StageDirection::StageDirection;

 private:
  Steps<Wait> execute() override {
    // Static, because the prompt line has to stay hidden after this command has ended. Assigning
    // nullptr drops the subscription, which lets the prompt line show again.
    static Subscription silence;
    silence = message->enabled ? nullptr : Finder::FindOrThrow<SelectionPromptRenderer>().Hide();
    co_return;
  }
};

class AIDetailLoggingCommand final : public StageDirection<AIDetailLoggingMessage> {
 public:
  using StageDirection::StageDirection;

 private:
  Steps<Wait> execute() override {
    // An empty message leaves the file of the previous one as it is.
    if (message->message.empty()) co_return;
    const std::filesystem::path folder = Device::Main().persistentFolder / "ai_detail_logs";
    std::filesystem::create_directories(folder);
    // Always the same file, because a host may send these messages without end.
    files::Write(folder / "AI_Detail_Logging.xml", message->message);
  }
};

}  // namespace

// The quoted names are independent of the C++ names, as "msg" shows, so renaming a field must
// leave its string unchanged.
DESCRIBE(AnimationDelayEffect, EffectMessage, MEMBER(duration, "duration"))
DESCRIBE(SetObjectActive, GameMessage, MEMBER(id, "id"), MEMBER(active, "active"))
DESCRIBE_RECORD(SetObjectActiveRenderer, void, MEMBER(key, "key"))
DESCRIBE(SetPrompt, ClientAction, MEMBER(enabled, "enabled"))
DESCRIBE(AIDetailLoggingMessage, EffectMessage, MEMBER(message, "msg"))
DESCRIBE(ShowHighlightMessage, ClientAction, MEMBER(key, "key"), MEMBER(show, "show"))

void RegisterStageDirections() {
  components::Register<SetObjectActiveRenderer>();
  // Lists the message types that are declared in this module's header. The other types that get a
  // command below are declared elsewhere.
  classes::Register<AnimationDelayEffect, AIDetailLoggingMessage, SetObjectActive, SetPrompt, ShowHighlightMessage>();
  MessageCommands::Register<AIDelayEffect, Delay>();
  MessageCommands::Register<AnimationDelayEffect, Delay>();
  MessageCommands::Register<DespawnFXUnit, DespawnFXUnitCommand>();
  MessageCommands::Register<CameraTransitionEffect, CameraTransitionEffectCommand>();
  MessageCommands::Register<ShowHighlightMessage, ShowHighlightMessageCommand>();
  MessageCommands::Register<ShowPopup, ShowPopupCommand>();
  MessageCommands::Register<SetObjectActive, SetObjectActiveCommand>();
  MessageCommands::Register<SetPrompt, SetPromptCommand>();
  MessageCommands::Register<AIDetailLoggingMessage, AIDetailLoggingCommand>();
}

}  // namespace client::match

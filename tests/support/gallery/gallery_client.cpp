/*
 * Prepares the gallery to show parts of the client without a real match. StartClient registers the
 * components that scenes name, then creates the console and adds the cheat to it. The substitute
 * match stores a first batch of log entries as an attribute of a holder, which it hands out
 * through IPlaymatProvider; entries after that go straight to the log. The questions run as
 * coroutines: each displays a prompt, waits for it, and shows the answer in a second prompt.
 */
#include "support/gallery/gallery_client.h"

#include <algorithm>

#include "client/core/data/animation_signal_data.h"
#include "client/core/data/text_data.h"
#include "client/match/log/action_log.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/ui/console/command_line.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/menus/menus.h"
#include "platform/app.h"
#include "platform/device/report.h"
#include "support/gallery/gallery.h"
#include "support/gallery/gallery_pictures.h"
#include "support/gallery/gallery_places.h"
#include "support/gallery/gallery_pointing.h"

namespace gallery {
namespace {

using namespace client::match;

// Entries take these lines in turn, by their index modulo the number of lines, so a line can be
// added or removed without touching the code below.
constexpr std::string_view story[] = {
    "<b><color=fox>Ostrel Bryx</color></b> gathers 2 <sprite name=\"wood\"> at its sawmills.",
    "<b><color=fox>Ostrel Bryx</color></b> builds a workshop in a rabbit clearing and scores +2.",
    "<b><color=fox>Ostrel Bryx</color></b> draws a card.",
    "<b><color=bird>Skerra Dynasties</color></b> adds a mouse card to the decree.",
    "<b><color=bird>Skerra Dynasties</color></b> moves 3 warriors to a fox clearing.",
    "<b><color=bird>Skerra Dynasties</color></b> battles <b><color=fox>Ostrel Bryx</color></b>, who loses 2 warriors.",
    "<b><color=fern>Fenlow Alliance</color></b> spreads sympathy and scores +1.",
    "<b><color=fern>Fenlow Alliance</color></b> crafts <sprite name=\"coin\"> and scores +3.",
};

// Expands as soon as it has read the entries that the match has stored.
class GalleryLog final : public AttributeActionLog {
 public:
  RECORD(GalleryLog);

 private:
  void onUpdate() override {
    // Read before the base class runs, because that call may be the one that finishes the reading.
    // The condition below then holds only in the update in which Initialized() turns true, so a
    // log that the user collapses later stays collapsed.
    const bool hadRead = Initialized();
    AttributeActionLog::onUpdate();
    if (!hadRead && Initialized()) Event_ToggleExpanded();
  }
};
DESCRIBE_RECORD(GalleryLog, AttributeActionLog)

// Takes the place of a match, and adds the same round to the action log again and again.
class GalleryMatch final : public Component, public IPlaymatProvider {
 public:
  // The scene must set this, since PlayOn uses it directly.
  Ref<AttributeActionLog> log;

  bool Initialized() const override { return true; }
  // Gives the same single holder for every name. The pointer leads to a member, so it is valid
  // only as long as this component.
  std::vector<const IHasAttributes*> PlaymatChildrenNamed(std::string_view) const override { return {&logHolder}; }

  // Adds one entry to the log alone. The attribute of logHolder keeps just the entries from
  // onStart.
  void PlayOn() {
    log->AddLogs({nextEntry()});
    log->Event_ScrollToBottom();
    LogInfo("The match has {} entries now.", told);
  }

  RECORD(GalleryMatch);

 private:
  void onStart() override {
    // Stores three rounds of the eight lines, with the indexes 0 to 23. nextEntry advances the
    // count, so the first PlayOn continues with index 24 and the first line again.
    std::vector<SerializedGameLog> stored;
    while (told < 24) stored.push_back(nextEntry());
    logHolder.SetAttribute(TCAttributes::GameLogs, std::move(stored));
    LogInfo("The match has {} entries.", told);
    LogWarning("Nobody plays it: this is the gallery.");
  }

  SerializedGameLog nextEntry() {
    // The line must be chosen before the count goes up. With told at 9, the entry gets the second
    // line (9 % 8 is 1) and the index 9, and told becomes 10.
    GameLog entry(story[told % std::size(story)]);
    entry.SetAttribute(TCAttributes::LogIndex, told++);
    return {entry.SerializeAttributes()};
  }

  MutableAttributes logHolder;
  int told = 0;
};
DESCRIBE_RECORD(GalleryMatch, void, MEMBER(log, "log"), OPERATION(PlayOn, "PlayOn"))

// These prompts contain only the question. The templates that display them have the controls for the answer.
struct HowManyPrompt final : ResolvablePrompt<int> {
  HowManyPrompt() { PromptData = Compose(BasicDescription("How many warriors march?")); }
};
struct WhichSuitPrompt final : ResolvablePrompt<std::string> {
  WhichSuitPrompt() {
    PromptData = Compose(BasicDescription("Which suit do you like?"));
    PromptData->Add<AnimationSignalData>().SetTrigger("Speak");
  }
};

// Asks questions. The page has only one prompter, which shows the prompts of every KavonModalScope.
class GalleryQuestions final : public Component {
 public:
  void Ask() {
    show(KavonModalScope::MenusModals, std::make_shared<ConfirmOrDenyPrompt>("Do you like it here?", "A Question"));
  }
  void Count() { Execute(ask(std::make_shared<HowManyPrompt>())); }
  void Choose() { Execute(ask(std::make_shared<WhichSuitPrompt>())); }
  void Tell() {
    show(KavonModalScope::Settings,
         std::make_shared<FlavoredDismissablePrompt>("The forest is twelve clearings wide."));
  }
  void WaitASecond() {
    // The spinner is tied to a routine that does nothing but wait for one real second.
    Execute(ShowSpinnerWhile(AsRoutine(aSecond()), KavonModalScope::Curtain, nullptr, /*waitForDisplayed=*/true));
  }

  RECORD(GalleryQuestions);

 private:
  static void show(KavonModalScope scope, PromptPtr prompt) { Execute(DisplayKavonPrompt(scope, std::move(prompt))); }
  template <class T>
  static Steps<Wait> ask(std::shared_ptr<T> question) {
    // The coroutine continues after the display routine has ended, and only then reads Result. The
    // pointer is a parameter and therefore lives in the coroutine's frame, which keeps the
    // question alive until its answer has been formatted.
    co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
    show(KavonModalScope::Settings,
         std::make_shared<FlavoredDismissablePrompt>(fmt::format("You said: {}.", question->Result)));
  }
  static Steps<Wait> aSecond() { co_yield RealSeconds{1}; }
};
DESCRIBE_RECORD(GalleryQuestions, void, OPERATION(Ask, "Ask"), OPERATION(Count, "Count"), OPERATION(Choose, "Choose"),
                OPERATION(Tell, "Tell"), OPERATION(WaitASecond, "WaitASecond"))

// Adds the only cheat of the gallery: "device" logs information about the machine.
class GalleryCheats final : public Component {
  void onAwake() override {
    // Expects Cheats on the same object. StartClient adds this component after the console's
    // template has been instantiated, so the template's own components exist by now.
    listening = Object().Find<Cheats>()->OnCheat.Listen([](const std::string& cheat) {
      cheat == "device" ? LogInfo(ReadDeviceInformation().GetInfo()) : LogError("The gallery knows only \"device\".");
    });
  }

  Subscription listening;
};

}  // namespace

void RegisterAll() {
  framework::menus::RegisterFramework();
  RegisterGallery();
  RegisterPictures();
  RegisterPointer();
  RegisterPlaces();
  // GalleryCheats is not among them, because StartClient adds it from code and it has no record
  // that a scene could name.
  components::Register<GalleryLog, GalleryMatch, GalleryQuestions>();
}

void StartClient() {
  // Must come first: the console below is made from a template, and the classes that content files
  // name have to be registered before such a file is used.
  RegisterAll();

  Scenes& scenes = Scenes::Main();
  SceneObject& console = Content::Main().Load<Template>("ui/console")->Instantiate();
  console.Add<GalleryCheats>();
  scenes.Persist(console);

  Platform& platform = Platform::Main();
  // With the argument "console", scripted input opens the console and enters the cheat "device".
  // The wait between the key and the text gives the console time to open.
  if (std::ranges::count(platform.Settings().arguments, "console"))
    platform.Script().Wait().Stroke(Key::BackQuote).Wait(15).Type("device").Stroke(Key::Return);
}

}  // namespace gallery

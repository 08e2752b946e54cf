/*
 * Checks which sounds controls, background tracks and delayed players ask for. A silent toolkit
 * gets its clips from a resolver that notes each name, and TakeHeard hands over the names since
 * the last call, so each check sees only what its own steps caused.
 */
#include "client/ui/audio/background_audio.h"
#include "client/ui/audio/sounds.h"
#include "client/ui/navigation/client_input_test.h"
#include "client/ui/navigation/create_input_context.h"
#include "platform/scene/scene_json.h"

namespace client::ui {
namespace {

// Records which sounds are played, but plays them silently. The toolkit asks for a clip the first time it is played.
class ClientAudioTest : public ClientInputTest {
 protected:
  struct Ear final : Component, AudioClipResolver {
    void Resolve(AudioSubItem& sound) override {
      heard.push_back(sound.clipReference);
      // Each sound gets the same real clip, whatever its name, so the tests need no file for each
      // of their names.
      sound.clip = std::make_shared<AudioClip>(Content::Main().File("sound/Back", {".ogg"}));
    }
    std::vector<std::string> heard;
  };

  ClientAudioTest() { toolkit.clipResolver = &ear; }

  std::vector<std::string> TakeHeard() {
    // A clip that stays loaded isn't asked for again. Without unloading, a second play of the same
    // sound would go unnoticed.
    toolkit.UnloadClips();
    return std::exchange(ear.heard, {});
  }

  AudioToolkit toolkit{JSON::Parse<AudioLibrary>(R"({"items": [
      {"name": "Button", "subItems": [{"clip": "Button"}]}, {"name": "Refuse", "subItems": [{"clip": "Refuse"}]},
      {"name": "Intro", "subItems": [{"clip": "Intro"}]},
      {"name": "Tune", "loop": "Loop", "subItems": [{"clip": "Tune"}]}]})"),
                       AudioToolkit::Output::Silent};
  Ear& ear = Create("Ear").Add<Ear>();
};

TEST_F(ClientAudioTest, ControlsAnswerEachPress) {
  SceneObject& button = AddTemplate("ui/button", {0, 0, 200, 80});
  screen->Add<CreateHeirarchicalInputContext>();
  const auto click = [&](vec2 place) {
    Script().Wait().Click(place);
    Play();
    return TakeHeard();
  };
  EXPECT_THAT(click({100, 40}), ElementsAre("Button"));
  EXPECT_THAT(click({500, 400}), IsEmpty());
  TakeGamepad();
  RunFor(1);
  Stroke(Key::Return);
  EXPECT_THAT(TakeHeard(), ElementsAre("Button"));
  button.Find<Selectable>()->SetInteractable(false);
  // A control that is switched off still answers a press, but with the other sound.
  EXPECT_THAT(click({100, 40}), ElementsAre("Refuse"));
}

TEST_F(ClientAudioTest, ATrackPlaysItsSoundsInTurnAndBeginsAnewOnlyAfterAnother) {
  auto& audio = *Build(R"({"components": [{"type": "BackgroundAudio",
      "channels": {"music": {"Menu": ["Intro", "Tune"], "Match": ["Tune"]}}}]})")
                     .Find<BackgroundAudio>();
  // Channel and track are found whatever their case: the data says "music" and "Menu".
  audio.PlayTrack("Music", "menu");
  EXPECT_THAT(TakeHeard(), ElementsAre("Intro"));
  RunFor(2);
  // Intro has ended by now and Tune has followed. Asking for the track that is already playing
  // doesn't start it anew, or Intro would be heard again.
  audio.PlayTrack("Music", "menu");
  EXPECT_THAT(TakeHeard(), ElementsAre("Tune"));
  audio.PlayTrack("Music", "Match");
  // Another track came between, so Menu starts from its first sound.
  audio.PlayTrack("Music", "Menu");
  audio.StopChannel("Music");
  EXPECT_THAT(TakeHeard(), ElementsAre("Tune", "Intro"));
  RunFor(2);
  // The channel was stopped during Intro, so Tune doesn't follow.
  EXPECT_THAT(TakeHeard(), IsEmpty());

  audio.PlayTrack("Music", "Dance");
  audio.StopChannel("Wind");
  EXPECT_THAT(TakeComplaints(),
              ElementsAre("Channel music does not contain track Dance", "Channel Wind could not be found."));
}

TEST_F(ClientAudioTest, ASoundMayComeLaterAndBeStoppedBefore) {
  SceneObject& object = Build(R"({"components": [
      {"type": "PlayAudioSoundWithDelay", "soundName": "Button", "delay": 1, "playOnEnable": true}]})");
  RunFor(0.5);
  EXPECT_THAT(TakeHeard(), IsEmpty());
  // Now 1.5 seconds have passed, more than the delay of 1.
  RunFor(1);
  EXPECT_THAT(TakeHeard(), ElementsAre("Button"));
  object.SetActive(false);
  // Switching the object on again starts the delay anew. Stop comes halfway through it, and the
  // sound stays away.
  object.SetActive(true);
  RunFor(0.5);
  object.Find<PlayAudioSoundWithDelay>()->Stop();
  RunFor(1);
  EXPECT_THAT(TakeHeard(), IsEmpty());
}

}  // namespace
}  // namespace client::ui

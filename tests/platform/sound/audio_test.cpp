/*
 * Plays sounds through an AudioToolkit built from a small JSON library and checks when they end,
 * how loud they are and what is logged. The clips are generated tones of known length, so stepping
 * the clock to just before or after an end shows which clip plays and from where. The silent tests
 * step that clock themselves, while the loudspeaker tests let SDL write its output to a file and
 * look for the loudest sample in it. A test writes its extra clips and sets its environment before
 * it calls Begin, which builds the toolkit.
 */
#include <SDL_mixer.h>
#include <stdlib.h>

#include <cmath>
#include <cstring>

#include "foundation/json/json.h"
#include "platform/sound/audio_toolkit.h"
#include "platform/storage/files.h"
#include "runtime/loop_test.h"
#include "support/temporary_folder.h"

namespace platform {
namespace {

// Gives the bytes of a number as they lie in memory. A WAV file wants the lowest byte first, so
// the tones are right on a little-endian machine.
template <class T>
std::string bytesOf(T number) {
  return {reinterpret_cast<const char*>(&number), sizeof number};
}

// A deep, loud tone of 44100 samples a second.
std::string Tone(double seconds) {
  std::string samples;
  // Half a second makes 22050 samples of two bytes, 44100 bytes in all.
  for (int at = 0; at < seconds * 44100; ++at)
    samples += bytesOf(static_cast<std::int16_t>(20000 * std::sin(at * 0.03)));
  // Uncompressed samples, one channel, 44100 of them a second, 88200 bytes a second, 2 bytes for
  // each sample and 16 bits in it. These fields take the 16 bytes that the format chunk announces
  // below.
  const std::string format = bytesOf<std::uint16_t>(1) + bytesOf<std::uint16_t>(1) + bytesOf(44100) + bytesOf(88200) +
                             bytesOf<std::uint16_t>(2) + bytesOf<std::uint16_t>(16);
  // The first size counts what follows it: 4 bytes for WAVE, 24 for the format chunk, 8 for the
  // head of the data chunk, which makes 36, and then the samples.
  return "RIFF" + bytesOf(static_cast<int>(samples.size()) + 36) + "WAVEfmt " + bytesOf(16) + format + "data" +
         bytesOf(static_cast<int>(samples.size())) + samples;
}

// Holds the folder with the clips and the toolkit that reads them. No file is written here for the
// clips "long" and "missing", so a test that needs one has to write it.
class AudioTest : public runtime::LoopTest {
 protected:
  AudioTest() {
    files::Write(folder / "short.wav", Tone(0.5));
    files::Write(folder / "other.wav", Tone(1));
  }

  // Kept apart from the constructor so that a test can prepare files and environment first. Calm
  // lies within Music and has half its volume, so a click is played at 0.5 times the volume of
  // Music.
  void Begin(AudioToolkit::Output output = AudioToolkit::Output::Silent) {
    toolkit = std::make_unique<AudioToolkit>(JSON::Parse<AudioLibrary>(R"({
      "categories": [{"name": "Music"}, {"name": "Calm", "parent": "Music", "volume": 0.5}],
      "items": [
        {"name": "click", "category": "Calm", "subItems": [{"clip": "short"}]},
        {"name": "wind", "category": "Music", "loop": "Loop", "subItems": [{"clip": "short"}]},
        {"name": "steps", "subItems": [{"clip": "short"}, {"clip": "other"}]},
        {"name": "theme", "category": "Calm", "subItems": [{"clip": "long"}]},
        {"name": "lost", "subItems": [{"clip": "missing"}]}
      ]})"),
                                             output);
    toolkit->clipFolder = folder.Path();
  }
  // The toolkit goes before the base class takes down what it set up, because it runs on that
  // loop's clock.
  void TearDown() override {
    toolkit.reset();
    LoopTest::TearDown();
  }

  TemporaryFolder folder;
  std::unique_ptr<AudioToolkit> toolkit;
};

TEST_F(AudioTest, SilentSoundsTakeTheirTimeOnTheLoopsClock) {
  EXPECT_EQ(AudioToolkit::Find(), nullptr);
  Begin();
  EXPECT_EQ(AudioToolkit::Find(), toolkit.get());
  const AudioObjectPtr click = toolkit->Play("click");
  const AudioObjectPtr wind = toolkit->Play("wind");
  ASSERT_TRUE(click && wind);
  // The click lasts 0.5 seconds: it still plays at 0.49 and is over at 0.51. The wind uses the
  // same clip but loops, so it plays until it is stopped.
  Frame(0.49);
  EXPECT_TRUE(click->IsPlaying());
  Frame(0.02);
  EXPECT_FALSE(click->IsPlaying());
  Frame(1000);
  EXPECT_TRUE(wind->IsPlaying());
  EXPECT_EQ(wind->Item().loop, AudioLoopMode::Loop);
  wind->Stop();
  EXPECT_FALSE(wind->IsPlaying());
}

TEST_F(AudioTest, AnotherVersionOfATuneGoesOnFromWhereTheFirstWas) {
  files::Write(folder / "long.wav", Tone(0.8));
  Begin();
  const AudioObjectPtr first = toolkit->Play("click");
  Frame(0.3);
  // The same item is taken over, so the second sound starts at 0.3 and stands at 0.45 of its 0.5
  // seconds after the next frame.
  const AudioObjectPtr second = toolkit->TakeOver(*first, "click");
  EXPECT_FALSE(first->IsPlaying());
  Frame(0.15);
  EXPECT_TRUE(second->IsPlaying());
  const AudioObjectPtr longer = toolkit->TakeOver(*second, "theme");
  Frame(0.1);
  EXPECT_FALSE(second->IsPlaying());
  // The theme is now at 0.75 of its 0.8 seconds. Had it gone on from 0.45 like the click, it would
  // be at 1.2 and long over.
  Frame(0.65);
  EXPECT_TRUE(longer->IsPlaying()) << "Another tune begins at its start";
}

// An unknown item, an item without its file and one with a damaged file each give null and a log
// entry. The damaged file is an error, the other two are warnings.
TEST_F(AudioTest, WhatIsMissingIsToldAndStopsNobody) {
  Begin();
  EXPECT_EQ(toolkit->Play("nothing"), nullptr);
  log.Expect(runtime::LogKind::Warning, "nothing");
  EXPECT_EQ(toolkit->Play("lost"), nullptr);
  log.Expect(runtime::LogKind::Warning, "missing");
  files::Write(folder / "missing.wav", "RIFF    WAVEfmt ");
  EXPECT_EQ(toolkit->Play("lost"), nullptr);
  log.Expect(runtime::LogKind::Error, "missing");
}

TEST_F(AudioTest, ASoundEndsWithItsParent) {
  Begin();
  SceneObject& parent = NewObject();
  // The wind loops, so it can't have ended by itself when the last check finds it silent.
  const AudioObjectPtr wind = toolkit->Play("wind", {1, 2, 3}, &parent);
  Frames(3, 1);
  EXPECT_TRUE(wind->IsPlaying());
  parent.Destroy();
  Frames(2);
  EXPECT_FALSE(wind->IsPlaying());
}

TEST_F(AudioTest, SubItemsTakeTurnsAndResolversFindTheirClips) {
  // Gives out one prepared clip for whatever is asked and notes the references it was asked for.
  struct Resolver : Component, AudioClipResolver {
    void Resolve(AudioSubItem& subItem) override {
      asked.push_back(subItem.clipReference);
      subItem.clip = clip;
    }
    AudioClipPtr clip;
    std::vector<std::string> asked;
  };
  Begin();
  // The clips differ in length, so how long the sound plays shows which one was chosen.
  std::vector<bool> wasShort;
  // After 0.7 seconds the short clip of 0.5 is over and the other one of 1 second still plays.
  // Neighbouring turns must differ, whichever clip comes first.
  for (int turn = 0; turn < 6; ++turn) {
    const AudioObjectPtr steps = toolkit->Play("steps");
    Frame(0.7);
    wasShort.push_back(!steps->IsPlaying());
    if (turn > 0) EXPECT_NE(wasShort[turn], wasShort[turn - 1]);
  }

  auto& resolver = NewObject().Add<Resolver>();
  resolver.clip = std::make_shared<AudioClip>(folder / "other.wav");
  toolkit->clipResolver = &resolver;
  // Without its loaded clip the click has to ask the resolver, which hands it the clip of 1
  // second. That one still plays after 0.7 seconds, when short.wav would be over.
  toolkit->UnloadClips();
  const AudioObjectPtr click = toolkit->Play("click");
  Frame(0.7);
  EXPECT_TRUE(click->IsPlaying());
  toolkit->Play("click");
  EXPECT_EQ(resolver.asked, std::vector<std::string>{"short"}) << "asked once";
}

TEST_F(AudioTest, DurationsAreReadFromEveryKindOfFile) {
  EXPECT_NEAR(AudioDuration(Tone(0.25)), 0.25, 1e-3);
  // The length is given because the two zero bytes would otherwise end the text.
  const std::string page = std::string("OggS\0\0", 6);
  const std::string end = page + bytesOf(std::int64_t{96000}) + std::string(20, '\0');
  // The last page tells the position 96000. Vorbis names its rate, here 32000, which makes 3
  // seconds; Opus always counts 48000 a second, which makes 2. The 22 zero bytes stand for the
  // rest of the page's head.
  EXPECT_EQ(AudioDuration(page + std::string(22, '\0') + "\x01vorbis" + bytesOf(0) + '\x02' + bytesOf(32000) + end), 3);
  EXPECT_EQ(AudioDuration(page + std::string(22, '\0') + "OpusHead" + end), 2);

  const std::string tone = Tone(0.01);
  // The tone is cut once within its format chunk and once at byte 44, right after the head, where
  // no samples are left.
  for (const std::string& damaged : {std::string(), std::string("ID3"), std::string("RIFF"), tone.substr(0, 30),
                                     tone.substr(0, 44), std::string("OggS"), end, page + "\x01vorbis"})
    EXPECT_THROW(AudioDuration(damaged), std::runtime_error);
}

// The sound library can write to a file what the loudspeaker would get.
class LoudspeakerTest : public AudioTest {
 protected:
  // SDL reads these variables when it opens the device, so they must be set before Begin.
  LoudspeakerTest() {
    ::setenv("SDL_AUDIODRIVER", "disk", 1);
    ::setenv("SDL_DISKAUDIOFILE", recording.c_str(), 1);
  }
  // Keeps the disk driver from reaching tests that run later in the same process.
  ~LoudspeakerTest() override { ::unsetenv("SDL_AUDIODRIVER"); }

  // The loudest sample since the start.
  int Loudest() const {
    const std::string bytes = files::Read(recording);
    int loudest = 0;
    // The file may be read while SDL still writes it, so half a sample at its end is left out.
    for (std::size_t at = 0; at + 2 <= bytes.size(); at += 2) {
      std::int16_t sample;
      std::memcpy(&sample, &bytes[at], 2);
      // Widened to int first, because the opposite of -32768 doesn't fit into 16 bits.
      loudest = std::max(loudest, std::abs(int{sample}));
    }
    return loudest;
  }

  const std::string recording = folder / "recording.raw";
};

TEST_F(LoudspeakerTest, VolumesOfAllCategoriesAboveAreMultiplied) {
  const Subscription realTime = loop.HoldClock();
  Begin(AudioToolkit::Output::Loudspeaker);
  toolkit->SetCategoryVolume("Music", 0);
  const AudioObjectPtr muted = toolkit->Play("wind");
  // A condition that never holds makes the loop simply run for this time.
  loop.RunUntil([] { return false; }, 0.2);
  EXPECT_EQ(Loudest(), 0);
  muted->Stop();

  toolkit->SetCategoryVolume("Music", 0.5);
  toolkit->Play("click");
  EXPECT_TRUE(loop.RunUntil([&] { return Loudest() > 0; }, 10));
  loop.RunUntil([] { return false; }, 0.1);
  // The click gets 0.5 from Calm and 0.5 from Music, so its peak of 20000 comes out as 5000.
  EXPECT_NEAR(Loudest(), 20000 * 0.25, 200);

  // A sound that already plays follows the new volume.
  toolkit->Play("wind");
  // At the old volume the wind would peak at 10000, so passing 19000 takes the new one.
  toolkit->SetCategoryVolume("Music", 1);
  EXPECT_TRUE(loop.RunUntil([&] { return Loudest() > 19'000; }, 10));
}

TEST_F(LoudspeakerTest, OneLongSoundAtATimeIsStreamed) {
  files::Write(folder / "long.wav", Tone(12));
  const Subscription realTime = loop.HoldClock();
  Begin(AudioToolkit::Output::Loudspeaker);
  const auto comes = [&](auto condition) { return loop.RunUntil(condition, 10); };
  const AudioObjectPtr first = toolkit->Play("theme");
  // Calm halves the tone to 10000. The bounds around it show that it is played once and at the
  // right volume.
  ASSERT_TRUE(comes([&] { return Loudest() > 9'000; }));
  EXPECT_LT(Loudest(), 10'200);
  EXPECT_TRUE(Mix_PlayingMusic());
  EXPECT_EQ(Mix_Playing(-1), 0);

  // The music stream is taken by the first theme, so this one has to turn up on an ordinary
  // channel.
  toolkit->Play("theme");
  EXPECT_TRUE(comes([] { return Mix_Playing(-1) == 1; }));
  first->Stop();
  EXPECT_EQ(Mix_FadingMusic(), MIX_FADING_OUT);
  toolkit->Play("theme");
  // Stopping the first sound again must not stop the third, which is to get the stream once the
  // first has faded out.
  first->Stop();
  EXPECT_TRUE(comes([] { return Mix_PlayingMusic() && Mix_FadingMusic() != MIX_FADING_OUT; }));
}

// The unknown driver replaces the one from the constructor, so opening the device fails. The click
// must still keep its time of 0.5 seconds on the loop's clock.
TEST_F(LoudspeakerTest, WithoutALoudspeakerItIsSilent) {
  ::setenv("SDL_AUDIODRIVER", "none-such", 1);
  Begin(AudioToolkit::Output::Loudspeaker);
  log.Expect(runtime::LogKind::Warning, "There is no sound");
  const AudioObjectPtr click = toolkit->Play("click");
  Frame(0.4);
  EXPECT_TRUE(click->IsPlaying());
}

}  // namespace
}  // namespace platform

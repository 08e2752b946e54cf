#include "platform/sound/audio_mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <utility>

#include "platform/device/worker.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace platform {

namespace {

// A sound of this many seconds or more is decoded while it plays. A decoded minute takes ten megabytes.
constexpr double shortestStream = 10;
constexpr int fadeInMilliseconds = 500, fadeOutMilliseconds = 250;

}  // namespace

struct AudioSample {
  struct Free {
    void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); }
    void operator()(Mix_Music* music) const {
      // Mix_FreeMusic() would wait until the music has faded out.
      if (Mix_FadingMusic() == MIX_FADING_OUT) Mix_HaltMusic();
      Mix_FreeMusic(music);
    }
  };

  AudioSample(std::shared_ptr<void> device, std::string file, bool streamed)
      : device(std::move(device)), worker([this, streamed, file = std::move(file)](Worker::Job&) {
          // The library loads its decoders on first use, and that isn't thread-safe.
          static std::mutex oneAtATime;
          const std::lock_guard guard(oneAtATime);
          streamed ? music.reset(Mix_LoadMUS(file.c_str())) : chunk.reset(Mix_LoadWAV(file.c_str()));
          if (!chunk && !music) LogError("The sound {} can't be played: {}", file, Mix_GetError());
          // Frees the data that SDL keeps for this thread. SDL only does this by itself for threads that it has
          // started.
          SDL_TLSCleanup();
        }) {}

  // Keeps the audio device open until the last sample is freed.
  std::shared_ptr<void> device;
  std::unique_ptr<Mix_Chunk, Free> chunk;
  std::unique_ptr<Mix_Music, Free> music;
  Worker worker;
};

void AudioVoice::Stop() {
  stopped = true;
  if (channel == Stream) {
    Mix_FadeOutMusic(fadeOutMilliseconds);
    channel = NoChannel;
  }
  if (channel != NoChannel) Mix_HaltChannel(channel);
}

void AudioVoice::SetVolume(float to) {
  volume = std::clamp(to, 0.f, 1.f);
  const auto steps = static_cast<int>(volume * MIX_MAX_VOLUME);
  if (channel != NoChannel) channel == Stream ? Mix_VolumeMusic(steps) : Mix_Volume(channel, steps);
}

std::shared_ptr<AudioMixer> AudioMixer::Open() {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
    LogWarning("There is no sound: {}", SDL_GetError());
    return nullptr;
  }
  if (Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE) != 0) {
    LogWarning("There is no sound: {}", Mix_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return nullptr;
  }
  const std::shared_ptr<void> device(nullptr, [](void*) {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  });
  return std::shared_ptr<AudioMixer>(new AudioMixer(device));
}

std::shared_ptr<AudioVoice> AudioMixer::Play(const AudioClip& clip, AudioLoopMode loop, float volume, double from) {
  const auto voice = std::make_shared<AudioVoice>();
  voice->SetVolume(volume);
  if (const auto before = streaming.lock(); clip.duration >= shortestStream && (!before || before->stopped)) {
    streaming = voice;
    Loop::Main().Start(nullptr,
                       stream(std::make_shared<AudioSample>(device, clip.file.string(), true), loop, voice, from));
    return voice;
  }
  std::shared_ptr<AudioSample>& sample = samples[clip.file.string()];
  if (!sample) sample = std::make_shared<AudioSample>(device, clip.file.string(), false);
  Loop::Main().Start(nullptr, perform(shared_from_this(), sample, loop, voice));
  return voice;
}

Steps<Wait> AudioMixer::perform(std::shared_ptr<AudioMixer> self, std::shared_ptr<AudioSample> sample,
                                AudioLoopMode loop, std::shared_ptr<AudioVoice> voice) {
  if (!sample->worker.Done()) co_yield sample->worker.Finished();
  if (!sample->chunk || voice->stopped) co_return;
  const int channel = self->takeChannel();
  voice->channel = channel;
  voice->SetVolume(voice->volume);
  Mix_PlayChannel(channel, sample->chunk.get(), loop == AudioLoopMode::Loop ? -1 : 0);
  co_yield While{[channel] { return Mix_Playing(channel) != 0; }};
  voice->channel = AudioVoice::NoChannel;
  self->taken[channel] = false;
}

Steps<Wait> AudioMixer::stream(std::shared_ptr<AudioSample> sample, AudioLoopMode loop,
                               std::shared_ptr<AudioVoice> voice, double from) {
  const double asked = Clock::Main().RealTime();
  co_yield sample->worker.Finished();
  // If the previous stream is still fading out, starting this one would hold up the frame.
  co_yield While{Mix_PlayingMusic};
  if (sample->music && !voice->stopped) {
    voice->channel = AudioVoice::Stream;
    voice->SetVolume(voice->volume);
    const int repeats = loop == AudioLoopMode::Loop ? -1 : 0;
    // The position wraps around, because the music wouldn't begin at a position after its end.
    const double place = std::fmod(from + Clock::Main().RealTime() - asked, Mix_MusicDuration(sample->music.get()));
    // The music fades in even if it is played from its start. A looping sound starts in the middle of a note, and
    // without the fade, this would be heard as a click.
    Mix_FadeInMusicPos(sample->music.get(), repeats, fadeInMilliseconds, from > 0 ? place : 0);
    co_yield While{Mix_PlayingMusic};
  }
  voice->channel = AudioVoice::NoChannel;
  voice->stopped = true;
}

// Returns the number of a free channel. If the library chose one, it could take a channel whose sound has only just
// ended. The voice of that sound may not know this yet, and could then stop the new sound.
int AudioMixer::takeChannel() {
  const auto free = std::ranges::find(taken, false);
  const int channel = static_cast<int>(free - taken.begin());
  if (free == taken.end()) {
    taken.push_back(true);
    Mix_AllocateChannels(static_cast<int>(taken.size()));
  } else {
    *free = true;
  }
  return channel;
}

}  // namespace platform

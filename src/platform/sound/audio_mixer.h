#pragma once

#include <filesystem>
#include <memory>
#include <vector>

#include "foundation/util/ordered_map.h"
#include "platform/platform.h"
#include "platform/sound/audio_library.h"
#include "runtime/wait.h"

namespace platform {

struct AudioSample;

// A sound on its way to the loudspeaker.
class AudioVoice {
 public:
  void Stop();
  void SetVolume(float to);

 private:
  friend class AudioMixer;

  static constexpr int NoChannel = -1;
  static constexpr int Stream = -2;

  int channel = NoChannel;
  float volume = 1;
  bool stopped = false;
};

// Plays sounds on the loudspeaker, and keeps them decoded. Other threads decode them, so a new sound begins a few
// frames late instead of delaying these frames. A long sound is decoded while it plays, but only one at a time: if
// another long one begins meanwhile, it is decoded as a whole.
class AudioMixer : public std::enable_shared_from_this<AudioMixer> {
 public:
  // Returns nullptr, and logs a warning, if there is no working loudspeaker.
  static std::shared_ptr<AudioMixer> Open();

  // `from` is the position in seconds at which the sound begins. It only has an effect on a long sound that is decoded
  // while it plays. Such a sound also fades in, whatever `from` is.
  std::shared_ptr<AudioVoice> Play(const AudioClip& clip, AudioLoopMode loop, float volume, double from = 0);
  // Frees the decoded sounds that aren't playing.
  void Unload() { samples.clear(); }

 private:
  explicit AudioMixer(std::shared_ptr<void> device) : device(std::move(device)) {}
  static Steps<Wait> perform(std::shared_ptr<AudioMixer> self, std::shared_ptr<AudioSample> sample, AudioLoopMode loop,
                             std::shared_ptr<AudioVoice> voice);
  static Steps<Wait> stream(std::shared_ptr<AudioSample> sample, AudioLoopMode loop, std::shared_ptr<AudioVoice> voice,
                            double from);
  int takeChannel();

  std::shared_ptr<void> device;
  OrderedMap<std::string, std::shared_ptr<AudioSample>> samples;
  std::vector<bool> taken;
  std::weak_ptr<AudioVoice> streaming;
};

}  // namespace platform

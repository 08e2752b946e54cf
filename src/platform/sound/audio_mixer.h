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

// The loudspeaker, and the sounds decoded for it. Decoding happens on other threads; a sound that is new begins a few
// frames late rather than holding them up. A long one is decoded while it plays. There is one such stream: a long
// sound that begins while another one plays is decoded as a whole.
class AudioMixer : public std::enable_shared_from_this<AudioMixer> {
 public:
  // None, and a warning in the log, when there is no working loudspeaker.
  static std::shared_ptr<AudioMixer> Open();

  // Only a stream can begin later than at its start, in seconds. It fades in.
  std::shared_ptr<AudioVoice> Play(const AudioClip& clip, AudioLoopMode loop, float volume, double from = 0);
  // Frees what isn't being played.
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

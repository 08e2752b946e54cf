#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"
#include "platform/sound/audio_toolkit.h"
#include "runtime/component.h"

namespace client::ui {

// The service for music and ambience. Each channel plays one of its tracks at a time. A track is a sequence of sounds,
// the last of which may be a loop. A new track usually begins at its start. But if its first sound is as long as the
// current sound, both are taken for versions of the same tune, and the new one continues where the old one was. The
// case of letters in the names of channels and tracks doesn't matter. Requests for unknown ones are logged as errors.
//
//   {"type": "BackgroundAudio", "channels": {"Music": {"Menu": ["MenuIntro", "MenuLoop"]}}}
class BackgroundAudio final : public Component {
 public:
  using Track = std::vector<std::string>;
  OrderedMap<std::string, OrderedMap<std::string, Track>> channels;

  // Does nothing if the track is already playing.
  void PlayTrack(std::string_view channel, std::string_view track);
  void StopChannel(std::string_view channel);
  // Returns the track that was requested last; empty before the first.
  std::string ActiveTrack(std::string_view channel) const;

  RECORD(BackgroundAudio);

 private:
  struct Playing {
    std::string track;
    RoutineHandle sequence;
    // The sound that started last, or null.
    std::shared_ptr<AudioObjectPtr> sound = std::make_shared<AudioObjectPtr>();
  };

  OrderedMap<std::string, Playing> playing;
};

// Makes the BackgroundAudio play a track when this component starts. If `track` is empty, the channel is stopped.
class PlayTrackOnStart final : public Component {
 public:
  std::string channel, track;

  RECORD(PlayTrackOnStart);

 private:
  void onStart() override;
};

VORN_ENUM(LifecycleEvent, Awake, Start, Enable, Disable, Destroy);

// Makes the BackgroundAudio play tracks at certain moments in the life of its object.
class PlayTrackOnComponentEvent final : public Component {
 public:
  struct TrackData {
    LifecycleEvent Event = LifecycleEvent::Awake;
    std::string Channel, Track;

    RECORD(TrackData);
  };
  std::vector<TrackData> trackDataArray;

  RECORD(PlayTrackOnComponentEvent);

 private:
  void onAwake() override { play(LifecycleEvent::Awake); }
  void onStart() override { play(LifecycleEvent::Start); }
  void onEnable() override { play(LifecycleEvent::Enable); }
  void onDisable() override { play(LifecycleEvent::Disable); }
  void onDestroy() override { play(LifecycleEvent::Destroy); }
  void play(LifecycleEvent moment) const;
};

}  // namespace client::ui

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

// The service for music and ambience. Each channel plays one of its tracks at a time, and a track is a row of sounds,
// the last of which may be a loop. Another version of the tune that plays, which is as long, goes on in it. Letter case
// makes no difference to their names; an unknown one is logged as an error.
//
//   {"type": "BackgroundAudio", "channels": {"Music": {"Menu": ["MenuIntro", "MenuLoop"]}}}
class BackgroundAudio final : public Component {
 public:
  using Track = std::vector<std::string>;
  OrderedMap<std::string, OrderedMap<std::string, Track>> channels;

  // A track that is playing plays on from where it is.
  void PlayTrack(std::string_view channel, std::string_view track);
  void StopChannel(std::string_view channel);
  // The track that was asked for last; empty before the first.
  std::string ActiveTrack(std::string_view channel) const;

  RECORD(BackgroundAudio);

 private:
  struct Playing {
    std::string track;
    RoutineHandle sequence;
    // The sound that began last, or none.
    std::shared_ptr<AudioObjectPtr> sound = std::make_shared<AudioObjectPtr>();
  };

  OrderedMap<std::string, Playing> playing;
};

// Has the BackgroundAudio play a track when it starts; without a track, it silences the channel.
class PlayTrackOnStart final : public Component {
 public:
  std::string channel, track;

  RECORD(PlayTrackOnStart);

 private:
  void onStart() override;
};

VORN_ENUM(LifecycleEvent, Awake, Start, Enable, Disable, Destroy);

// The same at any moments of its object's life.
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

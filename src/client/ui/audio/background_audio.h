#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "runtime/component.h"

namespace client::ui {

// The service for music and ambience. Each channel plays one of its tracks at a time, and a track is a row of sounds,
// the last of which may be a loop. Letter case makes no difference to their names; an unknown one is logged as an
// error.
//
//   {"type": "BackgroundAudio", "channels": {"Music": {"Menu": ["MenuIntro", "MenuLoop"]}}}
class BackgroundAudio final : public Component {
 public:
  using Track = std::vector<std::string>;
  OrderedMap<std::string, OrderedMap<std::string, Track>> channels;

  // A track that is playing plays on from where it is.
  void PlayTrack(std::string_view channel, std::string_view track);
  void StopChannel(std::string_view channel);

  RECORD(BackgroundAudio);

 private:
  struct Playing {
    std::string track;
    RoutineHandle sequence;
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

}  // namespace client::ui

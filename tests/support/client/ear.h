#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/match/match.h"
#include "client/ui/audio/sounds.h"

namespace client::match {

// Records which sounds the client plays while this object exists.
struct Ear final : IAudioUtilSource {
  AudioObjectPtr Play(std::string_view sound, vec3, SceneObject*) override {
    heard.emplace_back(sound);
    return nullptr;
  }

  std::vector<std::string> heard;
  const Subscription listening = AudioUtil::SetSource(*this);
};

}  // namespace client::match

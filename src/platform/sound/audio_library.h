#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "platform/platform.h"

// The sounds of the program as data: what can be played under which name.

namespace platform {

VORN_ENUM(AudioLoopMode, DoNotLoop, Loop);

// A sound file: WAV, or Ogg with Vorbis or Opus.
struct AudioClip {
  // Throws when the file can't be read or is of another kind. The sound itself is decoded when it is first heard.
  explicit AudioClip(std::filesystem::path file);

  const std::filesystem::path file;
  const double duration;  // in seconds
};
using AudioClipPtr = std::shared_ptr<const AudioClip>;

// How long a sound file of these bytes plays, in seconds.
double AudioDuration(std::string_view bytes);

struct AudioSubItem {
  // Names the clip, in a way that the clip resolver understands.
  std::string clipReference;
  // None until it was first needed.
  AudioClipPtr clip;

  RECORD(AudioSubItem);
};

// A sound with a name. Of several sub-items one is drawn each time, and never the same twice running.
struct AudioItem {
  std::string name;
  std::string category;
  float volume = 1;
  AudioLoopMode loop = AudioLoopMode::DoNotLoop;
  std::vector<AudioSubItem> subItems;

  RECORD(AudioItem);
};

// What has its volume in common. The volumes of a category and of all above it are multiplied.
struct AudioCategory {
  std::string name;
  std::string parent;
  float volume = 1;

  RECORD(AudioCategory);
};

struct AudioLibrary {
  std::vector<AudioCategory> categories;
  std::vector<AudioItem> items;

  RECORD(AudioLibrary);
};

}  // namespace platform

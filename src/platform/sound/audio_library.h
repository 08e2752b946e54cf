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
  // The name by which the AudioToolkit finds the clip: see AudioToolkit::clipResolver.
  std::string clipReference;
  // nullptr until the clip is needed.
  AudioClipPtr clip;

  RECORD(AudioSubItem);
};

// A sound with a name. If it has several sub-items, one is chosen at random each time, and never the same one twice in
// a row.
struct AudioItem {
  std::string name;
  std::string category;
  float volume = 1;
  AudioLoopMode loop = AudioLoopMode::DoNotLoop;
  std::vector<AudioSubItem> subItems;

  RECORD(AudioItem);
};

// A group of sounds that share a volume. It is multiplied by the volumes of all categories above this one.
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

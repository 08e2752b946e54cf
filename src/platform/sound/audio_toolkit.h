#pragma once

#include <filesystem>
#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/util/ordered_map.h"
#include "platform/platform.h"
#include "platform/sound/audio_library.h"
#include "runtime/ref.h"
#include "runtime/scene_object.h"

namespace platform {

class AudioMixer;
class AudioVoice;

// A sound that was started. Whoever holds it can ask about it and stop it; dropping it lets the sound play on.
class AudioObject {
 public:
  const AudioItem& Item() const { return *item; }

  // True until its clip is over, which takes its time by the loop's clock whether or not anybody hears it. A looping
  // one plays until it is stopped.
  bool IsPlaying() const;
  void Stop();

  // Where it stands, seen from its parent if it has one. It is as loud everywhere.
  glm::vec3 position{0};

 private:
  friend class AudioToolkit;

  std::shared_ptr<const AudioItem> item;
  AudioClipPtr clip;
  double begin = 0, end = 0;
  // None when nobody is to hear it.
  std::shared_ptr<AudioVoice> voice;
};
using AudioObjectPtr = std::shared_ptr<AudioObject>;

// Finds the clip of a sub-item and puts it there; none when there is no such clip. A component can be one.
class AudioClipResolver {
 public:
  virtual ~AudioClipResolver() = default;
  virtual void Resolve(AudioSubItem& subItem) = 0;
};

// Plays sounds by their names. A program that has sound makes one after its loop, and there is one at a time.
class AudioToolkit {
 public:
  enum class Output { Loudspeaker, Silent };

  // Without a working loudspeaker it is silent, which the log tells once. So it is in a headless program.
  AudioToolkit(AudioLibrary library, Output output);
  ~AudioToolkit();
  AudioToolkit(const AudioToolkit&) = delete;
  AudioToolkit& operator=(const AudioToolkit&) = delete;

  // The toolkit, or none.
  static AudioToolkit* Find();

  // Starts an item; answers none, and tells the log, when there is none of this name or its clip is missing. A sound
  // with a parent ends with it.
  AudioObjectPtr Play(std::string_view name, Ref<SceneObject> parent = nullptr) { return Play(name, {}, parent); }
  AudioObjectPtr Play(std::string_view name, glm::vec3 position, Ref<SceneObject> parent);
  // Puts an item in the place of a sound. Where both are as long, as two versions of a tune are, it goes on from where
  // that one was.
  AudioObjectPtr TakeOver(AudioObject& before, std::string_view name);

  // A category, or none.
  const AudioCategory* FindCategory(std::string_view name) const;
  // What plays follows at once. An unknown category changes nothing.
  void SetCategoryVolume(std::string_view name, float volume);

  // Who finds the clips. Without, a reference is the path of a file below clipFolder, without its ending.
  Ref<AudioClipResolver> clipResolver;
  std::filesystem::path clipFolder;

  // Forgets all clips, and frees those that nobody hears. They are loaded anew when they are needed.
  void UnloadClips();

 private:
  struct Entry {
    std::shared_ptr<AudioItem> item;
    std::size_t lastDrawn;
  };

  AudioObjectPtr play(std::string_view name, const AudioObject* before);
  AudioClipPtr drawClip(Entry& entry);
  AudioClipPtr findClip(const std::string& reference) const;
  float volumeOf(const AudioItem& item) const;

  OrderedMap<std::string, AudioCategory> categories;
  OrderedMap<std::string, Entry> items;
  // Those that have ended leave when the next one begins.
  std::vector<AudioObjectPtr> playing;
  // None when it is silent.
  std::shared_ptr<AudioMixer> mixer;
};

}  // namespace platform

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

// A sound that was started. The caller can use this object to query and stop it. Releasing the object lets the sound
// play on.
class AudioObject {
 public:
  const AudioItem& Item() const { return *item; }

  // Returns true until the sound is stopped or its clip is over. A looping sound only ends when it is stopped. The clip
  // is over when its length has passed on the program's clock, even if there is no sound output.
  bool IsPlaying() const;
  void Stop();

  // The position of the sound, relative to its parent if it has one. It doesn't change what the user hears.
  glm::vec3 position{0};

 private:
  friend class AudioToolkit;

  std::shared_ptr<const AudioItem> item;
  AudioClipPtr clip;
  double begin = 0, end = 0;
  // nullptr if the AudioToolkit has no sound output.
  std::shared_ptr<AudioVoice> voice;
};
using AudioObjectPtr = std::shared_ptr<AudioObject>;

// Finds the clip for a sub-item, and stores it in `subItem.clip`, or nullptr if there is no such clip. A component can
// implement this interface.
class AudioClipResolver {
 public:
  virtual ~AudioClipResolver() = default;
  virtual void Resolve(AudioSubItem& subItem) = 0;
};

// Plays sounds by their names. Create a toolkit after the Loop. Only one can exist at a time.
class AudioToolkit {
 public:
  enum class Output { Loudspeaker, Silent };

  // The toolkit is silent in a headless program, and also without a working loudspeaker, which is logged once.
  AudioToolkit(AudioLibrary library, Output output);
  ~AudioToolkit();
  AudioToolkit(const AudioToolkit&) = delete;
  AudioToolkit& operator=(const AudioToolkit&) = delete;

  // Returns the toolkit, or nullptr if there is none.
  static AudioToolkit* Find();

  // Starts the sound with this name. Returns nullptr, and logs why, if there is no such sound or its file is missing. A
  // sound with a parent ends when the parent is destroyed.
  AudioObjectPtr Play(std::string_view name, Ref<SceneObject> parent = nullptr) { return Play(name, {}, parent); }
  AudioObjectPtr Play(std::string_view name, glm::vec3 position, Ref<SceneObject> parent);
  // Stops the sound `before`, and plays another one instead, like Play(). If both clips are equally long, like two
  // versions of a tune, the new one continues where the old one was.
  AudioObjectPtr TakeOver(AudioObject& before, std::string_view name);

  // Returns the category, or nullptr if there is none of this name.
  const AudioCategory* FindCategory(std::string_view name) const;
  // Also changes the volume of sounds that are already playing. Does nothing if the category is unknown.
  void SetCategoryVolume(std::string_view name, float volume);

  // Finds the clips. Without a resolver, a clip reference is the path of a file below `clipFolder`, without the
  // extension.
  Ref<AudioClipResolver> clipResolver;
  std::filesystem::path clipFolder;

  // Forgets all clips, and frees those that aren't playing. They are loaded again when they are needed.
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
  // Sounds that have ended are removed when the next one begins.
  std::vector<AudioObjectPtr> playing;
  // nullptr if the toolkit is silent.
  std::shared_ptr<AudioMixer> mixer;
};

}  // namespace platform

#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "platform/sound/audio_toolkit.h"
#include "runtime/component.h"

namespace client::ui {

// A sound file in content/, and the reference by which the AudioLibrary finds it.
struct ResolverResource {
  std::string ClipReference;
  // The path, without the file extension.
  std::string Clip;

  RECORD(ResolverResource);
};

// While this service is enabled, it finds the sound files for the audio library. The library refers to a file by its
// path in `folder`, without the extension. For example, "rain" means "sounds/rain.ogg" if `folder` is "sounds". To use
// another file instead, call PoolItems() with the full reference "sounds/rain".
class GameAudioResolver final : public Component, public AudioClipResolver {
 public:
  std::string folder;

  // Assigns each resource's sound file to its `ClipReference`. If a reference is assigned several times, the last file
  // is used.
  void PoolItems(const std::vector<ResolverResource>& resources);
  void Resolve(AudioSubItem& subItem) override;

  RECORD(GameAudioResolver);

 private:
  void onEnable() override;
  void onDisable() override;

  OrderedMap<std::string, std::string> cachedResources;
};

// Adds its `resources` to the GameAudioResolver.
class CacheAudio final : public Component {
 public:
  std::vector<ResolverResource> resources;

  RECORD(CacheAudio);

 private:
  void onStart() override;
};

// The share of its volume that the music keeps while a sound of this category plays over it, and how many seconds the
// fading takes.
struct AudioDuckingConfiguration {
  std::string CategoryName;
  float DuckPercent = 0.25f;
  float DuckDownDuration = 0.4f, DuckUpDuration = 0.2f;

  RECORD(AudioDuckingConfiguration);
};

// Finds the AudioDuckingConfiguration of a category, or else of its nearest ancestor. "SFX" and "VO" always have one.
class AudioCategoryDuckingDictionary final : public Component {
 public:
  std::vector<AudioDuckingConfiguration> duckingConfigs;

  // Returns nullptr, and logs an error, if there is no configuration.
  const AudioDuckingConfiguration* GetConfiguration(const AudioCategory& category) const;

  RECORD(AudioCategoryDuckingDictionary);
};

}  // namespace client::ui

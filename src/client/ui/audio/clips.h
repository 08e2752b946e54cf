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

// A sound file of content/, under the reference that a library has for it.
struct ResolverResource {
  std::string ClipReference;
  // The path, without its ending.
  std::string Clip;

  RECORD(ResolverResource);
};

// The service that finds the clips of the library while it is enabled. A reference is a path below the folder, unless
// something else was pooled for it; that goes by the whole path.
class GameAudioResolver final : public Component, public AudioClipResolver {
 public:
  std::string folder;

  // Of equal references the last counts.
  void PoolItems(const std::vector<ResolverResource>& resources);
  void Resolve(AudioSubItem& subItem) override;

  RECORD(GameAudioResolver);

 private:
  void onEnable() override;
  void onDisable() override;

  OrderedMap<std::string, std::string> cachedResources;
};

// Gives the resolver what it brings along.
class CacheAudio final : public Component {
 public:
  std::vector<ResolverResource> resources;

  RECORD(CacheAudio);

 private:
  void onStart() override;
};

// How much quieter all else is while something of a category plays, and how many seconds that takes.
struct AudioDuckingConfiguration {
  std::string CategoryName;
  float DuckPercent = 0.25f;
  float DuckDownDuration = 0.4f, DuckUpDuration = 0.2f;

  RECORD(AudioDuckingConfiguration);
};

// Knows that for each category, or else for the nearest one above it. "SFX" and "VO" have it from the start.
class AudioCategoryDuckingDictionary final : public Component {
 public:
  std::vector<AudioDuckingConfiguration> duckingConfigs;

  // None, and an error in the log, when there is none.
  const AudioDuckingConfiguration* GetConfiguration(const AudioCategory& category) const;

  RECORD(AudioCategoryDuckingDictionary);
};

}  // namespace client::ui

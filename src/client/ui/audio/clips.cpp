/*
 * Supplies the audio toolkit with sound files, and looks up how far music is lowered for a
 * category. GameAudioResolver enters itself in the toolkit while it is enabled, and Resolve() then
 * fills in the clip of a sub-item. Files assigned by CacheAudio count only for calls of Resolve()
 * that come after its start. The ducking lookup is independent of this and climbs the tree of
 * categories.
 */
#include "client/ui/audio/clips.h"

#include <algorithm>
#include <exception>
#include <ranges>

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "platform/content/content.h"
#include "runtime/log.h"

namespace client::ui {

void GameAudioResolver::PoolItems(const std::vector<ResolverResource>& resources) {
  for (const ResolverResource& resource : resources) cachedResources[resource.ClipReference] = resource.Clip;
}

// With the folder "sounds", the reference "rain" becomes "sounds/rain", which is looked up in the
// pool first. A pooled path is used as it is, without the folder in front.
void GameAudioResolver::Resolve(AudioSubItem& subItem) {
  // Cleared first, so that after a failure the sub-item has no clip rather than an earlier one.
  subItem.clip = nullptr;
  if (subItem.clipReference.empty()) return;
  const std::string reference = folder.empty() ? subItem.clipReference : folder + "/" + subItem.clipReference;
  const std::string* pooled = cachedResources.Find(reference);
  try {
    if (const auto file = Content::Main().File(pooled ? *pooled : reference, {".ogg", ".wav"}); !file.empty())
      subItem.clip = std::make_shared<AudioClip>(file);
    else
      LogWarning("There is no sound file for {}", reference);
  } catch (const std::exception& error) {
    // A file that can't be loaded costs only its own sound, since the error ends here.
    LogWarning("The sound {} can't be played: {}", reference, error.what());
  }
}

void GameAudioResolver::onEnable() {
  if (AudioToolkit* toolkit = AudioToolkit::Find()) toolkit->clipResolver = this;
}

void GameAudioResolver::onDisable() {
  AudioToolkit* toolkit = AudioToolkit::Find();
  // If another resolver has taken the place meanwhile, it stays.
  if (toolkit && toolkit->clipResolver.Get() == this) toolkit->clipResolver = nullptr;
}

void CacheAudio::onStart() { Finder::FindOrThrow<GameAudioResolver>().PoolItems(resources); }

// At each level an entry in `duckingConfigs` comes before the built-in default, and the last entry
// of a name wins. For example, a category "Steps" below "SFX" gets its own entry, else the one for
// "SFX", else the default. The result may point into `duckingConfigs`, so it is valid only while
// that list is unchanged.
const AudioDuckingConfiguration* AudioCategoryDuckingDictionary::GetConfiguration(const AudioCategory& category) const {
  // Static, because its address is returned.
  static const AudioDuckingConfiguration usual;
  const AudioToolkit* toolkit = AudioToolkit::Find();
  // Limits the search, in case the categories form a cycle.
  int height = 100;
  for (const AudioCategory* at = &category; at && height > 0; --height) {
    const auto own =
        std::ranges::find(std::views::reverse(duckingConfigs), at->name, &AudioDuckingConfiguration::CategoryName);
    if (own != std::views::reverse(duckingConfigs).end()) return &*own;
    if (at->name == "SFX" || at->name == "VO") return &usual;
    // Without a toolkit the parents are unknown, and the search ends after the category itself.
    at = toolkit ? toolkit->FindCategory(at->parent) : nullptr;
  }
  LogError("Audio Ducking Configuration cannot be found for {} or any of its ancestors", category.name);
  return nullptr;
}

DESCRIBE_RECORD(ResolverResource, void, MEMBER(ClipReference, "clipReference"), MEMBER(Clip, "clip"))
DESCRIBE_RECORD(GameAudioResolver, void, MEMBER(folder, "folder"))
DESCRIBE_RECORD(CacheAudio, void, MEMBER(resources, "resources"))
DESCRIBE_RECORD(AudioDuckingConfiguration, void, MEMBER(CategoryName, "categoryName"),
                MEMBER(DuckPercent, "duckPercent"), MEMBER(DuckDownDuration, "duckDownDuration"),
                MEMBER(DuckUpDuration, "duckUpDuration"))
DESCRIBE_RECORD(AudioCategoryDuckingDictionary, void, MEMBER(duckingConfigs, "duckingConfigs"))

}  // namespace client::ui

/*
 * Holds volume changes back from the preferences and passes the resulting volumes to the sound
 * library. The setters fill optional values that the getters prefer to the stored ones, so
 * onUpdate() picks up a change before Save() writes it. Fades run as routines that share
 * duckMultiplier, and onUpdate() multiplies it into the music volume alone.
 */
#include "client/shell/settings/audio_controller.h"

#include <algorithm>
#include <utility>

#include "client/ui/audio/clips.h"
#include "client/ui/audio/sounds.h"
#include "platform/scene/scene_json.h"
#include "platform/sound/audio_toolkit.h"
#include "runtime/clock.h"

namespace client::shell {
namespace {

// Sets `unsaved` to `value`, unless `unsaved` is empty and `value` is already stored.
template <class T>
void change(std::optional<T>& unsaved, const PrefDefinition<T>& stored, T value) {
  // Once a change is pending, even a return to the stored value must replace it. With 0.5 stored
  // and 0.8 pending, setting 0.5 has to make 0.5 pending, or Save() would store 0.8.
  if (unsaved || value != stored.Get()) unsaved = value;
}

template <class T>
void save(const std::optional<T>& unsaved, PrefDefinition<T>& stored) {
  if (unsaved) stored.Set(*unsaved);
}

}  // namespace

void AudioPreferencesModel::SetMusicVolume(float volume) {
  change(musicVolumeTemp, Prefs().MusicVolume, std::clamp(volume, 0.0f, 1.0f));
}
void AudioPreferencesModel::SetMusicMuted(bool muted) { change(musicMutedTemp, Prefs().MusicMuted, muted); }
void AudioPreferencesModel::SetSFXVolume(float volume) {
  change(sfxVolumeTemp, Prefs().SFXVolume, std::clamp(volume, 0.0f, 1.0f));
}
void AudioPreferencesModel::SetSFXMuted(bool muted) { change(sfxMutedTemp, Prefs().SFXMuted, muted); }

void AudioPreferencesModel::Save() {
  save(musicVolumeTemp, Prefs().MusicVolume);
  save(musicMutedTemp, Prefs().MusicMuted);
  save(sfxVolumeTemp, Prefs().SFXVolume);
  save(sfxMutedTemp, Prefs().SFXMuted);
  // With the pending values gone, the getters read the stored ones again and UnsavedChanges() is
  // false.
  Revert();
}

void AudioPreferencesModel::Revert() { *this = {}; }

void VaskoAudioController::SaveSoon() {
  // Calls during the wait neither start a second save nor postpone the first.
  if (saving.Ended()) saving = Start(saveAfterAMoment());
}

Steps<Wait> VaskoAudioController::saveAfterAMoment() {
  co_yield RealSeconds{0.25};
  Model.Save();
}

RoutineHandle VaskoAudioController::Duck(float duckPercent, float duration) {
  return Start(fade(1, std::clamp(duckPercent, 0.0f, 1.0f), duration));
}

RoutineHandle VaskoAudioController::Unduck(float duration) { return Start(fade(duckMultiplier, 1, duration)); }

Steps<Wait> VaskoAudioController::fade(float start, float end, float duration) {
  if (start != end) {
    for (float passed = 0; passed < duration;) {
      const float reached = start + (end - start) * passed / duration;
      // Halfway through a fade from 1 to 0.2, `reached` is 0.6. If the multiplier is already 0.4,
      // it stays there until the fade gets below that.
      duckMultiplier = end < start ? std::min(duckMultiplier, reached) : std::max(duckMultiplier, reached);
      co_yield NextFrame{};
      passed += static_cast<float>(Clock::Main().UnscaledDeltaTime());
    }
  }
  // The loop stops short of the exact end value. This line also covers a duration of 0, where the
  // loop doesn't run.
  duckMultiplier = end;
}

void VaskoAudioController::PlayOverMusic(std::string sound) { Start(playOverMusic(std::move(sound))); }

Steps<Wait> VaskoAudioController::playOverMusic(std::string sound) {
  const AudioObjectPtr playing = AudioUtil::Play(sound);
  if (!playing) co_return;
  const AudioToolkit* toolkit = AudioToolkit::Find();
  const AudioCategory* category = toolkit ? toolkit->FindCategory(playing->Item().category) : nullptr;
  const auto* dictionary = Object().Find<AudioCategoryDuckingDictionary>();
  const auto* known = dictionary && category ? dictionary->GetConfiguration(*category) : nullptr;
  const AudioDuckingConfiguration ducking = known ? *known : AudioDuckingConfiguration();
  Duck(ducking.DuckPercent, ducking.DuckDownDuration);
  while (playing->IsPlaying()) co_yield NextFrame{};
  Unduck(ducking.DuckUpDuration);
}

void VaskoAudioController::onUpdate() {
  AudioToolkit* const toolkit = AudioToolkit::Find();
  const std::pair wanted(Model.MusicMuted() ? 0 : Model.MusicVolume() * duckMultiplier,
                         Model.SFXMuted() ? 0 : Model.SFXVolume());
  // The toolkit is tested first, so that `applied` isn't updated while there is none; otherwise
  // the volumes would count as set and a toolkit that appears later wouldn't get them.
  if (!toolkit || std::exchange(applied, wanted) == wanted) return;
  for (const std::string& category : musicCategories) toolkit->SetCategoryVolume(category, wanted.first);
  for (const std::string& category : sfxCategories) toolkit->SetCategoryVolume(category, wanted.second);
}

DESCRIBE_RECORD(VaskoAudioController, void, MEMBER(musicCategories, "musicCategories"),
                MEMBER(sfxCategories, "sfxCategories"))

}  // namespace client::shell

#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/shell/settings/prefs.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::shell {

// The volumes, from 0 to 1, and what is muted. A change takes effect at once, but is only stored by Save(), so that
// dragging a slider doesn't write a file in each frame.
class AudioPreferencesModel {
 public:
  float MusicVolume() const { return musicVolumeTemp.value_or(Prefs().MusicVolume.Get()); }
  bool MusicMuted() const { return musicMutedTemp.value_or(Prefs().MusicMuted.Get()); }
  float SFXVolume() const { return sfxVolumeTemp.value_or(Prefs().SFXVolume.Get()); }
  bool SFXMuted() const { return sfxMutedTemp.value_or(Prefs().SFXMuted.Get()); }
  void SetMusicVolume(float volume);
  void SetMusicMuted(bool muted);
  void SetSFXVolume(float volume);
  void SetSFXMuted(bool muted);

  bool UnsavedChanges() const { return musicVolumeTemp || musicMutedTemp || sfxVolumeTemp || sfxMutedTemp; }
  void Save();
  // Forgets what hasn't been saved.
  void Revert();

 private:
  std::optional<float> musicVolumeTemp, sfxVolumeTemp;
  std::optional<bool> musicMutedTemp, sfxMutedTemp;
};

// The service that keeps the categories of the sound library as loud as the person wants them.
class VaskoAudioController final : public Component {
 public:
  std::vector<std::string> musicCategories{"Music", "2DAmbience"};
  std::vector<std::string> sfxCategories{"UI", "WinLoseLevelUpChallenge"};
  AudioPreferencesModel Model;

  // Saves the model a moment later, with everything that has changed by then.
  void SaveSoon();

  // Duck() makes the music quieter, so that another sound can be heard. It fades the music to `duckPercent` (0 to 1) of
  // its normal volume. Unduck() fades it back to the normal volume. If fades overlap, the one that ends last determines
  // the volume.
  //
  // The fade of Duck() is calculated from the normal volume, but doesn't make the music louder while it runs. So if the
  // music is already at half volume, Duck(0, 1) changes nothing for half a second, until the fade has reached half
  // volume, too.
  RoutineHandle Duck(float duckPercent, float duration);
  RoutineHandle Unduck(float duration);
  // Plays a sound that should be heard over the music, such as a fanfare. The AudioCategoryDuckingDictionary on this
  // object says how far the music is ducked.
  void PlayOverMusic(std::string sound);

  RECORD(VaskoAudioController);

 private:
  void onUpdate() override;
  void onDestroy() override { Model.Save(); }
  Steps<Wait> saveAfterAMoment();
  Steps<Wait> fade(float start, float end, float duration);
  Steps<Wait> playOverMusic(std::string sound);

  float duckMultiplier = 1;
  std::optional<std::pair<float, float>> applied;  // the volumes that were set last: music, effects
  RoutineHandle saving;
};

}  // namespace client::shell

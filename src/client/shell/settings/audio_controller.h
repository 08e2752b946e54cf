#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/shell/settings/prefs.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::shell {

// The volumes, from 0 to 1, and what is muted. One that is set counts at once, and lasts from Save() on: a slider that
// is dragged writes no file in each frame.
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

  // Saves the model in a moment, with whatever else has changed by then.
  void SaveSoon();

  // The music makes way for something: it fades to this part of its volume, and back. Fades that overlap don't undo
  // each other, and the last one to end decides.
  RoutineHandle Duck(float duckPercent, float duration);
  RoutineHandle Unduck(float duration);
  // For a sound that says something, such as a fanfare. How far is said by the dictionary beside it.
  void PlayOverMusic(std::string sound);

  RECORD(VaskoAudioController);

 private:
  void onUpdate() override;
  void onDestroy() override { Model.Save(); }
  Steps<Wait> saveAfterAMoment();
  Steps<Wait> fade(float start, float end, float duration);
  Steps<Wait> playOverMusic(std::string sound);

  float duckMultiplier = 1;
  std::optional<std::pair<float, float>> applied;  // music, effects
  RoutineHandle saving;
};

}  // namespace client::shell

#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/shell/settings/prefs.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::shell {

// The volumes, from 0 to 1. One that is set counts at once, and lasts from Save() on: a slider that is dragged writes
// no file in each frame.
class AudioPreferencesModel {
 public:
  float MusicVolume() const { return musicVolumeTemp.value_or(Prefs().MusicVolume.Get()); }
  float SFXVolume() const { return sfxVolumeTemp.value_or(Prefs().SFXVolume.Get()); }
  void SetMusicVolume(float volume);
  void SetSFXVolume(float volume);
  void Save();

 private:
  std::optional<float> musicVolumeTemp, sfxVolumeTemp;
};

// The service that keeps the categories of the sound library as loud as the person wants them.
class VaskoAudioController final : public Component {
 public:
  std::vector<std::string> musicCategories{"Music", "2DAmbience"};
  std::vector<std::string> sfxCategories{"UI", "WinLoseLevelUpChallenge"};
  AudioPreferencesModel Model;

  // Saves the model in a moment, with whatever else has changed by then.
  void SaveSoon();

  RECORD(VaskoAudioController);

 private:
  void onUpdate() override;
  Steps<Wait> saveAfterAMoment();

  std::optional<std::pair<float, float>> applied;  // music, effects
  RoutineHandle saving;
};

}  // namespace client::shell

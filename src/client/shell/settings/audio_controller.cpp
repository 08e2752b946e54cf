#include "client/shell/settings/audio_controller.h"

#include <algorithm>

#include "platform/scene/scene_json.h"
#include "platform/sound/audio_toolkit.h"

namespace client::shell {

void AudioPreferencesModel::SetMusicVolume(float volume) { musicVolumeTemp = std::clamp(volume, 0.0f, 1.0f); }

void AudioPreferencesModel::SetSFXVolume(float volume) { sfxVolumeTemp = std::clamp(volume, 0.0f, 1.0f); }

void AudioPreferencesModel::Save() {
  if (musicVolumeTemp) Prefs().MusicVolume.Set(*musicVolumeTemp);
  if (sfxVolumeTemp) Prefs().SFXVolume.Set(*sfxVolumeTemp);
  musicVolumeTemp = sfxVolumeTemp = std::nullopt;
}

void VaskoAudioController::SaveSoon() {
  if (saving.Ended()) saving = Start(saveAfterAMoment());
}

Steps<Wait> VaskoAudioController::saveAfterAMoment() {
  co_yield RealSeconds{0.25};
  Model.Save();
}

void VaskoAudioController::onUpdate() {
  AudioToolkit* const toolkit = AudioToolkit::Find();
  const std::pair wanted(Prefs().MusicMuted.Get() ? 0 : Model.MusicVolume(),
                         Prefs().SFXMuted.Get() ? 0 : Model.SFXVolume());
  if (!toolkit || std::exchange(applied, wanted) == wanted) return;
  for (const std::string& category : musicCategories) toolkit->SetCategoryVolume(category, wanted.first);
  for (const std::string& category : sfxCategories) toolkit->SetCategoryVolume(category, wanted.second);
}

DESCRIBE_RECORD(VaskoAudioController, void, MEMBER(musicCategories, "musicCategories"),
                MEMBER(sfxCategories, "sfxCategories"))

}  // namespace client::shell

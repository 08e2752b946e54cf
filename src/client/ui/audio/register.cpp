/*
 * Makes the components for music, sound files and interface sounds known to the platform's
 * component registry, so that a caller needs only one call for all of them.
 */
#include "client/ui/audio/background_audio.h"
#include "client/ui/audio/clips.h"
#include "client/ui/audio/sounds.h"
#include "platform/scene/components.h"

namespace client::ui {

void RegisterAudio() {
  components::Register<BackgroundAudio, PlayTrackOnStart, PlaySoundByName, AnimationPlaySound,
                       AnimationPlaySoundByIndex, PlayTrackOnComponentEvent, GameAudioResolver, CacheAudio,
                       AudioCategoryDuckingDictionary, LoopSound, PlayAudioSoundWithDelay, ControlSounds,
                       QuibClickEventPlaySound, UGUIPointerSounds>();
}

}  // namespace client::ui

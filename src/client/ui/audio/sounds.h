#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "platform/sound/audio_toolkit.h"
#include "platform/ui/selectable.h"

namespace client::ui {

// Where a sound is: at no particular place, where its object is now, or wherever the object moves.
VORN_ENUM(PlayAudioLocation, Default, StartAtTransform, FollowTransform);

// A replacement for the audio toolkit. After AudioUtil::SetSource(), it plays the sounds instead of the toolkit.
class IAudioUtilSource {
 public:
  virtual ~IAudioUtilSource() = default;
  virtual AudioObjectPtr Play(std::string_view sound, vec3 position, SceneObject* parent) = 0;
};

namespace AudioUtil {

// While the returned Subscription exists, Play() lets `source` play the sounds. A second source at the same time is
// ignored, and logged as an error.
[[nodiscard]] Subscription SetSource(IAudioUtilSource& source);

// Set while a match is being set up, so that its pieces don't all sound at once.
inline bool MatchStartAudioSkip = false;

// Starts the sound with this name. It stops when its parent is destroyed. Returns null if there is no such sound, and
// in a program without sound.
AudioObjectPtr Play(std::string_view sound, SceneObject* parent = nullptr);
AudioObjectPtr Play(std::string_view sound, PlayAudioLocation location, SceneObject& object);
// Plays a sound that belongs to no object, and waits until it is over.
Steps<Wait> PlayCommand(std::string sound);

}  // namespace AudioUtil

// Lets animation clips and events play a sound by its name.
class PlaySoundByName final : public Component {
 public:
  bool conditionallySkipMatchStartAudio = true;

  void PlaySound(std::string sound);

  RECORD(PlaySoundByName);
};

// Lets animation clips play a sound, at the place of this object if `location` says so.
class AnimationPlaySound final : public Component {
 public:
  PlayAudioLocation location = PlayAudioLocation::Default;

  void PlaySound(std::string sound) { AudioUtil::Play(sound, location, Object()); }

  RECORD(AnimationPlaySound);
};

// Lets animation clips play a sound by its index in a list.
class AnimationPlaySoundByIndex final : public Component {
 public:
  std::vector<std::string> sounds;
  bool conditionallySkipMatchStartAudio = true;

  void PlaySound(int index) const;

  RECORD(AnimationPlaySoundByIndex);
};

class LoopSound final : public Component {
 public:
  std::string loop;
  bool stopLoopingOnDisable = false;

  // If the sound is already playing, it begins again.
  void StartLooping();
  void StopLooping();

  RECORD(LoopSound);

 private:
  void onDisable() override;
  void onDestroy() override { StopLooping(); }

  AudioObjectPtr playing;
};

// Plays a sound `delay` seconds after its object has started, or with `playOnEnable` each time after it is enabled.
class PlayAudioSoundWithDelay final : public Component {
 public:
  std::string soundName;
  double delay = 0;
  bool playOnEnable = false;

  // Also cancels a sound that hasn't started yet.
  void Stop();

  RECORD(PlayAudioSoundWithDelay);

 private:
  void onEnable() override;
  void onStart() override;
  void onDestroy() override { Stop(); }
  Steps<Wait> play();

  RoutineHandle waiting;
  AudioObjectPtr playing;
};

// Plays a sound when a control is pressed, unless the control has a UGUIPointerSounds. Must be on the same object as
// the event system.
class ControlSounds final : public Component {
 public:
  // The sounds for controls that can be used, and for those that can't.
  std::string pressSound, refusalSound;

  RECORD(ControlSounds);

 private:
  void onEnable() override;
  void onDisable() override { listening.reset(); }

  Subscription listening;
};

// The sounds of a card or piece when it is clicked or dragged.
class QuibClickEventPlaySound final : public Component {
 public:
  std::string Click, StartDrag, StopDrag;

  void PlayClick() const { AudioUtil::Play(Click); }
  void PlayStartDrag() const { AudioUtil::Play(StartDrag); }
  void PlayStopDrag() const { AudioUtil::Play(StopDrag); }

  RECORD(QuibClickEventPlaySound);
};

// Plays the sounds of the control on the same object, such as a button. Except for `exitSound`, they are played only
// while the control can be used.
class UGUIPointerSounds final : public Component,
                                public EnterHandler,
                                public ExitHandler,
                                public PressHandler,
                                public ReleaseHandler,
                                public SelectHandler,
                                public SubmitHandler,
                                public CancelHandler {
 public:
  // `withinSound` may be a loop, which lasts until the pointer leaves.
  std::string withinSound, exitSound, downSound, upSound, cancelSound;
  // The sounds for keys and gamepads. If they are empty, `withinSound` and `downSound` are played instead.
  std::string selectSound, submitSound;
  bool leftClickOnly = true;

  void PointerEntered(PointerData&) override;
  void PointerExited(PointerData&) override;
  void PointerPressed(PointerData& pointer) override;
  void PointerReleased(PointerData& pointer) override;
  void Selected(EventData&) override;
  void Submitted(EventData&) override { play(submitSound.empty() ? downSound : submitSound); }
  void Canceled(EventData&) override { play(cancelSound); }

  RECORD(UGUIPointerSounds);

 private:
  void onDisable() override { leave(); }
  void leave();
  bool counts(const PointerData& pointer) const;
  AudioObjectPtr play(const std::string& sound) const;

  bool isWithin = false;
  AudioObjectPtr withinLoop;
};

}  // namespace client::ui

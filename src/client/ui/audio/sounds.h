#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "platform/sound/audio_toolkit.h"
#include "platform/ui/selectable.h"

namespace client::ui {

// Where a sound is: nowhere, where its object is now, or wherever that goes.
VORN_ENUM(PlayAudioLocation, Default, StartAtTransform, FollowTransform);

// Who plays the sounds of a program, in place of the audio toolkit.
class IAudioUtilSource {
 public:
  virtual ~IAudioUtilSource() = default;
  virtual AudioObjectPtr Play(std::string_view sound, vec3 position, SceneObject* parent) = 0;
};

namespace AudioUtil {

// There can be one. It stays for as long as the answer is held.
[[nodiscard]] Subscription SetSource(IAudioUtilSource& source);

// Set while a match is being set up, so that its pieces don't all sound at once.
inline bool MatchStartAudioSkip = false;

// Starts a sound of the library, which ends with its parent if it has one. None for an empty name, and in a program
// without sound.
AudioObjectPtr Play(std::string_view sound, SceneObject* parent = nullptr);
AudioObjectPtr Play(std::string_view sound, PlayAudioLocation location, SceneObject& object);
// The first, and waits until it is over.
Steps<Wait> PlayCommand(std::string sound);

}  // namespace AudioUtil

// Lets clips and events play a sound.
class PlaySoundByName final : public Component {
 public:
  bool conditionallySkipMatchStartAudio = true;

  void PlaySound(std::string sound);

  RECORD(PlaySoundByName);
};

// Lets clips play a sound where its object is.
class AnimationPlaySound final : public Component {
 public:
  PlayAudioLocation location = PlayAudioLocation::Default;

  void PlaySound(std::string sound) { AudioUtil::Play(sound, location, Object()); }

  RECORD(AnimationPlaySound);
};

// The same by places in a list.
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

  // One that is playing begins anew.
  void StartLooping();
  void StopLooping();

  RECORD(LoopSound);

 private:
  void onDisable() override;
  void onDestroy() override { StopLooping(); }

  AudioObjectPtr playing;
};

// Plays a sound some seconds after its object has started, or with playOnEnable each time that it is switched on.
class PlayAudioSoundWithDelay final : public Component {
 public:
  std::string soundName;
  double delay = 0;
  bool playOnEnable = false;

  // Also a sound that is still to come.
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

// Beside the event system: answers each press of a control with a sound, unless the control has sounds of its own.
class ControlSounds final : public Component {
 public:
  // For a control that can be used, and for one that can't.
  std::string pressSound, refusalSound;

  RECORD(ControlSounds);

 private:
  void onEnable() override;
  void onDisable() override { listening.reset(); }

  Subscription listening;
};

// How something on the board sounds when it is clicked and dragged.
class QuibClickEventPlaySound final : public Component {
 public:
  std::string Click, StartDrag, StopDrag;

  void PlayClick() const { AudioUtil::Play(Click); }
  void PlayStartDrag() const { AudioUtil::Play(StartDrag); }
  void PlayStopDrag() const { AudioUtil::Play(StopDrag); }

  RECORD(QuibClickEventPlaySound);
};

// How the control on its object sounds, while it can be used.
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
  // Where these are empty, keys and gamepads sound as pointers do.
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

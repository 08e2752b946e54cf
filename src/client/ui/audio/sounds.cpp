/*
 * Starts sounds by name for clips, events and controls. The overloads of AudioUtil::Play() all
 * lead to playAt(), which chooses between a replacement source and the toolkit. The result may be
 * null, so code that keeps it checks it before use. Components that must end a sound later hold on
 * to its pointer, while the others start it and forget it.
 */
#include "client/ui/audio/sounds.h"

#include <iterator>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/event_system.h"

namespace client::ui {

namespace {

// Not owned. Null means that the toolkit plays the sounds.
IAudioUtilSource* source = nullptr;

// An empty name is silent, so sound fields can be left unset. Once a source is set, its answer is
// final: if it returns null, the toolkit isn't tried.
AudioObjectPtr playAt(std::string_view sound, vec3 position, SceneObject* parent) {
  if (sound.empty()) return nullptr;
  if (source) return source->Play(sound, position, parent);
  AudioToolkit* const toolkit = AudioToolkit::Find();
  return toolkit ? toolkit->Play(sound, position, parent) : nullptr;
}

}  // namespace

Subscription AudioUtil::SetSource(IAudioUtilSource& newSource) {
  if (source) LogError("IAudioUtilSource is not null!");
  if (!source) source = &newSource;
  // Clears the source only if it is still the one from this call. So when a rejected second source
  // leaves, the first stays in place.
  return {&newSource, [](const IAudioUtilSource* leaving) {
            if (source == leaving) source = nullptr;
          }};
}

AudioObjectPtr AudioUtil::Play(std::string_view sound, SceneObject* parent) { return playAt(sound, vec3(0), parent); }

// With StartAtTransform the position is read once, and the sound stays there if the object moves
// on. In that case and with Default there is no parent, so destroying the object doesn't stop the
// sound.
AudioObjectPtr AudioUtil::Play(std::string_view sound, PlayAudioLocation location, SceneObject& object) {
  // A sound moves with its parent, so it is enough to make `object` the parent.
  if (location == PlayAudioLocation::FollowTransform) return Play(sound, &object);
  const bool hasPlace = location == PlayAudioLocation::StartAtTransform;
  return playAt(sound, hasPlace ? TransformOf(object).Position() : vec3(0), nullptr);
}

// Ends at once if no sound could be started. The name is taken by value, because the routine
// outlives the call.
Steps<Wait> AudioUtil::PlayCommand(std::string sound) {
  const AudioObjectPtr playing = Play(sound);
  while (playing && playing->IsPlaying()) co_yield NextFrame{};
}

// A sound is skipped only if both flags are set. It isn't made up for later.
void PlaySoundByName::PlaySound(std::string sound) {
  if (!(conditionallySkipMatchStartAudio && AudioUtil::MatchStartAudioSkip)) AudioUtil::Play(sound);
}

// With two sounds, 0 and 1 are valid; other indices are ignored without a message.
void AnimationPlaySoundByIndex::PlaySound(int index) const {
  if (conditionallySkipMatchStartAudio && AudioUtil::MatchStartAudioSkip) return;
  if (index >= 0 && index < std::ssize(sounds)) AudioUtil::Play(sounds[index]);
}

void LoopSound::StartLooping() {
  // Without this, the pointer to the old sound would be overwritten, and this component could no
  // longer stop it.
  StopLooping();
  playing = AudioUtil::Play(loop);
}

void LoopSound::StopLooping() {
  // Empties `playing` before stopping the sound, so a repeated call does nothing.
  if (playing) std::exchange(playing, nullptr)->Stop();
}

// Without the flag, the loop goes on while this is disabled, until StopLooping() is called or this
// is destroyed.
void LoopSound::onDisable() {
  if (stopLoopingOnDisable) StopLooping();
}

void PlayAudioSoundWithDelay::onEnable() {
  if (playOnEnable) waiting = Start(play());
}

// The opposite condition of onEnable(), so the first start doesn't play the sound twice.
void PlayAudioSoundWithDelay::onStart() {
  if (!playOnEnable) waiting = Start(play());
}

Steps<Wait> PlayAudioSoundWithDelay::play() {
  // Counts real time, not game time.
  co_yield RealSeconds{delay};
  playing = AudioUtil::Play(soundName);
}

// Covers both phases. With a delay of 2 seconds, a call after 1 second cancels the wait, and a
// call after 3 stops the sound if it is still playing.
void PlayAudioSoundWithDelay::Stop() {
  waiting.Stop();
  if (playing) std::exchange(playing, nullptr)->Stop();
}

void ControlSounds::onEnable() {
  listening = OrThrow(Object().Find<EventSystem>()).OnPress.Listen([this](const SceneObject& pressed) {
    // The pressed object may be a part of the control, such as its label, so the control is
    // searched for upwards.
    const auto* control = pressed.FindAbove<Selectable>();
    // A control with its own UGUIPointerSounds is left out entirely, even if its `downSound` is
    // empty, and so gets no refusal sound either.
    if (control && !control->Object().Find<UGUIPointerSounds>())
      AudioUtil::Play(control->IsInteractable() ? pressSound : refusalSound);
  });
}

// Returns null if the control can't be used, so callers can store the result without asking first.
AudioObjectPtr UGUIPointerSounds::play(const std::string& sound) const {
  return OrThrow(Object().Find<Selectable>()).IsInteractable() ? AudioUtil::Play(sound) : nullptr;
}

bool UGUIPointerSounds::counts(const PointerData& pointer) const {
  return !leftClickOnly || pointer.button == PointerData::Button::Left;
}

void UGUIPointerSounds::PointerEntered(PointerData&) {
  isWithin = true;
  withinLoop = play(withinSound);
}

void UGUIPointerSounds::PointerExited(PointerData&) {
  leave();
  // Calls AudioUtil directly, past the check in play(), so it also sounds for a control that has
  // become unusable.
  AudioUtil::Play(exitSound);
}

// Only a loop is cut off; a sound that ends by itself may finish. Disabling comes here too, so
// that a loop doesn't go on after it.
void UGUIPointerSounds::leave() {
  isWithin = false;
  const AudioObjectPtr sound = std::exchange(withinLoop, nullptr);
  if (sound && sound->Item().loop != AudioLoopMode::DoNotLoop) sound->Stop();
}

void UGUIPointerSounds::PointerPressed(PointerData& pointer) {
  if (counts(pointer)) play(downSound);
}

// Silent if the pointer was pressed here but has left before the release, because `isWithin` is
// false by then.
void UGUIPointerSounds::PointerReleased(PointerData& pointer) {
  if (counts(pointer) && pointer.eligibleForClick && isWithin) play(upSound);
}

void UGUIPointerSounds::Selected(EventData&) {
  // While the pointer is over the control, its entry has already been answered with `withinSound`,
  // so selecting it by a click adds no second sound. The result is kept in `withinLoop`, so
  // leave() can stop it if it is a loop.
  if (!isWithin) withinLoop = play(selectSound.empty() ? withinSound : selectSound);
}

DESCRIBE_RECORD(PlaySoundByName, void, MEMBER(conditionallySkipMatchStartAudio, "conditionallySkipMatchStartAudio"),
                OPERATION(PlaySound, "PlaySound"))
DESCRIBE_RECORD(AnimationPlaySound, void, MEMBER(location, "location"), OPERATION(PlaySound, "PlaySound"))
DESCRIBE_RECORD(AnimationPlaySoundByIndex, void, MEMBER(sounds, "sounds"),
                MEMBER(conditionallySkipMatchStartAudio, "conditionallySkipMatchStartAudio"),
                OPERATION(PlaySound, "PlaySound"))
DESCRIBE_RECORD(LoopSound, void, MEMBER(loop, "loop"), MEMBER(stopLoopingOnDisable, "stopLoopingOnDisable"),
                OPERATION(StartLooping, "StartLooping"), OPERATION(StopLooping, "StopLooping"))
DESCRIBE_RECORD(PlayAudioSoundWithDelay, void, MEMBER(soundName, "soundName"), MEMBER(delay, "delay"),
                MEMBER(playOnEnable, "playOnEnable"), OPERATION(Stop, "Stop"))
DESCRIBE_RECORD(ControlSounds, void, MEMBER(pressSound, "pressSound"), MEMBER(refusalSound, "refusalSound"))
DESCRIBE_RECORD(QuibClickEventPlaySound, void, MEMBER(Click, "click"), MEMBER(StartDrag, "startDrag"),
                MEMBER(StopDrag, "stopDrag"))
DESCRIBE_RECORD(UGUIPointerSounds, void, MEMBER(withinSound, "withinSound"), MEMBER(exitSound, "exitSound"),
                MEMBER(downSound, "downSound"), MEMBER(upSound, "upSound"), MEMBER(selectSound, "selectSound"),
                MEMBER(submitSound, "submitSound"), MEMBER(cancelSound, "cancelSound"),
                MEMBER(leftClickOnly, "leftClickOnly"))

}  // namespace client::ui

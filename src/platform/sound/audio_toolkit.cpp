/*
 * Starts sounds by name and tracks them by the clock, so that they begin and end the same way with
 * or without a mixer. Play() and TakeOver() both go through play(), which looks up the item, draws
 * one of its clips, computes begin and end, and asks the mixer for a voice if there is one. The
 * started sounds are listed in `playing`, so that a change of volume and the destructor can reach
 * them.
 */
#include "platform/sound/audio_toolkit.h"

#include <cmath>
#include <limits>
#include <stdexcept>
#include <utility>

#include "platform/app.h"
#include "platform/sound/audio_mixer.h"
#include "runtime/entropy.h"
#include "runtime/log.h"
#include "runtime/loop.h"

namespace platform {
namespace {

// As the end of a looping sound this is later than every clock time, so IsPlaying() needs no case
// for loops.
constexpr double Forever = std::numeric_limits<double>::infinity();
// Two clips count as equally long if their lengths differ by less than this many seconds.
constexpr double sameLength = 0.05;

AudioToolkit* present = nullptr;

// Stops the sound when its parent is destroyed, because nothing else reports that.
Steps<Wait> endWith(Ref<SceneObject> parent, AudioObjectPtr sound) {
  // The parameters are values, because this coroutine outlives the call of Play() that starts it.
  // The wait also ends when the sound is over, and then Stop() changes nothing that can be heard.
  co_yield While{[parent, sound] { return parent && sound->IsPlaying(); }};
  sound->Stop();
}

}  // namespace

bool AudioObject::IsPlaying() const { return Clock::Main().UnscaledTime() < end; }

void AudioObject::Stop() {
  end = 0;
  if (voice) voice->Stop();
}

AudioToolkit::AudioToolkit(AudioLibrary library, Output output) {
  if (present) throw std::logic_error("There is an audio toolkit already");
  for (AudioCategory& category : library.categories) {
    const std::string name = category.name;
    categories[name] = std::move(category);
  }
  for (AudioItem& item : library.items) {
    // The name is copied first, because the right side of the assignment is evaluated before the
    // left and has already moved the item away. The index npos is beyond every sub-item, so the
    // first draw excludes none.
    const std::string name = item.name;
    items[name] = {std::make_shared<AudioItem>(std::move(item)), std::string::npos};
  }
  if (output == Output::Loudspeaker && !RunsHeadless()) mixer = AudioMixer::Open();
  // This comes last: if the constructor throws earlier, no destructor runs that could reset the
  // pointer.
  present = this;
}

// Callers may keep their sounds longer than the toolkit, so each is stopped and no longer counts
// as playing.
AudioToolkit::~AudioToolkit() {
  for (const AudioObjectPtr& sound : playing) sound->Stop();
  present = nullptr;
}

AudioToolkit* AudioToolkit::Find() { return present; }

AudioObjectPtr AudioToolkit::Play(std::string_view name, glm::vec3 position, Ref<SceneObject> parent) {
  const AudioObjectPtr sound = play(name, nullptr);
  if (!sound) return nullptr;
  sound->position = position;
  if (parent) Loop::Main().Start(nullptr, endWith(parent, sound));
  return sound;
}

AudioObjectPtr AudioToolkit::TakeOver(AudioObject& before, std::string_view name) {
  // Stop() leaves `begin` and `clip` as they are, and play() needs both to find the place in the
  // tune. The old sound ends even if the new name is unknown.
  before.Stop();
  return play(name, &before);
}

AudioObjectPtr AudioToolkit::play(std::string_view name, const AudioObject* before) {
  Entry* entry = items.Find(name);
  if (!entry) {
    LogWarning("There is no sound named {}", name);
    return nullptr;
  }
  const AudioClipPtr clip = drawClip(*entry);
  if (!clip) return nullptr;

  const double now = Clock::Main().UnscaledTime();
  const bool goesOn = before && std::abs(before->clip->duration - clip->duration) < sameLength;
  // If the old clip began at 100, lasts 12 seconds and it is now 130, the new one starts at
  // fmod(30, 12) = 6. Its `begin` becomes 124, as if it had played from its start, so its end and
  // a later TakeOver() come out right.
  const double from = goesOn ? std::fmod(now - before->begin, clip->duration) : 0;

  const AudioItem& item = *entry->item;
  const auto sound = std::make_shared<AudioObject>();
  sound->item = entry->item;
  sound->clip = clip;
  sound->begin = now - from;
  sound->end = item.loop == AudioLoopMode::Loop ? Forever : sound->begin + clip->duration;
  if (mixer) sound->voice = mixer->Play(*clip, item.loop, volumeOf(item), from);

  std::erase_if(playing, [](const AudioObjectPtr& earlier) { return !earlier->IsPlaying(); });
  playing.push_back(sound);
  return sound;
}

AudioClipPtr AudioToolkit::drawClip(Entry& entry) {
  std::vector<AudioSubItem>& subItems = entry.item->subItems;
  if (subItems.empty()) return nullptr;
  // If there are several sub-items, the one that was played last isn't chosen again.
  const bool repeats = entry.lastDrawn < subItems.size() && subItems.size() > 1;
  // With 4 sub-items and 1 drawn last, the number is from 0 to 2. Then 1 and 2 move up to 2 and 3,
  // so that 0, 2 and 3 are equally likely.
  std::size_t drawn = entropy::Next() % (subItems.size() - repeats);
  if (repeats && drawn >= entry.lastDrawn) ++drawn;
  entry.lastDrawn = drawn;

  AudioSubItem& subItem = subItems[drawn];
  // The clip stays in the sub-item for later draws. One that wasn't found is looked for again the
  // next time it is drawn.
  if (!subItem.clip) {
    if (clipResolver)
      clipResolver->Resolve(subItem);
    else
      subItem.clip = findClip(subItem.clipReference);
  }
  return subItem.clip;
}

AudioClipPtr AudioToolkit::findClip(const std::string& reference) const {
  // A clip that can't be loaded is logged and becomes nullptr, so that no exception gets from here
  // into Play(). If both files exist, the .ogg is taken.
  try {
    for (const char* ending : {".ogg", ".wav"})
      if (const auto file = clipFolder / (reference + ending); std::filesystem::exists(file))
        return std::make_shared<AudioClip>(file);
    LogWarning("There is no sound file for {}", reference);
  } catch (const std::exception& error) {
    LogError("The sound {} can't be played: {}", reference, error.what());
  }
  return nullptr;
}

const AudioCategory* AudioToolkit::FindCategory(std::string_view name) const { return categories.Find(name); }

void AudioToolkit::SetCategoryVolume(std::string_view name, float volume) {
  AudioCategory* category = categories.Find(name);
  if (!category) return;
  category->volume = volume;
  // All sounds are computed anew, not just those directly in this category, because its volume
  // also counts for the categories below it.
  for (const AudioObjectPtr& sound : playing)
    if (sound->voice) sound->voice->SetVolume(volumeOf(*sound->item));
}

float AudioToolkit::volumeOf(const AudioItem& item) const {
  float volume = item.volume;
  // The number of steps is limited, in case the categories form a cycle.
  const AudioCategory* category = FindCategory(item.category);
  for (std::size_t height = 0; category && height < categories.size(); ++height) {
    // An item of 0.5 in a category of 0.8, whose parent has 0.5, gets 0.5 * 0.8 * 0.5 = 0.2.
    volume *= category->volume;
    category = FindCategory(category->parent);
  }
  return volume;
}

void AudioToolkit::UnloadClips() {
  for (auto& [name, entry] : items)
    for (AudioSubItem& subItem : entry.item->subItems) subItem.clip = nullptr;
  if (mixer) mixer->Unload();
}

}  // namespace platform

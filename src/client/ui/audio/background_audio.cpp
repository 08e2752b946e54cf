/*
 * Plays the sequences of sounds that make up a track, one sequence per channel. PlayTrack() finds
 * the track, stops the channel's old sequence and starts playInTurn() as a routine. Both routines
 * share a pointer to the channel's last sound, through which the new one can take over from the
 * old. The two smaller components only translate moments of their own life into calls of this
 * service.
 */
#include "client/ui/audio/background_audio.h"

#include <utility>

#include "client/ui/audio/sounds.h"
#include "foundation/commands/finder.h"
#include "foundation/util/text.h"
#include "platform/scene/scene_json.h"

namespace client::ui {
namespace {

// Returns the entry of a map whose key is `name` in any letter case, or nullptr.
template <class Map>
auto* entryNamed(const Map& map, std::string_view name) {
  // If two keys differ only in case, the first one in the map is found.
  for (const auto& entry : map)
    if (LowerCase(entry.first) == LowerCase(name)) return &entry;
  // The cast gives both returns the same type, which `auto*` needs.
  return static_cast<decltype(&*map.begin())>(nullptr);
}

// Takes the track by value, because the routine runs on after the call that started it.
Steps<Wait> playInTurn(BackgroundAudio::Track sounds, std::shared_ptr<AudioObjectPtr> last) {
  AudioObjectPtr before = *last;
  for (const std::string& name : sounds) {
    // Only the first sound can take over from an old one. For the later ones `before` is null, so
    // they start normally.
    const AudioObjectPtr old = std::exchange(before, nullptr);
    AudioToolkit* const toolkit = AudioToolkit::Find();
    const AudioObjectPtr sound = old && toolkit ? toolkit->TakeOver(*old, name) : AudioUtil::Play(name);
    *last = sound;
    // A sound that couldn't be started is skipped, and the track goes on with the next.
    if (!sound) continue;
    // Ties the sound to this routine: when the sequence is stopped, the subscription ends and
    // stops the sound.
    const Subscription endsWithTrack(sound.get(), [sound](void*) { sound->Stop(); });
    while (sound->IsPlaying()) co_yield NextFrame{};
  }
}

}  // namespace

void BackgroundAudio::PlayTrack(std::string_view channel, std::string_view track) {
  const auto* tracks = entryNamed(channels, channel);
  if (!tracks) return LogError("Channel {} could not be found.", channel);
  const auto* wanted = entryNamed(tracks->second, track);
  if (!wanted) return LogError("Channel {} does not contain track {}", tracks->first, track);

  // Uses the spelling from `channels` as the key, so requests for "music" and "Music" share one
  // entry.
  Playing& now = playing[tracks->first];
  if (now.track == wanted->first && !now.sequence.Ended()) return;
  // After a sequence has ended there is nothing to continue, so the new track must begin at its
  // start.
  if (now.sequence.Ended()) *now.sound = nullptr;
  now.sequence.Stop();
  now.track = wanted->first;
  now.sequence = Start(playInTurn(wanted->second, now.sound));
}

// The track's name is kept, so ActiveTrack() still returns it afterwards.
void BackgroundAudio::StopChannel(std::string_view channel) {
  const auto* tracks = entryNamed(channels, channel);
  if (!tracks) return LogError("Channel {} could not be found.", channel);
  playing[tracks->first].sequence.Stop();
}

std::string BackgroundAudio::ActiveTrack(std::string_view channel) const {
  const auto* now = entryNamed(playing, channel);
  return now ? now->second.track : "";
}

void PlayTrackOnStart::onStart() {
  auto& audio = Finder::FindOrThrow<BackgroundAudio>();
  track.empty() ? audio.StopChannel(channel) : audio.PlayTrack(channel, track);
}

// Entries for the same moment are handled in order, so the last one for a channel wins. A missing
// service is no error here, unlike in PlayTrackOnStart.
void PlayTrackOnComponentEvent::play(LifecycleEvent moment) const {
  auto* const audio = Finder::TryFind<BackgroundAudio>();
  for (const TrackData& data : trackDataArray)
    if (audio && data.Event == moment && !data.Channel.empty() && !data.Track.empty())
      audio->PlayTrack(data.Channel, data.Track);
}

DESCRIBE_RECORD(PlayTrackOnComponentEvent::TrackData, void, MEMBER(Event, "event"), MEMBER(Channel, "channel"),
                MEMBER(Track, "track"))
DESCRIBE_RECORD(PlayTrackOnComponentEvent, void, MEMBER(trackDataArray, "trackDataArray"))
DESCRIBE_RECORD(BackgroundAudio, void, MEMBER(channels, "channels"))
DESCRIBE_RECORD(PlayTrackOnStart, void, MEMBER(channel, "channel"), MEMBER(track, "track"))

}  // namespace client::ui

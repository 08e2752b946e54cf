/*
 * Evaluates a curve by cubic interpolation between neighboring keys, and converts it to and from a
 * JSON list. At() searches by halves and so needs keys sorted by time, which Read() checks.
 */
#include "platform/animation/curve.h"

#include <algorithm>

namespace platform {

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  // Finds the first key later than `time`. At the very time of a key, that key is already `from`,
  // so `length` below is never 0, even if two keys share a time.
  const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return next->value;
  const Key& from = next[-1];
  if (next == keys.end()) return from.value;

  const float length = next->time - from.time;
  const float rise = next->value - from.value;
  // A slope times `length` is a rise over the whole segment. If both slopes are missing, the cubic
  // below shrinks to t * rise, a straight line.
  const float start = from.slopeAfter ? *from.slopeAfter * length : rise;
  const float end = next->slopeBefore ? *next->slopeBefore * length : rise;
  const float t = (time - from.time) / length;
  return from.value + t * (start + t * (3 * rise - 2 * start - end + t * (start + end - 2 * rise)));
}

}  // namespace platform

namespace foundation {

using platform::Curve;

void Json<Curve>::Write(JsonWriter& writer, const Curve& curve) {
  writer.BeginArray();
  for (const Curve::Key& key : curve.keys) {
    writer.BeginArray();
    writer.Float(key.time);
    writer.Float(key.value);
    if (key.slopeBefore || key.slopeAfter) {
      Json<std::optional<float>>::Write(writer, key.slopeBefore);
      Json<std::optional<float>>::Write(writer, key.slopeAfter);
    }
    writer.EndArray();
  }
  writer.EndArray();
}

void Json<Curve>::Read(JsonReader& reader, Curve& curve) {
  curve.keys.clear();
  reader.BeginArray();
  while (reader.NextItem()) {
    std::vector<std::optional<float>> numbers;
    Json<std::vector<std::optional<float>>>::Read(reader, numbers);
    if (numbers.size() != 2 && numbers.size() != 4) reader.Fail("A key of a curve has two or four numbers");
    // A key of two numbers gets empty slopes.
    numbers.resize(4);
    if (!numbers[0] || !numbers[1]) reader.Fail("A key of a curve needs its time and value");
    curve.keys.push_back({*numbers[0], *numbers[1], numbers[2], numbers[3]});
  }
  if (!std::ranges::is_sorted(curve.keys, {}, &Curve::Key::time)) reader.Fail("The keys of a curve go by their time");
}

}  // namespace foundation

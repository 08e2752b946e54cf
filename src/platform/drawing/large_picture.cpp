#include "platform/drawing/large_picture.h"

#include <algorithm>
#include <bit>
#include <chrono>
#include <thread>

#include "runtime/log.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace platform {
namespace {

constexpr float leastLargeArea = 1'000'000;
constexpr int leastLongerSide = 1024;
// A map of this width takes 220 MB, including its smaller copies.
constexpr int mostLongerSide = 8192;
constexpr int halvingCount = 5;
// Nobody sees it when a picture is enlarged by a tenth.
constexpr float sharpEnough = 0.9f;

float longerOf(vec2 size) { return std::max(size.x, size.y); }
int powerOfTwoFor(float length) { return static_cast<int>(std::bit_ceil(static_cast<unsigned>(length))); }

// Returns the next power of two, or three quarters of it if that is enough for `length`. With powers of two alone, a
// picture could take up to four times the memory that it needs.
int sideFor(float length) {
  const int power = powerOfTwoFor(length);
  return static_cast<float>(power / 4 * 3) >= length ? power / 4 * 3 : power;
}

}  // namespace

bool LargePicture::Is(const Picture& picture) {
  return picture.border == vec4(0) && picture.crop.width * picture.crop.height >= leastLargeArea;
}

LargePicture::LargePicture(const Picture& picture, int limit)
    : source(picture.source), crop(picture.crop), limit(std::min(limit, mostLongerSide)) {
  if (!source->Scalable()) this->limit = std::min(this->limit, powerOfTwoFor(longerOf(crop.Size())));
}

std::int64_t LargePicture::Pixels() const {
  const vec2 size = crop.Size() / longerOf(crop.Size()) * static_cast<float>(longerSide);
  return static_cast<std::int64_t>(size.x * size.y * 4 / 3);
}

TexturePtr LargePicture::For(vec2 pixels, bool mayGrow) {
  const float needed =
      std::min(longerOf(pixels / crop.Size()) * longerOf(crop.Size()) * sharpEnough, static_cast<float>(limit));
  if (needed > static_cast<float>(longerSide) && !UnderWay() && (mayGrow || longerSide == 0))
    start(std::min(mayGrow ? std::max(sideFor(needed + 1), leastLongerSide) : leastLongerSide, limit));
  TexturePtr best;
  for (const TexturePtr& halving : halvings)
    if (!best || longerOf(halving->size) >= needed) best = halving;
  return best;
}

void LargePicture::start(int side) {
  longerSide = side;
  // Rounds the width and height so that they can be halved `halvingCount` times.
  const float unit = 1 << halvingCount;
  const ivec2 pixels =
      glm::max(glm::round(crop.Size() / longerOf(crop.Size()) * (static_cast<float>(side) / unit)), 1.0f) * unit;
  next = std::async(std::launch::async, [source = source, crop = crop, pixels] {
    // Uses only some of the cores, because frames are drawn meanwhile and need the others.
    const int threads = std::clamp(static_cast<int>(std::thread::hardware_concurrency()) / 2, 1, 4);
    std::vector<TexturePtr> all{std::make_shared<Texture>(source->DrawAside(crop, pixels, threads))};
#ifdef __GLIBC__
    // Each thread has parsed the whole drawing in a heap of its own. These heaps won't be used again, so their memory
    // is returned to the system.
    malloc_trim(0);
#endif
    while (all.size() <= halvingCount) all.push_back(std::make_shared<Texture>(Halved(*all.back()->pixels)));
    return all;
  });
}

void LargePicture::Collect(bool wait) {
  if (UnderWay() && (wait || next.wait_for(std::chrono::seconds(0)) == std::future_status::ready))
    CatchAndLog([this] { halvings = next.get(); });
}

}  // namespace platform

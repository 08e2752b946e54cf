#pragma once

#include <chrono>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>

#include "platform/drawing/large_picture.h"
#include "platform/drawing/painter.h"
#include "platform/drawing/texture.h"

namespace platform {

class Output;

// All textures, each made when it is first needed, and kept for a while when nobody shows it any more.
class TextureStore {
 public:
  explicit TextureStore(Output& output) : output(output) {}

  // Call this at the start of each frame. A `patient` frame has all the time that its textures need.
  void BeginFrame(bool patient);
  // Returns whether a large picture isn't ready in this frame. The frame then shows nothing in its place, or only a
  // blur of colors.
  bool AwaitsPicture() const { return awaitsPicture; }
  // Returns whether this frame has time to make textures that aren't urgent. A texture isn't urgent if a less sharp one
  // can be shown instead.
  bool HasTime() const;

  // Return a texture for a picture or a text. If there is none yet, they make it, or return nullptr if `make` is false.
  TexturePtr Of(const PicturePtr& picture, ivec2 pixels, float borderScale, bool make);
  TexturePtr Of(const Painter::Run& run, float size, bool make);
  // Returns a copy of a texture that shows only a sector of it: `amount` is its part of a full turn (see SectorOf()).
  // If `amount` is negative, the sector is counterclockwise. Returns nullptr if the textures already take too much
  // memory.
  TexturePtr Sector(const Texture& whole, float amount);

  struct Large {
    std::shared_ptr<const LargePicture> picture;  // the store keeps the picture while this pointer exists
    TexturePtr texture;                           // nullptr until the picture was first drawn
    bool final;                                   // whether no better texture is on its way
  };
  // Returns the best texture so far for showing a large picture on this many pixels. Doesn't wait for a better one,
  // unless BeginFrame() was called with `patient` = true. `shown` is the texture that was shown last, or nullptr. It is
  // returned again while a better texture is still being sent to the graphics card.
  Large OfLarge(const PicturePtr& picture, vec2 pixels, const TexturePtr& shown);

 private:
  struct Key {
    std::weak_ptr<const Resource> owner;  // distinguishes `resource` from a destroyed one that had the same address
    const Resource* resource;
    ivec2 pixels{0};
    float scale = 0;
    std::string text;
    FontStyle style;
    Color color;
    float thickening = 0;
    bool operator==(const Key& other) const;
  };
  struct KeyHash {
    std::size_t operator()(const Key& key) const;
  };
  template <class T>
  struct Entry {
    std::shared_ptr<T> value;
    std::int64_t lastUsed = 0;
  };

  template <class Draw>
  TexturePtr findOrMake(Key key, bool make, Draw draw);
  float affordable(vec2 pixels) const;
  TexturePtr keep(Texture texture);
  void sweep(std::int64_t since);

  Output& output;
  std::unordered_map<Key, Entry<const Texture>, KeyHash> textures;
  std::unordered_map<Key, Entry<LargePicture>, KeyHash> largePictures;
  std::int64_t frame = 0;
  bool patient = false;
  bool awaitsPicture = false;
  std::chrono::steady_clock::duration spent{};  // on making textures in this frame
  std::size_t madePixels = 0;                   // since sweep() last removed unused textures
  // The pixels of all textures but those of large pictures. Shared, because textures may outlive the store.
  std::shared_ptr<std::int64_t> heldPixels = std::make_shared<std::int64_t>(0);
};

}  // namespace platform

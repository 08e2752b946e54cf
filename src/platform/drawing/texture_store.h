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

  // A frame that is `patient` has all the time that its textures need.
  void BeginFrame(bool patient);
  // Whether this frame goes without a large picture that is still being drawn.
  bool AwaitsPicture() const { return awaitsPicture; }
  // Whether this frame can still afford to make a texture for which a less sharp one could stand in.
  bool HasTime() const;

  // Without `make`: none when it isn't there yet.
  TexturePtr Of(const PicturePtr& picture, ivec2 pixels, float borderScale, bool make);
  TexturePtr Of(const Painter::Run& run, float size, bool make);
  // See SectorOf(); none when there is no room for it.
  TexturePtr Sector(const Texture& whole, float amount);

  struct Large {
    std::shared_ptr<const LargePicture> picture;  // kept for as long as somebody holds this
    TexturePtr texture;                           // none before it was first drawn
    bool final;                                   // no better one is on its way
  };
  // Never waits, unless the frame is patient. `shown` stands in while a better one is on its way to the graphics card.
  Large OfLarge(const PicturePtr& picture, vec2 pixels, const TexturePtr& shown);

 private:
  struct Key {
    std::weak_ptr<const Resource> owner;  // a picture or font that is gone leaves its address to another one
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
  std::size_t madePixels = 0;                   // since the last sweep
  // Of all textures that there are, but for those of large pictures. They may outlive the store.
  std::shared_ptr<std::int64_t> heldPixels = std::make_shared<std::int64_t>(0);
};

}  // namespace platform

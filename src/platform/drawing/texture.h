#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/drawing/painter.h"

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Texture;

namespace platform {

// A picture or a run of text at one size, where the renderer can draw it.
struct Texture {
  SDL_Texture* sdl = nullptr;
  std::shared_ptr<const bool> alive;  // its renderer takes it along when it goes
  ivec2 size{0};
  float fontSize = 0;  // of a text
  vec2 origin{0};      // of a text: from its upper left corner to the start of the baseline
  bool opaque = false;
  mutable std::int64_t lastShown = 0;

  ~Texture();
};
using TexturePtr = std::shared_ptr<const Texture>;

// All textures, each made when it is first needed, and kept for a while when nobody shows it any more.
class TextureStore {
 public:
  explicit TextureStore(SDL_Renderer* renderer) : renderer(renderer) {}
  ~TextureStore() { *alive = false; }

  // None when it isn't there yet: see Draw().
  TexturePtr Find(const PicturePtr& picture, ivec2 pixels, float borderScale) const;
  TexturePtr Draw(const PicturePtr& picture, ivec2 pixels, float borderScale);
  TexturePtr Text(const Painter::Run& run, float size);

  // The same in memory, to be changed before it is drawn; colours are multiplied by their opacity.
  struct Pixels {
    std::shared_ptr<const SDL_Surface> surface;
    vec2 origin{0};
  };
  Pixels DrawPixels(const PicturePtr& picture, ivec2 pixels, float borderScale);
  Pixels TextPixels(const Painter::Run& run, float size);

  std::shared_ptr<Texture> Upload(SDL_Surface* surface) const;

  // Forgets what nobody holds and nobody showed since that frame.
  void Sweep(std::int64_t frame);

 private:
  struct Key {
    std::weak_ptr<const Resource> owner;  // a picture or font that is gone leaves its address to another one
    const Resource* resource;
    ivec2 pixels;
    float scale;
    std::string text;
    FontStyle style;
    Color color;
    float thickening = 0;
    bool operator==(const Key& other) const;
  };
  struct KeyHash {
    std::size_t operator()(const Key& key) const;
  };
  static Key keyOf(const PicturePtr& picture, ivec2 pixels, float borderScale);
  static Key keyOf(const Painter::Run& run, float size);

  SDL_Renderer* renderer;
  std::shared_ptr<bool> alive = std::make_shared<bool>(true);
  std::unordered_map<Key, TexturePtr, KeyHash> textures;
  std::unordered_map<Key, Pixels, KeyHash> pixels;
};

}  // namespace platform

#include "platform/drawing/texture.h"

#include <SDL.h>

#include "platform/drawing/raster.h"
#include "platform/drawing/warp.h"
#include "runtime/log.h"

namespace platform {
namespace {

bool isOpaque(const SDL_Surface& surface) {
  for (int y = 0; y < surface.h; ++y) {
    const auto* line =
        reinterpret_cast<const std::uint32_t*>(static_cast<const char*>(surface.pixels) + y * surface.pitch);
    for (int x = 0; x < surface.w; ++x)
      if (line[x] < 0xff000000) return false;
  }
  return true;
}

SurfacePtr drawRun(const Painter::Run& run, float size, vec2& origin) {
  int ascent = 0;
  SurfacePtr letters = DrawText(*run.font, run.text, size, run.style, run.color, ascent);
  origin = {0, ascent};
  if (!letters || run.thickening <= 0) return letters;
  SurfacePtr thick = Thickened(*letters, run.thickening * size / run.size, run.color);
  origin += static_cast<float>(thick->w - letters->w) / 2;
  return thick;
}

}  // namespace

Texture::~Texture() {
  if (sdl && *alive) SDL_DestroyTexture(sdl);
}

bool TextureStore::Key::operator==(const Key& other) const {
  return resource == other.resource && pixels == other.pixels && scale == other.scale && style == other.style &&
         color == other.color && thickening == other.thickening && text == other.text &&
         !owner.owner_before(other.owner) && !other.owner.owner_before(owner);
}

std::size_t TextureStore::KeyHash::operator()(const Key& key) const {
  std::size_t hash = std::hash<const void*>()(key.resource) ^ std::hash<std::string>()(key.text);
  for (const float number : {static_cast<float>(key.pixels.x), static_cast<float>(key.pixels.y), key.scale, key.color.r,
                             key.color.g, key.color.b})
    hash = hash * 31 + std::hash<float>()(number);
  return hash;
}

TextureStore::Key TextureStore::keyOf(const PicturePtr& picture, ivec2 pixels, float borderScale) {
  if (picture->border == vec4(0)) borderScale = 0;
  return {picture, picture.get(), pixels, borderScale, {}, {}, {}};
}

TextureStore::Key TextureStore::keyOf(const Painter::Run& run, float size) {
  // Drawn in its colour: that is faster than tinting it in each frame.
  return {run.font,
          run.font.get(),
          ivec2(0),
          size,
          run.text,
          run.style,
          {run.color.r, run.color.g, run.color.b},
          run.thickening / run.size};
}

TexturePtr TextureStore::Find(const PicturePtr& picture, ivec2 pixels, float borderScale) const {
  const auto found = textures.find(keyOf(picture, pixels, borderScale));
  return found == textures.end() ? nullptr : found->second;
}

TexturePtr TextureStore::Draw(const PicturePtr& picture, ivec2 pixels, float borderScale) {
  TexturePtr& texture = textures[keyOf(picture, pixels, borderScale)];
  if (!texture) texture = Upload(DrawPicture(*picture, pixels, borderScale).get());
  return texture;
}

TexturePtr TextureStore::Text(const Painter::Run& run, float size) {
  TexturePtr& texture = textures[keyOf(run, size)];
  if (!texture) {
    vec2 origin;
    const SurfacePtr surface = drawRun(run, size, origin);
    const std::shared_ptr<Texture> drawn = Upload(surface.get());
    drawn->fontSize = size;
    drawn->origin = origin;
    texture = drawn;
  }
  return texture;
}

TextureStore::Pixels TextureStore::DrawPixels(const PicturePtr& picture, ivec2 size, float borderScale) {
  Pixels& known = pixels[keyOf(picture, size, borderScale)];
  if (!known.surface) known.surface = Premultiplied(DrawPicture(*picture, size, borderScale));
  return known;
}

TextureStore::Pixels TextureStore::TextPixels(const Painter::Run& run, float size) {
  Pixels& known = pixels[keyOf(run, size)];
  if (!known.surface) known.surface = Premultiplied(drawRun(run, size, known.origin));
  return known;
}

std::shared_ptr<Texture> TextureStore::Upload(SDL_Surface* surface) const {
  auto texture = std::make_shared<Texture>();
  if (!surface) {
    LogError("A picture can't be drawn: {}", SDL_GetError());
    return texture;
  }
  texture->sdl = SDL_CreateTextureFromSurface(renderer, surface);
  texture->alive = alive;
  texture->size = {surface->w, surface->h};
  texture->opaque = isOpaque(*surface);
  SDL_SetTextureScaleMode(texture->sdl, SDL_ScaleModeLinear);
  return texture;
}

void TextureStore::Sweep(std::int64_t frame) {
  std::erase_if(textures,
                [&](const auto& entry) { return entry.second.use_count() == 1 && entry.second->lastShown < frame; });
  // They cost a moment to make again, and each is large.
  pixels.clear();
}

}  // namespace platform

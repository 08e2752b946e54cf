#include "platform/drawing/texture_store.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "platform/drawing/output.h"
#include "runtime/log.h"

namespace platform {
namespace {

// A texture that nobody holds is dropped when nobody has asked for it in this many frames, or sooner if many new ones
// are made, or if textures take half of `mostPixels`.
constexpr std::int64_t textureLife = 300;
constexpr std::size_t pixelsBetweenSweeps = 4'000'000;

// The maximum number of pixels in all textures together, without those of large pictures. What is shown at a time needs
// only a small part of this. Near the limit, new textures are less sharp, so that a template that asks for huge
// pictures or letters can't fill the memory.
constexpr std::int64_t mostPixels = 64'000'000;
// Like `mostPixels`, but for the textures of large pictures.
constexpr std::int64_t mostLargePixels = 100'000'000;

constexpr std::chrono::milliseconds timeForSharpening{3};

// The widest outline that is drawn for a text, in pixels. The time for it grows with the square of the width. A wider
// one is drawn smaller and then enlarged, which looks the same.
constexpr float widestOutline = 16;

Texture drawRun(const Painter::Run& run, float size) {
  int ascent = 0;
  SurfacePtr letters = DrawText(*run.font, run.text, size, run.style, run.color, ascent);
  // DrawText() returns nullptr for characters without a width.
  if (!letters) letters = CreateSurface(ivec2(1));
  const int width = letters->w;
  if (run.thickening > 0) letters = Thickened(*letters, run.thickening * size / run.size, run.color);
  Texture texture(Premultiplied(std::move(letters)));
  texture.fontSize = size;
  texture.origin = vec2(0, ascent) + static_cast<float>(texture.size.x - width) / 2;
  return texture;
}

}  // namespace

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

void TextureStore::BeginFrame(bool isPatient) {
  patient = isPatient;
  awaitsPicture = false;
  spent = {};
  const bool isFull = madePixels > pixelsBetweenSweeps || *heldPixels > mostPixels / 2;
  if (++frame % textureLife == 0 || isFull) sweep(frame - (isFull ? 2 : textureLife));
}

bool TextureStore::HasTime() const { return patient || spent < timeForSharpening; }

template <class Draw>
TexturePtr TextureStore::findOrMake(Key key, bool make, Draw draw) {
  auto found = textures.find(key);
  if (found == textures.end()) {
    if (!make) return nullptr;
    const auto start = std::chrono::steady_clock::now();
    TexturePtr texture;
    CatchAndLog([&] { texture = keep(draw()); });
    // If drawing fails, an empty texture is kept, so that the error is logged only once.
    if (!texture) texture = keep(Texture(CreateSurface(ivec2(1))));
    spent += std::chrono::steady_clock::now() - start;
    madePixels += static_cast<std::size_t>(texture->size.x) * texture->size.y;
    found = textures.try_emplace(std::move(key), std::move(texture)).first;
  }
  found->second.lastUsed = frame;
  return found->second.value;
}

// Returns the factor by which to scale a texture of this size, so that it takes at most a quarter of the pixels that
// textures may still use.
float TextureStore::affordable(vec2 pixels) const {
  const auto room = static_cast<float>(std::max<std::int64_t>((mostPixels - *heldPixels) / 4, 1));
  return std::min(std::sqrt(room / pixels.x / pixels.y), 1.0f);
}

TexturePtr TextureStore::keep(Texture texture) {
  const std::int64_t pixels = std::int64_t{texture.size.x} * texture.size.y;
  *heldPixels += pixels;
  texture.room = {nullptr, [held = heldPixels, pixels](std::nullptr_t) { *held -= pixels; }};
  return std::make_shared<Texture>(std::move(texture));
}

TexturePtr TextureStore::Of(const PicturePtr& picture, ivec2 pixels, float borderScale, bool make) {
  if (picture->border == vec4(0)) borderScale = 0;
  return findOrMake({picture, picture.get(), pixels, borderScale}, make, [&] {
    const float part = affordable(pixels);
    const ivec2 size = glm::max(vec2(pixels) * part, 1.0f);
    return Texture(borderScale == 0 ? picture->source->DrawMultiplied(picture->crop, size)
                                    : Premultiplied(DrawPicture(*picture, size, borderScale * part)));
  });
}

TexturePtr TextureStore::Sector(const Texture& whole, float amount) {
  if (affordable(whole.size) < 1) return nullptr;
  return keep(Texture(SectorOf(*whole.pixels, std::abs(amount), amount < 0)));
}

TexturePtr TextureStore::Of(const Painter::Run& run, float size, bool make) {
  const Color ink{run.color.r, run.color.g, run.color.b};
  return findOrMake({run.font, run.font.get(), ivec2(0), size, run.text, run.style, ink, run.thickening / run.size},
                    make, [&] {
                      float drawn = size;
                      if (run.thickening > 0) drawn = std::min(drawn, widestOutline * run.size / run.thickening);
                      drawn *= affordable({run.font->Width(run.text, drawn, run.style) + 1, drawn});
                      return drawRun(run, std::max(drawn, 1.0f));
                    });
}

TextureStore::Large TextureStore::OfLarge(const PicturePtr& picture, vec2 pixels, const TexturePtr& shown) {
  auto& [large, lastUsed] = largePictures[{picture, picture.get()}];
  if (!large) large = std::make_shared<LargePicture>(*picture, output.LargestTexture());
  lastUsed = frame;
  large->Collect(/*wait=*/false);
  std::int64_t largePixels = 0;
  for (const auto& [key, entry] : largePictures) largePixels += entry.value->Pixels();
  const bool mayGrow = largePixels < mostLargePixels;
  TexturePtr best = large->For(pixels, mayGrow);
  while (patient && large->UnderWay()) {
    large->Collect(/*wait=*/true);
    best = large->For(pixels, mayGrow);
  }
  if (best && !patient && !output.Prepare(*best)) {
    const TexturePtr standIn = shown ? shown : large->Coarse();
    // The coarsest texture shows little more than the picture's colors, so the picture still counts as missing.
    awaitsPicture |= standIn == large->Coarse();
    return {large, standIn, false};
  }
  awaitsPicture |= !best && large->UnderWay();
  return {large, best, !large->UnderWay()};
}

void TextureStore::sweep(std::int64_t since) {
  madePixels = 0;
  const auto unused = [](const auto& entry, std::int64_t since) {
    return entry.value.use_count() == 1 && entry.lastUsed < since;
  };
  std::erase_if(textures, [&](const auto& entry) { return unused(entry.second, since); });
  // A picture that is still being drawn is kept, because its destructor would wait for that.
  std::erase_if(largePictures, [&](auto& entry) {
    entry.second.value->Collect(/*wait=*/false);
    return unused(entry.second, frame - textureLife) && !entry.second.value->UnderWay();
  });
}

}  // namespace platform

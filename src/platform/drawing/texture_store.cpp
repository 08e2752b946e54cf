#include "platform/drawing/texture_store.h"

#include <SDL.h>

#include <utility>

#include "platform/drawing/output.h"
#include "runtime/log.h"

namespace platform {
namespace {

// Textures that nobody held or asked for in so many frames are forgotten; sooner when many new ones are made.
constexpr std::int64_t textureLife = 300;
constexpr std::size_t pixelsBetweenSweeps = 4'000'000;

constexpr std::chrono::milliseconds timeForSharpening{3};

Texture drawRun(const Painter::Run& run, float size) {
  int ascent = 0;
  SurfacePtr letters = DrawText(*run.font, run.text, size, run.style, run.color, ascent);
  // Characters without a width have no picture.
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
  spent = {};
  if (++frame % textureLife == 0 || madePixels > pixelsBetweenSweeps) sweep();
}

bool TextureStore::HasTime() const { return patient || spent < timeForSharpening; }

template <class Draw>
TexturePtr TextureStore::findOrMake(Key key, bool make, Draw draw) {
  auto found = textures.find(key);
  if (found == textures.end()) {
    if (!make) return nullptr;
    const auto start = std::chrono::steady_clock::now();
    TexturePtr texture;
    CatchAndLog([&] { texture = std::make_shared<Texture>(draw()); });
    // What can't be drawn is told once.
    if (!texture) texture = std::make_shared<Texture>(CreateSurface(ivec2(1)));
    spent += std::chrono::steady_clock::now() - start;
    madePixels += static_cast<std::size_t>(texture->size.x) * texture->size.y;
    found = textures.try_emplace(std::move(key), std::move(texture)).first;
  }
  found->second.lastUsed = frame;
  return found->second.value;
}

TexturePtr TextureStore::Of(const PicturePtr& picture, ivec2 pixels, float borderScale, bool make) {
  if (picture->border == vec4(0)) borderScale = 0;
  return findOrMake({picture, picture.get(), pixels, borderScale}, make, [&] {
    return Texture(borderScale == 0 ? picture->source->DrawMultiplied(picture->crop, pixels)
                                    : Premultiplied(DrawPicture(*picture, pixels, borderScale)));
  });
}

TexturePtr TextureStore::Of(const Painter::Run& run, float size, bool make) {
  const Color ink{run.color.r, run.color.g, run.color.b};
  return findOrMake({run.font, run.font.get(), ivec2(0), size, run.text, run.style, ink, run.thickening / run.size},
                    make, [&] { return drawRun(run, size); });
}

TextureStore::Large TextureStore::OfLarge(const PicturePtr& picture, vec2 pixels, const TexturePtr& shown) {
  auto& [large, lastUsed] = largePictures[{picture, picture.get()}];
  if (!large) large = std::make_shared<LargePicture>(*picture, output.LargestTexture());
  lastUsed = frame;
  large->Collect(/*wait=*/false);
  TexturePtr best = large->For(pixels);
  while (patient && large->UnderWay()) {
    large->Collect(/*wait=*/true);
    best = large->For(pixels);
  }
  if (best && !patient && !output.Prepare(*best)) return {large, shown ? shown : large->Coarse(), false};
  return {large, best, !large->UnderWay()};
}

void TextureStore::sweep() {
  const std::int64_t since = frame - (madePixels > pixelsBetweenSweeps ? 2 : textureLife);
  madePixels = 0;
  const auto unused = [](const auto& entry, std::int64_t since) {
    return entry.value.use_count() == 1 && entry.lastUsed < since;
  };
  std::erase_if(textures, [&](const auto& entry) { return unused(entry.second, since); });
  // Dropping one that is under way would wait for it.
  std::erase_if(largePictures, [&](auto& entry) {
    entry.second.value->Collect(/*wait=*/false);
    return unused(entry.second, frame - textureLife) && !entry.second.value->UnderWay();
  });
}

}  // namespace platform

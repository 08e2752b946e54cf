#include "platform/drawing/card_output.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <glm/matrix.hpp>
#include <vector>

#include "platform/drawing/four_pixels.h"
#include "runtime/log.h"

namespace platform {
namespace {

// How many pixels are sent to the graphics card at once, which takes a few milliseconds.
constexpr int pixelsAtOnce = 2'000'000;
constexpr int mostCells = 96;

SDL_Rect cardRect(const Rect& rect) {
  return {static_cast<int>(rect.x), static_cast<int>(rect.y), static_cast<int>(rect.width),
          static_cast<int>(rect.height)};
}

SDL_BlendMode overMultiplied() {
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// Returns where to cut a tilted texture into cells along an axis, as fractions of its length. The graphics card maps a
// texture evenly within each triangle, as if all of it were equally far away. So a texture that is tilted more needs
// more cells to keep the error below a quarter of a pixel. The outermost cells are a pixel wide and fade out, for a
// soft edge.
std::vector<float> cutsAlong(const glm::mat3& toScreen, int axis, float near) {
  const vec3 corners[] = {toScreen[2], toScreen[2] + toScreen[0], toScreen[2] + toScreen[1], toScreen * vec3(1)};
  const auto [nearest, furthest] = std::ranges::minmax(corners, {}, [](vec3 corner) { return corner.z; });
  int cells = mostCells;
  float halfPixel = 0;
  if (nearest.z > near) {
    const auto lengthTo = [&](vec3 end) { return glm::distance(vec2(corners[0]) / corners[0].z, vec2(end) / end.z); };
    const float longer = std::max(lengthTo(corners[1]), lengthTo(corners[2]));
    cells = static_cast<int>(
        std::clamp(std::ceil(std::sqrt(longer * (furthest.z / nearest.z - 1))), 1.0f, float{mostCells}));
    halfPixel = 0.5f / std::max(lengthTo(corners[1 + axis]), 1.0f);
  }
  std::vector<float> cuts{-halfPixel};
  for (int cut = 0; cut <= cells; ++cut)
    cuts.push_back(std::lerp(halfPixel, 1 - halfPixel, static_cast<float>(cut) / static_cast<float>(cells)));
  cuts.push_back(1 + halfPixel);
  return cuts;
}

// Returns the visible part of a tilted piece, and a little more, as fractions of the piece. The rest of the piece isn't
// painted.
Rect shownPartOf(const Piece& piece) {
  const glm::mat3 toPiece = glm::inverse(*piece.toScreen);
  vec2 low(1), high(0);
  for (const vec2 corner : {vec2(0, 0), vec2(1, 0), vec2(0, 1), vec2(1, 1)}) {
    const vec3 back = toPiece * vec3(piece.target.Min() + corner * piece.target.Size(), 1);
    if (back.z <= 0) return {0, 0, 1, 1};  // the piece's plane can't be seen at this corner, so paint all
    low = glm::min(low, vec2(back) / back.z);
    high = glm::max(high, vec2(back) / back.z);
  }
  const vec2 more = (high - low) / 50.0f;
  return Rect::Between(glm::max(low - more, 0.0f), glm::min(high + more, 1.0f));
}

void cutIntoTriangles(const Piece& piece, ScreenMesh& mesh) {
  const Rect shown = shownPartOf(piece);
  const glm::mat3 toScreen =
      *piece.toScreen * glm::mat3(vec3(shown.width, 0, 0), vec3(0, shown.height, 0), vec3(shown.Min(), 1));
  const vec2 unit = piece.source.Size() / vec2(piece.texture->size);
  const vec2 start = piece.source.Min() / vec2(piece.texture->size) + shown.Min() * unit;
  const std::vector<float> across = cutsAlong(toScreen, 0, piece.near);
  const std::vector<float> down = cutsAlong(toScreen, 1, piece.near);
  const auto corner = [&](std::size_t column, std::size_t row) -> ScreenMesh::Corner {
    const vec2 part(across[column], down[row]);
    const bool outermost = column == 0 || row == 0 || column + 1 == across.size() || row + 1 == down.size();
    return {toScreen * vec3(part, 1), outermost ? Tint{} : piece.tint, start + part * shown.Size() * unit};
  };
  mesh.vertices.clear();
  for (std::size_t row = 1; row < down.size(); ++row) {
    for (std::size_t column = 1; column < across.size(); ++column) {
      const ScreenMesh::Corner first = corner(column - 1, row - 1), last = corner(column, row);
      mesh.Add(first, corner(column, row - 1), last, piece.near);
      mesh.Add(first, last, corner(column - 1, row), piece.near);
    }
  }
}

}  // namespace

CardOutput::CardOutput(SDL_Renderer* renderer) : card(renderer, SDL_DestroyRenderer) {}

int CardOutput::LargestTexture() const {
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(card.get(), &info);
  return info.max_texture_width > 0 ? std::min(info.max_texture_width, info.max_texture_height) : 4096;
}

bool CardOutput::Prepare(const Texture& texture) {
  const ivec2 size = texture.size;
  if (texture.linesOnCard == size.y) return true;
  if (texture.linesOnCard == 0) {
    SDL_Texture* const created =
        SDL_CreateTexture(card.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, size.x, size.y);
    if (!created) {
      LogError("The graphics card refuses a picture: {}", SDL_GetError());
      texture.linesOnCard = size.y;
      return true;
    }
    // A renderer destroys its textures itself when it is destroyed.
    texture.onCard.reset(created, [owner = std::weak_ptr(card)](SDL_Texture* gone) {
      if (!owner.expired()) SDL_DestroyTexture(gone);
    });
    SDL_SetTextureBlendMode(created, overMultiplied());
    SDL_SetTextureScaleMode(created, SDL_ScaleModeLinear);
  }
  const SDL_Rect lines{0, texture.linesOnCard, size.x, std::min(pixelsAtOnce / size.x, size.y - texture.linesOnCard)};
  SDL_UpdateTexture(texture.onCard.get(), &lines, LineOf(*texture.pixels, lines.y), texture.pixels->pitch);
  texture.linesOnCard += lines.h;
  if (texture.linesOnCard < size.y) return false;
  if (lines.y > 0) texture.pixels.reset();
  return true;
}

// Paints the whole frame, not only the changed areas, because the graphics card doesn't keep the previous frame.
void CardOutput::Paint(std::span<const Layer> layers, std::span<const Rect>) {
  SDL_SetRenderDrawBlendMode(card.get(), overMultiplied());
  for (const Layer& layer : layers) {
    const SDL_Rect clip = cardRect(layer.bounds);
    SDL_RenderSetClipRect(card.get(), &clip);
    if (layer.pieces) {
      for (const Piece& piece : *layer.pieces)
        if (piece.target.width > 0) paint(piece);
    } else {
      SDL_SetRenderDrawColor(card.get(), layer.stamp >> 16 & 0xff, layer.stamp >> 8 & 0xff, layer.stamp & 0xff, 255);
      SDL_RenderFillRect(card.get(), &clip);
    }
  }
}

void CardOutput::paint(const Piece& piece) {
  SDL_Texture* texture = nullptr;
  if (piece.texture) {
    while (!Prepare(*piece.texture)) {
    }
    texture = piece.texture->onCard.get();
    if (!texture) return;
  }
  if (!piece.mesh.vertices.empty()) return paint(piece.mesh, texture);
  if (piece.toScreen) {
    cutIntoTriangles(piece, tilted);
    return paint(tilted, texture);
  }
  const SDL_Rect from = cardRect(piece.source), to = cardRect(piece.target);
  const auto [red, green, blue, opacity] = piece.tint;
  if (texture) {
    SDL_SetTextureColorMod(texture, red, green, blue);
    SDL_SetTextureAlphaMod(texture, opacity);
    SDL_RenderCopy(card.get(), texture, &from, &to);
  } else {
    SDL_SetRenderDrawColor(card.get(), red, green, blue, opacity);
    SDL_RenderFillRect(card.get(), &to);
  }
}

void CardOutput::paint(const ScreenMesh& mesh, SDL_Texture* texture) {
  if (mesh.vertices.empty()) return;
  const ScreenMesh::Vertex& first = mesh.vertices.front();
  constexpr int stride = sizeof first;
  SDL_RenderGeometryRaw(card.get(), texture, &first.position.x, stride,
                        reinterpret_cast<const SDL_Color*>(first.tint.data()), stride, &first.texture.x, stride,
                        static_cast<int>(mesh.vertices.size()), nullptr, 0, 0);
}

void CardOutput::Present() { SDL_RenderPresent(card.get()); }

SurfacePtr CardOutput::Read() {
  ivec2 size{0};
  SDL_GetRendererOutputSize(card.get(), &size.x, &size.y);
  SurfacePtr copy = CreateSurface(size);
  if (SDL_RenderReadPixels(card.get(), nullptr, copy->format->format, copy->pixels, copy->pitch) != 0) return nullptr;
  return copy;
}

void CardOutput::SetVerticalSync(bool on) { SDL_RenderSetVSync(card.get(), on); }

}  // namespace platform

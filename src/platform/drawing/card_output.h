#pragma once

#include "platform/drawing/output.h"

struct SDL_Renderer;

namespace platform {

// Paints with a graphics card: always the whole frame, and tilted or turned pictures as triangles.
class CardOutput final : public Output {
 public:
  // Takes ownership of the renderer.
  explicit CardOutput(SDL_Renderer* renderer);

  void Paint(std::span<const Layer> layers, std::span<const Rect> changed) override;
  void Present() override;
  SurfacePtr Read() override;
  void Resize(ivec2) override {}
  int LargestTexture() const override;
  bool Prepare(const Texture& texture) override;

  void SetVerticalSync(bool on);

 private:
  void paint(const Piece& piece);
  void paint(const ScreenMesh& mesh, SDL_Texture* texture);

  std::shared_ptr<SDL_Renderer> card;
  ScreenMesh tilted;  // kept to reuse its memory
};

}  // namespace platform

#pragma once

#include "platform/drawing/output.h"

struct SDL_Renderer;

namespace platform {

// Paints with a graphics card: whole frames, and what is tilted or turned as triangles.
class CardOutput final : public Output {
 public:
  // It owns the renderer from now on.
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
  ScreenMesh tilted;  // kept for its memory
};

}  // namespace platform

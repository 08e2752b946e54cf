#pragma once

#include "platform/drawing/output.h"
#include "platform/drawing/thread_pool.h"

struct SDL_Window;

namespace platform {

// Paints without a graphics card. Only the areas that have changed are painted. A large area is divided into bands,
// which are painted on several cores.
//
// The computed pixels of large stretched or tilted pictures are kept. They are used again until the picture is moved or
// replaced, even if its tint changes.
class MemoryOutput final : public Output {
 public:
  // Without a window the frames stay in memory.
  MemoryOutput(SDL_Window* window, ivec2 size) : window(window), frame(CreateSurface(size)) {}

  void Paint(std::span<const Layer> layers, std::span<const Rect> changed) override;
  void Present() override;
  SurfacePtr Read() override;
  void Resize(ivec2 size) override { frame = CreateSurface(size); }
  int LargestTexture() const override { return 1 << 14; }
  bool Prepare(const Texture&) override { return true; }

 private:
  SDL_Window* const window;
  SurfacePtr frame;
  std::vector<Rect> painted;
  ThreadPool threads;
};

}  // namespace platform

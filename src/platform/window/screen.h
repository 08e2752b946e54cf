#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "platform/app.h"
#include "platform/drawing/output.h"
#include "platform/drawing/renderer.h"
#include "platform/window/window.h"

struct SDL_Cursor;
struct SDL_Window;
union SDL_Event;

namespace platform {

// 46 for "4.60 (build 7)", 32 for "OpenGL ES GLSL ES 3.20"; 0 without such a number.
int ShaderLevelOf(std::string_view languageVersion);

// The one window, or the picture in memory.
class Screen final : public Window {
 public:
  explicit Screen(const Options& options);
  ~Screen() override;

  void Draw();
  // Takes over a size that was asked for.
  void ApplySize();
  void HandleEvent(const SDL_Event& event);
  // Those that have come and are yet to be handled, in their order.
  std::vector<SDL_Event> events;
  // From the window's own points, with y downwards, to pixels.
  vec2 ToPixels(vec2 point) const;
  // A fraction of the window, from its upper left corner.
  vec2 FractionToPixels(vec2 fraction) const;

  ivec2 Size() const override { return size; }
  bool FullScreen() const override;
  Rect SafeArea() const override;
  GraphicsFacts Graphics() const override { return graphics; }
  float DotsPerInch() const override;
  std::vector<Resolution> Resolutions() const override;
  void Resize(ivec2 wanted, bool fullScreen) override;
  bool VerticalSync() const override { return verticalSync; }
  void SetVerticalSync(bool on) override;
  void KeepAwake(bool on) override;
  void KeepLandscape(bool on) override;
  void ShowCursor(bool visible) override;
  void SetCursor(PicturePtr picture, vec2 hotSpot) override;
  void SetTextInput(bool on, const Rect& field) override;
  bool KeyboardVisible() const override;
  void SavePicture(const std::filesystem::path& file) override;

 private:
  struct Pending {
    ivec2 size;
    bool fullScreen;
    long density = 0;  // of the window in percent, when it was asked for
  };
  void createRenderer();
  ivec2 windowPixels() const;
  ivec2 windowPoints() const;
  void setSize(ivec2 wanted);

  SDL_Window* window = nullptr;
  std::unique_ptr<Output> output;
  std::unique_ptr<Renderer> renderer;
  ivec2 size{0};
  std::optional<Pending> pending;
  GraphicsFacts graphics;
  bool verticalSync = false;
  bool fillsScreen;  // without a window
  const bool paints;
  PicturePtr cursorPicture;
  vec2 cursorHotSpot{0};
  SDL_Cursor* cursor = nullptr;
};

}  // namespace platform

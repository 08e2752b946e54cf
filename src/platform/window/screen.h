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

// Returns 46 for "4.60 (build 7)", 32 for "OpenGL ES GLSL ES 3.20", and 0 if there is no such number.
int ShaderLevelOf(std::string_view languageVersion);

// The program's only window. In a headless program, the frames are drawn to a picture in memory instead.
class Screen final : public Window {
 public:
  explicit Screen(const Options& options);
  ~Screen() override;

  void Draw();
  // Applies the size that Resize() has asked for, if any.
  void ApplySize();
  void HandleEvent(const SDL_Event& event);
  // The events that have arrived but weren't handled yet, in their order.
  std::vector<SDL_Event> events;
  // Converts a position in the window's points, with y downwards, to pixels from the lower left corner.
  vec2 ToPixels(vec2 point) const;
  // Like ToPixels(), but the position is a fraction of the window's size, from its upper left corner.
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
    long density = 0;  // pixels per point, in percent, when the size was last requested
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
  bool keepsAwake = false;
  bool hasFocus = true;
  bool fillsScreen;  // what FullScreen() returns if there is no window; otherwise, it asks SDL
  const bool paints;
  PicturePtr cursorPicture;
  vec2 cursorHotSpot{0};
  SDL_Cursor* cursor = nullptr;
};

}  // namespace platform

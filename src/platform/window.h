#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "platform/geometry.h"
#include "runtime/event.h"

namespace platform {

// The window that the program draws in; without a screen, the picture in memory that takes its place.
class Window {
 public:
  virtual ~Window() = default;
  static Window& Main();

  struct Resolution {
    ivec2 size{0};
    int refreshRate = 0;
  };

  virtual ivec2 Size() const = 0;  // in pixels
  virtual bool FullScreen() const = 0;
  // 0 when unknown.
  virtual float DotsPerInch() const = 0;
  // What does the drawing, such as "opengl" or "software".
  virtual std::string GraphicsName() const = 0;
  // Those of the full screen, from small to large; the last one is its own.
  virtual std::vector<Resolution> Resolutions() const = 0;
  // Takes effect between two frames.
  virtual void Resize(ivec2 size, bool fullScreen) = 0;

  // Before and after the size changes.
  Event<> OnResizing;
  Event<> OnResized;

  virtual void SetTitle(const std::string& title) = 0;
  virtual void ShowCursor(bool visible) = 0;
  // While it is on, typed characters arrive, and phones show their keyboard.
  virtual void SetTextInput(bool on) = 0;
  virtual bool KeyboardVisible() const = 0;

  // Writes the last frame as a PNG file. Throws when that fails.
  virtual void SavePicture(const std::filesystem::path& file) = 0;
};

}  // namespace platform

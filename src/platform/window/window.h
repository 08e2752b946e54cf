#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "platform/geometry.h"
#include "runtime/event.h"

namespace platform {

class Picture;

// What draws the frames.
struct GraphicsFacts {
  std::string name;  // of the graphics card, or "software"
  bool accelerated = false;
  int largestPicture = 0;  // in pixels each way; 0: there is no limit
  // What the driver doesn't tell is empty, or 0.
  std::string version;  // of the driver, in its own words
  int memoryMB = 0;
  int shaderLevel = 0;  // the version of the shading language: 46 for 4.6
  int tier = 0;         // the class of the card, which no driver tells
  // Whether another thread than the loop's draws. None does.
  bool multiThreaded = false;
};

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
  // The part that no notch or rounded corner covers, in pixels from the lower left corner.
  virtual Rect SafeArea() const = 0;
  virtual GraphicsFacts Graphics() const = 0;
  // 0 when unknown.
  virtual float DotsPerInch() const = 0;
  // Those of the full screen, from small to large; the last one is its own.
  virtual std::vector<Resolution> Resolutions() const = 0;
  // Takes effect between two frames.
  virtual void Resize(ivec2 size, bool fullScreen) = 0;

  // Before and after the size changes.
  Event<> OnResizing;
  Event<> OnResized;

  // Whether a frame waits for the screen to be ready. Off at first.
  virtual bool VerticalSync() const = 0;
  virtual void SetVerticalSync(bool on) = 0;
  // Keeps the screen from going dark while nobody touches anything. Off at first.
  virtual void KeepAwake(bool on) = 0;
  // A phone that is held upright doesn't turn the picture then.
  virtual void KeepLandscape(bool on) = 0;
  // From 0 (low) to 2 (high). Drawing is the same at each: it is for scenes that show more or less by it.
  int qualityLevel = 2;

  virtual void ShowCursor(bool visible) = 0;
  // The picture that the mouse shows as, and the pixel of it that points, from its upper left corner. None: the
  // system's own arrow. Setting the same again costs nothing.
  virtual void SetCursor(std::shared_ptr<const Picture> picture, vec2 hotSpot = vec2(0)) = 0;
  // While it is on, typed characters arrive, and phones show their keyboard. An input method, as Japanese needs it,
  // opens at the field, which is given in pixels from the lower left corner.
  virtual void SetTextInput(bool on, const Rect& field = {}) = 0;
  // Whether the device's keyboard shows on its screen. TextInput::Status() tells how it was left.
  virtual bool KeyboardVisible() const = 0;

  // Writes the last frame as a PNG file, after waiting until all its pictures are sharp. Throws when that fails.
  virtual void SavePicture(const std::filesystem::path& file) = 0;
};

}  // namespace platform

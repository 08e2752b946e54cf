#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "platform/geometry.h"
#include "runtime/event.h"

namespace platform {

class Picture;

// The graphics card, or the software, that draws the frames.
struct GraphicsFacts {
  std::string name;  // of the graphics card, or "software"
  bool accelerated = false;
  int largestPicture = 0;  // the largest width and height in pixels; 0 if there is no limit
  // The following values are empty or 0 if the driver doesn't report them.
  std::string version;  // of the driver, in its own words
  int memoryMB = 0;
  int shaderLevel = 0;  // the version of the shading language: 46 for 4.6
  int tier = 0;         // the class of the card; always 0, because no driver reports it
  // Whether frames are drawn by another thread than that of the loop. This is always false.
  bool multiThreaded = false;
};

// The window that the program draws in. In a headless program, a picture in memory takes its place.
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
  // Returns the resolutions for the full screen, from small to large. The last one is the screen's own.
  virtual std::vector<Resolution> Resolutions() const = 0;
  // Takes effect between two frames.
  virtual void Resize(ivec2 size, bool fullScreen) = 0;

  // Before and after the size changes.
  Event<> OnResizing;
  Event<> OnResized;

  // Whether a frame waits for the screen to be ready. Off at first.
  virtual bool VerticalSync() const = 0;
  virtual void SetVerticalSync(bool on) = 0;
  // Keeps the screen from going dark while the window has the focus, even if nobody touches anything. Off at first.
  virtual void KeepAwake(bool on) = 0;
  // While this is on, a phone that is held upright doesn't turn the picture.
  virtual void KeepLandscape(bool on) = 0;
  // From 0 (low) to 2 (high). At 0, there are no particles. Scenes can also use it to show more or less.
  int qualityLevel = 2;

  virtual void ShowCursor(bool visible) = 0;
  // Sets the picture of the mouse pointer; nullptr is the system's own arrow. `hotSpot` is the pixel that points, from
  // the picture's upper left corner. Setting the same pointer again costs nothing.
  virtual void SetCursor(std::shared_ptr<const Picture> picture, vec2 hotSpot = vec2(0)) = 0;
  // While text input is on, typed characters arrive, and phones show their keyboard. An input method, such as that for
  // Japanese, opens at `field`, which is in pixels from the lower left corner.
  virtual void SetTextInput(bool on, const Rect& field = {}) = 0;
  // Returns whether the device shows a keyboard on its screen. After it has closed, TextInput::Status() returns how the
  // typing ended.
  virtual bool KeyboardVisible() const = 0;

  // Writes the last frame as a PNG file, after waiting until all its pictures are sharp. Throws when that fails.
  virtual void SavePicture(const std::filesystem::path& file) = 0;
};

}  // namespace platform

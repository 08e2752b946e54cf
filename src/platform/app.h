#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "platform/content/content.h"
#include "platform/input/input_script.h"
#include "platform/input/input_state.h"
#include "platform/window/window.h"
#include "runtime/loop.h"

namespace platform {

struct Options {
  std::string title = "Vorn";
  ivec2 size{1280, 720};
  bool fullScreen = false;
  // Runs without window and sound. The same frames are drawn into memory, and the clock is simulated, so waiting takes
  // no time.
  bool headless = false;
  // If false, frames are arranged and react to the pointer as usual, but they aren't painted. Only a frame that is
  // saved as a picture is painted. This is for long runs without a window.
  bool paints = true;
  // The folder content/. If this path is empty, Content::FindFolder() looks for the folder.
  std::filesystem::path content;
  // A link into the program, which is handled as if the user had followed it: see Device::OnLink.
  std::string link;
  // A token that signs the user in, as a launcher passes it.
  std::string token;
  // All other arguments of the command line.
  std::vector<std::string> arguments;
  // The indices in `argv` of links and tokens, which are as secret as passwords. The caller can erase them there.
  std::vector<int> secrets;

  // If this isn't 0, the program quits after this many frames.
  int frames = 0;
  // If this isn't empty, the last frame is written to this PNG file when the program ends.
  std::filesystem::path picture;

  // Reads --headless, --fullscreen, --size=1280x720, --content=FOLDER, --link=ADDRESS, --token=TOKEN or -t TOKEN,
  // --frames=N and --picture=FILE. A link or a token may also be the next argument, or follow without "=". Throws
  // std::invalid_argument for a value that makes no sense; its message contains no link or token.
  static Options FromCommandLine(int argc, const char* const* argv);
};

// The first object that a program creates: the main loop, with the window, the content and the input devices. Only one
// can exist at a time, on the main thread.
//
//   int main(int argc, char** argv) {
//     platform::Platform platform(platform::Options::FromCommandLine(argc, argv));
//     platform::LoadScene("Menus");
//     platform.Run();
//   }
class Platform {
 public:
  explicit Platform(Options options);
  ~Platform();
  static Platform& Main();
  // Like Main(), but returns nullptr if there is no Platform.
  static Platform* Find();

  const Options& Settings() const { return options; }
  Loop& MainLoop() { return loop; }
  Content& AllContent() { return content; }
  Window& MainWindow();

  // The state of all input devices in this frame.
  const InputState& Input() const { return input; }
  // Simulated input, in addition to that of the real devices.
  InputScript& Script() { return script; }
  // Whether the first finger on the screen also moves the mouse and holds its left button.
  bool touchesDriveMouse = true;
  // If false, a finger that touches the screen while another one is down is ignored.
  bool multiTouch = true;

  // Runs frames until somebody quits, or until Settings().frames have run.
  void Run();
  // Ends the program after this frame, unless a listener refuses. Closing the window does the same.
  void Quit();
  // Passed to the listeners of OnQuitting. A listener that has to ask the user first, or to save something, sets
  // `refused`, and calls Quit() again when that is done.
  struct QuitRequest {
    bool refused = false;
  };
  Event<QuitRequest&> OnQuitting;
  Event<bool> OnFocus;
  Event<bool> OnPause;
  Event<> OnLowMemory;

  // Runs frames until Script() has been played to its end, and one more.
  void RunScript();

  // Raised in each frame between the late updates and drawing, after all canvases were fitted to the screen. Listeners
  // arrange rectangles.
  Event<> OnLayout;

 private:
  void readInput();
  void readDevices();
  void driveMouse();
  void draw();

  Options options;
  Content content;
  std::unique_ptr<class Screen> screen;
  InputState input;
  InputScript script;
  bool quit = false;
  bool mouseIsFinger = false;
  // Owns all scenes. Declared after everything that they use, so that they are destroyed first.
  Loop loop;
  std::vector<Subscription> subscriptions;
};

// Returns whether the program runs without window and sound; false if there is no Platform.
inline bool RunsHeadless() { return Platform::Find() && Platform::Find()->Settings().headless; }

}  // namespace platform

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
  // No window and no sound: the same frames are drawn into memory, and the clock doesn't wait.
  bool headless = false;
  // Off: frames are arranged and can be pointed at as ever, but painted only when a picture of one is saved. For long
  // runs without a window.
  bool paints = true;
  // Where content/ lies: beside the program, else above it, unless it is given.
  std::filesystem::path content;
  // An address that leads into the program, as if the user had followed it: see Device::OnLink.
  std::string link;
  // A sign-in, as a launcher hands it over.
  std::string token;
  // What the command line held besides.
  std::vector<std::string> arguments;
  // The places at which it held links and tokens, which are keys.
  std::vector<int> secrets;

  // The program quits after so many frames; 0: it doesn't.
  int frames = 0;
  // Where the last frame is written as a PNG file when the program ends; empty: nowhere.
  std::filesystem::path picture;

  // Reads --headless, --fullscreen, --size=1280x720, --content=FOLDER, --link=ADDRESS, --token=TOKEN or -t TOKEN,
  // --frames=N and --picture=FILE. The value of a link or a token may also be the next argument, or follow at once.
  // Throws std::invalid_argument for a value that makes no sense; what it says names no secret.
  static Options FromCommandLine(int argc, const char* const* argv);
};

// What a program makes first: the loop, with the window, the content and the input devices at it. There is one at a
// time, on the main thread.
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
  // The same, or none: for what also works without one.
  static Platform* Find();

  const Options& Settings() const { return options; }
  Loop& MainLoop() { return loop; }
  Content& AllContent() { return content; }
  Window& MainWindow();

  // What the devices do in this frame.
  const InputState& Input() const { return input; }
  // Plays on top of the real devices.
  InputScript& Script() { return script; }
  // The first finger is also the mouse, with the left button held.
  bool touchesDriveMouse = true;
  // While it is off, a finger counts only if no other one is down when it comes.
  bool multiTouch = true;

  // Runs frames until somebody quits.
  void Run();
  // Ends the program after this frame, unless a listener refuses. Closing the window does the same.
  void Quit();
  // Whoever has to ask or to save first refuses, and quits again when that is done.
  struct QuitRequest {
    bool refused = false;
  };
  Event<QuitRequest&> OnQuitting;
  Event<bool> OnFocus;
  Event<bool> OnPause;
  Event<> OnLowMemory;

  // Runs frames until the script has been played, and one more.
  void RunScript();

  // Between the late updates and drawing, when all canvases fit the screen: the time to arrange rectangles.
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
  // Destroyed first, with all scenes, while there still is everything that they use.
  Loop loop;
  std::vector<Subscription> subscriptions;
};

// Whether nothing is to be seen or heard of this program.
inline bool RunsHeadless() { return Platform::Find() && Platform::Find()->Settings().headless; }

}  // namespace platform

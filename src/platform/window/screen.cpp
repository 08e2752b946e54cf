#include "platform/window/screen.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <string_view>

#include "platform/drawing/card_output.h"
#include "platform/drawing/memory_output.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace platform {
namespace {

// The smallest window in which all text can be read. With its frame, it fits into half of a screen that is 1920 pixels
// wide.
constexpr ivec2 leastWindow{940, 528};

Window* mainWindow = nullptr;

void check(bool succeeded) {
  if (!succeeded) throw std::runtime_error(SDL_GetError());
}

void askOpenGL(GraphicsFacts& facts) {
  constexpr unsigned cardName = 0x1F01, version = 0x1F02, languageVersion = 0x8B8C, memoryKB = 0x9047;
  const auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
  const auto getNumber = reinterpret_cast<void (*)(unsigned, int*)>(SDL_GL_GetProcAddress("glGetIntegerv"));
  if (!getString || !getNumber) return;
  if (const char* text = getString(cardName)) facts.name = text;
  if (const char* text = getString(version)) facts.version = text;
  if (const char* text = getString(languageVersion)) facts.shaderLevel = ShaderLevelOf(text);
  int kilobytes = 0;
  if (SDL_GL_ExtensionSupported("GL_NVX_gpu_memory_info")) getNumber(memoryKB, &kilobytes);
  facts.memoryMB = kilobytes / 1024;
}

// Describes the graphics card that this renderer uses, or the software that draws instead.
GraphicsFacts factsOf(SDL_Renderer* target) {
  SDL_RendererInfo info{};
  check(target && SDL_GetRendererInfo(target, &info) == 0);
  GraphicsFacts facts{info.name, (info.flags & SDL_RENDERER_ACCELERATED) != 0, info.max_texture_width};
  if (facts.name.starts_with("opengl")) askOpenGL(facts);
  return facts;
}

// Returns whether the machine may have a graphics card. Asking SDL takes half a second if there is only an emulated
// one.
bool mayHaveCard() {
#if defined(__linux__) && !defined(__ANDROID__)
  return std::ranges::any_of(std::array{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"},
                             [](const char* device) { return std::filesystem::exists(device); });
#else
  return true;
#endif
}

// Returns whether the processor only emulates this graphics card, which is slower than drawing without one.
bool isPlayed(std::string_view card) {
  return card.find("llvmpipe") != card.npos || card.find("softpipe") != card.npos || card.find("SWR") != card.npos;
}

// Returns a renderer that uses a graphics card, or nullptr if the processor is faster. An emulated card is only used if
// SDL_RENDER_DRIVER names a driver, or on Wayland, which shows nothing without a card.
SDL_Renderer* openCard(SDL_Window* window) {
  const bool named = SDL_GetHint(SDL_HINT_RENDER_DRIVER) || SDL_GetCurrentVideoDriver() == std::string_view("wayland");
  SDL_Renderer* const card =
      named || mayHaveCard() ? SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED) : nullptr;
  if (!card) return nullptr;
  if (const GraphicsFacts facts = factsOf(card); facts.accelerated && (named || !isPlayed(facts.name))) return card;
  SDL_DestroyRenderer(card);
  return nullptr;
}

// Limits a size to that of the screen, because the user can't reach what is outside.
ivec2 fitting(ivec2 size, int display) {
  SDL_Rect screen;
  return SDL_GetDisplayBounds(display, &screen) == 0 ? glm::min(size, ivec2(screen.w, screen.h)) : size;
}

// Whether a window of this size, with its frame, fills the desktop or would reach under its panels.
bool fillsDesktop(SDL_Window* window, ivec2 size, int display) {
  // The size of the window's frame, which is 0 without a window manager. The largest size so far is kept, because the
  // window has no frame while it fills the screen.
  static ivec2 frame(0);
  int top = 0, left = 0, bottom = 0, right = 0;
  SDL_PumpEvents();  // SDL learns the frame of a new window from these events
  SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
  frame = glm::max(frame, ivec2(left + right, top + bottom));
  SDL_Rect screen, desktop{};
  if (frame.y == 0 || SDL_GetDisplayBounds(display, &screen) != 0) return false;
  // X11 has only one usable area for all monitors together. If this area leaves out a large part of this monitor, the
  // reason can't be the desktop's panels. Then the whole monitor counts as usable.
  SDL_GetDisplayUsableBounds(display, &desktop);
  if (desktop.w < screen.w * 5 / 6 || desktop.h < screen.h * 5 / 6) desktop = screen;
  const ivec2 whole = size + frame, room(desktop.w, desktop.h);
  return whole == room || whole.x > room.x || whole.y > room.y;
}

void setIcon(SDL_Window* window) {
  const PicturePtr icon = Content::Main().Find<Picture>("art/icon");
  if (icon) SDL_SetWindowIcon(window, DrawPicture(*icon, ivec2(128), 0).get());
}

}  // namespace

int ShaderLevelOf(std::string_view languageVersion) {
  const std::size_t point = languageVersion.find('.');
  if (point == languageVersion.npos || point == 0 || point + 1 == languageVersion.size()) return 0;
  const char major = languageVersion[point - 1], minor = languageVersion[point + 1];
  return SDL_isdigit(major) && SDL_isdigit(minor) ? (major - '0') * 10 + (minor - '0') : 0;
}

Window& Window::Main() {
  if (!mainWindow) throw std::logic_error("The window is used before there is any");
  return *mainWindow;
}

Screen::Screen(const Options& options) : size(options.size), fillsScreen(options.fullScreen), paints(options.paints) {
  if (!options.headless) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");  // else unfinished text of an input method is invisible
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // else some desktops lose their effects
    check(SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) == 0);
    size = fitting(size, 0);
    // The window is hidden until the renderer exists, because SDL may create the window again for a graphics card. SDL
    // also forgets the window's smallest size then, so that is set later.
    const Uint32 flags = SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                         (options.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    window =
        SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y, flags);
    check(window);
    setIcon(window);
    SDL_StopTextInput();
    SDL_EnableScreenSaver();
  }
  createRenderer();
  if (window) {
    const ivec2 least = glm::min(leastWindow, windowPoints());
    SDL_SetWindowMinimumSize(window, least.x, least.y);
    SDL_ShowWindow(window);
    if (!options.fullScreen && fillsDesktop(window, windowPoints(), 0)) SDL_MaximizeWindow(window);
  }
  mainWindow = this;
}

Screen::~Screen() {
  mainWindow = nullptr;
  // Destroying the renderer has to wait until large pictures are drawn. The window is hidden first, because it would
  // look frozen.
  if (window) SDL_HideWindow(window);
  renderer.reset();
  output.reset();
  if (window) {
    SDL_FreeCursor(cursor);
    SDL_DestroyWindow(window);
    SDL_Quit();
  }
}

void Screen::createRenderer() {
  renderer.reset();
  output.reset();
  if (window) size = windowPixels();
  if (SDL_Renderer* const card = window ? openCard(window) : nullptr) {
    graphics = factsOf(card);
    output = std::make_unique<CardOutput>(card);
  } else {
    // Makes SDL copy each finished frame directly to the window. Without this hint, the frame would still go through an
    // emulated graphics card.
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    graphics = {"software"};
    output = std::make_unique<MemoryOutput>(window, size);
  }
  SetVerticalSync(verticalSync);
  renderer = std::make_unique<Renderer>(*output);
}

ivec2 Screen::windowPixels() const {
  ivec2 pixels = size;
  SDL_GetWindowSizeInPixels(window, &pixels.x, &pixels.y);
  return pixels;
}

// Returns the size of the window in the desktop's points, each of which may be several pixels.
ivec2 Screen::windowPoints() const {
  ivec2 points = size;
  if (window) SDL_GetWindowSize(window, &points.x, &points.y);
  return points;
}

void Screen::Draw() {
  if (!paints) return renderer->Arrange(size);
  if (renderer->Draw(size)) output->Present();
}

void Screen::Resize(ivec2 wanted, bool fullScreen) { pending = Pending{glm::max(wanted, ivec2(1)), fullScreen}; }

void Screen::ApplySize() {
  if (!pending) return;
  // Until the window is visible, Wayland assumes the density of the densest screen. If the real density is different,
  // the size, which is in pixels, is requested again.
  const long density = window ? std::lround(100.0 * windowPixels().x / windowPoints().x) : 100;
  const Pending wanted = *pending;
  const bool isAsked = wanted.density == density;
  pending->density = density;
  if ((wanted.density && !isAsked) || runtime::Clock::Main().FrameCount() > 60) pending.reset();
  if (isAsked) return;
  fillsScreen = wanted.fullScreen;
  if (!window) return setSize(wanted.size);
  SDL_SetWindowFullscreen(window, wanted.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  if (wanted.fullScreen) return;
  const int display = SDL_GetWindowDisplayIndex(window);
  const vec2 points = vec2(wanted.size) * vec2(windowPoints()) / vec2(windowPixels());
  const ivec2 fits = fitting(glm::round(points), display);
  if (fillsDesktop(window, fits, display)) return SDL_MaximizeWindow(window);
  // A maximized window would ignore the new size, and SDL wouldn't report that.
  if (SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED) SDL_RestoreWindow(window);
  SDL_SetWindowSize(window, fits.x, fits.y);
  SDL_SetWindowPosition(window, SDL_WINDOWPOS_CENTERED_DISPLAY(display), SDL_WINDOWPOS_CENTERED_DISPLAY(display));
}

void Screen::setSize(ivec2 wanted) {
  if (wanted == size) return;
  OnResizing.Raise();
  size = wanted;
  output->Resize(size);
  renderer->Forget();
  OnResized.Raise();
}

void Screen::HandleEvent(const SDL_Event& event) {
  if (event.type == SDL_RENDER_DEVICE_RESET || event.type == SDL_RENDER_TARGETS_RESET) createRenderer();
  if (event.type != SDL_WINDOWEVENT) return;
  if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) setSize(windowPixels());
  if (event.window.event == SDL_WINDOWEVENT_EXPOSED) renderer->Forget();
  const bool comes = event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED;
  if (!comes && event.window.event != SDL_WINDOWEVENT_FOCUS_LOST) return;
  hasFocus = comes;
  KeepAwake(keepsAwake);
}

vec2 Screen::ToPixels(vec2 point) const { return FractionToPixels(point / vec2(windowPoints())); }

vec2 Screen::FractionToPixels(vec2 fraction) const { return vec2(fraction.x, 1 - fraction.y) * vec2(size); }

bool Screen::FullScreen() const { return window ? SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN : fillsScreen; }

// SDL keeps its window clear of notches and rounded corners, so the whole window is safe.
Rect Screen::SafeArea() const { return Rect::Between(vec2(0), size); }

float Screen::DotsPerInch() const {
  float dots = 0;
  if (!window || SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dots, nullptr, nullptr) != 0) return 0;
  return dots;
}

std::vector<Window::Resolution> Screen::Resolutions() const {
  std::vector<Resolution> all;
  if (!window) return {{size, 60}};
  const int display = SDL_GetWindowDisplayIndex(window);
  SDL_DisplayMode mode;
  for (int i = SDL_GetNumDisplayModes(display) - 1; i >= 0; --i)
    if (SDL_GetDisplayMode(display, i, &mode) == 0) all.push_back({{mode.w, mode.h}, mode.refresh_rate});
  if (SDL_GetDesktopDisplayMode(display, &mode) == 0) {
    const Resolution own{{mode.w, mode.h}, mode.refresh_rate};
    std::erase_if(
        all, [&](const Resolution& other) { return other.size == own.size && other.refreshRate == own.refreshRate; });
    all.push_back(own);
  }
  return all;
}

void Screen::SetVerticalSync(bool on) {
  verticalSync = on;
  if (auto* card = dynamic_cast<CardOutput*>(output.get())) card->SetVerticalSync(on);
}

void Screen::KeepAwake(bool on) {
  keepsAwake = on;
  if (window) (on && hasFocus) ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Screen::KeepLandscape(bool on) {
  if (!window) return;
  SDL_SetHint(SDL_HINT_ORIENTATIONS, on ? "LandscapeLeft LandscapeRight" : "");
  // A phone reads the hint again when its window becomes resizable.
  SDL_SetWindowResizable(window, SDL_FALSE);
  SDL_SetWindowResizable(window, SDL_TRUE);
}

void Screen::ShowCursor(bool visible) {
  if (window) SDL_ShowCursor(visible ? SDL_ENABLE : SDL_DISABLE);
}

void Screen::SetCursor(PicturePtr picture, vec2 hotSpot) {
  if (!window || (picture == cursorPicture && hotSpot == cursorHotSpot)) return;
  cursorPicture = std::move(picture);
  cursorHotSpot = hotSpot;
  SDL_Cursor* const old = std::exchange(cursor, nullptr);
  if (cursorPicture) {
    const SurfacePtr pixels = DrawPicture(*cursorPicture, cursorPicture->Size(), 0);
    cursor = SDL_CreateColorCursor(pixels.get(), static_cast<int>(hotSpot.x), static_cast<int>(hotSpot.y));
    if (!cursor) LogWarning("The cursor {} can't be shown: {}", cursorPicture->Path(), SDL_GetError());
  }
  SDL_SetCursor(cursor ? cursor : SDL_GetDefaultCursor());
  SDL_FreeCursor(old);
}

void Screen::SetTextInput(bool on, const Rect& field) {
  if (!window) return;
  if (!on) return SDL_StopTextInput();
  const vec2 scale = vec2(windowPoints()) / vec2(size);
  const ivec2 corner(vec2(field.x, static_cast<float>(size.y) - field.Max().y) * scale), extent(field.Size() * scale);
  const SDL_Rect place{corner.x, corner.y, extent.x, extent.y};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}

bool Screen::KeyboardVisible() const { return window && SDL_IsScreenKeyboardShown(window); }

void Screen::SavePicture(const std::filesystem::path& file) {
  renderer->DrawSharp(size);
  const SurfacePtr frame = output->Read();
  output->Present();
  check(frame && IMG_SavePNG(frame.get(), file.c_str()) == 0);
}

}  // namespace platform

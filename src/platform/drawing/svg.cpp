/*
 * Parses SVG text with librsvg and renders parts of it into SDL surfaces through cairo. The
 * constructor settles the picture's size in pixels, and Draw() lays the whole picture out at that
 * size, so `part` is in the same units. Errors of the library leave as std::runtime_error.
 */
#include "platform/drawing/svg.h"

#include <SDL.h>
#include <librsvg/rsvg.h>

#include <stdexcept>
#include <string>

namespace platform {
namespace {

[[noreturn]] void throwSvgError(GError* error) {
  const std::string reason = error ? error->message : "The SVG file can't be drawn";
  g_clear_error(&error);
  throw std::runtime_error(reason);
}

}  // namespace

Svg::Svg(std::string_view text) {
  GError* error = nullptr;
  RsvgHandle* const file = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
  if (!file) throwSvgError(error);
  handle.reset(file, g_object_unref);
  rsvg_handle_set_dpi(file, 96);

  RsvgRectangle box{};
  // If the file gives no size that converts to pixels, such as a width in percent, the viewBox
  // supplies it.
  if (!rsvg_handle_get_intrinsic_size_in_pixels(file, &box.width, &box.height))
    rsvg_handle_get_intrinsic_dimensions(file, nullptr, nullptr, nullptr, nullptr, nullptr, &box);
  size = {box.width, box.height};
  if (size.x <= 0 || size.y <= 0) throw std::runtime_error("The SVG file has no size");
}

void Svg::Draw(const Rect& part, SDL_Surface& surface) const {
  cairo_surface_t* const target = cairo_image_surface_create_for_data(
      static_cast<unsigned char*>(surface.pixels), CAIRO_FORMAT_ARGB32, surface.w, surface.h, surface.pitch);
  cairo_t* const brush = cairo_create(target);
  // A point is shifted first and then scaled: with a part 50 wide on a surface 200 wide, part.x +
  // 10 lands at pixel 40.
  cairo_scale(brush, surface.w / double{part.width}, surface.h / double{part.height});
  cairo_translate(brush, -part.x, -part.y);
  const RsvgRectangle whole{0, 0, size.x, size.y};
  GError* error = nullptr;
  const bool drawn = rsvg_handle_render_document(static_cast<RsvgHandle*>(handle.get()), brush, &whole, &error);
  cairo_destroy(brush);
  cairo_surface_destroy(target);
  if (!drawn) throwSvgError(error);
}

}  // namespace platform

// Measures a frame of 1280 by 720 with a tilted board, 500 pictures and 100 texts, drawn without a graphics card. It
// may take at most one and a half times as long as SDL alone needs for the same surfaces. Also measures a frame in
// which nothing changed.

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "platform/app.h"
#include "platform/drawing/painter.h"
#include "platform/drawing/raster.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/world_views.h"
#include "runtime/scene.h"

namespace platform {
namespace {

// Times frames of one scene under different changes, next to a yardstick that draws similar
// content with bare SDL calls. Board builds the scene and runs a first frame, so the loops that
// reuse a Board start with everything drawn once. The yardstick takes positions, texts and the
// camera from the same helpers and the same Board, but prepares its textures and triangles before
// its loop. Each remaining benchmark changes one thing, or nothing, before it runs a frame.
constexpr int pictureCount = 500;
constexpr int textCount = 100;
constexpr float textSize = 18;

class Label final : public Drawable {
 public:
  explicit Label(std::string text) : text(std::move(text)) {}

 private:
  void draw(Painter& painter) override { painter.Text(font, text, {0, 0}, textSize); }

  std::string text;
  // Loaded when the label is made, so draw doesn't have to look it up.
  FontPtr font = Content::Main().Load<Font>("fonts/body");
};

// Lays the pictures out in 25 columns and 20 rows. Picture 27 is in column 2 of row 1, at (-5,
// -3.6), and the last one is at (6, 3.6). Callers use the second number as the world's z.
vec2 placeOf(int picture) {
  return {static_cast<float>(picture % 25) * 0.5f - 6, static_cast<float>(picture / 25) * 0.4f - 4};
}
// Ten columns and ten rows, counted from the bottom left. Text 99 starts at (1135, 650), so its
// box of 100 by 20 still fits into 1280 by 720.
vec2 placeOfText(int text) {
  return {static_cast<float>(text % 10) * 125 + 10, static_cast<float>(text / 10) * 70 + 20};
}
std::string textOf(int text) { return "Warriors: " + std::to_string(text); }

// The scene that all of these benchmarks draw.
struct Board {
  Board() {
    Scene& scene = platform.MainLoop().AllScenes().Active();
    SceneObject& eye = scene.Create("Camera");
    TransformOf(eye).SetPosition({0, 9.6f, -8.6f});
    TransformOf(eye).SetRotation(Euler({50, 0, 0}));
    camera = &eye.Add<Camera>();
    camera->fieldOfView = 42;

    SceneObject& board = scene.Create("Board");
    TransformOf(board).SetRotation(Euler({90, 0, 0}));
    board.Add<WorldPicture>().SetShown(Content::Main().Load<Picture>("gallery/board"));
    for (int i = 0; i < pictureCount; ++i) {
      SceneObject& piece = scene.Create("Piece");
      TransformOf(piece).SetPosition({placeOf(i).x, 0, placeOf(i).y});
      // The same tilt as the camera's, so the pieces face it squarely while the board lies flat.
      // This is why the yardstick can draw them as upright rectangles.
      TransformOf(piece).SetRotation(Euler({50, 0, 0}));
      auto& picture = piece.Add<WorldPicture>();
      picture.SetShown(Content::Main().Load<Picture>("gallery/pawn"));
      picture.sortingOrder = 1;
      pieces.push_back(&piece);
    }
    SceneObject& canvas = scene.Create("Canvas");
    // Equal to the size of the yardstick's surface, so placeOfText means the same place in both.
    canvas.Add<Canvas>().designSize = {1280, 720};
    for (int i = 0; i < textCount; ++i) {
      SceneObject& text = canvas.CreateChild("Text");
      RectOf(text).Place({0, 0}, {0, 0}, placeOfText(i), {100, 20});
      text.Add<Label>(textOf(i));
    }
    platform.MainLoop().RunFrame();
  }

  static Options Headless() {
    Options options;
    options.headless = true;
    return options;
  }

  // Declared first, so it exists before the constructor's body uses it. The pointers below refer
  // to objects of its scene and are valid only as long as it lives.
  Platform platform{Headless()};
  Camera* camera;
  std::vector<SceneObject*> pieces;
};

void SdlAloneDrawsTheBoard(benchmark::State& state) {
  Board board;
  // The renderer draws into this surface, so the surface has to outlive it.
  const SurfacePtr surface(SDL_CreateRGBSurfaceWithFormat(0, 1280, 720, 32, SDL_PIXELFORMAT_ARGB8888));
  SDL_Renderer* const renderer = SDL_CreateSoftwareRenderer(surface.get());

  struct Piece {
    SDL_Texture* texture;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
  };
  std::vector<Piece> pieces;
  // Cuts a picture into a grid and stores its triangles. placeAt turns a part of the picture, from
  // (0, 0) at the bottom left to (1, 1), into a place on the screen with y pointing up.
  const auto add = [&](SDL_Texture* texture, int columns, int rows, auto&& placeAt) {
    Piece piece{texture, {}, {}};
    for (int row = 0; row <= rows; ++row) {
      for (int column = 0; column <= columns; ++column) {
        const vec2 part(static_cast<float>(column) / static_cast<float>(columns),
                        static_cast<float>(row) / static_cast<float>(rows));
        const vec2 place = placeAt(part);
        // SDL counts y downwards on the screen and in textures, so both are flipped.
        piece.vertices.push_back({{place.x, 720 - place.y}, {255, 255, 255, 255}, {part.x, 1 - part.y}});
        // The last row and column only close the cells before them and start none of their own.
        if (row == rows || column == columns) continue;
        // With 32 columns, the cell at row 1 and column 2 has corner 35 and above 68, which gives
        // the triangles 35, 36, 69 and 35, 69, 68.
        const int corner = row * (columns + 1) + column;
        const int above = corner + columns + 1;
        piece.indices.insert(piece.indices.end(), {corner, corner + 1, above + 1, corner, above + 1, above});
      }
    }
    pieces.push_back(std::move(piece));
  };
  const auto upload = [&](const SurfacePtr& pixels, SDL_BlendMode blend) {
    SDL_Texture* const texture = SDL_CreateTextureFromSurface(renderer, pixels.get());
    SDL_SetTextureBlendMode(texture, blend);
    return texture;
  };

  Content& content = Content::Main();
  // Comes first because later pieces are drawn over earlier ones. SDL stretches a texture evenly
  // across each triangle, without perspective, so the tilted board needs many small cells to look
  // right.
  add(upload(DrawPicture(*content.Load<Picture>("gallery/board"), {1600, 1000}, 0), SDL_BLENDMODE_BLEND), 32, 32,
      [&](vec2 part) { return vec2(board.camera->WorldToScreen({part.x * 16 - 8, 0, part.y * 10 - 5})); });
  const PicturePtr pawn = content.Load<Picture>("gallery/pawn");
  const ivec2 pawnSize(44, 55);
  SDL_Texture* const pawnTexture = upload(DrawPicture(*pawn, pawnSize, 0), SDL_BLENDMODE_BLEND);
  for (int i = 0; i < pictureCount; ++i) {
    const vec2 foot = glm::round(vec2(board.camera->WorldToScreen({placeOf(i).x, 0, placeOf(i).y})));
    // Puts the picture's pivot on the rounded foot. A pivot of (0.5, 0) would make it reach 22
    // pixels to each side and 55 up.
    add(pawnTexture, 1, 1, [&](vec2 part) { return foot + (part - pawn->pivot) * vec2(pawnSize); });
  }
  for (int i = 0; i < textCount; ++i) {
    int ascent = 0;
    const SurfacePtr text = DrawText(*content.Load<Font>("fonts/body"), textOf(i), textSize, {}, {}, ascent);
    add(upload(text, SDL_BLENDMODE_BLEND), 1, 1,
        [&](vec2 part) { return placeOfText(i) + part * vec2(text->w, text->h); });
  }

  for (auto _ : state) {
    SDL_SetRenderDrawColor(renderer, 20, 20, 20, 255);
    SDL_RenderClear(renderer);
    for (const Piece& piece : pieces)
      SDL_RenderGeometry(renderer, piece.texture, piece.vertices.data(), static_cast<int>(piece.vertices.size()),
                         piece.indices.data(), static_cast<int>(piece.indices.size()));
    // SDL may hold drawing calls back until now, so presenting has to be part of the measured
    // time.
    SDL_RenderPresent(renderer);
  }
  // This also frees the textures that were made with the renderer.
  SDL_DestroyRenderer(renderer);
}
BENCHMARK(SdlAloneDrawsTheBoard)->Unit(benchmark::kMillisecond);

// The background changes each time, so the whole window is drawn again.
void TheWholeBoardIsDrawn(benchmark::State& state) {
  Board board;
  for (auto _ : state) {
    // Switches between two values, such as 0.2 and 0.8. A start value of 0.5 would never change.
    board.camera->background.r = 1 - board.camera->background.r;
    board.platform.MainLoop().RunFrame();
  }
}
BENCHMARK(TheWholeBoardIsDrawn)->Unit(benchmark::kMillisecond);

void TheCameraMoves(benchmark::State& state) {
  Board board;
  float away = 0;
  for (auto _ : state) {
    // Alternates between 0.1 and 0, so the camera is somewhere else in each frame.
    TransformOf(*board.camera).SetPosition({away = 0.1f - away, 9.6f, -8.6f});
    board.platform.MainLoop().RunFrame();
  }
}
BENCHMARK(TheCameraMoves)->Unit(benchmark::kMillisecond);

void OnePieceMoves(benchmark::State& state) {
  Board board;
  float away = 0;
  for (auto _ : state) {
    // Piece 250 starts at (-6, 0) in the middle row. The first step takes it to x = 0.5, and from
    // then on it alternates between 0 and 0.5.
    TransformOf(*board.pieces[250]).SetPosition({away = 0.5f - away, 0, 0});
    board.platform.MainLoop().RunFrame();
  }
}
BENCHMARK(OnePieceMoves)->Unit(benchmark::kMillisecond);

void NothingChanges(benchmark::State& state) {
  Board board;
  for (auto _ : state) board.platform.MainLoop().RunFrame();
}
BENCHMARK(NothingChanges)->Unit(benchmark::kMillisecond);

void FromStartToFirstFrame(benchmark::State& state) {
  // The Board is destroyed in each round too, so shutting down counts as well.
  for (auto _ : state) Board board;
}
BENCHMARK(FromStartToFirstFrame)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace platform

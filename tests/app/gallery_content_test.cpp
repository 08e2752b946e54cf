// Reads every file of content/ as what it is, and builds and inspects every template and scene.

#include <SDL.h>

#include <algorithm>
#include <cctype>

#include "foundation/localization/locale_text.h"
#include "foundation/localization/localizer.h"
#include "platform/animation/animator_controller.h"
#include "platform/content/palette.h"
#include "platform/device/device.h"
#include "platform/drawing/raster.h"
#include "platform/input/input_bindings.h"
#include "platform/platform_test.h"
#include "platform/scene/canvas.h"
#include "platform/sound/audio_library.h"
#include "platform/ui/state_look.h"
#include "platform/ui/text_styles.h"
#include "support/gallery/gallery_client.h"
#include "support/inspection/exhibit.h"
#include "support/inspection/flaws.h"
#include "support/temporary_folder.h"

namespace platform {
namespace {

using testing::IsEmpty;

// Runs while the tests are being registered, before a fixture exists, and so finds the folder
// itself instead of asking a Content object. The paths are relative to that folder and have
// forward slashes on every platform. They are sorted because a directory is listed in no fixed
// order.
std::vector<std::string> AllContentFiles() {
  const std::filesystem::path root = Content::FindFolder();
  std::vector<std::string> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
    if (entry.is_regular_file()) files.push_back(entry.path().lexically_relative(root).generic_string());
  std::ranges::sort(files);
  return files;
}

// Gives each content file a test and a platform of its own. Whatever is logged above plain
// messages is collected in `complaints`, and the test expects none at its end.
class ContentTest : public testing::TestWithParam<std::string> {
 protected:
  ContentTest() {
    gallery::RegisterAll();
    inspection::LoadEnglishTexts();
  }
  // The localizer is not a member and outlives the fixture, so its texts must not leak into the
  // next test.
  ~ContentTest() override { L::Localizer().Clear(); }

  void CheckPicture() {
    const PicturePtr picture = content.Load<Picture>(path);
    const SurfacePtr drawn = DrawPicture(*picture, {32, 32}, 0);
    // Reads the surface as 1024 pixels in one run, which requires rows of 32 * 4 = 128 bytes
    // without padding.
    const std::span pixels(static_cast<const std::uint32_t*>(drawn->pixels), 32 * 32);
    // The top byte is the alpha: 0x00FFFFFF counts as nothing, 0x01000000 as something.
    EXPECT_TRUE(std::ranges::any_of(pixels, [](std::uint32_t pixel) { return pixel >> 24; })) << "It shows nothing";
  }

  // Picks the loader by path first and by the members of the outermost object after that. The
  // loaded values are dropped, since the check is that loading neither throws nor logs a
  // complaint.
  void CheckJson() {
    const std::string text = Content::ReadFile(file);
    const JsonReader reader(text);
    CheckTextKeys(reader);
    if (file.stem() == "sheet") {
      // A sheet is loaded by its folder: "art/birds/sheet" becomes "art/birds".
      content.Load<PictureSheet>(path.substr(0, path.rfind('/')));
    } else if (path.starts_with("fonts/")) {
      content.Load<Font>(path);
    } else if (path == "ui/palette") {
      content.Load<Palette>(path);
    } else if (path == "ui/text_styles") {
      content.Load<TextStyles>(path);
    } else if (path == "ui/input") {
      content.Load<InputBindings>(path);
    } else if (HasAnyOf(reader, {"Normal"})) {
      content.Load<ControlStyle>(path);
    } else if (HasAnyOf(reader, {"states"})) {
      content.Load<AnimatorController>(path);
    } else if (HasAnyOf(reader, {"objects", "template", "components", "children", "rect"})) {
      CheckObjects();
    }
    // Any other file is a table, which is tested together with the code that reads it.
  }

  // Takes the reader by value, so the caller's position stays where it was. Only the outermost
  // members count, because Skip() passes over each value whole; a file that begins with an array
  // has none.
  static bool HasAnyOf(JsonReader reader, std::initializer_list<std::string_view> members) {
    if (reader.Next() != JsonReader::Kind::ObjectBegin) return false;
    reader.BeginObject();
    for (std::string_view name; reader.NextMember(name); reader.Skip())
      if (std::ranges::count(members, name)) return true;
    return false;
  }

  // Checks all texts, also those that show only later, such as a tooltip's.
  static void CheckTextKeys(const JsonReader& reader) {
    // Looks ahead token by token without consuming, and so meets properties at any depth.
    for (std::size_t i = 0; reader.Next(i) != JsonReader::Kind::None; ++i) {
      if (reader.Next(i) != JsonReader::Kind::Property || reader.Next(i + 1) != JsonReader::Kind::Text) continue;
      const std::string_view member = reader.TextAt(i), value = reader.TextAt(i + 1);
      // The first letter is left out so that both "locKey" and "LocKey" match. Other members that
      // end in "Key" count only if their value has a dot: "titleKey" with "menu.title" is checked,
      // "hotKey" with "F1" is not.
      const bool isKey = member.ends_with("ocKey") || member.ends_with("ooltipString") ||
                         (member.ends_with("Key") && value.find('.') != value.npos);
      if (isKey && !value.empty() && !L::Has(value)) ADD_FAILURE() << member << ": there is no text for " << value;
    }
  }

  void CheckObjects() {
    Scene& scene = inspection::Exhibit(path);
    // Groups that are faded out would hide their flaws, so they are made opaque before the frame
    // is drawn up.
    for (const auto& object : scene.Objects())
      for (CanvasGroup* group : object->FindAllBelow<CanvasGroup>(runtime::Inactive::Include)) group->alpha = 1;
    app.MainLoop().RunFrame();
    EXPECT_THAT(inspection::FlawsOnScreen(), IsEmpty());
    for (const auto& object : scene.Objects()) CheckHidden(*object);
  }

  // Shows hidden objects one at a time, because together they might crowd each other as they never do in play.
  void CheckHidden(SceneObject& object) {
    const bool hidden = !object.ActiveSelf();
    if (hidden) {
      object.SetActive(true);
      app.MainLoop().RunFrame();
      EXPECT_THAT(inspection::FlawsBelow(object), IsEmpty());
    }
    // The children are visited while this object still shows, as a hidden child of a hidden parent
    // could not appear otherwise. Afterwards the object gets back the state it had.
    for (const auto& child : object.Children()) CheckHidden(*child);
    object.SetActive(!hidden);
  }

  std::vector<std::string> complaints;
  // Must stay between `complaints`, which it writes to, and `app`: members are built in this
  // order, so it also hears what the platform logs while it starts.
  const Subscription log = runtime::ListenToLog([this](const runtime::LogEntry& entry) {
    if (entry.Kind != runtime::LogKind::Log) complaints.push_back(entry.Text);
  });
  Platform app{{.headless = true, .paints = false}};
  TemporaryFolder home;
  Device device{{.home = home.Path()}};
  Content& content = app.AllContent();
  const std::filesystem::path file = content.Root() / GetParam();
  // The name without its extension, as the loaders take it: "ui/palette.json" becomes
  // "ui/palette".
  const std::string path = GetParam().substr(0, GetParam().rfind('.'));
};

// The extension decides before the folder does, so a JSON file below Localization/ would be
// checked as JSON. A file of a kind not listed here fails, which forces a decision about each new
// kind.
TEST_P(ContentTest, IsWhole) {
  const std::string kind = file.extension();
  if (kind == ".json") {
    CheckJson();
  } else if (kind == ".svg" || kind == ".png" || kind == ".jpg") {
    CheckPicture();
  } else if (kind == ".ogg" || kind == ".wav") {
    EXPECT_NO_THROW(AudioClip{file});
  } else if (path.find("Localization/") != path.npos) {
    EXPECT_THAT(ParseLocaleText(Content::ReadFile(file)), testing::Not(IsEmpty()));
  } else {
    EXPECT_THAT(kind, testing::AnyOf(".md", ".txt", ".ttf", ".otf")) << "Nothing reads such files";
  }
  EXPECT_THAT(complaints, IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, ContentTest, testing::ValuesIn(AllContentFiles()), [](const auto& test) {
  std::string name = test.param;
  // GoogleTest allows only letters, digits and underscores in these names: "ui/palette.json"
  // becomes "ui_palette_json". Two files whose names become equal this way would clash. The
  // character is taken as unsigned because std::isalnum is undefined for negative values.
  std::ranges::replace_if(name, [](unsigned char character) { return !std::isalnum(character); }, '_');
  return name;
});

}  // namespace
}  // namespace platform

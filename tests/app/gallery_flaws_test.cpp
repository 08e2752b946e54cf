/*
 * Puts labels and pictures with known faults on a small screen and expects the inspections to
 * report exactly those. Each fault stands beside similar things that are fine, so an inspection
 * that reports too much fails as well as one that misses something. Text or places are changed on
 * the same objects from case to case.
 */
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/ui_test.h"
#include "support/inspection/flaws.h"
#include "support/inspection/hidden_letters.h"

namespace platform {
namespace {

using FlawsTest = UiTest;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

TEST_F(FlawsTest, LabelsAreReadAsAPlayerWould) {
  auto& label = Add("Note", {0, 0, 400, 80}).Add<Label>();
  // A null flaw means that nothing may be reported. The first two texts have dots and a "<" that
  // resemble bare keys and tags but are ordinary writing.
  const std::pair<const char*, const char*> cases[] = {
      {"Build, e.g. a <b>mill</b>... for 1.5 wood.", nullptr},
      {"Write to fox@vorn.example, v1.2, 3 < 4", nullptr},
      {"One\nline\ntoo many", "spills"},
      {"Pneumonoultramicroscopicsilicovolcanic", "a word that is wider"},
      {"Press <b>button.yes</b>.", "\"button.yes\" is bare"},
      {"You draw {0} cards", "\"{0}\" is bare"},
      {"<color=nothing>Mill", "shows a tag"},
  };
  for (const auto& [text, flaw] : cases) {
    label.SetText(text);
    if (flaw) {
      EXPECT_THAT(inspection::FlawsOnScreen(), ElementsAre(AllOf(HasSubstr("Canvas/Note: "), HasSubstr(flaw)))) << text;
    } else {
      EXPECT_THAT(inspection::FlawsOnScreen(), IsEmpty()) << text;
    }
  }
}

TEST_F(FlawsTest, AMissingPictureCountsWhileItShows) {
  SceneObject& icon = Add("Icon", {0, 0, 40, 40});
  icon.Add<Image>().SetShown(Content::Main().Load<Picture>("ui/nothing"));
  // Drops what has been logged so far, including anything the load of the missing picture caused.
  complaints.clear();
  EXPECT_THAT(inspection::FlawsBelow(*screen), ElementsAre(HasSubstr("\"ui/nothing\" is missing")));
  icon.SetActive(false);
  EXPECT_THAT(inspection::FlawsBelow(*screen), IsEmpty());
}

TEST_F(FlawsTest, ALabelIsNeitherCoveredInPartNorTouchedByANeighbour) {
  SceneObject& row = Add("Row", {0, 0, 400, 40});
  const auto write = [&](const char* name, const char* text, float left) {
    auto& label = Add(name, {left, 0, 100, 40}, &row).Add<Label>();
    label.SetWraps(false);
    label.SetText(text);
  };
  write("Wood", "Wood", 0);
  SceneObject& sign = Add("Sign", {0, 0, 0, 0}, &row);
  sign.Add<Image>();
  // The label reaches from 0 to 100: the first place lies beyond it, the second covers its left
  // part only.
  const std::pair<Rect, const char*> cases[] = {
      {{150, 0, 30, 40}, nullptr},
      {{0, 0, 30, 40}, "Row/Wood: \"Wood\" is partly hidden by"},
      {{0, 0, 100, 40}, nullptr},  // covers the whole label, and so replaces it
  };
  for (const auto& [place, flaw] : cases) {
    RectOf(sign).Place({0, 0}, {0, 0}, place.Min(), place.Size());
    // The new place has to go through a frame before the inspection looks at it.
    RunFrame();
    if (flaw) {
      EXPECT_THAT(inspection::HiddenLettersOnScreen(), ElementsAre(HasSubstr(flaw)));
    } else {
      EXPECT_THAT(inspection::HiddenLettersOnScreen(), IsEmpty()) << place.width;
    }
  }
  // The sign still lies over all of "Wood" from the last case. As the first child of the row it is
  // now drawn before the label, and so behind it.
  sign.SetSiblingIndex(0);
  write("Mill", "Mill", 200);
  RunFrame();
  EXPECT_THAT(inspection::HiddenLettersOnScreen(), IsEmpty()) << "what lies behind hides nothing";
  // "Forge" starts only 5 to the right of where "Mill" starts, so their letters overlap.
  write("Forge", "Forge", 205);
  RunFrame();
  EXPECT_THAT(inspection::HiddenLettersOnScreen(), ElementsAre(HasSubstr("\"Mill\" runs into")));
}

}  // namespace
}  // namespace platform

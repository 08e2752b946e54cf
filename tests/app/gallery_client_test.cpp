/*
 * Opens the "client" page of the gallery with the client started, drives it by scripted input and
 * reads the outcome from the scene objects, the clock and the device. Script() only queues input,
 * and Play() carries it out, so each check of an effect has to follow a Play(), which Click()
 * already includes. Objects are named by paths below /Page/Stage.
 */
#include "support/gallery/gallery_client.h"

#include "client/ui/client_ui_test.h"
#include "platform/ui/toggle.h"
#include "runtime/object_path.h"
#include "support/gallery/gallery.h"

namespace client::ui {
namespace {

using testing::Contains;
using testing::Not;

class ClientPageTest : public ClientUiTest {
 protected:
  ClientPageTest() {
    constexpr gallery::GalleryPage pages[] = {{"client", "Logs"}};
    gallery::StartClient();
    gallery::OpenGallery("client", pages);
    Script().Wait(5);
    Play();
    // ElementsAre with one matcher demands exactly one complaint, so a second one during the start
    // fails the test.
    EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("this is the gallery")));
  }

  static SceneObject& At(std::string_view path) {
    if (SceneObject* object = runtime::FindChild(*runtime::FindObject("/Page/Stage"), path)) return *object;
    // A wrong path ends the test here and names the path.
    throw std::invalid_argument("The page has no " + std::string(path));
  }
  void Click(std::string_view path) {
    Script().Click(CenterOf(At(path))).Wait(2);
    Play();
  }
};

TEST_F(ClientPageTest, TheToolsCanBeUsed) {
  Click("Tools/Half speed");
  EXPECT_EQ(Clock::Main().TimeScale(), 0.5);
  Click("Tools/Full speed");
  EXPECT_EQ(Clock::Main().TimeScale(), 1);
  Click("Tools/Copy a word");
  EXPECT_EQ(device.ClipboardText(), "Vorn");

  EXPECT_FALSE(At("Tools/Help").ActiveSelf());
  Script().Stroke(Key::F1);
  Play();
  EXPECT_TRUE(At("Tools/Help").ActiveSelf());
  EXPECT_THAT(TextsBelow(At("Tools")), Not(Contains(HasSubstr("who read this file"))));
}

TEST_F(ClientPageTest, TheValidatorsFollowWhatIsDone) {
  // The reference is kept across the click, so both checks read the same control.
  const Selectable& begin = *At("Validators/Begin").Find<Selectable>();
  EXPECT_FALSE(begin.Interactable());
  Click("Validators/Rules");
  EXPECT_TRUE(begin.Interactable());

  EXPECT_FALSE(At("Validators/Hint").ActiveSelf());
  Click("Validators/Name");
  EXPECT_TRUE(At("Validators/Hint").ActiveSelf());

  const Toggle& pointer = *At("Tools/Pointer").Find<Toggle>();
  EXPECT_TRUE(pointer.IsOn());
  Script().Press(GamepadButton::LeftStick).Wait(3);
  Play();
  EXPECT_FALSE(pointer.IsOn());
}

TEST_F(ClientPageTest, PlayingOnShowsInBothLogs) {
  // Only growth is asked for, so the page may open with lines already in its log.
  const std::size_t lines = TextsBelow(At("Action Log")).size();
  Click("Action Log/Play on");
  EXPECT_GT(TextsBelow(At("Action Log")).size(), lines);
  EXPECT_THAT(TextsBelow(At("Plain Log")), Contains(HasSubstr("25 entries now")));
}

}  // namespace
}  // namespace client::ui

/*
 * Checks where the layout groups put their children, using sizes small enough to work out by hand.
 * A test adds a group and children, and Places runs a frame and returns their rectangles, with y
 * growing upward. Later tests cover groups within groups, lists that grow with their texts, and
 * how often sizes are asked for. Changes to a group need no further call: the next frame has to
 * notice them.
 */
#include "platform/ui/label.h"
#include "platform/ui/layout_groups.h"
#include "platform/ui/ui_test.h"

namespace platform {

// GoogleTest finds this by the namespace of Rect, so it must stay outside the unnamed one. Failed
// comparisons then show numbers instead of bytes.
static void PrintTo(const Rect& rect, std::ostream* out) {
  *out << "(" << rect.x << ", " << rect.y << ", " << rect.width << ", " << rect.height << ")";
}

namespace {

using testing::ElementsAre;

class LayoutTest : public UiTest {
 protected:
  template <class Group>
  Group& AddGroup(vec2 size) {
    return Add("Group", {0, 0, size.x, size.y}).template Add<Group>();
  }
  // With the negative default the child gets no LayoutElement, so its own size counts.
  static SceneObject& AddChild(const Component& group, vec2 size, float flexible = -1) {
    SceneObject& child = group.Object().CreateChild("Child");
    RectOf(child).SetSizeDelta(size);
    if (flexible >= 0) child.Add<LayoutElement>().flexibleWidth = flexible;
    return child;
  }
  // Where the children lie after a frame, from the group's lower left corner.
  std::vector<Rect> Places(const Component& group) {
    RunFrame();
    std::vector<Rect> places;
    for (const auto& child : group.Object().Children()) {
      // Inactive children take no place, so they are left out of the result too.
      if (!child->ActiveSelf()) continue;
      // The area is measured from the child's pivot and the position from the group's, so their
      // sum gives the corner as the group sees it.
      const vec2 corner = RectOf(*child).Area().Min() + vec2(TransformOf(*child).LocalPosition());
      const Rect place{corner.x, corner.y, RectOf(*child).Size().x, RectOf(*child).Size().y};
      places.push_back(place);
    }
    return places;
  }
};

TEST_F(LayoutTest, ARowKeepsSizesAndSharesWhatIsLeft) {
  auto& row = AddGroup<HorizontalLayout>({400, 100});
  // Left, right, top and bottom. The first child is 40 high and so ends at 95, which is 5 below
  // the top.
  row.padding = {10, 10, 5, 15};
  row.spacing = 20;
  AddChild(row, {50, 40});
  AddChild(row, {100, 60});
  EXPECT_THAT(Places(row), ElementsAre(Rect{10, 55, 50, 40}, Rect{80, 35, 100, 60}));

  row.childAlignment = Alignment::BottomRight;
  // Laid out from the right edge: 400 less 10 and 100 gives 290, and less 20 and 50 more gives
  // 220. Both stand on the bottom padding of 15.
  EXPECT_THAT(Places(row), ElementsAre(Rect{220, 15, 50, 40}, Rect{290, 15, 100, 60}));

  // 380 less two gaps and 150 leaves 190 for the flexible one.
  AddChild(row, {7, 40}, 1);
  EXPECT_THAT(Places(row), ElementsAre(Rect{10, 15, 50, 40}, Rect{80, 15, 100, 60}, Rect{200, 15, 190, 40}));
  // A child that is twice as flexible gets twice as much, whatever sizes both had before.
  AddChild(row, {7, 40}, 2);
  EXPECT_EQ(Places(row)[2].width * 2, Places(row)[3].width);

  row.expandHeight = true;
  // The full height of 100 less 5 and 15 leaves 80.
  EXPECT_EQ(Places(row)[0], (Rect{10, 15, 50, 80}));
}

TEST_F(LayoutTest, WhereItIsTooNarrowAllShrinkTowardsTheirSmallest) {
  auto& row = AddGroup<HorizontalLayout>({150, 50});
  for (float smallest : {80, 20}) {
    auto& element = AddChild(row, {10, 10}).Add<LayoutElement>();
    element.minWidth = smallest;
    element.preferredWidth = 100;
  }
  // They would like 200 and need at least 100. The 150 there are lie halfway, so each goes halfway
  // between its two widths: 90 of 80 to 100, and 60 of 20 to 100.
  EXPECT_THAT(Places(row), ElementsAre(Rect{0, 40, 90, 10}, Rect{90, 40, 60, 10}));
  RectOf(row).SetSize({80, 50});
  // Not even the smallest widths fit into 80. They are kept, and the row reaches out to 100.
  EXPECT_THAT(Places(row), ElementsAre(Rect{0, 40, 80, 10}, Rect{80, 40, 20, 10}));
}

TEST_F(LayoutTest, AGridFillsItsRows) {
  auto& grid = AddGroup<GridLayout>({250, 200});
  grid.cellSize = {100, 40};
  grid.spacing = {10, 10};
  for (int i = 0; i < 3; ++i) AddChild(grid, {1, 1});
  // Two cells and a gap take 210 of the 250, and a third would need 320, so it begins a new row 50
  // lower.
  EXPECT_THAT(Places(grid), ElementsAre(Rect{0, 160, 100, 40}, Rect{110, 160, 100, 40}, Rect{0, 110, 100, 40}));
  grid.columns = 1;
  EXPECT_EQ(Places(grid)[2], (Rect{0, 60, 100, 40}));
}

TEST_F(LayoutTest, AZipperHasTwoStaggeredRows) {
  auto& zipper = AddGroup<ZipperLayout>({300, 200});
  zipper.rowHeight = 40;
  zipper.staggerSize = {-10, 20};
  for (int i = 0; i < 3; ++i) AddChild(zipper, {50, 40});
  // Each child begins 40 after the one before, its width of 50 less the overlap of 10. The rows
  // are 40 high with 20 between them, so their lower edges lie 60 apart, at 100 and 160.
  EXPECT_THAT(Places(zipper), ElementsAre(Rect{0, 100, 50, 40}, Rect{40, 160, 50, 40}, Rect{80, 100, 50, 40}));
  zipper.beginStaggered = true;
  zipper.childAlignment = Alignment::BottomRight;
  // Now the first child is in the upper row. The three take 50 and twice 40, so they begin at 300
  // less 130, which is 170.
  EXPECT_THAT(Places(zipper), ElementsAre(Rect{170, 60, 50, 40}, Rect{210, 0, 50, 40}, Rect{250, 60, 50, 40}));
}

TEST_F(LayoutTest, AListGrowsWithItsTexts) {
  // The height of 10 is just a start, as the fitter replaces it with what the texts need.
  auto& list = AddGroup<VerticalLayout>({200, 10});
  list.Object().Add<SizeFitter>().fitHeight = true;
  list.expandWidth = true;
  list.spacing = 5;
  auto& first = list.Object().CreateChild("First").Add<Label>();
  auto& second = list.Object().CreateChild("Second").Add<Label>();
  first.SetText("Short");
  second.SetText("Short");
  RunFrame();
  // Measured instead of written down, since it depends on the font.
  const float line = first.RenderedSize().y;
  EXPECT_FLOAT_EQ(RectOf(list).Size().y, 2 * line + 5);

  first.SetText("A text that needs more than one line of this narrow list");
  RunFrame();
  const float lines = first.RenderedSize().y;
  EXPECT_GT(lines, line * 2);
  EXPECT_FLOAT_EQ(RectOf(list).Size().y, lines + line + 5);

  // In a wider list, the text needs only one line.
  RectOf(list).SetSize({2000, 10});
  RunFrame();
  EXPECT_FLOAT_EQ(RectOf(list).Size().y, 2 * line + 5);

  second.Object().SetActive(false);
  RunFrame();
  // A hidden child costs neither its height nor the gap before it. The same holds below for one
  // that ignores the layout.
  EXPECT_FLOAT_EQ(RectOf(list).Size().y, line);
  second.Object().SetActive(true);
  second.Object().Add<LayoutElement>().ignoreLayout = true;
  RunFrame();
  EXPECT_FLOAT_EQ(RectOf(list).Size().y, line);
}

TEST_F(LayoutTest, AGroupThatIgnoresTheOneAroundItStillArrangesItsOwn) {
  auto& outer = AddGroup<HorizontalLayout>({500, 100});
  auto& inner = AddChild(outer, {200, 20}).Add<HorizontalLayout>();
  inner.Object().Add<LayoutElement>().ignoreLayout = true;
  AddChild(inner, {50, 20});
  AddChild(inner, {50, 20});
  // The inner group keeps its size of 200 by 20. Its pivot is in its middle, so its lower left
  // corner lies at -100 and -10.
  EXPECT_THAT(Places(inner), ElementsAre(Rect{-100, -10, 50, 20}, Rect{-50, -10, 50, 20}));
}

TEST_F(LayoutTest, AGroupWithinAGroupTellsItsSizeUpward) {
  auto& outer = AddGroup<HorizontalLayout>({500, 100});
  auto& inner = outer.Object().CreateChild("Inner").Add<HorizontalLayout>();
  inner.spacing = 10;
  AddChild(inner, {50, 20});
  SceneObject& last = AddChild(inner, {50, 30});
  AddChild(outer, {70, 50});
  // The inner group asks for 50, 10 and 50 in width and for the height of its tallest child, 30.
  // It hangs from the top, so it begins at 70.
  EXPECT_THAT(Places(outer), ElementsAre(Rect{0, 70, 110, 30}, Rect{110, 50, 70, 50}));
  last.Destroy();
  RunFrame();
  // With one child left there is no gap either, so the width falls to 50 and the neighbour moves
  // up.
  EXPECT_THAT(Places(outer), ElementsAre(Rect{0, 80, 50, 20}, Rect{50, 50, 70, 50}));
}

TEST_F(LayoutTest, RebuildingDoesNotWaitForTheFrame) {
  auto& row = AddGroup<HorizontalLayout>({400, 100});
  AddChild(row, {50, 40});
  SceneObject& second = AddChild(row, {50, 40});
  // No frame runs in this test, so the children must be in their places when this returns.
  RebuildLayout(row.Object());
  EXPECT_FLOAT_EQ(TransformOf(second).LocalPosition().x - RectOf(second).Area().Center().x, 75);
}

// Counts how often its size is asked for.
class Counting final : public Component, public LayoutSource {
 public:
  int asked = 0;
  LayoutSizes SizesAlong(Axis) override {
    ++asked;
    return {10, 10, -1};
  }
};

TEST_F(LayoutTest, NothingIsArrangedWhenNothingChanged) {
  auto& row = AddGroup<HorizontalLayout>({400, 100});
  auto& child = row.Object().CreateChild("Child").Add<Counting>();
  AddChild(row, {50, 40}, 1);
  RunFrame();
  // Reads the count and sets it back to zero, so that the frames below are counted alone.
  EXPECT_GT(std::exchange(child.asked, 0), 0);
  RunFrame();
  RunFrame();
  EXPECT_EQ(child.asked, 0);
  // Setting the field is enough; the group must find the difference by itself in the next frame.
  row.spacing = 3;
  RunFrame();
  EXPECT_GT(child.asked, 0);
}

TEST_F(LayoutTest, AControllerHearsOfEachNewSizeOfItsRectangle) {
  struct Follower final : LayoutController {
    std::vector<float> widths;
    void arrange(Axis axis) override {
      // Arranging happens once for each axis. Noting the width for one of them gives a single
      // entry for each pass.
      if (axis == Axis::Vertical) widths.push_back(RectOf(*this).Size().x);
    }
  };
  SceneObject& parent = Add("Parent", {0, 0, 100, 100});
  auto& follower = parent.CreateChild("Child").Add<Follower>();
  // The child takes its size from its parent, so resizing the parent is what the controller has to
  // hear of.
  RectOf(follower).Fill();
  for (const float width : {100, 100, 250}) {
    RectOf(parent).SetSize({width, 100});
    RunFrame();
  }
  // The second 100 changed nothing and must not appear.
  EXPECT_THAT(follower.widths, ElementsAre(100, 250));
}

}  // namespace
}  // namespace platform

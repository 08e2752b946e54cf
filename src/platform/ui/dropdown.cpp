#include "platform/ui/dropdown.h"

#include <algorithm>

#include "platform/scene/canvas.h"
#include "platform/scene/components.h"
#include "platform/scene/template.h"
#include "platform/ui/event_system.h"
#include "platform/ui/scroll_view.h"

namespace platform {
namespace {

// An open list lies over everything else.
constexpr int listOrder = 30000;

void putOnTop(SceneObject& object, int order) {
  auto& canvas = object.Add<Canvas>();
  canvas.overrideSorting = true;
  canvas.sortingOrder = order;
}

// Closes the list of its dropdown when its object receives a click or "Cancel".
class Closer : public Component, public ClickHandler, public CancelHandler {
 public:
  explicit Closer(Dropdown& dropdown) : dropdown(&dropdown) {}
  void Clicked(PointerData&) override { close(); }
  void Canceled(EventData& data) override {
    data.used = true;
    close();
  }

 private:
  void close() {
    if (dropdown) dropdown->Close();
  }
  Ref<Dropdown> dropdown;
};

// One option of an open list. It scrolls into view when keys select it.
class Row final : public Closer, public SelectHandler {
 public:
  Row(Dropdown& dropdown, float place) : Closer(dropdown), place(place) {}
  void Selected(EventData&) override {
    ScrollView* scroll = Object().FindAbove<ScrollView>();
    if (scroll && Object().Find<Toggle>()->State() != ControlState::Pressed) scroll->SetNormalizedPosition({0, place});
  }

 private:
  const float place;  // in the list, from 1 at its top to 0
};

}  // namespace

void Dropdown::SetOptions(std::vector<std::string> texts) {
  // Close an open list, because it still shows the old options. A click on its first row would choose the first of the
  // new options.
  if (texts != options) Close();
  options = std::move(texts);
  show();
}

void Dropdown::SetValue(int wanted) {
  wanted = std::clamp(wanted, -1, std::max(static_cast<int>(options.size()) - 1, 0));
  if (wanted == value) return;
  value = wanted;
  show();
  OnChanged.Raise(value);
}

void Dropdown::show() {
  const bool chosen = value >= 0 && value < static_cast<int>(options.size());
  if (caption) caption->SetText(chosen ? options[value] : "");
}

Dropdown* Dropdown::Opened() {
  for (Dropdown* each : Listed<Dropdown>::All())
    if (each->IsOpen()) return each;
  return nullptr;
}

void Dropdown::Open() {
  Canvas* canvas = CanvasOf(Object());
  if (open || !list || !item || !canvas || options.empty()) return;

  cover = &canvas->Root().Object().CreateChild("Dropdown Cover");
  RectOf(*cover).Fill();
  cover->Add<HitArea>();
  cover->Add<Closer>(*this);
  putOnTop(*cover, listOrder - 1);

  open = &Copy(*list, &Object(), [this](SceneObject& copy) { fillList(copy); });
  open->SetName("Dropdown List");
  putOnTop(*open, listOrder);
  open->SetActive(true);
  fitList();

  // Select a row, so that keys work in the list however it was opened.
  const std::vector<Toggle*> rows = open->FindAllBelow<Toggle>();
  if (EventSystem::Current() && !rows.empty())
    EventSystem::Current()->Select(&rows[std::clamp(value, 0, static_cast<int>(rows.size()) - 1)]->Object());
}

void Dropdown::fitList() {
  // The list is no higher than its content.
  auto* scroll = open->FindBelow<ScrollView>();
  if (!scroll || !scroll->content) return;
  RebuildLayout(*scroll->content);
  RectTransform& rect = RectOf(*open);
  const float around = rect.Size().y - RectOf(scroll->viewport ? *scroll->viewport : scroll->Object()).Size().y;
  rect.SetSize({rect.Size().x, std::min(rect.Size().y, RectOf(*scroll->content).Size().y + around)});
  scroll->SetNormalizedPosition({0, placeOf(value)});
  // Without enough room below, the list opens upward.
  const vec3 lowest = rect.WorldCorners()[0];
  if (TransformOf(*cover).PointToLocal(lowest).y < RectOf(*cover).Area().y) {
    rect.SetAnchors({rect.AnchorMin().x, 1}, {rect.AnchorMax().x, 1});
    rect.SetPivot({rect.Pivot().x, 0});
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, -rect.AnchoredPosition().y});
  }
}

float Dropdown::placeOf(int option) const {
  return 1 - static_cast<float>(std::max(option, 0)) / static_cast<float>(std::max<std::size_t>(options.size() - 1, 1));
}

void Dropdown::fillList(SceneObject& copy) {
  // The copy of `item` has the same place in the copied list as `item` has in the original.
  std::vector<Toggle*> originals = list->FindAllBelow<Toggle>(runtime::Inactive::Include);
  const auto place = std::ranges::find(originals, item.Get()) - originals.begin();
  const std::vector<Toggle*> copies = copy.FindAllBelow<Toggle>(runtime::Inactive::Include);
  if (place >= static_cast<std::ptrdiff_t>(copies.size())) return;
  std::vector<SceneObject*> rows{&copies[place]->Object()};
  while (rows.size() < options.size()) rows.push_back(&Copy(*rows[0], rows[0]->Parent()));

  choosing.clear();
  for (int i = 0; i < static_cast<int>(options.size()); ++i) {
    SceneObject& row = *rows[i];
    row.SetName(options[i]);
    if (Label* label = row.FindBelow<Label>(runtime::Inactive::Include)) label->SetText(options[i]);
    row.Add<Row>(*this, placeOf(i));
    auto& toggle = *row.Find<Toggle>();
    toggle.SetOnQuietly(i == value);
    // Keys must not lead out of the list, to controls beneath it.
    toggle.navigation = {.mode = NavigationMode::Explicit};
    if (i > 0) {
      auto* above = rows[i - 1]->Find<Toggle>();
      toggle.navigation.up = above;
      above->navigation.down = &toggle;
    }
    choosing.push_back(toggle.OnChanged.Listen([this, i](bool) { choose(i); }));
  }
}

void Dropdown::choose(int option) {
  Close();
  SetValue(option);
}

void Dropdown::Close() {
  // The list may have been destroyed together with its screen. The cover still exists then, because it is a child of
  // the outermost canvas, and would go on receiving every click.
  if (cover) cover->Destroy();
  cover = nullptr;
  if (!open) return;
  EventSystem* events = EventSystem::Current();
  const bool selectedInList = events && events->Selected() && events->Selected()->IsBelow(*open);
  open->Destroy();
  open = nullptr;
  if (selectedInList) events->Select(&Object());
}

void Dropdown::Clicked(PointerData& pointer) {
  if (pointer.button == PointerData::Button::Left && IsInteractable()) Open();
}

void Dropdown::Submitted(EventData& data) {
  if (!IsInteractable()) return;
  data.used = true;
  showPress();
  Open();
}

void Dropdown::Canceled(EventData& data) {
  data.used = IsOpen();
  Close();
}

void Dropdown::onDisable() {
  Selectable::onDisable();
  Close();
}

DESCRIBE_RECORD(Dropdown, Selectable, MEMBER(caption, "caption"), MEMBER(list, "list"), MEMBER(item, "item"),
                PROPERTY(Options, SetOptions, "options"), PROPERTY(Value, readValue, "value"),
                MEMBER(OnChanged, "onChanged"), OPERATION(SetValue, "SetValue"), OPERATION(Open, "Open"),
                OPERATION(Close, "Close"))

}  // namespace platform

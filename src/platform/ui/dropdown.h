#pragma once

#include <string>
#include <vector>

#include "platform/scene/scene_event.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"

namespace platform {

// A control for choosing one of several options, which are listed when it is clicked.
class Dropdown : public Selectable, public ClickHandler, public SubmitHandler, public CancelHandler {
 public:
  // Shows the chosen option.
  Ref<Label> caption;
  // The object that is copied when the list opens. It is inactive, has a scroll view, and is as high as the list may
  // become.
  Ref<SceneObject> list;
  // The toggle that is copied for each option. It is in the content of the list's scroll view.
  Ref<Toggle> item;
  SceneEvent<int> OnChanged;

  const std::vector<std::string>& Options() const { return options; }
  // Keeps the index of the chosen option. If there is no longer an option at that index, the caption becomes empty.
  void SetOptions(std::vector<std::string> texts);

  // -1: nothing is chosen.
  int Value() const { return value; }
  // Sets the value, at least -1 and at most the index of the last option (0 if there are no options). Raises OnChanged
  // if the value has changed.
  void SetValue(int wanted);

  // Returns the dropdown whose list is open, or nullptr.
  static Dropdown* Opened();
  bool IsOpen() const { return static_cast<bool>(open); }
  void Open();
  void Close();

  void Clicked(PointerData& pointer) override;
  void Submitted(EventData& data) override;
  void Canceled(EventData& data) override;

  RECORD(Dropdown);

 protected:
  void onStart() override { show(); }
  void onDisable() override;

 private:
  // Sets a value from a file unchecked, because the options may not have been read yet.
  void readValue(int wanted) { value = wanted; }
  void show();
  void fillList(SceneObject& copy);
  void fitList();
  // Returns where an option lies in the list, from 1 at its top to 0 at its bottom.
  float placeOf(int option) const;
  void choose(int option);

  const Listed<Dropdown> listedAsDropdown{*this};
  std::vector<std::string> options;
  int value = 0;
  Ref<SceneObject> open;
  Ref<SceneObject> cover;  // receives clicks outside of the open list
  std::vector<Subscription> choosing;
};

}  // namespace platform

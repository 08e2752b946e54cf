#pragma once

#include <string>
#include <vector>

#include "platform/scene/scene_event.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"

namespace platform {

// One choice of several, which are listed when it is pressed.
class Dropdown : public Selectable, public ClickHandler, public SubmitHandler, public CancelHandler {
 public:
  // Shows what is chosen.
  Ref<Label> caption;
  // What is copied when the list opens: an inactive object with a scroll view, as high as the list may become, and in
  // its content the item that is copied for each option.
  Ref<SceneObject> list;
  Ref<Toggle> item;
  SceneEvent<int> OnChanged;

  const std::vector<std::string>& Options() const { return options; }
  // The value stays, as far as there still is such an option.
  void SetOptions(std::vector<std::string> texts);

  // -1: nothing is chosen.
  int Value() const { return value; }
  // Keeps it within the options, and raises OnChanged when it is another value than before.
  void SetValue(int wanted);

  // The one whose list is open, or none.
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
  // From a file: the options may not have been read yet.
  void readValue(int wanted) { value = wanted; }
  void show();
  void fillList(SceneObject& copy);
  void fitList();
  // Where an option lies in the list, from 1 at its top to 0.
  float placeOf(int option) const;
  void choose(int option);

  const Listed<Dropdown> listedAsDropdown{*this};
  std::vector<std::string> options;
  int value = 0;
  Ref<SceneObject> open;
  Ref<SceneObject> cover;  // takes the clicks beside the open list
  std::vector<Subscription> choosing;
};

}  // namespace platform

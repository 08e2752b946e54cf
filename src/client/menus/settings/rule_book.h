#pragma once

#include <string>
#include <vector>

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/ui/event_handlers.h"

namespace platform {
class Image;
class Label;
class ScrollView;
class Toggle;
}  // namespace platform

namespace client::menus {

// A chapter of the rule book. This component is on the chapter's toggle in the list of chapters. The label of the
// toggle is the chapter's title.
class RulesChapter final : public Component {
 public:
  // The chapter's own text is "rules.TOPIC.text". If the topic is a faction's name, the chapter also has the texts of
  // that faction's page in a match.
  std::string topic;
  // A path, so that only the picture of the open chapter is loaded.
  std::string picture;

  std::string Text() const;

  RECORD(RulesChapter);
};

// Shows the chapter whose toggle is on, and opens with the first chapter.
class RulesPromptBehaviour final : public PromptBehaviour<> {
 public:
  // `list` has the chapters, and `page` the text of the open one.
  Ref<ScrollView> list, page;
  Ref<Image> picture;
  Ref<Label> title, text;

  // Opens the chapter with this topic, if there is one.
  void Event_SwapPage(const std::string& topic);
  // When the user takes up keys or a gamepad, selects the chapter in the middle of the visible ones, or the first
  // chapter if that is visible.
  void Event_SelectCenterSection(bool isGamepad);

  RECORD(RulesPromptBehaviour);

 private:
  void initialize() override;
  void onDestroy() override { choosing.clear(); }
  void show(const RulesChapter& chapter);
  static Steps<Wait> selectLater(Ref<Toggle> chapter);

  std::vector<Subscription> choosing;
};

// On a text of the rule book: a click on a link opens the chapter whose topic the link names.
class RulesLinkBehaviour final : public Component, public ClickHandler {
 public:
  void Clicked(PointerData& pointer) override;

  RECORD(RulesLinkBehaviour);
};

}  // namespace client::menus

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

// Beside a toggle in the rule book's list, whose label is the chapter's title.
class RulesChapter final : public Component {
 public:
  // Its own text is "rules.TOPIC.text". A faction's name brings what the faction's page in a match says as well.
  std::string topic;
  // A path, so that only the picture of the open chapter is loaded.
  std::string picture;

  std::string Text() const;

  RECORD(RulesChapter);
};

// Shows the chapter whose toggle is on; at first, the first one.
class RulesPromptBehaviour final : public PromptBehaviour<> {
 public:
  // Of the chapters, and of the open one's text.
  Ref<ScrollView> list, page;
  Ref<Image> picture;
  Ref<Label> title, text;

  // Does nothing for a topic that no chapter has.
  void Event_SwapPage(const std::string& topic);
  // Who takes up keys or a gamepad begins in the middle of the chapters that can be seen; or with the first, if that is
  // among them.
  void Event_SelectCenterSection(bool isGamepad);

  RECORD(RulesPromptBehaviour);

 private:
  void initialize() override;
  void onDestroy() override { choosing.clear(); }
  void show(const RulesChapter& chapter);
  static Steps<Wait> selectLater(Ref<Toggle> chapter);

  std::vector<Subscription> choosing;
};

// Beside a text of the book: its links name the topics of other chapters.
class RulesLinkBehaviour final : public Component, public ClickHandler {
 public:
  void Clicked(PointerData& pointer) override;

  RECORD(RulesLinkBehaviour);
};

}  // namespace client::menus

/*
 * Runs the rule book, where a list of toggles chooses the chapter that the page shows. A click in
 * the list, a link in a text and the opening of the book all work by switching on a chapter's
 * toggle. The listener on that toggle then calls show(), which loads the picture and builds the
 * text from the localized pieces that exist for the topic.
 */
#include "client/menus/settings/rule_book.h"

#include <fmt/ranges.h>

#include <cmath>

#include "client/core/scene/or_throw.h"
#include "client/match/magnifier/beside.h"
#include "client/ui/audio/sounds.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/localization/localizer.h"
#include "platform/content/content.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/toggle.h"
#include "runtime/scene.h"

namespace client::menus {

// Builds the page from the faction's texts, the chapter's own text, its controls and the three
// phases, in this order. Pieces without a localized text are left out, so a topic with nothing but
// "rules.TOPIC.text" gives one paragraph and no separator.
std::string RulesChapter::Text() const {
  const std::string faction = "playerinfo." + topic + '.';
  std::vector<std::string> paragraphs;
  // The rules of some factions have several texts, because they change during a match, for example with the leader.
  // "rules.0" is the text without such changes.
  for (const char* part : {"summary", "rules", "rules.0"})
    if (L::Has(faction + part)) paragraphs.push_back(L::LT(faction + part));
  // This text is added without asking L::Has() first, so every topic is expected to have it.
  paragraphs.push_back(L::LT("rules." + topic + ".text"));
  if (const std::string controls = "rules." + topic + ".controls"; L::Has(controls))
    paragraphs.push_back(L::LT(controls));
  for (const std::string phase : {"birdsong", "daylight", "evening"})
    if (L::Has(faction + phase))
      paragraphs.push_back(L::LT("rules.phase", {L::LT("hud.phase." + phase), L::LT(faction + phase)}));
  return fmt::to_string(fmt::join(paragraphs, "<br><br>"));
}

void RulesPromptBehaviour::initialize() {
  const auto chapters = Object().FindAllBelow<RulesChapter>();
  for (const RulesChapter* chapter : chapters) {
    // The toggle that goes off is ignored, and only the one that goes on fills the page. The
    // listeners hold plain pointers to this object and the chapter, so onDestroy() drops them.
    choosing.push_back(OrThrow(chapter->Object().Find<Toggle>()).OnChanged.Listen([this, chapter](bool on) {
      if (on) show(*chapter);
    }));
  }
  // Has to follow the loop, because the page is filled by the listener that was attached there.
  if (!chapters.empty()) chapters.front()->Object().Find<Toggle>()->SetOn(true);
}

void RulesPromptBehaviour::show(const RulesChapter& chapter) {
  title->SetText(OrThrow(chapter.Object().FindBelow<Label>()).Text());
  picture->SetShown(Content::Main().Load<Picture>(chapter.picture));
  text->SetText(chapter.Text());
  // Without this, the momentum of scrolling in the previous chapter would carry over to the new
  // one.
  page->SetVelocity(vec2(0));
  page->SetNormalizedPosition({0, 1});
}

void RulesPromptBehaviour::Event_SwapPage(const std::string& topic) {
  for (const RulesChapter* chapter : Object().FindAllBelow<RulesChapter>())
    if (chapter->topic == topic) OrThrow(chapter->Object().Find<Toggle>()).SetOn(true);
}

void RulesPromptBehaviour::Event_SelectCenterSection(bool isGamepad) {
  if (!isGamepad) return;
  const Rect window = ScreenAreaOf(list->Object());
  const auto chapters = Object().FindAllBelow<RulesChapter>();
  std::vector<RulesChapter*> visible = chapters;
  // A chapter counts as visible if its center is inside the list's window, so one that is cut off
  // by more than half doesn't count.
  std::erase_if(visible,
                [&](const RulesChapter* each) { return !window.Contains(ScreenAreaOf(each->Object()).Center()); });
  if (visible.empty()) return;
  // With 7 visible chapters, 3.5 is rounded to 4, and with a single one, 0.5 is rounded to 0
  // (halves go to the even number), so the index stays in range.
  const bool firstIsVisible = visible.front() == chapters.front();
  Start(selectLater(visible[firstIsVisible ? 0 : std::lrint(visible.size() * 0.5)]->Object().Find<Toggle>()));
}

// Selects the chapter, but only after the event system has selected a control by itself.
Steps<Wait> RulesPromptBehaviour::selectLater(Ref<Toggle> chapter) {
  co_yield NextFrame{};
  co_yield EndOfFrame{};
  // The book may have been closed during the wait, and the toggle with it.
  if (chapter) SelectIfAllowed(chapter.Get());
}

// Looks for the link where the press began, not where it ended. A click beside the links does
// nothing and makes no sound.
void RulesLinkBehaviour::Clicked(PointerData& pointer) {
  const auto topic = OrThrow(Object().Find<Label>()).LinkAt(pointer.pressPosition);
  if (!topic) return;
  OrThrow(Object().FindAbove<RulesPromptBehaviour>()).Event_SwapPage(*topic);
  AudioUtil::Play("Button");
}

DESCRIBE_RECORD(RulesLinkBehaviour, void)
DESCRIBE_RECORD(RulesChapter, void, MEMBER(topic, "topic"), MEMBER(picture, "picture"))
DESCRIBE_RECORD(RulesPromptBehaviour, void, MEMBER(list, "list"), MEMBER(page, "page"), MEMBER(picture, "picture"),
                MEMBER(title, "title"), MEMBER(text, "text"),
                OPERATION(Event_SelectCenterSection, "Event_SelectCenterSection"))

}  // namespace client::menus

#include "support/inspection/flaws.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <string_view>

#include "platform/scene/canvas.h"
#include "platform/scene/world_views.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "runtime/scene.h"

namespace inspection {
namespace {

using namespace platform;

bool isLetter(char character) { return std::isalpha(static_cast<unsigned char>(character)); }
bool isDigit(char character) { return std::isdigit(static_cast<unsigned char>(character)); }

// Returns whether the word looks like a localization key. "button.yes" and "tutorial.3.title" do, but not "e.g.",
// "1.5", "v1.2" or an address.
bool looksLikeKey(std::string_view word) {
  while (!word.empty() && !isLetter(word.back()) && !isDigit(word.back())) word.remove_suffix(1);
  while (!word.empty() && !isLetter(word.front())) word.remove_prefix(1);
  const std::size_t dot = word.find('.');
  if (dot == word.npos || dot < 2 || word.find("..") != word.npos) return false;
  return std::ranges::count_if(word.substr(dot), isLetter) >= 2 && std::ranges::all_of(word, [](char character) {
           return isLetter(character) || isDigit(character) || character == '.' || character == '_';
         });
}

// Returns the first word of a text that was meant for the program and not for people; empty if there is none.
std::string_view bareIn(std::string_view text) {
  for (std::size_t begin = 0; begin < text.size();) {
    const std::string_view word = text.substr(begin, text.find_first_of(" \n<>", begin) - begin);
    if (looksLikeKey(word)) return word;
    const std::size_t brace = word.find('{');
    if (brace != word.npos && brace + 2 < word.size() && isDigit(word[brace + 1]) && word[brace + 2] == '}')
      return word;
    begin += word.size() + 1;
  }
  return {};
}

class Inspector {
 public:
  void Look(const SceneObject& object) {
    if (!object.ActiveInHierarchy() || object.Destroyed()) return;
    if (const auto* group = object.Find<CanvasGroup>(); group && group->Enabled() && group->alpha <= 0) return;
    for (const Image* image : object.FindAll<Image>()) lookAt(*image, image->Shown());
    for (const WorldPicture* picture : object.FindAll<WorldPicture>()) lookAt(*picture, picture->Shown());
    for (Label* label : object.FindAll<Label>())
      if (label->Enabled() && !label->Text().empty()) lookAt(*label);
    for (const auto& child : object.Children()) Look(*child);
  }

  std::vector<std::string> flaws;

 private:
  void lookAt(const Component& shower, const PicturePtr& picture) {
    if (shower.Enabled() && picture && picture->Missing())
      tell(shower, fmt::format("the picture \"{}\" is missing", picture->Path()));
  }

  void lookAt(Label& label) {
    // The text of an input field may be longer than the field, because it scrolls.
    const auto* field = label.Object().FindAbove<TextInput>();
    if (field && field->label.Get() == &label) return;

    const TextLayout& layout = label.Lines();
    const Margin& margin = label.Margins();
    const vec2 room = RectOf(label).Size() - vec2(margin.left + margin.right, margin.top + margin.bottom);
    // Letters don't fill the full height of their line, so a text may be a little higher than its box.
    const vec2 leeway(1, 0.2f * (layout.lines.front().ascent + layout.lines.front().descent));
    if (layout.size.x > room.x + leeway.x || layout.size.y > room.y + leeway.y) {
      tell(label, fmt::format("\"{}\" spills: it needs {:.0f} by {:.0f} and has {:.0f} by {:.0f}", label.Text(),
                              layout.size.x, layout.size.y, room.x, room.y));
    } else if (layout.breaksWord && label.RichText() && !label.Ellipsis()) {
      tell(label, fmt::format("\"{}\" has a word that is wider than {:.0f}", label.Text(), room.x));
    }

    // A label that doesn't interpret tags shows what a player wrote, and players may write anything.
    if (!label.RichText()) return;
    for (const TextLayout::Run& run : layout.runs) {
      lookAt(label, run.picture);
      if (const std::string_view bare = bareIn(run.text); !bare.empty())
        tell(label, fmt::format("\"{}\" is bare", bare));
      const std::size_t tag = run.text.find('<');
      if (tag != run.text.npos && run.text.find_first_of("=/", tag) < run.text.find_first_of(" >", tag))
        tell(label, fmt::format("\"{}\" shows a tag", run.text));
    }
  }

  void tell(const Component& component, std::string_view what) {
    std::string path = component.Name();
    for (const SceneObject* above = component.Object().Parent(); above; above = above->Parent())
      path = above->Name() + "/" + path;
    flaws.push_back(fmt::format("{}: {}", path, what));
  }
};

}  // namespace

std::vector<std::string> FlawsBelow(const SceneObject& object) {
  Inspector inspector;
  inspector.Look(object);
  return inspector.flaws;
}

std::vector<std::string> FlawsOnScreen() {
  Inspector inspector;
  for (const auto& scene : Scenes::Main().Loaded())
    for (const auto& object : scene->Objects()) inspector.Look(*object);
  for (const auto& object : Scenes::Main().Persistent()) inspector.Look(*object);
  return inspector.flaws;
}

}  // namespace inspection

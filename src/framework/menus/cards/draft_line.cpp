/*
 * Turns the picks of the user's drafts into one line of text on a label. start() binds the view to
 * the DraftProvider, and dirtyUpdate() then rebuilds the whole text from the drafts and the card
 * archetypes. On the way it collects the card lists that the drafts name, and requests the new
 * ones at the end.
 */
#include "framework/menus/cards/draft_line.h"

#include <algorithm>

#include "client/core/data/text_data.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "framework/online/cards/archetypes_source.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace framework::menus {

void DraftLine::start() { SetModel(&Finder::FindOrThrow<DraftProvider>()); }

void DraftLine::SetOpen(bool nowOpen) {
  open = nowOpen;
  // Before start() there is no model, and dirtyUpdate() would use it. The flag alone is kept then,
  // for the first update.
  if (hasModel()) dirtyUpdate();
}

std::uint64_t DraftLine::currentModelVersion() const {
  // Names depend on the archetypes too. While both versions only grow, a change in either one
  // changes the sum.
  return Model()->Version() + Finder::FindOrThrow<DroskArchetypesSource>().Version();
}

void DraftLine::dirtyUpdate() {
  auto& archetypes = Finder::FindOrThrow<DroskArchetypesSource>();
  std::string line;
  std::vector<std::string> wanted;
  // Without a session, forget which lists were requested. The server may not have answered, so the next session
  // requests them again.
  if (!Model()->Initialized()) lists.clear();
  if (open && Model()->Initialized()) {
    for (const auto& [id, draft] : Model()->All()) {
      std::vector<std::string> names;
      const auto known = archetypes.Database().GetArchetypesForIDs(draft->PreviousPicks.Value());
      // Going through the picks, not the found archetypes, keeps the order of the picks. A pick
      // without a known archetype is left out.
      for (const ArchetypeID& card : draft->PreviousPicks.Value())
        if (const ArchetypePtr* found = known.Find(card)) names.push_back((*found)->GetOne<NameLookup>().Name());
      const DraftUserStatePtr& state = draft->State.Value();
      const std::string list = state ? state->currentSubState.archetypeList : "";
      if (!list.empty() && !std::ranges::count(lists, list)) wanted.push_back(list);
      if (!names.empty()) line = L::LT("framework.cards.draft", {JoinString(names, ", ")});
    }
  }
  // While the line is closed or there is no session, the text is empty here, which clears the
  // label.
  Object().Find<Label>()->SetText(line);
  lists.insert(lists.end(), wanted.begin(), wanted.end());
  archetypes.RequestLists(wanted);
}

DESCRIBE_RECORD(DraftLine, void, OPERATION(SetOpen, "SetOpen"))

}  // namespace framework::menus

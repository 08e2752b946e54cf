/*
 * Fills two labels with news: the names of the cards that the user has picked in a draft, and the
 * best entries of the leaderboards. DraftLine is written again when its version changes or
 * SetOpen() is called, and while it is closed, its text is empty. RankingsLine has no model and
 * waits for messages from the game server, each of which replaces its text.
 */
#include "framework/menus/cards/card_news.h"

#include <algorithm>

#include "client/core/data/text_data.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "framework/online/cards/archetypes_source.h"
#include "framework/online/cards/rankings.h"
#include "framework/online/line/game_server.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace framework::menus {

void DraftLine::start() { SetModel(&Finder::FindOrThrow<DraftProvider>()); }

void DraftLine::SetOpen(bool nowOpen) {
  open = nowOpen;
  // Before start() has set the model, only the flag is stored.
  if (hasModel()) dirtyUpdate();
}

std::uint64_t DraftLine::currentModelVersion() const {
  // The names come from the archetypes, so the line must also be updated when these arrive after
  // the draft.
  return Model()->Version() + Finder::FindOrThrow<DroskArchetypesSource>().Version();
}

void DraftLine::dirtyUpdate() {
  auto& archetypes = Finder::FindOrThrow<DroskArchetypesSource>();
  std::string line;
  std::vector<std::string> wanted;
  if (open && Model()->Initialized()) {
    const auto known = archetypes.Database().GetAllArchetypes();
    for (const auto& [id, draft] : Model()->All()) {
      std::vector<std::string> names;
      for (const ArchetypeID& card : draft->PreviousPicks.Value())
        if (const ArchetypePtr* found = known.Find(card)) names.push_back((*found)->GetOne<NameLookup>().Name());
      const DraftUserStatePtr& state = draft->State.Value();
      const auto picking = std::dynamic_pointer_cast<PickingCards>(state ? state->currentSubState : nullptr);
      if (!picking) continue;
      // Lists that an earlier update requested are in `lists` and aren't requested again.
      if (!std::ranges::count(lists, picking->archetypeList)) wanted.push_back(picking->archetypeList);
      if (!names.empty()) line = L::LT("framework.cards.draft", {JoinString(names, ", ")});
    }
  }
  Object().Find<Label>()->SetText(line);
  lists.insert(lists.end(), wanted.begin(), wanted.end());
  archetypes.RequestLists(wanted);
}

void RankingsLine::onAwake() {
  listening =
      Finder::FindOrThrow<GameServer>().AddListener<LeaderBoardRankings>([this](const LeaderBoardRankings& rankings) {
        std::vector<std::string> best;
        // Fills three places in the order of the boards. If the first board has two entries, the
        // third place goes to the next board.
        for (const auto& [board, entries] : rankings.entries)
          for (const LeaderBoardEntry& entry : entries)
            if (best.size() < 3) best.push_back(entry.displayRank + " " + entry.username + " " + TextOf(entry.score));
        Object().Find<Label>()->SetText(L::LT("framework.cards.best", {JoinString(best, ", ")}));
      });
}

DESCRIBE_RECORD(DraftLine, void, OPERATION(SetOpen, "SetOpen"))
DESCRIBE_RECORD(RankingsLine, void)

}  // namespace framework::menus

/*
 * Fills tiles with a picture, a name and a text, and treats a row of toggles as a choice of one.
 * Cards take their content from the attributes of their archetype, factions from paths and text
 * keys built with their name. The functions for rows identify a toggle by its place among all
 * those below the object, including inactive ones.
 */
#include "client/menus/setup/choice_tile.h"

#include <algorithm>
#include <utility>

#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/content/kavon_archetypes.h"
#include "platform/scene/scene_json.h"
#include "runtime/scene.h"

namespace client::menus {

void ChoiceTile::ShowCard(const ArchetypeID& id) {
  // The archetype needs a name and a game text, since only the picture has a default.
  const KavonArchetype& card = KavonArchetypes::Instance().Get(id);
  show("art/cards/" + card.GetAttributeValue(KavonAttributes::CardImage, ""),
       card.GetAttributeValue(CoreAttributes::Name)->DisplayText(),
       card.GetAttributeValue(KavonAttributes::GameText)->DisplayText());
}

void ChoiceTile::ShowFaction(Factions faction) {
  // The name is part of the picture's path and of both text keys, so a new faction needs all three
  // under the same name.
  const std::string name = EnumUtil::ToString(faction);
  show("art/portraits/" + name, L::LT("factionnames." + name), L::LT("setup.howitplays." + name));
}

void ChoiceTile::show(const std::string& picturePath, std::string name, std::string meaning) {
  picture->SetShown(Content::Main().Load<Picture>(picturePath));
  title->SetText(std::move(name));
  text->SetText(std::move(meaning));
}

DESCRIBE_RECORD(ChoiceTile, void, MEMBER(picture, "picture"), MEMBER(title, "title"), MEMBER(text, "text"))

std::vector<Toggle*> TogglesOf(const SceneObject& row) { return row.FindAllBelow<Toggle>(Inactive::Include); }

void SetChosenIndex(const SceneObject& row, std::size_t place) {
  // If `place` is beyond the end of the row, all toggles are switched off.
  for (std::size_t at = 0; Toggle * toggle : TogglesOf(row)) toggle->SetOnQuietly(at++ == place);
}

int ChosenIndex(const SceneObject& row) {
  const std::vector<Toggle*> toggles = TogglesOf(row);
  const auto on = std::ranges::find_if(toggles, &Toggle::IsOn);
  // A result of 0 can mean the first toggle or none, so callers can't tell these apart.
  return on == toggles.end() ? 0 : static_cast<int>(on - toggles.begin());
}

}  // namespace client::menus

/*
 * Keeps the player's choice of tray ornament and color as two integers in Prefs. The dialog writes
 * them, and chosenTray() and chosenColor() read them back for the table, the ornaments and the
 * dialog's own toggles. No copy is held here, so a new level or choice counts the next time that
 * something is shown.
 */
#include "framework/menus/home/tray.h"

#include <algorithm>
#include <string>

#include "client/core/scene/or_throw.h"
#include "client/match/data/game_options_data.h"
#include "client/match/pump/match_hub.h"
#include "client/online/account/account_provider.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/settings/prefs.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "runtime/entropy.h"

namespace framework::menus {
namespace {

constexpr char trayKey[] = "SelectedTray", colorKey[] = "SelectedColor";
// Means that the player hasn't chosen a tray. The trays themselves are numbered from 1.
constexpr int none = -1;

int currentLevel() { return OfflineChallenges::Get().CurrentLevel().level; }

// Each level unlocks a tray. Returns the level whose tray is shown: the player's own, unless they have chosen a lower
// one.
int chosenTray() {
  // A saved tray above the current level counts as no choice: 7 at level 5 gives 5. The saved
  // number stays, so it applies again once the level reaches 7.
  const int chosen = Prefs().GetLastAccountInt(trayKey, none);
  return chosen == none || chosen > currentLevel() ? currentLevel() : chosen;
}

int chosenColor() {
  constexpr int colors = 4;
  const int chosen = Prefs().GetLastAccountInt(colorKey, 0);
  if (chosen >= 0 && chosen < colors) return chosen;
  Prefs().SetLastAccountInt(colorKey, static_cast<int>(entropy::Next() % colors));
  return chosenColor();
}

// Turns on the toggle at one place and turns off the others. If `selected` is beyond the list, all
// of them are off.
void mark(const std::vector<Ref<Toggle>>& toggles, int selected) {
  for (int place = 0; const Ref<Toggle>& toggle : toggles) toggle->SetOnQuietly(place++ == selected);
}

}  // namespace

// chosenColor() returns 0 to 3, so the content has to list at least four colors, or at() throws.
void TrayColor::Show() const { OrThrow(Object().Find<Image>()).SetTint(colors.at(chosenColor())); }

void InstantiateByLevel::onStart() {
  // The options that place() reads belong to the match, so it waits until one has arrived.
  arriving = KavonMatchHub::Get().MatchArrived.Listen([this] { place(); });
}

void InstantiateByLevel::place() {
  // The list may have gaps. A tray without an entry of exactly its number gets `defaultTarget`,
  // just as a shared device does.
  const auto target = std::ranges::find(targetList, chosenTray(), &LevelInstantiator::Level);
  const bool isShared = KavonMatchHub::Get().Options().IsPassAndPlay();
  source = isShared || target == targetList.end() ? defaultTarget : target->Target;
  Instantiate();
}

void TraySelectionDialog::onAwake() {
  const auto listen = [this](const std::vector<Ref<Toggle>>& toggles, void (TraySelectionDialog::*select)(int)) {
    // The new state of the toggle is ignored. A click that turns off the selected toggle selects
    // the same place again, and mark() turns it back on.
    for (int place = 0; const Ref<Toggle>& toggle : toggles)
      choosing.push_back(toggle->OnChanged.Listen([this, select, place = place++](bool) { (this->*select)(place); }));
  };
  listen(trayList, &TraySelectionDialog::SelectTray);
  listen(colorList, &TraySelectionDialog::SelectColor);
}

Steps<Wait> TraySelectionDialog::Show() {
  for (int place = 0; const Ref<Toggle>& toggle : trayList) {
    // Places count from 0 and levels from 1. At level 3, the places 0, 1 and 2 can be chosen.
    const bool isReached = place++ < currentLevel();
    toggle->SetInteractable(isReached);
    OrThrow(toggle->Object().Find<CanvasGroup>()).alpha = isReached ? 1 : 0.35f;
  }
  level->SetText(L::LT("framework.tray.level", {std::to_string(currentLevel())}));
  mark(trayList, chosenTray() - 1);
  mark(colorList, chosenColor());
  return DialogRenderer::Show();
}

void TraySelectionDialog::SelectTray(int trayIndex) {
  Prefs().SetLastAccountInt(trayKey, trayIndex + 1);
  if (AccountProvider::Find().Initialized()) Prefs().SelectedTray.Set(trayIndex + 1);
  mark(trayList, trayIndex);
}

void TraySelectionDialog::SelectColor(int colorIndex) {
  Prefs().SetLastAccountInt(colorKey, colorIndex);
  mark(colorList, colorIndex);
  // The ornaments read the color from Prefs, so this has to come after saving it.
  for (const TrayColor* ornament : Object().FindAllBelow<TrayColor>()) ornament->Show();
}

DESCRIBE_RECORD(TrayColor, void, MEMBER(colors, "colors"))
DESCRIBE_RECORD(LevelInstantiator, void, MEMBER(Level, "Level"), MEMBER(Target, "Target"))
DESCRIBE_RECORD(InstantiateByLevel, TriggeredInstantiator, MEMBER(targetList, "targetList"),
                MEMBER(defaultTarget, "defaultTarget"))
DESCRIBE_RECORD(TraySelectionDialog, DialogRenderer, MEMBER(trayList, "trayList"), MEMBER(colorList, "colorList"),
                MEMBER(level, "level"))

}  // namespace framework::menus

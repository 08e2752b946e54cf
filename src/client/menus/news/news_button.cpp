#include "client/menus/news/news_button.h"

#include <chrono>
#include <memory>

#include "client/menus/landing/landing.h"
#include "client/menus/news/news_provider.h"
#include "client/menus/news/news_screen.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/device/local_formats.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace client::menus {
namespace {

// How many seconds the landing menu must stay uncovered before the news opens. The offer of an update waits less, so
// that it comes first.
constexpr double calmBeforeNews = 1.3;
constexpr std::chrono::milliseconds nagTime = std::chrono::hours(12);

CommandPtr showNews() {
  return DisplayKavonPrompt(KavonModalScope::MenusModals, std::make_shared<KavonOlvybytesPrompt>());
}

// Shows the news once nothing has covered the landing menu for a while, unless the user has seen it by then.
Steps<Wait> offerNews(Ref<OlvyBytesProvider> news) {
  co_yield Each(WaitForUncoveredLanding(calmBeforeNews));
  if (news && !news->WereSeen()) Execute(showNews());
}

}  // namespace

void KavonOlvybytesButton::onEnable() {
  if (newPip) newPip->SetActive(false);
  Start(watch());
}

Steps<Wait> KavonOlvybytesButton::watch() {
  const Ref<OlvyBytesProvider> news = Finder::TryFind<OlvyBytesProvider>();
  if (!news) co_return;
  // Waits without a time limit, because a service can push the news at any time.
  co_yield Until{[news] { return !news || news->Initialized(); }};
  if (!news) co_return;

  if (news->HaveUnseenAlerts()) {
    co_yield Each(offerNews(news));
  } else if (newPip && news->HaveUnseenTiles()) {
    newPip->SetActive(true);
    co_yield Until{[news] { return !news || news->WereSeen(); }};
    newPip->SetActive(false);
  }
}

void KavonOlvybytesButton::OpenOlvybytesPrompt() {
  if (showing.Ended()) showing = Execute(showNews());
}

Steps<Wait> LoginOpenOlvybytesPromptRoutine() {
  const Ref<OlvyBytesProvider> news = Finder::TryFind<OlvyBytesProvider>();
  if (!news) co_return;
  co_yield Until{[news] { return !news || news->Initialized(); }};
  if (!news || news->OlvyBytesData().empty()) co_return;

  const auto last = ParseMoment(KavonPrefs().LastOlvybytesPopupTimestamp.Get());
  if (last && Clock::Main().UtcMilliseconds() - *last < nagTime.count()) co_return;
  co_yield Each(offerNews(news));
}

DESCRIBE_RECORD(KavonOlvybytesButton, void, MEMBER(newPip, "newPip"),
                OPERATION(OpenOlvybytesPrompt, "OpenOlvybytesPrompt"))

}  // namespace client::menus

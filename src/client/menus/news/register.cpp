/*
 * Registers the component types of the news in a single call. A component that is added to this
 * folder needs an entry in the list, while prompts such as KavonOlvybytesPrompt need none.
 */
#include "client/menus/news/announcements.h"
#include "client/menus/news/bundled_motd.h"
#include "client/menus/news/news_button.h"
#include "client/menus/news/news_provider.h"
#include "client/menus/news/news_screen.h"
#include "platform/scene/components.h"

namespace client::menus {

void RegisterNews() {
  components::Register<OlvyBytesProvider, KavonOlvybytesButton, KavonOlvybytesPromptBehaviour,
                       KavonOlvybytesDetailPromptBehaviour, NewsTileView, ShowSystemMessageBehaviour,
                       SystemMessageAlerts, BundledMOTDButton, BundledMOTDRenderer>();
}

}  // namespace client::menus

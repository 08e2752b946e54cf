#include "client/shell/shell.h"

#include "client/shell/achievements/sync_challenges.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/performance_metrics.h"
#include "client/shell/chat/chat_view.h"
#include "client/shell/chat/lobby_chat_provider.h"
#include "client/shell/saves/save_failure_alert.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/service/broadcast_content.h"
#include "client/shell/service/crash_reports.h"
#include "client/shell/service/open_url_button.h"
#include "client/shell/service/service_validator.h"
#include "client/shell/settings/audio_controller.h"
#include "client/shell/settings/prefs.h"
#include "foundation/json/json.h"
#include "game/register.h"
#include "platform/content/bundle.h"
#include "platform/scene/components.h"

namespace client::shell {

// Defined in the register.cpp of the folders prompts/ and scenes/.
void RegisterPrompters();
void RegisterSceneChanges();

void RegisterShell() {
  RegisterGame();
  RegisterOnline();
  RegisterUi();
  RegisterPrompters();
  RegisterSceneChanges();
  RegisterSettings();
  classes::Register<SyncChallenges>();
  RegisterCrashReports();
  components::Register<LobbyChatProvider, ChatView, KavonChatMessageView>();
  components::Register<BroadcastContentProvider, ServiceValidator, OpenURLButton>();
  components::Register<SaveMetaDataProvider, SaveFailureAlert, AnalyticsManager, PerformanceMetrics,
                       VaskoAudioController>();
  // The components that published bundles may use. They can only show something, or open an address at a click. Bundles
  // may also contain the game's own buttons, so all components of these buttons are in the list.
  AllowInBundles({"Image", "Label", "RichTextLocalizer", "ClipArea", "LayoutElement", "SizeFitter", "HorizontalLayout",
                  "VerticalLayout", "GridLayout", "ZipperLayout", "Button", "StateLook", "FocusFrame",
                  "SelectableStringTooltipSource", "SelectableValidationResolver", "OpenURLButton",
                  "OpenURLButton.OpenMoreInfoUrl"});
}

}  // namespace client::shell

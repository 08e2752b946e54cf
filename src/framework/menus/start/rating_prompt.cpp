/*
 * Hands the translated texts to the device's rating prompt, and decides by a counter in Prefs()
 * when the prompt is shown.
 */
#include "framework/menus/start/rating_prompt.h"

#include "client/shell/settings/prefs.h"
#include "foundation/localization/localizer.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace framework::menus::RatingPromptHandler {

namespace {

RatingPrompt::Texts texts() {
  return {.body = L::LT("framework.rating"),
          .refuse = L::LT("framework.rating.refuse"),
          .later = L::LT("framework.rating.later"),
          .rate = L::LT("framework.rating.rate")};
}

}  // namespace

void SetupRatingPromptText() { Device::Main().bridge.ratingPrompt->Register(texts()); }

void UpdateRatingPromptText() { Device::Main().bridge.ratingPrompt->SetTexts(texts()); }

// The stored count goes from 0 to 1 and 2 without a prompt. The next call reaches 3, shows the
// prompt and stores 0, so that the counting starts again.
void UpdateSignificantEventCount() {
  constexpr int numberOfSignificantEvents = 3;
  int count = Prefs().SignificantEventCount.Get() + 1;
  LogInfo("POP AMOUNT: {}", count);
  if (count >= numberOfSignificantEvents) {
    Device::Main().bridge.ratingPrompt->Show();
    count = 0;
  }
  Prefs().SignificantEventCount.Set(count);
}

}  // namespace framework::menus::RatingPromptHandler

/*
 * Builds the contents of the analytics events. The constructors gather key/value maps, many of
 * them from shared blocks for device, hardware, frame rate and screen, and hand them to the base
 * message, so these values are fixed when the event is created. The two offline game messages
 * instead write form text in Body(), which AnalyticsManager calls just before sending, so their
 * timestamps tell the time of sending. A scene change takes two events: the start keeps its id and
 * time, and the performance event reads both to report how long the change took.
 */
#include "client/shell/analytics/analytics_messages.h"

#include <fmt/format.h>

#include <cmath>
#include <initializer_list>
#include <utility>

#include "client/core/app/device_identifier.h"
#include "client/core/localization/text_localization.h"
#include "client/core/screen/resolution.h"
#include "client/online/web/client_version.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/layout/platform_layout.h"
#include "platform/device/device.h"
#include "platform/net/address.h"
#include "platform/window/window.h"
#include "runtime/clock.h"
#include "runtime/scene.h"

namespace client::shell {
namespace {

// Merges the blocks from left to right. If two blocks share a key, the later one wins: {a: 1} and
// {a: 2} give {a: 2}. A block that has nothing to report can be empty and then leaves no trace.
Value::Map joinedValues(std::initializer_list<Value::Map> blocks) {
  Value::Map all;
  for (const Value::Map& block : blocks)
    for (const auto& [key, value] : block) all[key] = value;
  return all;
}

// Counts a megabyte as 1,000,000 bytes, not as 1,048,576. A block of 1,048,576 bytes is therefore
// reported as 1.048576.
double decimalMegabytes(std::uint64_t bytes) { return static_cast<double>(bytes) / 1e6; }

Value::Map deviceBlock() {
  const DeviceFacts& facts = Device::Main().facts;
  return {{"device_id", DeviceUniqueIdentifier::ID()},
          {"os", facts.operatingSystem},
          {"memory_size", facts.memoryMB},
          {"device_type", facts.type},
          {"device_model", facts.model},
          {"language", TextLocalization::SystemLocale()},
          {"client_version", ClientVersion::Main().Version}};
}

// The "(0)" is a placeholder for the ID number of the graphics card, which no driver reports.
std::string deviceGeneration() {
  const DeviceFacts& facts = Device::Main().facts;
  // On mobile the model alone is the answer. Elsewhere the processor and the graphics card are
  // joined, as in "CPU & GPU (0)".
  return IsMobile(facts.platform) ? facts.model
                                  : fmt::format("{} & {} (0)", facts.processor, Window::Main().Graphics().name);
}

std::string layoutName() {
  const LayoutPlatform layout = PlatformUtil::CurrentPlatform();
  // Switch has its text written out here; the other layouts are reported under the names of their
  // enum values.
  return layout == LayoutPlatform::Switch ? "switch" : EnumUtil::ToString(layout);
}

Value::Map hardwareBlock() {
  return {{"deviceGeneration", deviceGeneration()}, {"qualitySetting", Window::Main().qualityLevel}};
}

Value::Map frameRateBlock(int low, int high, int average) {
  return {{"platform", layoutName()}, {"lowFrameRate", low}, {"highFrameRate", high}, {"averageFrameRate", average}};
}

Value::Map screenBlock() {
  const Window& window = Window::Main();
  // The value -1 stands for "not known". Both keys are present on every platform, and outside
  // mobile they keep this value.
  Value::Map values{{"screenWidth", window.Size().x},
                    {"screenHeight", window.Size().y},
                    {"screenDpi", -1},
                    {"screenDiagonalInches", -1}};
  if (IsMobile(Device::Main().facts.platform)) {
    // A density of zero or less is no usable measurement, so it is reported as -1 too.
    values["screenDpi"] = window.DotsPerInch() > 0 ? window.DotsPerInch() : -1.0;
    // The diagonal in pixels divided by the dots per inch. A window of 1080 x 1920 has a diagonal
    // of about 2203 pixels, which at 400 dots per inch makes about 5.5 inches.
    values["screenDiagonalInches"] = glm::length(vec2(window.Size())) / ScreenResolution::DPI();
  }
  return values;
}

// Links a performance event to the start of the same scene change. Without a start the block is
// empty, and both keys are missing from the event. The time is a duration: a start at 1000 and a
// clock at 3500 give 2500 milliseconds. Both readings must come from the UTC clock for the
// difference to hold.
Value::Map sceneChangeBlock(const AnalyticsSceneChangeStart* start) {
  if (!start) return {};
  return {{"sceneChangeId", start->id.ToString()},
          {"sceneChangeTime", Clock::Main().UtcMilliseconds() - start->utcMilliseconds}};
}

Value::Map tileBlock(const AnalyticsMOTDTile::Tile& tile) {
  Value::Map values;
  // Texts that are empty are left out, so a missing key means that the tile had no such text. The
  // position is added after the loop in any case, even if it is 0.
  for (const auto& [key, text] : {std::pair{"tileID", tile.tileID},
                                  {"tileTitle", tile.tileTitle},
                                  {"linkUrl", tile.linkUrl},
                                  {"tileType", tile.tileType},
                                  {"tileState", tile.tileState}})
    if (!text.empty()) values[key] = text;
  values["displayPosition"] = tile.displayPosition;
  return values;
}

}  // namespace

ClientAnalyticsMessage::ClientAnalyticsMessage(std::string eventName, Value::Map values)
    : BaseAnalyticsMessage(std::move(eventName), std::move(values)) {
  // try_emplace() leaves an existing entry alone, so a "deviceId" among the given values takes
  // precedence over the one added here.
  data->try_emplace("deviceId", DeviceUniqueIdentifier::ID());
}

AnalyticsApplicationStart::AnalyticsApplicationStart()
    : BaseAnalyticsMessage("ApplicationStart",
                           joinedValues({{{"timestamp", Clock::Main().LocalMilliseconds()}}, deviceBlock()})) {}

AnalyticsApplicationEnd::AnalyticsApplicationEnd() : BaseAnalyticsMessage("ApplicationEnd", deviceBlock()) {
  // The session length is rounded to a whole number and sent as text, so 12.6 becomes "13". The
  // timestamp below is text as well, whereas ApplicationStart passes its timestamp as a number.
  data->try_emplace("session_length", std::to_string(std::llrint(Clock::Main().RealTime())));
  data->try_emplace("timestamp", std::to_string(Clock::Main().LocalMilliseconds()));
}

// The id goes into the event and also stays in the object, together with the time of creation.
// Whoever reports the performance of this change later has to keep the object until then, because
// sceneChangeBlock() reads both from it.
AnalyticsSceneChangeStart::AnalyticsSceneChangeStart(std::string leaving, std::string entering, Guid id)
    : ClientAnalyticsMessage("sceneChangeStart", {{"sceneTransitionInstanceId", id.ToString()},
                                                  {"leavingSceneName", std::move(leaving)},
                                                  {"enteringSceneName", std::move(entering)},
                                                  {"platform", layoutName()}}),
      id(id),
      utcMilliseconds(Clock::Main().UtcMilliseconds()) {}

// `start` may be null, for example because Log() returned nullptr while analytics was disabled.
// The event is then complete except for the id and the duration of the change. The pointer is read
// only during construction and isn't kept.
AnalyticsSceneChangePerformance::AnalyticsSceneChangePerformance(const ScenePerformance& figures,
                                                                 const std::string& leaving,
                                                                 const std::string& entering,
                                                                 const AnalyticsSceneChangeStart* start)
    : ClientAnalyticsMessage(
          "sceneChangePerformance",
          joinedValues({hardwareBlock(),
                        frameRateBlock(figures.lowFrameRate, figures.highFrameRate, figures.averageFrameRate),
                        screenBlock(),
                        {{"LeavingScene", leaving},
                         {"EnteringScene", entering},
                         {"PreLoadMemory", decimalMegabytes(figures.preLoadMemory)},
                         {"PreUnloadMemory", decimalMegabytes(figures.preUnloadMemory)},
                         {"PostUnloadMemory", decimalMegabytes(figures.postUnloadMemory)},
                         {"PostLoadMemory", decimalMegabytes(figures.postLoadMemory)}},
                        sceneChangeBlock(start)})) {}

// The frame rates and memory figures come from the finished period, but the scene and the time
// scale are those at the moment of creation. If the scene changed during the period, the event
// names the newer one.
AnalyticsPeriodicPerformance::AnalyticsPeriodicPerformance(const Period& period)
    : ClientAnalyticsMessage(
          "periodicPerformance",
          joinedValues({hardwareBlock(),
                        frameRateBlock(period.lowFrameRate, period.highFrameRate, period.averageFrameRate),
                        screenBlock(),
                        {{"currentScene", Scenes::Main().Active().Name()},
                         {"lowMemory", decimalMegabytes(period.lowMemory)},
                         {"highMemory", decimalMegabytes(period.highMemory)},
                         {"timeScale", Clock::Main().TimeScale()}}})) {}

// The scene and the quality level are read when the event is created, which is after the cleanup,
// since AnalyticsManager creates it from OnPostMemoryWarning.
MemoryWarningAnalyticsEvent::MemoryWarningAnalyticsEvent(std::uint64_t bytesBefore, std::uint64_t bytesAfter)
    : ClientAnalyticsMessage("memoryWarning", {{"memoryBefore", decimalMegabytes(bytesBefore)},
                                               {"memoryAfter", decimalMegabytes(bytesAfter)},
                                               {"scene", Scenes::Main().Active().Name()},
                                               {"isDevelopmentBuild", DebugBuild},
                                               {"qualitySetting", Window::Main().qualityLevel},
                                               {"deviceGeneration", deviceGeneration()}}) {}

// The language is the CurrentLocale of the localization, whereas deviceBlock() reports the
// SystemLocale(). The inner double braces make a map with a single entry, so that it can stand
// between the blocks.
AnalyticsMOTDTile::AnalyticsMOTDTile(const std::string& eventType, const Tile& tile, const std::string& gameName)
    : ClientAnalyticsMessage("motdTile", joinedValues({hardwareBlock(),
                                                       {{"clientPlatform", Device::Main().facts.platform}},
                                                       screenBlock(),
                                                       {{"gameName", gameName},
                                                        {"eventType", eventType},
                                                        {"language", TextLocalization::CurrentLocale},
                                                        {"clientVersion", ClientVersion::Main().Version}},
                                                       tileBlock(tile)})) {}

// Unlike tileBlock(), this passes on texts even if they are empty, so all six keys are present.
AnalyticsOlvyByteTile::AnalyticsOlvyByteTile(const std::string& eventType, const std::string& displayType,
                                             const std::string& tileID, const std::string& tileName, int priority,
                                             int position)
    : ClientAnalyticsMessage("olvyByteTile", {{"eventType", eventType},
                                              {"displayType", displayType},
                                              {"tileID", tileID},
                                              {"tileName", tileName},
                                              {"tilePriority", priority},
                                              {"tilePosition", position}}) {}

// The event type serves as the name of the message and is repeated among its values. As the base
// is BaseAnalyticsMessage and not ClientAnalyticsMessage, this constructor adds no "deviceId".
AnalyticsFriendUpdate::AnalyticsFriendUpdate(const std::string& eventType, AccountID source, AccountID target)
    : BaseAnalyticsMessage(eventType, Value::Map{{"eventName", eventType},
                                                 {"game", Prefs().AnalyticsGame.Get()},
                                                 {"clientOccured", Clock::Main().LocalMilliseconds()},
                                                 {"source_id", source},
                                                 {"environment", Prefs().Environment.Get()},
                                                 {"target_id", target}}) {}

AnalyticsSkipTutorial::AnalyticsSkipTutorial()
    : BaseAnalyticsMessage("SkipTutorial", Value::Map{{"device_id", DeviceUniqueIdentifier::ID()},
                                                      {"device_type", Device::Main().facts.type},
                                                      {"occured", Clock::Main().UtcMilliseconds()},
                                                      {"client_platform", Device::Main().facts.platform}}) {}

AnalyticsChallengeMessage::AnalyticsChallengeMessage(std::string name, int challengeID,
                                                     const std::string& challengeName, std::optional<Rank> rank)
    : BaseAnalyticsMessage(std::move(name), std::nullopt) {
  // The values are set here and not in the initializer list because they use `eventName`, which
  // exists only once the base is built. The parameter `name` has been moved from by then and must
  // not be read.
  data = Value::Map{{"game", Prefs().AnalyticsGame.Get()},
                    {"clientOccurred", Clock::Main().LocalMilliseconds()},
                    {"eventName", eventName},
                    {"environment", Prefs().Environment.Get()},
                    {"device_id", DeviceUniqueIdentifier::ID()},
                    {"challenge_id", challengeID},
                    {"challenge_name", challengeName}};
  // Without a rank, neither of the two rank keys is sent.
  if (!rank) return;
  data->try_emplace("player_rank", rank->level);
  // The check prevents a division by zero; a rank that requires no challenges is sent without
  // progress. The cast keeps the fraction: 3 of 4 challenges give 0.75, where integers would give
  // 0.
  if (rank->challengesRequired > 0)
    data->try_emplace("rank_progress", static_cast<double>(rank->challengesCompleted) / rank->challengesRequired);
}

std::string AnalyticsChallengeMessage::Body(const IAnalyticsManager& manager) {
  // Escapes the finished body as a whole, including its separators. The offline game messages
  // below escape single values instead.
  return EscapeForQuery(BaseAnalyticsMessage::Body(manager));
}

std::string AnalyticsOfflineGameStarted::Body(const IAnalyticsManager&) {
  // The id is escaped so that a character such as "&" in it can't begin a new field. The numbers
  // need no escaping.
  return fmt::format("device_id={}&num_players={}&timestamp={}", EscapeForQuery(DeviceUniqueIdentifier::ID()),
                     numPlayers, Clock::Main().LocalMilliseconds());
}

std::string AnalyticsOfflineGameResults::Body(const IAnalyticsManager&) {
  // The form has a fixed number of player slots, however many took part. With more than four
  // players the rest aren't listed, but num_players still counts them.
  constexpr std::size_t reportedPlayers = 4;
  std::string form = fmt::format("device_id={}&num_players={}&winning_player={}",
                                 EscapeForQuery(DeviceUniqueIdentifier::ID()), players.size(), winningPlayer);
  for (std::size_t at = 0; at < reportedPlayers; ++at) {
    // Slots beyond the last player are filled with "NoPlayer" and -1. With two players, p1 and p2
    // come from the list, and p3 and p4 are fillers. The const reference keeps the temporary pair
    // alive for the rest of the pass.
    const auto& [name, score] = at < players.size() ? players[at] : std::pair<std::string, int>("NoPlayer", -1);
    // The slots count from 1 in the field names, so index 0 yields p1_name and p1_score.
    form += fmt::format("&p{0}_name={1}&p{0}_score={2}", at + 1, EscapeForQuery(name), score);
  }
  return form + fmt::format("&timestamp={}", Clock::Main().LocalMilliseconds());
}

}  // namespace client::shell

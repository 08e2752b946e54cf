/*
 * Changes the account's settings in two stages. BoolServerSettingDefinition holds one unsaved
 * change, and Save() passes it to ServerSettingStorage, which collects changes in `waiting` and
 * moves them to `sent` while a request runs. Reading looks at these stages before the account's
 * data, so a change shows before the server has confirmed it. A request replaces all settings, so
 * it is built from the account's data plus the changes.
 */
#include "framework/online/account/server_settings.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/online/account/account_provider.h"
#include "client/online/session/session_provider.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/scene_object.h"

namespace framework::online {
namespace {

// In seconds.
constexpr double patience = 30;

// Ignores the order of the entries. As keys are unique and the sizes equal, looking up one side in
// the other is enough.
bool holdTheSame(const AccountSettings& one, const AccountSettings& other) {
  return one.size() == other.size() && std::ranges::all_of(one, [&](const auto& entry) {
           const int* value = other.Find(entry.first);
           return value && *value == entry.second;
         });
}

}  // namespace

// ---- Settings in the data of the account

AccountSettings ServerSettingsData::GetAll() const {
  return GetOne<AccountComponent>().GetAttributeValue(attribute, {});
}

std::uint64_t ServerSettingsData::Version() const {
  const IAttribute* held = GetOne<AccountComponent>().FindAttribute(attribute.Key());
  return held ? held->Version() : 0;
}

// ---- The storage

void ServerSettingStorage::onAwake() {
  hub = &OrThrow(Object().Find<SessionProvider>());
  listening = hub->AddListener<SessionProvider::Disconnected>([this] {
    // Without this, each disconnection would raise OnRefused, even with nothing to lose.
    if (waiting.empty() && sent.empty()) return;
    LogWarning("Dropping {} unsaved changes to AccountSettings", waiting.size() + sent.size());
    // refused() only clears `sent`, so the changes that haven't been sent are dropped here.
    waiting.clear();
    refused();
  });
}

// Returns nullptr unless both the session and the account are ready. Ask again after each wait,
// because the user may have been signed out.
const ServerSettingsData* ServerSettingStorage::data() const {
  const auto* accounts = Finder::TryFind<AccountProvider>();
  if (!hub || !hub->Initialized() || !accounts || !accounts->Initialized()) return nullptr;
  return accounts->Account().TryGetOne<ServerSettingsData>();
}

bool ServerSettingStorage::Initialized() const { return data(); }

std::uint64_t ServerSettingStorage::Version() const {
  const ServerSettingsData* settings = data();
  // Compares the version of the account, too, because the settings of two accounts may have the same version.
  const Seen current = settings ? Seen{AccountProvider::Find().Version(), settings->Version()} : Seen();
  // Changes in the account's data are noticed here, when somebody asks for the version, and then
  // raise this provider's own version.
  if (std::exchange(seen, current) != current) markDirty();
  return DataProvider::Version();
}

std::optional<int> ServerSettingStorage::Get(int key) const {
  const ServerSettingsData* settings = data();
  if (!settings) return std::nullopt;
  // `waiting` is newer than `sent`, so it comes first. A nullopt that is found here is a deletion,
  // and hides the value that the account still has.
  for (const Changes* changes : {&waiting, &sent})
    if (const std::optional<int>* changed = changes->Find(key)) return *changed;
  const AccountSettings all = settings->GetAll();
  const int* value = all.Find(key);
  return value ? std::optional(*value) : std::nullopt;
}

void ServerSettingStorage::Save(int key, std::optional<int> value) {
  // Get() includes the changes under way, so the comparison is with what the user sees, not with
  // what the server has.
  if (!Initialized() || Get(key) == value) return;
  waiting[key] = value;
  markDirty();
}

void ServerSettingStorage::onUpdate() {
  const ServerSettingsData* settings = data();
  // Only one request runs at a time, because `sent` belongs to the running one and is replaced
  // below.
  if (waiting.empty() || !saving.Ended() || !settings) return;
  AccountSettings wanted = settings->GetAll();
  sent = std::exchange(waiting, {});
  for (const auto& [key, value] : sent) {
    if (value)
      wanted[key] = *value;
    else
      wanted.erase(key);
  }
  saving = Start(saveAccountSettings(std::move(wanted)));
}

Steps<Wait> ServerSettingStorage::saveAccountSettings(AccountSettings wanted) {
  const auto isKept = [this, wanted] {
    const ServerSettingsData* settings = data();
    return settings && holdTheSame(settings->GetAll(), wanted);
  };
  // Changes can cancel each other out: if the account has 0, and 1 and then 0 are saved in one
  // frame, nothing needs to be sent.
  if (!isKept()) {
    const auto request = std::make_shared<SetAccountSettings>();
    request->settings = wanted;
    hub->Write(request);
    // The server answers with the account's new settings.
    co_yield Until{[this, before = data()->Version(), deadline = Clock::Main().RealTime() + patience] {
      // Ends when the session is lost, the settings change or 30 seconds have passed. data() is
      // checked first because it may have become nullptr.
      return !data() || data()->Version() != before || Clock::Main().RealTime() > deadline;
    }};
  }
  // `sent` is empty if the session has ended.
  if (sent.empty()) co_return;
  // The wait may have ended for another reason than success, so the contents decide.
  if (isKept()) {
    sent.clear();
    co_return;
  }
  LogWarning("Could not save AccountSettings.");
  refused();
}

// Without the entries in `sent`, Get() returns the account's values again, which undoes the
// changes. Those in `waiting` stay, and go out with the next request.
void ServerSettingStorage::refused() {
  sent.clear();
  markDirty();
  OnRefused.Raise();
}

// ---- A single setting

void BoolServerSettingDefinition::Set(bool value) {
  SetWithoutSave(value);
  Save();
}

void BoolServerSettingDefinition::SetWithoutSave(bool value) {
  // Compares with the value in effect: if the default is true and nothing is stored, setting true
  // leaves no change to save.
  if (Get() != value) change(value);
}

void BoolServerSettingDefinition::SetTextWithoutSave(std::string_view text) {
  bool value = false;
  if (!JSON::TryDeserialize(text, value)) throw std::invalid_argument(Key() + " is true or false");
  SetWithoutSave(value);
}

void BoolServerSettingDefinition::Save() {
  if (!unsaved) return;
  auto* storage = Finder::TryFind<ServerSettingStorage>();
  // The server keeps true as 1 and false as 0. A nullopt stays one, and deletes the setting.
  if (storage && unsaved->owner == AccountProvider::ID()) storage->Save(number, unsaved->value);
  // From here on, read() finds the change in the storage.
  Revert();
}

void BoolServerSettingDefinition::Revert() {
  unsaved.reset();
  ++changes;
}

void BoolServerSettingDefinition::change(std::optional<bool> value) {
  unsaved = Change{AccountProvider::ID(), value};
  ++changes;
}

// Combines everything that read() depends on: the storage, the signed-in account and the unsaved
// change. `changes` only grows, so each edit gives a new stamp.
Setting<bool>::Stamp BoolServerSettingDefinition::stamp() const {
  const auto* storage = Finder::TryFind<ServerSettingStorage>();
  return {.source = storage ? storage->Version() : 0, .account = AccountProvider::ID(), .waiting = changes};
}

bool BoolServerSettingDefinition::read() const {
  // An unsaved deletion reads as the default. A change that belongs to another account is passed
  // over.
  if (unsaved && unsaved->owner == AccountProvider::ID()) return unsaved->value.value_or(defaultValue);
  const auto* storage = Finder::TryFind<ServerSettingStorage>();
  const std::optional<int> stored = storage ? storage->Get(number) : std::nullopt;
  return stored ? *stored != 0 : defaultValue;
}

DESCRIBE(SetAccountSettings, NetworkMessageEvent, MEMBER(settings, "settings"))
DESCRIBE_RECORD(ServerSettingStorage, void)

}  // namespace framework::online

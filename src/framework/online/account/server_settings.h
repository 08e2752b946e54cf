#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/data/data_composition.h"
#include "client/core/data/data_provider.h"
#include "client/core/settings/pref_definition.h"
#include "foundation/attributes/attribute.h"
#include "foundation/messages/message.h"
#include "foundation/util/ordered_map.h"
#include "framework/online/online.h"
#include "runtime/event.h"

namespace client::online {
class SessionProvider;
}

// Small numbers that the game server keeps with the account, so that they follow the user to every device.
namespace framework::online {

using AccountSettings = OrderedMap<int, int>;

// Replaces all settings that the server keeps for the account.
struct SetAccountSettings final : NetworkMessageEvent {
  AccountSettings settings;

  DESCRIBED(SetAccountSettings);
};

// The part of the signed-in account that holds its settings.
class ServerSettingsData final : public DataComponent, public IVersionedModel {
 public:
  explicit ServerSettingsData(const MapKey<int, int>& attribute) : attribute(attribute) {}

  AccountSettings GetAll() const;
  std::uint64_t Version() const override;

 private:
  const MapKey<int, int>& attribute;
};

// The service that reads and changes the account's settings, on the same object as the game server's SessionProvider.
// Get() returns a changed value at once, and the changes of one frame are sent together. If the server doesn't accept
// them, they are undone, and OnRefused is raised.
class ServerSettingStorage final : public DataProvider {
 public:
  // Returns whether a user is signed in at the game server.
  bool Initialized() const override;
  std::uint64_t Version() const override;

  std::optional<int> Get(int key) const;
  // Deletes the setting if `value` is nullopt. Does nothing while Initialized() returns false.
  void Save(int key, std::optional<int> value);

  Event<> OnRefused;

  RECORD(ServerSettingStorage);

 private:
  using Changes = OrderedMap<int, std::optional<int>>;

  void onAwake() override;
  void onUpdate() override;
  void onDestroy() override { listening = nullptr; }
  Steps<Wait> saveAccountSettings(AccountSettings wanted);
  void refused();
  const ServerSettingsData* data() const;

  Ref<SessionProvider> hub;
  Subscription listening;
  Changes waiting, sent;
  RoutineHandle saving;
  // The versions of the account provider and of the settings.
  using Seen = std::pair<std::uint64_t, std::uint64_t>;
  mutable Seen seen;
};

// A setting of the account that is on or off. While nobody is signed in at the game server, it has its default. Save()
// drops the change if another account has signed in since.
class BoolServerSettingDefinition final : public Setting<bool>, public IRevertableSetting {
 public:
  // `key` identifies the setting in this program, `number` at the server.
  BoolServerSettingDefinition(std::string key, int number, bool defaultValue)
      : Setting(std::move(key)), number(number), defaultValue(defaultValue) {}

  void Set(bool value);

  void SetWithoutSave(bool value);
  void SetTextWithoutSave(std::string_view text) override;
  void DeleteWithoutSave() override { change(std::nullopt); }
  void Save() override;
  void Revert() override;

 private:
  struct Change {
    AccountID owner;
    std::optional<bool> value;  // nullopt for a deletion
  };

  Stamp stamp() const override;
  bool read() const override;
  void change(std::optional<bool> value);

  const int number;
  const bool defaultValue;
  std::optional<Change> unsaved;
  std::uint64_t changes = 0;
};

}  // namespace framework::online

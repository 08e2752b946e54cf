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

// Has the server keep these, in the place of all that it had.
struct SetAccountSettings final : NetworkMessageEvent {
  AccountSettings settings;

  DESCRIBED(SetAccountSettings);
};

// The facet of the signed-in account that holds them.
class ServerSettingsData final : public DataComponent, public IVersionedModel {
 public:
  explicit ServerSettingsData(const MapKey<int, int>& attribute) : attribute(attribute) {}

  AccountSettings GetAll() const;
  std::uint64_t Version() const override;

 private:
  const MapKey<int, int>& attribute;
};

// The service that reads and changes them, beside the hub of the game server. A change shows at once; those of one
// frame travel together. What the server doesn't take over is as before, and OnRefused tells so.
class ServerSettingStorage final : public DataProvider {
 public:
  // Whether there is somebody's account to keep them with.
  bool Initialized() const override;
  std::uint64_t Version() const override;

  std::optional<int> Get(int key) const;
  // None deletes it. Does nothing while it isn't initialized.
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

// A switch among them, which has its default while nobody is signed in at the game server. A change that waits to be
// saved is lost with the account that it is for.
class BoolServerSettingDefinition final : public Setting<bool>, public IRevertableSetting {
 public:
  // The key is for this program, the number for the server.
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
    std::optional<bool> value;  // none for a deletion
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

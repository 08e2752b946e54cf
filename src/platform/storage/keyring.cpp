#include "platform/storage/keyring.h"

#include <libsecret/secret.h>

#include <chrono>
#include <functional>
#include <system_error>
#include <thread>
#include <utility>

#include "foundation/json/json.h"
#include "platform/device/worker.h"
#include "platform/storage/files.h"
#include "runtime/log.h"

namespace platform {
namespace {

using Secrets = OrderedMap<std::string, std::string>;

const SecretSchema* schemaOfSecrets() {
  static const SecretSchema schema{
      .name = "vorn.secret",
      .flags = SECRET_SCHEMA_NONE,
      .attributes = {{"folder", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"name", SECRET_SCHEMA_ATTRIBUTE_STRING}}};
  return &schema;
}

// Whether a call has failed, for which there is no desktop's keyring as a rule.
bool hasFailed(GError* error) {
  if (!error) return false;
  LogInfo("The desktop's keyring can't be used: {}", error->message);
  g_error_free(error);
  return true;
}

}  // namespace

struct Keyring::Place {
  std::filesystem::path folder;

  std::filesystem::path File() const { return folder / "keyring.json"; }

  Secrets Read() const {
    std::error_code ignored;
    if (!std::filesystem::exists(File(), ignored)) return {};
    try {
      return JSON::Parse<Secrets>(files::Read(File()));
    } catch (const std::exception&) {
      // The reason isn't told: it may quote a secret.
      LogWarning("The file of remembered secrets can't be read.");
      return {};
    }
  }
  std::string Find(const std::string& name) const {
    const Secrets secrets = Read();
    const std::string* secret = secrets.Find(name);
    return secret ? *secret : "";
  }
  void Write(const std::string& name, const std::string& secret) const {
    Secrets secrets = Read();
    const bool had = secrets.erase(name);
    if (!secret.empty()) secrets[name] = secret;
    if (had || !secret.empty()) files::Write(File(), JSON::ToJSON(secrets));
  }
};

// Calls of the desktop's keyring, on a thread of their own: they last until the user has unlocked it.
class Keyring::Errand {
 public:
  explicit Errand(std::function<void(GCancellable*)> calls)
      : cancellable(g_cancellable_new(), &g_object_unref),
        worker([calls = std::move(calls), cancellable = cancellable](Worker::Job&) { calls(cancellable.get()); }) {}
  ~Errand() { g_cancellable_cancel(cancellable.get()); }

  void WaitAtMost(std::chrono::milliseconds time) const {
    for (const auto end = std::chrono::steady_clock::now() + time;
         !worker.Done() && std::chrono::steady_clock::now() < end;)
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  Until Finished() const { return worker.Finished(); }

 private:
  const std::shared_ptr<GCancellable> cancellable;
  const Worker worker;
};

Keyring::Keyring(std::filesystem::path folder, bool usesDesktop)
    : place(std::make_shared<Place>(std::move(folder))), usesDesktop(usesDesktop) {}

Keyring::~Keyring() {
  if (storing) storing->WaitAtMost(std::chrono::seconds(2));
}

void Keyring::Store(const std::string& name, std::string secret) {
  if (!usesDesktop) return place->Write(name, secret);
  // Two that concern one name must not overtake each other.
  storing =
      std::make_shared<Errand>([=, place = place, before = std::move(storing)](GCancellable* cancellable) mutable {
        if (before) before->WaitAtMost(std::chrono::hours(1));
        GError* error = nullptr;
        const std::string folder = place->folder.string();
        if (secret.empty())
          secret_password_clear_sync(schemaOfSecrets(), cancellable, &error, "folder", folder.c_str(), "name",
                                     name.c_str(), nullptr);
        else
          secret_password_store_sync(schemaOfSecrets(), SECRET_COLLECTION_DEFAULT, "Vorn", secret.c_str(), cancellable,
                                     &error, "folder", folder.c_str(), "name", name.c_str(), nullptr);
        place->Write(name, hasFailed(error) ? secret : "");
      });
}

Steps<Wait> Keyring::Load(std::string name, std::shared_ptr<std::string> secret) {
  const std::shared_ptr<const Place> where = place;
  const bool asksDesktop = usesDesktop;
  if (const std::shared_ptr<Errand> before = storing) co_yield before->Finished();
  if (asksDesktop) {
    const Errand lookup([=](GCancellable* cancellable) {
      GError* error = nullptr;
      gchar* found = secret_password_lookup_sync(schemaOfSecrets(), cancellable, &error, "folder",
                                                 where->folder.c_str(), "name", name.c_str(), nullptr);
      if (!hasFailed(error) && found) *secret = found;
      secret_password_free(found);
    });
    co_yield lookup.Finished();
  }
  if (secret->empty()) *secret = where->Find(name);
}

}  // namespace platform

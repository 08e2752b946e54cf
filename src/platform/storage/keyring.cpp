#include "platform/storage/keyring.h"

#include <libsecret/secret.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <system_error>
#include <utility>

#include "foundation/json/json.h"
#include "platform/storage/files.h"
#include "runtime/log.h"
#include "runtime/loop.h"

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

// Returns whether a call has failed, and logs the error. As a rule, the reason is that there is no desktop keyring.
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
      // The reason isn't logged, because it may quote a secret.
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
    if (!had && secret.empty()) return;
    try {
      files::Write(File(), JSON::ToJSON(secrets));
    } catch (const std::exception& error) {
      LogError("A secret can't be kept: {}", error.what());
    }
  }
};

Keyring::Keyring(std::filesystem::path folder, bool usesDesktop)
    : place(std::make_shared<Place>(std::move(folder))),
      usesDesktop(usesDesktop),
      cancellable(g_cancellable_new(), &g_object_unref) {}

Keyring::~Keyring() {
  if (!thread.joinable()) return;
  const auto outlast = [this](auto condition) {
    std::unique_lock lock(work->access);
    return work->changed.wait_for(lock, std::chrono::seconds(2),
                                  [&] { return std::ranges::none_of(work->errands, condition); });
  };
  outlast([](const Errand& errand) { return errand.inFile != nullptr; });
  g_cancellable_cancel(cancellable.get());
  thread.request_stop();
  if (outlast([](const Errand&) { return true; })) return;
  // The thread may wait forever for the user to unlock the desktop's keyring, so it is left behind. The secrets that it
  // should have stored go into Place::File(), or they would be lost.
  thread.detach();
  const std::lock_guard lock(work->access);
  for (const Errand& errand : work->errands)
    if (errand.inFile) errand.inFile();
}

void Keyring::leave(std::function<void()> errand, std::function<void()> inFile) {
  const std::lock_guard lock(work->access);
  work->errands.push_back({std::move(errand), std::move(inFile)});
  work->changed.notify_all();
  if (!thread.joinable()) thread = std::jthread([work = work](const std::stop_token& ending) { work->Run(ending); });
}

void Keyring::Work::Run(const std::stop_token& ending) {
  std::unique_lock lock(access);
  while (changed.wait(lock, ending, [this] { return !errands.empty(); })) {
    const std::function<void()> run = std::move(errands.front().run);
    lock.unlock();
    run();
    lock.lock();
    errands.pop_front();
    changed.notify_all();
  }
}

void Keyring::Store(const std::string& name, std::string secret) {
  if (!usesDesktop) return place->Write(name, secret);
  leave(
      [=, place = place, cancellable = cancellable] {
        GError* error = nullptr;
        const std::string folder = place->folder.string();
        if (secret.empty())
          secret_password_clear_sync(schemaOfSecrets(), cancellable.get(), &error, "folder", folder.c_str(), "name",
                                     name.c_str(), nullptr);
        else
          secret_password_store_sync(schemaOfSecrets(), SECRET_COLLECTION_DEFAULT, "Vorn", secret.c_str(),
                                     cancellable.get(), &error, "folder", folder.c_str(), "name", name.c_str(),
                                     nullptr);
        place->Write(name, hasFailed(error) ? secret : "");
      },
      [=, place = place] { place->Write(name, secret); });
}

Steps<Wait> Keyring::Load(std::string name, std::shared_ptr<std::string> secret) {
  const std::shared_ptr<const Place> where = place;
  if (usesDesktop) {
    struct Answer {
      std::string secret;
      std::atomic<bool> hasCome = false;
    };
    const auto answer = std::make_shared<Answer>();
    Loop& loop = Loop::Main();
    // If the caller has stopped waiting, `wanted` is expired, and the user isn't asked to unlock the keyring.
    leave(
        [name, where, cancellable = cancellable, wanted = std::weak_ptr(answer), &loop, hold = loop.HoldClock()] {
          if (const std::shared_ptr<Answer> found = wanted.lock()) {
            // If the file has the secret, the desktop's keyring has no newer one, because Store() deletes the secret
            // from the file after storing it in the keyring.
            found->secret = where->Find(name);
            if (found->secret.empty()) {
              GError* error = nullptr;
              gchar* text = secret_password_lookup_sync(schemaOfSecrets(), cancellable.get(), &error, "folder",
                                                        where->folder.c_str(), "name", name.c_str(), nullptr);
              if (!hasFailed(error) && text) found->secret = text;
              secret_password_free(text);
            }
            found->hasCome = true;
          }
          // Posts an empty function, so that the loop runs a frame, in which the caller gets the secret. Until then,
          // the function keeps `hold`, which prevents a simulated clock from jumping past a time-out.
          //
          // If ~Keyring() has canceled the call, nothing is posted, because the loop may no longer exist.
          if (!g_cancellable_is_cancelled(cancellable.get())) loop.Post([hold] {});
        },
        /*inFile=*/nullptr);
    co_yield Until{[answer] { return answer->hasCome.load(); }};
    *secret = answer->secret;
  } else {
    *secret = where->Find(name);
  }
}

}  // namespace platform

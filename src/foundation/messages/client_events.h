#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "foundation/messages/message.h"

// With these messages, the rules ask the client to do something, either at once or whenever a certain event happens in
// the client.
namespace foundation {

class LocalizableText;

// The base class of events in the client. The actual events are defined in the libraries that use them.
struct ClientEvent : Object {
  DESCRIBED(ClientEvent);

 protected:
  ClientEvent() = default;
};

// Something for the client to do.
struct ClientAction : GameMessage {
  DESCRIBED(ClientAction);

 protected:
  ClientAction() = default;
};

struct ClientEventResponse : Object {
  std::shared_ptr<ClientEvent> event;
  std::vector<std::shared_ptr<ClientAction>> action;
  ClientEventResponseID handle;

  DESCRIBED(ClientEventResponse);
};

struct InstallEventResponse : ClientAction {
  std::shared_ptr<ClientEventResponse> eventResponse;

  InstallEventResponse() = default;
  explicit InstallEventResponse(std::shared_ptr<ClientEventResponse> eventResponse)
      : eventResponse(std::move(eventResponse)) {}
  DESCRIBED(InstallEventResponse);
};

struct UninstallEventResponse final : ClientAction {
  ClientEventResponseID handle;

  UninstallEventResponse() = default;
  explicit UninstallEventResponse(ClientEventResponseID handle) : handle(handle) {}
  DESCRIBED(UninstallEventResponse);
};

struct ShowPopup : ClientAction {
  std::shared_ptr<LocalizableText> text;
  std::shared_ptr<LocalizableText> title;
  std::shared_ptr<LocalizableText> instructionString;
  PopupID handle;
  // Despite its name, true means that the match continues while the popup is open. The next ShowPopup then closes the
  // popup if it is still open.
  bool blocking = false;
  bool modal = false;

  ShowPopup() = default;
  ShowPopup(std::shared_ptr<LocalizableText> text, std::shared_ptr<LocalizableText> title,
            std::shared_ptr<LocalizableText> instructionString, PopupID handle, bool blocking, bool modal)
      : text(std::move(text)),
        title(std::move(title)),
        instructionString(std::move(instructionString)),
        handle(handle),
        blocking(blocking),
        modal(modal) {}
  DESCRIBED(ShowPopup);
};

}  // namespace foundation

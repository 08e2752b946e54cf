#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "foundation/messages/message.h"

// The rules can ask the client to act: now, or whenever something happens there.
namespace foundation {

class LocalizableText;

// Something that may happen in the client. Other rooms add theirs.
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
  bool blocking = false;  // the match goes on, and the popup stays until the next one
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

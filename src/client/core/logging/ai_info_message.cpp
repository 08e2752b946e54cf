/*
 * Describes AIInfoMessage for JSON, where Message is called "msg".
 */
#include "client/core/logging/ai_info_message.h"

#include "foundation/json/json.h"

namespace client::core {

DESCRIBE(AIInfoMessage, EffectMessage, MEMBER(Message, "msg"))

}  // namespace client::core

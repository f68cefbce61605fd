#pragma once
#include <cstdint>
#include <string>

#include "engine/base/Object.h"

namespace google::protobuf {
class MessageLite;
}
namespace RuvEntity {
enum MsgCode : int;
}

// One packet between the game and the client: on its way out a whole frame, on its way in the message's bytes alone,
// as the object of the notification that announces it.
class KovNetworkMessage : public engine::Object {
public:
    KovNetworkMessage() = default;
    KovNetworkMessage(int32_t code, std::string body) : nMsgcode(code), buffer(std::move(body)) {}

    // False when a required field is missing or the message is too large for a frame.
    bool pack(const google::protobuf::MessageLite& message, RuvEntity::MsgCode code);

    int32_t nMsgcode = 0;
    std::string buffer;
    bool isDamaged = false;  // as one of its observers has found
};

/*
 * Serialises an outgoing message and wraps it as a frame.
 */
#include "Classes/Network/KovNetworkMessage.h"

#include <google/protobuf/message_lite.h>

#include "Classes/Network/Frame.h"
#include "msgcode.pb.h"

bool KovNetworkMessage::pack(const google::protobuf::MessageLite& message, RuvEntity::MsgCode code) {
    nMsgcode = code;
    if (!message.IsInitialized()) return false;
    buffer = packFrame(code, message.SerializePartialAsString());
    // Even an empty body yields nine header bytes, so empty means too large.
    return !buffer.empty();
}

#pragma once

namespace RuvEntity {
enum ErrorCode : int;
}

// Tells the player why the server has refused: in passing, or with the way to the money that is missing.
RuvEntity::ErrorCode showErrcode(RuvEntity::ErrorCode code);

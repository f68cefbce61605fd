#include "server/machinery/SaveVersions.h"

#include <rapidjson/pointer.h>

#include <algorithm>
#include <iterator>
#include <utility>

using rapidjson::Document, rapidjson::Pointer, rapidjson::Value;

namespace server {

// Version 1 kept everybody who had ever logged in, with all that he had got before he made a commander. Only a
// registered account's password is still worth keeping.
static void forgetWhoHasNoCommander(Document& save) {
    Value* const players = Pointer("/players").Get(save);
    if (!players || !players->IsObject()) return;
    Value kept(rapidjson::kObjectType);
    for (auto& [account, record] : players->GetObject()) {
        const Value* const guid = Pointer("/guid").Get(record);
        if (guid && *guid == "") {
            Value password = std::move(Pointer("/password").GetWithDefault(record, "", save.GetAllocator()));
            if (password == "") continue;
            record.SetObject().AddMember("password", password, save.GetAllocator());
        }
        kept.AddMember(account, record, save.GetAllocator());
    }
    *players = kept;
}

// Version 2 counted free and bought lines together. Of the free ones nobody had more than ten.
static void tellBoughtLinesApart(Document& save) {
    constexpr int kFree = 10;
    Value* const players = Pointer("/players").Get(save);
    if (!players || !players->IsObject()) return;
    for (auto& [account, record] : players->GetObject()) {
        const Value* const lines = Pointer("/company/worldLines").Get(record);
        if (!lines || !lines->IsInt() || lines->GetInt() <= kFree) continue;
        Pointer("/company/boughtLines").Set(record, lines->GetInt() - kFree, save.GetAllocator());
        Pointer("/company/worldLines").Set(record, kFree, save.GetAllocator());
    }
}

// From version 1 to 2, and so on. A step leaves alone what somebody has mistyped, since the reader names its place. A
// player's record also stands in the towers of others, among the `likenesses`.
static constexpr void (*kSteps[])(Document&) = {forgetWhoHasNoCommander, tellBoughtLinesApart};

const int kSaveVersion = 1 + static_cast<int>(std::size(kSteps));

bool modernise(Document& save) {
    const Value* const written = Pointer("/version").Get(save);
    const int version = written && written->IsInt() ? std::max(written->GetInt(), 1) : 1;
    for (int next = version; next < kSaveVersion; ++next) kSteps[next - 1](save);
    return version <= kSaveVersion;
}

}  // namespace server

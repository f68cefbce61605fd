/*
 * Compares a game's two versions with the names in the release folder and answers in JSON.
 * changesSince() collects the newest package and the files of newer resource releases;
 * checkVersion() turns them into a reply, in which a newer package takes precedence and the
 * resource files are left out. The folder is read and the listed files are hashed anew on each
 * call.
 */
#include "server/login/Releases.h"

#include <md5.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <cctype>
#include <cstdio>
#include <cstring>
#include <map>

#include "Classes/framework/text/TextHelpers.h"
#include "Classes/login/update/VersionReply.h"

namespace fs = std::filesystem;

namespace server {

namespace {

using Writer = rapidjson::Writer<rapidjson::StringBuffer>;

// The way from a game's versions to the newest.
struct Changes {
    std::string resourceVersion, appVersion;
    bool isClean = false;
    std::map<std::string, fs::path> resources;  // by name in the pack
    fs::path package;
};

Changes changesSince(const fs::path& folder, const std::string& resourceVersion, const std::string& appVersion) {
    Changes changes{resourceVersion, appVersion, false, {}, {}};
    // Sorted by number, because a directory is listed in no particular order and the loop below
    // must go from the oldest release to the newest.
    std::map<int, fs::path> newer;
    for (const fs::directory_entry& release : fs::directory_iterator(folder)) {
        const fs::path& path = release.path();
        if (release.is_directory()) {
            const int version = GetnCurVerson(path.filename());
            if (version > GetnCurVerson(resourceVersion)) newer[version] = path;
        } else if (path.extension() == ".apk" && GetnCurVerson(path.stem()) > GetnCurVerson(changes.appVersion)) {
            // Raising the version here makes the next package compete with the best one so far,
            // not with the caller's.
            changes.appVersion = path.stem();
            changes.package = path;
        }
    }
    for (const auto& [version, release] : newer) {
        const std::string name = release.filename();
        const size_t clean = name.find("-clean");
        // In "1.0.5-clean" the suffix is found at 5, which leaves "1.0.5"; without a suffix, npos
        // takes the whole name.
        changes.resourceVersion = name.substr(0, clean);
        if (clean != name.npos) {
            changes.isClean = true;
            // With 1.0.4, 1.0.5-clean and 1.0.6 all newer, this drops the files of 1.0.4, and
            // isClean stays set through 1.0.6.
            changes.resources.clear();
        }
        for (const fs::directory_entry& file : fs::recursive_directory_iterator(release)) {
            // The key is the path inside the release, so a file that several releases changed is
            // listed once, from the newest.
            if (file.is_regular_file()) changes.resources[file.path().lexically_relative(release)] = file.path();
        }
    }
    return changes;
}

// Empty when the file can't be read.
std::string md5Of(const fs::path& file) {
    char digest[MD5_DIGEST_STRING_LENGTH];
    return MD5File(file.c_str(), digest) ? digest : "";
}

// Escapes byte by byte, so "a b.png" becomes "a%20b.png"; slashes stay, since they divide the
// folders. decoded() in UpdateService.cpp undoes it.
std::string inUrl(const std::string& path) {
    std::string escaped;
    for (const char c : path) {
        // isalnum() doesn't accept a negative char, and %02X would print one with more than two
        // digits.
        const auto byte = static_cast<unsigned char>(c);
        char code[4];
        std::snprintf(code, sizeof code, std::isalnum(byte) || std::strchr("/.-_", c) ? "%c" : "%%%02X", byte);
        escaped += code;
    }
    return escaped;
}

void write(Writer& json, const char* key, const std::string& text) { json.Key(key), json.String(text.c_str()); }
void write(Writer& json, const char* key, uint64_t number) { json.Key(key), json.Uint64(number); }

}  // namespace

std::string checkVersion(const fs::path& folder, const std::string& address, const std::string& resourceVersion,
                         const std::string& appVersion) try {
    const Changes changes = changesSince(folder, resourceVersion, appVersion);
    const auto urlOf = [&](const fs::path& file) { return address + inUrl(file.lexically_relative(folder)); };

    rapidjson::StringBuffer text;
    Writer json(text);
    json.StartObject();
    write(json, "version", changes.appVersion);
    if (!changes.package.empty()) {
        write(json, "returnflag", VersionReply::newPackage);
        write(json, "resversion", "0");  // the package knows its own
        write(json, "returnurl", urlOf(changes.package));
        write(json, "apkmd5", md5Of(changes.package));
        write(json, "totalSize", fs::file_size(changes.package));
    } else {
        write(json, "returnflag", changes.resources.empty() ? VersionReply::upToDate : VersionReply::newResources);
        // Still the caller's own version when no release is newer.
        write(json, "resversion", changes.resourceVersion);
        json.Key("firstVerIsforce"), json.Bool(changes.isClean);
        json.Key("resourceList"), json.StartArray();
        uint64_t total = 0;
        for (const auto& [name, file] : changes.resources) {
            json.StartObject();
            write(json, "localUrl", "/" + name);
            write(json, "resourceUrl", urlOf(file));
            write(json, "md5", md5Of(file));
            write(json, "size", fs::file_size(file));
            json.EndObject();
            total += fs::file_size(file);
        }
        json.EndArray();
        write(json, "totalSize", total);
    }
    json.EndObject();
    return text.GetString();
} catch (const fs::filesystem_error&) {  // no folder, or somebody is changing it
    // The half-written JSON went with the try block, so this reply is put together by hand.
    return "{\"returnflag\":" + std::to_string(VersionReply::serverFault) + "}";
}

}  // namespace server

/*
 * Runs a small HTTP server on one thread: it accepts a caller, reads the target of the GET, has
 * answerTo() make a version reply or load a file, lets the amend function change the answer, and
 * sends it. Waiting for a caller, for a request or for room to send is done in steps of kPause, so
 * that stopping_ is soon noticed.
 */
#include "server/login/UpdateService.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <sstream>
#include <string_view>

#include "server/login/Releases.h"
#include "server/machinery/Limits.h"

namespace fs = std::filesystem;

namespace server {

constexpr int kPause = static_cast<int>(kStepPause.count());
constexpr size_t kLargestWrite = 1 << 20;  // whatever the file's size, it fits an int
constexpr int kNotFound = 404;

// Moves on past each byte it has put in, so "%2541" becomes "%41" and isn't decoded twice. A '%'
// with fewer than two characters after it stays.
static std::string decoded(std::string text) {
    for (size_t at = 0; (at = text.find('%', at)) != text.npos && at + 2 < text.size(); ++at) {
        unsigned char byte = 0;
        std::from_chars(&text[at + 1], &text[at + 3], byte, 16);
        text.replace(at, 3, 1, static_cast<char>(byte));
    }
    return text;
}

// The '?' or '&' in front keeps a name from matching the end of a longer one. In
// "/CheckVersion.ashx?resourceVersion=1.0.3&softVersion=1.1.0" the key is at 18 and the value at
// 18 + 15 + 2 = 35, and the next '&' at 40 leaves five characters. It is decoded only after the
// cut, so an escaped '&' stays part of the value.
static std::string parameter(const std::string& target, const std::string& name) {
    const size_t key = std::min(target.find('?' + name + '='), target.find('&' + name + '='));
    if (key == target.npos) return {};
    const size_t value = key + name.size() + 2;
    return decoded(target.substr(value, target.find('&', value) - value));
}

UpdateService::UpdateService(const fs::path& releases, int wantedPort, Amend amend)
    : releases_(releases),
      amend_(std::move(amend)),
      listener_(IPAddress(), wantedPort, kWaitingCallers),
      port_(listener_.LocalPortNumber()) {
    // Started last, when the members that the thread uses are all there.
    thread_ = std::thread([this] {
        while (isListening() && !stopping_) {
            if (!listener_.HasInput(kPause)) continue;
            if (const std::unique_ptr<TCPSocket> caller = listener_.AcceptClient()) serve(*caller);
        }
    });
}

// The thread uses the members, so it has to end before they go; a std::thread destroyed unjoined
// would also end the program.
UpdateService::~UpdateService() {
    stopping_ = true;
    thread_.join();
}

void UpdateService::serve(TCPSocket& caller) const {
    const std::string target = readTarget(caller);
    if (target.empty()) return;
    Answer answer = answerTo(target);
    if (amend_) amend_(target, answer);

    // The length counts the whole body even if breaksAt cuts it, so the caller can tell that the
    // download broke off.
    const std::string bytes = "HTTP/1.1 " + std::to_string(answer.status) +
                              " \r\nConnection: close\r\nContent-Length: " + std::to_string(answer.body.size()) +
                              "\r\n\r\n" + answer.body.substr(0, answer.breaksAt);
    auto lastRead = std::chrono::steady_clock::now();
    for (std::string_view rest = bytes; (!rest.empty() || answer.lingers) && !stopping_;) {
        const int sent =
            caller.SendData(rest.data(), static_cast<int>(std::min(rest.size(), kLargestWrite)), MSG_DONTWAIT);
        if (sent > 0) {
            rest.remove_prefix(static_cast<size_t>(sent));
            // Patience runs from the last progress, so a slow but steady download may take any
            // time.
            lastRead = std::chrono::steady_clock::now();
        } else if (caller.HasInput(kPause)) {
            return;  // it has said all, so it has left
        } else if (!rest.empty() && std::chrono::steady_clock::now() > lastRead + kReadingPatience) {
            return;
        }
    }
}

// "/path?query" of a GET; empty when none comes.
std::string UpdateService::readTarget(TCPSocket& caller) const {
    std::string request;
    const auto end = std::chrono::steady_clock::now() + kRequestPatience;
    while (request.find("\r\n\r\n") == request.npos) {
        if (stopping_ || request.size() > kLargestRequest || std::chrono::steady_clock::now() > end) return {};
        if (!caller.HasInput(kPause)) continue;
        char bytes[1024];
        const int count = caller.RecvData(bytes, sizeof bytes);
        if (count <= 0) return {};
        request.append(bytes, static_cast<size_t>(count));
    }
    std::string method, target;
    // Splits at white space; the HTTP version behind the target is ignored.
    std::istringstream(request) >> method >> target;
    return method == "GET" ? target : "";
}

UpdateService::Answer UpdateService::answerTo(const std::string& target) const {
    // The query is cut off before decoding, so an escaped '?' can belong to a file name. Without
    // relative_path() the leading slash would make the name replace releases_ when the two are
    // joined.
    const fs::path name = fs::path(decoded(target.substr(0, target.find('?')))).relative_path();
    Answer answer;
    if (name == "CheckVersion.ashx") {
        const std::string address = "http://" + IPAddress().text() + ':' + std::to_string(port_) + '/';
        answer.body =
            checkVersion(releases_, address, parameter(target, "resourceVersion"), parameter(target, "softVersion"));
        return answer;
    }
    std::error_code ignored;  // such a file isn't there
    if (name.string().find("..") != std::string::npos || !fs::is_regular_file(releases_ / name, ignored)) {
        answer.status = kNotFound;
        return answer;
    }
    std::ostringstream content;
    // An empty file sets the fail bit of content, but str() still gives the empty body.
    content << std::ifstream(releases_ / name, std::ios::binary).rdbuf();
    answer.body = content.str();
    return answer;
}

}  // namespace server

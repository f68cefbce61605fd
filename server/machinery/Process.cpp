#include "server/machinery/Process.h"

#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <csignal>
#include <cstring>
#include <thread>

#include "server/machinery/Limits.h"
#include "server/machinery/PracticeServer.h"

namespace server {

static volatile std::sig_atomic_t isAskedToEnd = 0;

void serve(PracticeServer& server, const std::function<bool()>& goesOn) {
    for (int signal : {SIGINT, SIGHUP, SIGTERM}) {
        const auto before = std::signal(signal, [](int) { isAskedToEnd = 1; });
        if (before == SIG_IGN) std::signal(signal, SIG_IGN);  // started to outlast its terminal
    }
    while (!isAskedToEnd && goesOn()) {
        server.step();
        std::this_thread::sleep_for(kStepPause);
    }
    server.step();  // a game's last request counts too
}

// Tells the port through the pipe, or what is wrong as text, and serves until the parent has gone.
static void serveParent(pid_t parent, int pipe) {
    const engine::Ref<PracticeServer> server(new PracticeServer);
    const std::string answer = server->failure().empty() ? std::to_string(server->port()) : server->failure();
    const bool told = write(pipe, answer.data(), answer.size()) == static_cast<ssize_t>(answer.size());
    close(pipe);
    if (told && server->failure().empty()) serve(*server, [&] { return getppid() == parent; });
}

int startPracticeServer(std::string& error) {
    const pid_t self = getpid();
    int ends[2];
    if (pipe(ends) != 0) {
        error = std::strerror(errno);
        return 0;
    }
    const pid_t child = fork();
    if (child == 0) {
        close(ends[0]);
        serveParent(self, ends[1]);
        _exit(EXIT_SUCCESS);  // what else this process took over is the parent's to end
    }
    close(ends[1]);
    char answer[512] = {};
    const ssize_t size = child > 0 ? read(ends[0], answer, sizeof answer - 1) : 0;
    close(ends[0]);

    int port = 0;
    std::from_chars(answer, answer + std::max<ssize_t>(size, 0), port);
    if (port == 0) error = size > 0 ? answer : "The practice server doesn't start.";
    return port;
}

}  // namespace server

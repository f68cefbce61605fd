#include "server/machinery/Process.h"

#include <poll.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <charconv>
#include <csignal>
#include <cstring>
#include <thread>

#include "engine/base/Log.h"
#include "server/machinery/Limits.h"
#include "server/machinery/PracticeServer.h"

namespace server {

static volatile std::sig_atomic_t isAskedToEnd = 0;

// Every caller's line takes one, and a save needs one too.
static void allowManyFiles() {
    rlimit files{};
    if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

std::string serve(PracticeServer& server, const std::function<bool()>& goesOn) {
    allowManyFiles();
    for (int signal : {SIGINT, SIGHUP, SIGTERM}) {
        const auto before = std::signal(signal, [](int) { isAskedToEnd = 1; });
        if (before == SIG_IGN) std::signal(signal, SIG_IGN);  // started to outlast its terminal
    }
    while (!isAskedToEnd && goesOn()) {
        server.step();
        std::this_thread::sleep_for(kStepPause);
    }
    server.step();  // a game's last request counts too
    server.players.save();
    return server.players.failure();
}

// The game can't fork once it has threads. So it forks a keeper at its start, and the keeper forks each server. Both
// share a line with the game, on which they tell it the port, or a sentence with which they give up. The game says
// nothing: that it hangs up is their sign to end.

static bool hasNews(int line, std::chrono::milliseconds patience = {}) {
    pollfd input{line, POLLIN, 0};
    return poll(&input, 1, static_cast<int>(patience.count())) > 0;
}

static std::string hear(int line) {  // empty when the other side has gone
    char words[4096];
    const ssize_t size = recv(line, words, sizeof words, 0);
    return {words, size > 0 ? static_cast<size_t>(size) : 0};
}

static bool tell(int line, const std::string& words) {
    return send(line, words.data(), words.size(), MSG_NOSIGNAL) > 0;
}

constexpr int kGaveUp = 3;  // an exit code that no crash has

// What else a forked process took over is its parent's to end.
[[noreturn]] static void leave(int line, const std::string& sentence) {
    if (!sentence.empty() && !tell(line, sentence)) engine::logError("%s", sentence.c_str());
    engine::flushLog();
    _exit(sentence.empty() ? EXIT_SUCCESS : kGaveUp);
}

[[noreturn]] static void serveGame(int line, int& port) {
    const engine::Ref<PracticeServer> server(new PracticeServer(port));
    if (!server->failure().empty()) leave(line, server->failure());
    if (std::exchange(port, server->port()) == 0) tell(line, std::to_string(port));
    leave(line, serve(*server, [line] { return !hasNews(line); }));
}

[[noreturn]] static void keepServer(int line) {
    std::signal(SIGCHLD, SIG_DFL);  // whoever started the game may ignore it, and then nobody can wait for a child
    void* const port = mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    for (int restarts = 0;; ++restarts) {
        engine::flushLog();  // or both processes would
        const pid_t server = port == MAP_FAILED ? -1 : fork();
        if (server == 0) serveGame(line, *static_cast<int*>(port));
        int status = 0;
        if (server == -1 || waitpid(server, &status, 0) == -1)
            leave(line, std::string("The practice server doesn't start (") + std::strerror(errno) + ").");
        if (hasNews(line) || (WIFEXITED(status) && WEXITSTATUS(status) == kGaveUp)) leave(line, {});

        const std::string how = WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "Ended";
        if (restarts == kMostRestarts) leave(line, "The practice server dies again and again (" + how + ").");
        engine::logWarning("the practice server has died (%s), and is started again", how.c_str());
    }
}

// The game's side.
static int serverLine = -1;
static std::string loss;

int startPracticeServer(std::string& error) {
    int ends[2];
    engine::flushLog();
    if (socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends) != 0) {
        error = std::strerror(errno);
        return 0;
    }
    if (fork() == 0) {
        close(ends[0]);
        keepServer(ends[1]);
    }
    close(ends[1]);
    serverLine = ends[0];

    const std::string answer = hear(serverLine);
    int port = 0;
    std::from_chars(answer.data(), answer.data() + answer.size(), port);
    if (port == 0) error = answer.empty() ? "The practice server doesn't start." : answer;
    return port;
}

std::string lossOfPracticeServer() {
    if (loss.empty() && serverLine != -1 && hasNews(serverLine)) {
        loss = hear(serverLine);
        if (loss.empty()) loss = "The practice server was ended.";
    }
    return loss;
}

std::string endPracticeServer() {
    if (serverLine == -1) return {};
    shutdown(serverLine, SHUT_WR);
    if (loss.empty())
        loss = hasNews(serverLine, kEndPatience) ? hear(serverLine) : "The practice server doesn't answer.";
    close(std::exchange(serverLine, -1));
    return std::exchange(loss, {});
}

}  // namespace server

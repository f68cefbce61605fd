#pragma once
#include <functional>
#include <string>

namespace server {

class PracticeServer;

// Serves in real time until the process is asked to end, or `goesOn` no longer says so. Ends with a save, and answers a
// sentence if that fails.
std::string serve(PracticeServer& server, const std::function<bool()>& goesOn);

// Starts a server in a process of its own, which ends with this one, and answers its port; 0 with a sentence in
// `error`. Should it die, it is started again on that port. It takes the folders that engine::files() has now. For the
// start of a program, and once: threads don't survive the fork.
int startPracticeServer(std::string& error);

// Why that server is gone for good; empty while it runs or comes back, or if there never was one. Never waits.
std::string lossOfPracticeServer();

// Waits for its last save. Answers what went wrong with that or before, or nothing.
std::string endPracticeServer();

}  // namespace server

#pragma once
#include <functional>
#include <string>

namespace server {

class PracticeServer;

// Serves in real time until the process is asked to end, or `goesOn` no longer says so.
void serve(PracticeServer& server, const std::function<bool()>& goesOn);

// Starts a server in a process of its own, which ends with this one, and answers its port; 0 with a sentence in
// `error`. It takes the folders that engine::files() has now. For the start of a program: threads don't survive the
// fork.
int startPracticeServer(std::string& error);

}  // namespace server

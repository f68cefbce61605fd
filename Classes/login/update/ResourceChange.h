#pragma once
#include <string>
#include <vector>

// Lives while the resource files change. The game forgets what it has read from the old ones, and then reads anew what
// must be there. What is on the stage stays as it is.
class ResourceChange {
public:
    ResourceChange();
    ~ResourceChange();
    ResourceChange(const ResourceChange&) = delete;
    ResourceChange& operator=(const ResourceChange&) = delete;

private:
    std::vector<std::string> sheets_;
};

#pragma once
#include <deque>
#include <string>
#include <vector>

#include "Classes/ui/Place.h"

// Texts that rise from the node's place one after the other, such as the values that an improvement has changed.
class FloatingTexts : public engine::Node {
public:
    struct Look {
        Lettering lettering;
        float rise;               // design pixels
        float seconds, interval;  // of one text, and from one to the next
    };
    static FloatingTexts* create(const Look& look);
    bool init(const Look& look);

    void add(const std::vector<std::string>& texts);  // behind those that still wait
    void dropWaiting();

private:
    void runPropertyMoving();

    Look look_{};
    std::deque<std::string> waiting_;
    bool isPausing_ = false;
};

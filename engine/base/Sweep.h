#pragma once
#include <algorithm>
#include <iterator>
#include <vector>

namespace engine {

// Erases what `isGone`, and destroys it only once the list is whole again: a callback may be the last owner of an
// object whose destructor comes back to this list. Allocates nothing while nothing is gone.
template <class T, class Test>
void sweep(std::vector<T>& list, Test isGone) {
    if (std::none_of(list.begin(), list.end(), isGone)) return;
    const auto gone = std::stable_partition(list.begin(), list.end(), [&](const T& item) { return !isGone(item); });
    const std::vector<T> leaving(std::make_move_iterator(gone), std::make_move_iterator(list.end()));
    list.erase(gone, list.end());
}

}  // namespace engine

#pragma once

// The record that a map keeps under a key, or null: what nearly every look-up of a manager answers.
template <class Map>
auto* lookUp(Map& records, const typename Map::key_type& key) {
    const auto found = records.find(key);
    return found == records.end() ? nullptr : &found->second;
}

// The same for plain values, with what stands for a missing one.
template <class Map>
typename Map::mapped_type lookUp(const Map& values, const typename Map::key_type& key,
                                 typename Map::mapped_type missing) {
    const auto found = values.find(key);
    return found == values.end() ? missing : found->second;
}

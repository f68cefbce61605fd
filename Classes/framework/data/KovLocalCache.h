#pragma once
#include <optional>
#include <string>

// Small facts that a screen keeps on the device: texts by key, in a JSON file of the writable folder. What is missing
// or damaged reads as "", 0 or false.
class KovLocalCache {
public:
    static void writeStringValue(const std::string& file, const std::string& key, const std::string& value);
    static void writeIntValue(const std::string& file, const std::string& key, int value);
    static void writeBoolValue(const std::string& file, const std::string& key, bool value);

    static std::optional<std::string> readValue(const std::string& file, const std::string& key);
    static std::string readStringValue(const std::string& file, const std::string& key);
    static int readIntValue(const std::string& file, const std::string& key);
    static bool readBoolValue(const std::string& file, const std::string& key);
};

#pragma once
#include <string>
#include <unordered_map>

// The texts of skeletons, by the name of their atlas file: a figure that the loader has brought is built without
// reading a file.
class KovSkeletonManager {
public:
    static KovSkeletonManager* sharedInstance();

    static std::string readFile(const std::string& atlasName);  // fit for every thread
    void add(const std::string& atlasName, std::string text);
    static void prepare(const std::string& atlasName);           // so that the first figure costs no more than the next
    const std::string& getJsonContent(const std::string& name);  // by .json or .atlas; read when it isn't here yet
    void removeForKey(const std::string& atlasName);             // its picture goes too
    void removeAll();

private:
    KovSkeletonManager();

    std::unordered_map<std::string, std::string> mJsonTexts;
};

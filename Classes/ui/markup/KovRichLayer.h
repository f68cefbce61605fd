#pragma once
#include <string>
#include <type_traits>
#include <unordered_map>

#include "Classes/framework/text/Text.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "engine/widgets/Menu.h"
#include "engine/widgets/ScrollView.h"

namespace tinyxml2 {
class XMLElement;
}

// A panel that is built from markup. Elements with an id are found by it, to be filled and wired:
//
//     KovRichLayer* panel = KovRichLayer::createWithContent(markup(kPanel, title));
//     panel->get<engine::Label>("name")->setText(name);
class KovRichLayer : public engine::Layer {
public:
    // Null, and a line in the log, when the text can't be read or its first element is none that can be built.
    static KovRichLayer* createWithContent(const Markup& markup);
    // From a row of an XML table, whose styles may stand in an element of their own.
    static KovRichLayer* createWithRoot(const tinyxml2::XMLElement* root,
                                        const tinyxml2::XMLElement* styleRoot = nullptr);

    engine::Node* getNodeByString(const std::string& id) const;  // null when there is none
    engine::Node* getNodeById(int id) const { return getNodeByString(std::to_string(id)); }

    // Never null, so that no screen has to test: a hidden node stands in for one that is missing or of another kind.
    template <class T>
    T* get(const std::string& id) {
        if (T* node = dynamic_cast<T*>(getNodeByString(id))) return node;
        const engine::Ref<T> node = createEmpty<T>();
        addStandIn(id, node);
        return node;
    }

private:
    template <class T, class = void>
    struct CreatesFromNothing : std::false_type {};
    template <class T>
    struct CreatesFromNothing<T, std::void_t<decltype(T::create())>> : std::is_same<decltype(T::create()), T*> {};

    template <class T>
    static engine::Ref<T> createEmpty() {
        if constexpr (std::is_base_of_v<engine::ScrollView, T>)
            return T::create(engine::Size{});
        else if constexpr (std::is_base_of_v<engine::MenuItem, T>)
            return T::create(nullptr, nullptr, nullptr, {});
        else if constexpr (CreatesFromNothing<T>::value)
            return T::create();
        else
            return new T;
    }
    void addStandIn(const std::string& id, engine::Node* node);

    std::unordered_map<std::string, engine::Weak<engine::Node>> nodes_;
};

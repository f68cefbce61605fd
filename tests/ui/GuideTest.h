#pragma once
#include <string>
#include <utility>
#include <vector>

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/guide/KovForceGuideLayer.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "tests/network/NetworkTest.h"
#include "tests/support/GameTest.h"

// The tutorial with a few steps of its own, in an empty city: a server that opens and closes them, and buttons that
// show them. Group 133002 forces and ends with 133002004, 133008 only forces, 133007 only hints.
class GuideTest : public GameTest {
protected:
    template <class Base, KovLayerIndex index>
    struct Plain : Base {
        bool init() { return Base::init(index); }
    };
    using MainScene = Plain<KovBaseScene, KovLayerIndex::mainScene>;
    using MainView = Plain<KovBaseView, KovLayerIndex::mainView>;
    using OtherView = Plain<KovBaseView, KovLayerIndex::mining>;
    using Popup = Plain<KovBasePopupLayer, KovLayerIndex::task>;

    void SetUp() override;
    void TearDown() override;

    static KovGuideManager& guide() { return *KovGuideManager::sharedInstance(); }

    // The steps that have opened and closed since the last call, and the buttons that were clicked.
    std::string news() { return std::exchange(log, {}); }

    void receive(int32_t code, const std::string& body);
    template <class Message>
    void receive(const Message& message) {
        receive(message.msgcode(), message.SerializeAsString());
    }
    void open(std::vector<int> steps, bool isUpdate = true);
    void close(int step);
    std::vector<int> reported();  // finished steps that the server has heard of since the last call

    KovMovableSprite* button(engine::Point at, int menuId);  // 100 x 60, around its place
    template <class T>
    static T* find(engine::Node& node) {
        if (auto* const found = dynamic_cast<T*>(&node)) return found;
        for (const engine::Ref<engine::Node>& child : node.children()) {
            if (T* const found = find<T>(*child)) return found;
        }
        return nullptr;
    }
    template <class T>
    T* shown() {
        return find<T>(*scene);
    }
    std::string said();

    Peer server;
    engine::Ref<engine::Layer> panel;
    std::string log;
};

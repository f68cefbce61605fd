/*
 * Hooks tasks, sign-in, factory, shop, draws and events into the shared features(), so that others
 * can open them without knowing their classes. The assignments store functions and don't call
 * them: loading steps that start the managers, makers of screens for the hub's buttons, and
 * openers for use elsewhere. The managers are thus started when their steps are run, not when
 * addEconomyFeatures() is called.
 */
#include "Classes/economy/EconomyFeatures.h"

#include "Classes/economy/draw/KovTakeCardLayer.h"
#include "Classes/economy/draw/KovTakeCardSoldierPopLayer.h"
#include "Classes/economy/events/EventNews.h"
#include "Classes/economy/events/KovActivityLayer.h"
#include "Classes/economy/factory/KovDollarFactoryLayer.h"
#include "Classes/economy/factory/KovDollarFactoryManager.h"
#include "Classes/economy/shop/KovShopLayer.h"
#include "Classes/economy/shop/KovShopManager.h"
#include "Classes/economy/signin/KovSignLayer.h"
#include "Classes/economy/tasks/KovTaskLayer.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/economy/vip/KovVipLevelupLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/main/KovMainButtonId.h"

static void addTasks() {
    // The function itself, not its result: the manager is asked for when one of the lambdas runs,
    // not here.
    const auto tasks = KovTaskManager::sharedInstance;
    features().loadingSteps["KovTaskManager"] = [=] { tasks()->init(); };
    // The maker of the screen comes first, then a yes-or-no check that asks the manager anew at
    // each call.
    features().hub[KovMainButtonId::mainTasks] = {[] { return KovTaskLayer::create(KovTaskType::main); },
                                                  [=] { return tasks()->getbMainReward(); }};
    features().hub[KovMainButtonId::dailyTasks] = {[] { return KovTaskLayer::create(KovTaskType::daily); },
                                                   [=] { return tasks()->getbDailyReward(); }};
}

static void addSignIn() {
    features().loadingSteps["KovSignManager"] = [] { KovSignManager::sharedInstance()->init(); };
    features().hub[KovMainButtonId::signIn] = {
        KovSignLayer::create, [] { return KovSignManager::sharedInstance()->getnTodayStatus() == KovSignStatus::due; }};
}

static void addFactory() {
    features().loadingSteps["KovDollarFactoryManager"] = [] { KovDollarFactoryManager::sharedInstance()->init(); };
    features().dollarFactory = KovDollarFactoryLayer::open;
}

void addEconomyFeatures() {
    addSignIn();
    addFactory();
    addTasks();
    addEventNews();
    features().activity = KovActivityLayer::show;
    // Sets the maker alone and leaves the rest of the entry as it is.
    features().hub[KovMainButtonId::activities].create = [] { return KovActivityLayer::create(nullptr); };
    features().hub[KovMainButtonId::firstRecharge].create = KovActivityLayer::createForFirstRecharge;
    features().loadingSteps["KovShopManager"] = [] { KovShopManager::sharedInstance()->init(); };
    features().hub[KovMainButtonId::shop].create = [] { return KovShopLayer::create(kGeneralShop); };
    features().shop = KovShopLayer::show;
    // Steps are filed by name, so a second one under the same name would take the place of the
    // first.
    features().loadingSteps["KovTakeCardManager"] = [] { draws().init(); };
    features().hub[KovMainButtonId::takeCard] = {KovTakeCardLayer::create, [] { return draws().getbFreeStatus(); }};
    features().soldierCard = KovTakeCardSoldierPopLayer::show;
    features().vipLevelUp = KovVipLevelupLayer::show;
}

/*
 * Makes a menu and moves the given items into it.
 */
#include "Classes/ui/widgets/KovMenu.h"

KovMenu* KovMenu::create(std::vector<engine::MenuItem*> items) { return engine::make<KovMenu>(std::move(items)); }

/*
 * Creates the nodes for the built-in elements, each function reading the attributes of its kind
 * and handing the node to the builder's common steps. Most use parseNode(), so that child elements
 * end up inside; labels, text fields and progress bars use parseLeaf(), which builds no children.
 * Scroll views, tables and menus call single steps, because they skip some or need them on
 * different nodes. Buttons and their pictures aren't in the table at the end: parseMenu() and
 * addLooks() call their functions directly.
 */
#include <tinyxml2.h>

#include <string_view>
#include <unordered_map>

#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/markup/MarkupBuilder.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "Classes/ui/widgets/KovProgressBar.h"
#include "engine/actions/Action.h"
#include "engine/widgets/Menu.h"
#include "engine/widgets/TableView.h"

using namespace engine;
using Parent = MarkupBuilder::Parent;

// --- pictures; a missing one leaves an empty node, so that its neighbours stay where they are ---

static Node* parseLayer(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    return builder.parseNode(Layer::create(), own, parent);
}

static Node* parseSprite(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    const bool isGrey = own.is("KovFilterSprite");
    // "src" wins over "tpsrc". With neither, a blank sprite takes the place; width and height
    // matter only for a node without a size of its own.
    const char* const name = own.s(own.containsAttr("src") ? "src" : "tpsrc");
    Sprite* const sprite = *name ? createPicture(name, isGrey) : Sprite::create();
    sprite->setFlippedX(own.b("flipX"));
    sprite->setFlippedY(own.b("flipY"));
    return builder.parseNode(sprite, own, parent);
}

static Node* parseScale9Sprite(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    NineSlice* slices =
        own.containsAttr("src") ? NineSlice::create(own.s("src")) : NineSlice::createWithFrameName(own.s("tpsrc"));
    if (!slices) slices = NineSlice::create();
    slices->setFlipped(own.b("flipX"), own.b("flipY"));
    // measure() leaves a node alone that has a size, so the picture's own is dropped to let the
    // attributes or the parent decide.
    slices->setContentSize({});
    return builder.parseNode(slices, own, parent);
}

static Node* parseAnimation(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    constexpr float kSecondsAFrame = 0.5f;
    KovAnimationManager* const animations = KovAnimationManager::sharedInstance();
    Animation* const animation = animations->animationWithName(own.s("src"), own.f("interval", kSecondsAFrame));
    // A name without an animation leaves a blank sprite that runs nothing.
    Sprite* const sprite = animation ? animations->spriteWithAnimationName(own.s("src")) : Sprite::create();
    if (animation) sprite->run(forever(animate(animation)));
    return builder.parseNode(sprite, own, parent);
}

// --- lists ---

static ScrollView::Direction directionOf(const KovRichAttr& own) {
    const std::string_view name = own.s("direction");
    if (name == "horizontal") return ScrollView::Direction::horizontal;
    return name == "both" ? ScrollView::Direction::both : ScrollView::Direction::vertical;
}

static Size viewSizeOf(const KovRichAttr& own) {
    const Point size = scaled(own.pair("viewSize"));
    return {size.x, size.y};
}

// On its parent it is as large as its window; the measures of the element are those of what scrolls.
static Node* parseScrollView(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    ScrollView* const view = ScrollView::create(viewSizeOf(own), directionOf(own));
    view->setBounces(own.b("bounceable", true));
    // parseNode() would do every step on one node. Here the id and the place go to the window,
    // while its container is measured and filled.
    builder.place(view, own, parent);
    MarkupBuilder::measure(view->container(), own, parent);
    builder.parseContainer(view->container(), own);
    // Has to follow parseContainer(), since the lowest offset depends on the height the children
    // have given the container.
    if (own.b("defaultOffsetTop", true)) view->setContentOffset({0, view->minOffset().y});
    return view;
}

static Node* parseTableView(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    const auto order = own.b("fillOrderTop", true) ? TableView::Order::topDown : TableView::Order::bottomUp;
    TableView* const table = TableView::create(viewSizeOf(own), directionOf(own), order);
    table->setBounces(own.b("bounceable", true));
    // Only the window and its place come from the markup; child elements aren't read.
    builder.place(table, own, parent);
    return table;
}

// --- buttons ---

struct Looks {
    Node *normal = nullptr, *selected = nullptr, *disabled = nullptr;
};

// Null rather than an empty node, so that addLooks() and the fallback in parseMovableSprite() can
// tell a gap from a picture.
static Node* lookOf(const KovRichAttr& own, const char* name) {
    return own.containsAttr(name) ? createPicture(own.s(name)) : nullptr;
}

// Pictures that stand in a button as elements replace those of its attributes, but a stretched one only fills a gap.
static void addLooks(MarkupBuilder& builder, const KovRichAttr& own, Looks& looks) {
    static constexpr struct {
        const char* name;
        MarkupBuilder::Element parse;
        Node* Looks::*look;
    } kKinds[] = {
        {"NormalSprite", parseSprite, &Looks::normal},
        {"SelectSprite", parseSprite, &Looks::selected},
        {"DisableSprite", parseSprite, &Looks::disabled},
        {"NormalAnimation", parseAnimation, &Looks::normal},
        {"SelectAnimation", parseAnimation, &Looks::selected},
        {"NormalScale9Sprite", parseScale9Sprite, &Looks::normal},
        {"SelectScale9Sprite", parseScale9Sprite, &Looks::selected},
    };
    // The order of the children decides, not that of the table. The last sprite or animation for a
    // look wins, and a stretched picture is taken only while the look is null: a
    // NormalScale9Sprite and a NormalSprite end as the sprite in either order.
    for (const auto* child = own.element().FirstChildElement(); child; child = child->NextSiblingElement()) {
        const KovRichAttr image = builder.attributesOf(*child);
        for (const auto& kind : kKinds) {
            Node*& look = looks.*kind.look;
            // The empty parent has no size, so adjustX and adjustY add nothing, and a stretched
            // picture needs measures of its own.
            if (image.is(kind.name) && !(look && kind.parse == parseScale9Sprite))
                look = kind.parse(builder, image, {});
        }
    }
}

static Node* parseMovableSprite(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    // One file attribute switches both looks to files: beside "normal", a "selecttp" isn't read.
    const bool hasFiles = own.containsAttr("normal") || own.containsAttr("select");
    Looks looks;
    looks.normal = lookOf(own, hasFiles ? "normal" : "normaltp");
    looks.selected = lookOf(own, hasFiles ? "select" : "selecttp");
    // Comes before addLooks(), so a SelectSprite still replaces this fallback, while a
    // SelectScale9Sprite finds no gap once there is a normal picture.
    if (!looks.selected) looks.selected = looks.normal;
    addLooks(builder, own, looks);
    for (Node* look : {looks.normal, looks.selected}) {
        auto* const sprite = dynamic_cast<Sprite*>(look);
        // Both looks may be the same node, which does no harm because the flag is set, not
        // toggled. Without the attribute, a flip from the look's own element stays.
        if (sprite && own.b("flipX")) sprite->setFlippedX(true);
        if (sprite && own.b("flipY")) sprite->setFlippedY(true);
    }
    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(looks.normal, looks.selected, own.b("autoScale"));
    // This walks the same children again. The table has no entry for names such as NormalSprite,
    // so those aren't built twice, while a Label becomes a child of the button.
    return builder.parseNode(button, own, parent);
}

static Node* parseButton(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    Looks looks;
    // Unlike in parseMovableSprite(), each look chooses for itself, so "normaltp" and "select" can
    // be mixed. A look without a picture stays null.
    looks.normal = lookOf(own, own.containsAttr("normaltp") ? "normaltp" : "normal");
    looks.selected = lookOf(own, own.containsAttr("selecttp") ? "selecttp" : "select");
    looks.disabled = lookOf(own, own.containsAttr("disabletp") ? "disabletp" : "disable");
    addLooks(builder, own, looks);
    MenuItem* const item = own.is("GuildButton")
                               ? KovGuideMenuItem::create(looks.normal, looks.selected, looks.disabled)
                               : MenuItem::create(looks.normal, looks.selected, looks.disabled, {});
    return builder.parseNode(item, own, parent);
}

static Node* parseMenu(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    Menu* const menu = Menu::create();
    builder.place(menu, own, parent);
    // Buttons aren't lined up: they keep the position from place(), counted within the menu's own
    // size. Other children are passed over.
    for (const auto* child = own.element().FirstChildElement(); child; child = child->NextSiblingElement()) {
        const KovRichAttr item = builder.attributesOf(*child);
        if (item.is("Button") || item.is("GuildButton")) menu->addChild(parseButton(builder, item, {menu, nullptr}));
    }
    return menu;
}

// --- text ---

static HAlign horizontalAlignOf(const KovRichAttr& own) {
    const std::string_view name = own.s("HAlignment");
    return name == "RIGHT" ? HAlign::right : name == "CENTER" ? HAlign::center : HAlign::left;
}

static VAlign verticalAlignOf(const KovRichAttr& own) {
    const std::string_view name = own.s("VAlignment");
    return name == "BOTTOM" ? VAlign::bottom : name == "CENTER" ? VAlign::center : VAlign::top;
}

static Node* createLabel(const std::string& words, const KovRichAttr& own, const Parent& parent) {
    constexpr float kRoomBelow = 5;
    TextStyle style;
    style.size = own.length("size");
    style.color = own.color("color");
    style.outline = static_cast<int>(own.length("outlineSize"));
    style.outlineColor = own.color("outlineColor", style.outlineColor);
    style.kerning = own.f("kerning");
    style.align = horizontalAlignOf(own);
    style.valign = verticalAlignOf(own);
    // Presence alone counts, so multiline="false" makes a block as well.
    const bool isBlock = own.containsAttr("multiline");
    if (isBlock) {
        // The attribute is what is added to the font size: size 20 and lineHeight 6 give 26.
        if (own.containsAttr("lineHeight")) style.lineHeight = own.f("size") + own.f("lineHeight");
        style.box = {own.length("width"), own.length("height")};
        if (style.box.width == 0) style.box.width = parent.inner().width;
    }
    Label* const label = Label::create(words, style);
    // The room becomes part of the label's size, so parseContainer() keeps that distance to
    // whatever stands beside it in a column.
    if (label && isBlock) label->setBox({label->contentSize().width, label->contentSize().height + scaled(kRoomBelow)});
    return label;
}

static Node* parseLabel(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    const char* const text = own.element().GetText();
    // GetText() is null for an element without text, and no string may be made from null.
    const std::string words = text ? text : "";
    Node* const label = own.containsAttr("font") ? BitmapLabel::create(own.s("font"), words, own.f("kerning"))
                                                 : createLabel(words, own, parent);
    return builder.parseLeaf(label, own, parent);
}

static Node* parseTextField(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    const Size size{own.length("width"), own.length("height")};
    KovSNTextFieldTTFLayer* const field =
        KovSNTextFieldTTFLayer::create(own.s("src"), kGameFont, own.length("size"), size);
    // A field that couldn't be created goes on as null, and parseLeaf() puts an empty node with
    // its id and place there.
    if (field) field->getpTTFCursor()->setTextColor(own.color("color"));
    return builder.parseLeaf(field, own, parent);
}

// --- widgets of the game ---

static Node* parseIcon(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    KovIcon* const icon = KovIcon::create();
    // Presence is tested because an absent number reads as 0, which would be looked up like an id.
    if (own.containsAttr("propTemplate")) {
        icon->setPropTemplate(KovPropManager::sharedInstance()->getPropTemplateById(own.i("propTemplate")));
    }
    if (own.containsAttr("soldierTemplate")) {
        icon->setSolider(KovProtagonistManager::sharedInstance()->GetSoldierById(own.i("soldierTemplate")),
                         own.b("showStars"));
    }
    if (own.containsAttr("frameIcon")) icon->setFrame(own.i("frameIcon"));
    const int count = own.i("propCount");
    icon->setCount(count);
    if (own.containsAttr("resourceType")) icon->setResourse(own.i("resourceType"), count);
    // A written 0 is made visible too; without the attribute the count is only set to 0.
    if (own.containsAttr("propCount")) icon->setCountVisible(true);
    icon->showTips(own.b("showTips"));
    icon->setbIsBoss(own.b("isBoss"));
    return builder.parseNode(icon, own, parent);
}

static Node* parseProgressBar(MarkupBuilder& builder, const KovRichAttr& own, const Parent& parent) {
    KovProgressBar* const bar = KovProgressBar::create(own.s("foreImage"), own.s("backImage"), own.length("maxWidth"));
    if (bar) bar->setValue(own.f("progress"));
    return builder.parseLeaf(bar, own, parent);
}

MarkupBuilder::Element findMarkupElement(const char* name) {
    static const std::unordered_map<std::string_view, MarkupBuilder::Element> kElements = {
        {"Layer", parseLayer},
        {"Sprite", parseSprite},
        {"KovFilterSprite", parseSprite},
        {"Scale9Sprite", parseScale9Sprite},
        {"Animation", parseAnimation},
        {"ScrollView", parseScrollView},
        {"TableView", parseTableView},
        {"KovMovableSprite", parseMovableSprite},
        {"Menu", parseMenu},
        {"Label", parseLabel},
        {"TextField", parseTextField},
        {"KovIcon", parseIcon},
        {"KovProgressBar", parseProgressBar},
    };
    // The name becomes a string_view for the search and so must not be null.
    const auto found = kElements.find(name);
    return found == kElements.end() ? nullptr : found->second;
}

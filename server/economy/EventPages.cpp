/*
 * Builds an event's markup from its own XML file and a file of shared parts, which a page uses
 * like ordinary elements. eventPage() parses both, and writeChildren() walks the page, stepping
 * into a part wherever an element bears its name. A chain of Use records on the stack remembers
 * which uses are being written out, so that filled() can put their attributes into the parts.
 */
#include "server/economy/EventPages.h"

#include <tinyxml2.h>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

using namespace tinyxml2;

namespace server {

namespace {

// An element that stands for a part, within the use of another or in the page itself.
struct Use {
    const XMLElement &element, &part;
    const Use* outer;
};

// With the attributes of the use in its {places}.
std::string filled(std::string words, const Use* use) {
    for (auto* given = use ? use->element.FirstAttribute() : nullptr; given; given = given->Next()) {
        // The value may hold places of the outer use, so it is filled first: title="{name}" within
        // a use with name="Ada" turns {title} into Ada.
        const std::string place = std::string("{") + given->Name() + "}", value = filled(given->Value(), use->outer);
        // The search goes on behind the inserted value, so a value that holds its own place can't
        // loop forever.
        for (size_t at = 0; (at = words.find(place, at)) != std::string::npos; at += value.size())
            words.replace(at, place.size(), value);
    }
    return words;
}

void writeChildren(const XMLNode& parent, const Use* use, const XMLElement& parts, XMLPrinter& out) {
    for (const XMLNode* child = parent.FirstChild(); child; child = child->NextSibling()) {
        // Comments and declarations are neither text nor elements, and so don't reach the output.
        if (child->ToText()) out.PushText(filled(child->Value(), use).c_str());
        const XMLElement* const element = child->ToElement();
        if (!element) continue;
        const std::string name = element->Name();
        // A part knows only those before it, so none can hold itself.
        const XMLElement* const part =
            use ? use->part.PreviousSiblingElement(name.c_str()) : parts.FirstChildElement(name.c_str());
        if (part) {
            const Use inner{*element, *part, use};
            writeChildren(*part, &inner, parts, out);
        } else if (use && name == "Inside") {
            // What stands within the use was written outside the part, so its places and parts are
            // those of the outer use.
            writeChildren(use->element, use->outer, parts, out);
        } else {
            out.OpenElement(element->Name(), true);
            for (auto* attribute = element->FirstAttribute(); attribute; attribute = attribute->Next())
                out.PushAttribute(attribute->Name(), filled(attribute->Value(), use).c_str());
            writeChildren(*element, use, parts, out);
            out.CloseElement(true);
        }
    }
}

bool read(XMLDocument& document, const std::string& file) {
    const std::string text = engine::files().read("i18n/Data/XmlData/" + file);
    if (document.Parse(text.c_str(), text.size()) == XML_SUCCESS && document.RootElement()) return true;
    engine::logWarning("%s can't be read: %s", file.c_str(), document.ErrorStr());
    return false;
}

}  // namespace

std::string eventPage(const std::string& file) {
    XMLDocument page, parts;
    // An empty name ends here, before read() would log a warning.
    if (file.empty() || !read(page, file) || !read(parts, "Activity/Parts.xml")) return "";
    XMLPrinter out(nullptr, true);
    writeChildren(page, nullptr, *parts.RootElement(), out);
    return out.CStr();
}

}  // namespace server

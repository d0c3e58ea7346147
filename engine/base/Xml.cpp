/*
 * Parses the whole text with pugixml, then walks the tree and copies the attributes of matching
 * elements. The results are copies, so they outlive the parsed document.
 */
#include "engine/base/Xml.h"

#include <pugixml.hpp>

namespace engine {

// Adds an element before those inside it, which keeps the order of the text. The reference into
// `found` must not be used after the recursive call, which may move the vector's contents. If an
// attribute is repeated, its first value stays.
static void Collect(const pugi::xml_node& parent, std::string_view name, std::vector<XmlAttributes>& found)
{
    for (const pugi::xml_node& node : parent.children()) {
        if (node.name() == name) {
            XmlAttributes& attributes = found.emplace_back();
            for (const pugi::xml_attribute& attribute : node.attributes())
                attributes.emplace(attribute.name(), attribute.value());
        }
        Collect(node, name, found);
    }
}

Result<std::vector<XmlAttributes>> XmlElements(const std::string& text, std::string_view name)
{
    pugi::xml_document document;
    const pugi::xml_parse_result read = document.load_buffer(text.data(), text.size());
    if (!read)
        return Error{std::string("invalid XML: ") + read.description() + " at byte " + std::to_string(read.offset)};
    std::vector<XmlAttributes> found;
    Collect(document, name, found);
    return found;
}

} // namespace engine

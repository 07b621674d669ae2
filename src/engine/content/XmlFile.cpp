/*
 * Parses a text as XML and keeps the text beside the tree. The parser knows only offsets, so the
 * lines for messages are counted from that text, and only when a mistake is reported.
 */
#include "engine/content/XmlFile.h"

#include <algorithm>
#include <fstream>
#include <iterator>

#include "engine/base/ContentFolder.h"

namespace hearth {

XmlFile::XmlFile(std::string name, std::string text, Mistakes& mistakes)
    : name_(std::move(name)), text_(std::move(text)), mistakes_(&mistakes) {
    // load_buffer parses a copy, so text_ stays as it was and the offsets fit it.
    const pugi::xml_parse_result result =
        document_.load_buffer(text_.data(), text_.size(), pugi::parse_default, pugi::encoding_utf8);
    if (!result) {
        mistakes.Add(name_, LineAt(static_cast<std::size_t>(result.offset)), result.description());
        // The parser leaves what it read before the error; without this, readers would take half a
        // file for a whole one.
        document_.reset();
    }
    for (pugi::xml_node other = Root().next_sibling(); other; other = other.next_sibling())
        if (other.type() == pugi::node_element) Report(other, "this stands outside of the file's outermost element");
}

XmlFile XmlFile::Load(const std::filesystem::path& path, Mistakes& mistakes) {
    const std::string name = NameOfContent(path);
    std::ifstream file(path, std::ios::binary);
    if (!file) mistakes.Add(name, 0, "cannot be read");
    return XmlFile(name, std::string(std::istreambuf_iterator<char>(file), {}), mistakes);
}

int XmlFile::LineAt(std::size_t offset) const {
    // A node without a known place has the offset -1, which becomes a huge number here and is cut
    // to the text's end.
    offset = std::min(offset, text_.size());
    return 1 + static_cast<int>(std::count(text_.begin(), text_.begin() + static_cast<std::ptrdiff_t>(offset), '\n'));
}

void XmlFile::Report(pugi::xml_node element, std::string text) const {
    mistakes_->Add(name_, LineAt(static_cast<std::size_t>(element.offset_debug())), std::move(text));
}

void XmlFile::Report(pugi::xml_node element, pugi::xml_attribute attribute, std::string text) const {
    // The parser only keeps where an element begins; its attributes may go on over many lines.
    const std::string name = attribute.name();
    std::size_t place = static_cast<std::size_t>(element.offset_debug());
    // The name counts only after a blank and with "=" as the next sign that is not blank, so
    // "left" is not found within "padding.left".
    do place = text_.find(name, place + 1);
    while (place != std::string::npos &&
           (!std::isspace(static_cast<unsigned char>(text_[place - 1])) ||
            text_.find_first_not_of(" \t\r\n", place + name.size()) != text_.find('=', place)));
    if (place == std::string::npos) return Report(element, std::move(text));
    mistakes_->Add(name_, LineAt(place), std::move(text));
}

}  // namespace hearth

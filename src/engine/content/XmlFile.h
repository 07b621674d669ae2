#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <string>

#include "engine/content/Mistakes.h"

namespace hearth {

// An XML file with the lines on which its elements stand, for readers that report mistakes. For .cpp files only.
class XmlFile {
public:
    // `name` is how messages call the file. What is no XML is noted, and the root is then empty.
    XmlFile(std::string name, std::string text, Mistakes& mistakes);
    static XmlFile Load(const std::filesystem::path& path, Mistakes& mistakes);

    const std::string& Name() const { return name_; }
    pugi::xml_node Root() const { return document_.document_element(); }

    void Report(pugi::xml_node element, std::string text) const;
    void Report(pugi::xml_node element, pugi::xml_attribute attribute, std::string text) const;
    Mistakes& Found() const { return *mistakes_; }

private:
    int LineAt(std::size_t offset) const;

    std::string name_, text_;
    pugi::xml_document document_;
    Mistakes* mistakes_;
};

}  // namespace hearth

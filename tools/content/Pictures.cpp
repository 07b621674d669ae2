/*
 * Holds each SVG file of the sprites against what gets drawn. CheckPictures makes a PictureRules
 * for each, whose constructor does all the work: it collects the ids, walks through the elements
 * and then looks at the size.
 */
#include <algorithm>

#include "engine/base/Text.h"
#include "engine/content/XmlFile.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

// What is drawn; content/sprites/README.md says it too. Of all else nothing is seen.
constexpr std::string_view elements[] = {"svg",     "g",    "defs",           "path",           "rect",    "circle",
                                         "ellipse", "line", "polygon",        "polyline",       "stop",    "title",
                                         "desc",    "",     "linearGradient", "radialGradient", "metadata"};
constexpr std::string_view forbidden[] = {"filter", "mask", "clip-path", "class"};

constexpr float Largest = 4096;  // no screen shows more

class PictureRules {
public:
    explicit PictureRules(const XmlFile& file) : file_(file) {
        // The ids come first, because a link may name a gradient that stands further down in the
        // file.
        CollectIds(file.Root());
        LookAt(file.Root());
        // With commas as blanks, "0,0,64,64" splits like "0 0 64 64". What isn't a number counts
        // as 0 and passes.
        const std::string box = Replace(file.Root().attribute("viewBox").value(), ",", " ");
        for (const std::string_view number : Split(box, ' '))
            if (ParseFloat(number).value_or(0) > Largest)
                file.Report(file.Root(), "it is " + std::string(number) + " units large");
    }

private:
    void CollectIds(pugi::xml_node element) {
        if (const pugi::xml_attribute id = element.attribute("id")) ids_.insert(id.value());
        for (const pugi::xml_node child : element.children()) CollectIds(child);
    }

    // An element that isn't drawn is told once, and its children aren't looked at.
    void LookAt(pugi::xml_node element) {
        if (std::ranges::find(elements, std::string_view(element.name())) == std::end(elements))
            return file_.Report(element, "<" + std::string(element.name()) + "> isn't drawn");
        for (const pugi::xml_attribute attribute : element.attributes()) {
            const std::string_view name = attribute.name(), value = attribute.value();
            if (std::ranges::find(forbidden, name) != std::end(forbidden)) {
                file_.Report(element, attribute, std::string(name) + " isn't drawn");
                continue;
            }
            const bool isLink = name == "xlink:href" || name == "href";
            if (!isLink && !value.starts_with("url(#")) continue;
            // Both forms leave the bare id: "#sky" loses one character, and "url(#sky)" gives the
            // 3 between position 5 and the bracket at 8.
            const std::string id(isLink ? value.substr(1) : value.substr(5, value.find(')') - 5));
            if (!ids_.contains(id)) file_.Report(element, attribute, "there is no gradient \"" + id + "\"");
        }
        for (const pugi::xml_node child : element.children()) LookAt(child);
    }

    const XmlFile& file_;
    std::set<std::string> ids_;
};

}  // namespace

void CheckPictures(Mistakes& mistakes) {
    // The loaded file is a temporary that lives to the end of this statement, just long enough for
    // the reference in PictureRules.
    for (const auto& [name, path] : ContentFiles("sprites", ".svg")) PictureRules(XmlFile::Load(path, mistakes));
}

}  // namespace hearth

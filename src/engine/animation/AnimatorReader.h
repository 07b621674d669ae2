#pragma once

#include <memory>

namespace hearth {

class AnimatorGraph;
class XmlFile;

// What the file says, without what is wrong in it.
std::unique_ptr<AnimatorGraph> ReadAnimator(const XmlFile& file);

}  // namespace hearth

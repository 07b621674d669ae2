/*
 * Demangles a type name and cuts its namespaces; a name that cannot be demangled is shortened as
 * it is.
 */
#include "engine/base/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>

namespace hearth {

std::string TypeName(const std::type_info& type) {
    int status = 0;
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? readable : type.name();
    std::free(readable);
    const std::size_t end = name.find('<');  // the arguments of a template keep theirs
    // Searching backwards from the '<' turns hearth::Ref<hearth::Sprite> into Ref<hearth::Sprite>.
    const std::size_t colons = name.rfind("::", end);
    return colons == std::string::npos ? name : name.substr(colons + 2);
}

}  // namespace hearth

#pragma once

#include <string>
#include <typeinfo>

namespace hearth {

// A type's own name for logs and messages, without the namespaces before it.
std::string TypeName(const std::type_info& type);

}  // namespace hearth

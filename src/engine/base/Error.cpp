/*
 * Constructing an Error stores just the raw return addresses of the stack, and Trace() turns them
 * into readable names later, so an error that is caught and dropped costs no symbol lookup.
 */
#include "engine/base/Error.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdlib>

namespace hearth {

namespace {

std::string FunctionAt(void* address) {
    Dl_info info{};
    if (!dladdr(address, &info) || !info.dli_sname) return {};
    int status = 0;
    char* readable = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status);
    // A C name such as main can't be demangled: status is then not 0 and the pointer null, so the
    // raw symbol is kept and free() has nothing to do.
    std::string name = status == 0 ? readable : info.dli_sname;
    std::free(readable);
    return name;
}

}  // namespace

Error::Error(std::string type, std::string message, std::source_location where)
    : type_(std::move(type)), message_(std::move(message)), where_(where), frames_{} {
    frameCount_ = backtrace(frames_.data(), static_cast<int>(frames_.size()));
}

std::string Error::Trace() const {
    std::string trace = std::string("at ") + where_.function_name() + " (" + where_.file_name() + ":" +
                        std::to_string(where_.line()) + ")";
    // The first frames are this class's own constructors.
    for (int i = 2; i < frameCount_; ++i) {
        const std::string name = FunctionAt(frames_[i]);
        if (!name.empty() && name.find("hearth::Error::") == std::string::npos) trace += "\nat " + name;
    }
    return trace;
}

}  // namespace hearth

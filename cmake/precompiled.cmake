# The standard headers, read once for all files: a third of a build's time. It is a system header that is compiled here,
# with the others before it, and not one of ours: so the result is the same in every work tree, and they go on sharing
# what the compiler cache holds.
set(headers algorithm array atomic chrono cmath coroutine filesystem functional map memory mutex optional set span
            string thread unordered_map variant vector)
find_file(LAST_HEADER boost/describe.hpp REQUIRED)
add_library(precompiled_headers OBJECT ${LAST_HEADER})
list(TRANSFORM headers PREPEND "SHELL:-include ")
# Headers of a newer package are older than what was made of the last ones; its list of files is not.
set(installed /var/lib/dpkg/info)
file(GLOB packages ${installed}/libc6-dev*.list ${installed}/libstdc++-*-dev*.list ${installed}/libboost1*-dev*.list)
set_source_files_properties(${LAST_HEADER} PROPERTIES LANGUAGE CXX OBJECT_DEPENDS "${packages}")
target_compile_options(precompiled_headers PRIVATE -xc++-header ${headers} -fpch-instantiate-templates
                                                   "SHELL:-Xclang -fno-pch-timestamp")
add_custom_target(precompiled DEPENDS $<TARGET_OBJECTS:precompiled_headers>)
file(RELATIVE_PATH place / ${LAST_HEADER})
add_compile_options("SHELL:-include-pch CMakeFiles/precompiled_headers.dir/${place}.o")

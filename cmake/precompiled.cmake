# The standard headers, read once for all files: a third of a build's time. It is a system header that is compiled here,
# with the others before it, and not one of ours: so the result is the same in every work tree, and they go on sharing
# what the compiler cache holds.
set(standard_headers algorithm array atomic chrono cmath coroutine filesystem functional map memory mutex optional set
                     span string thread unordered_map variant vector)
# Headers of a newer package are older than what was made of the last ones; its list of files is not.
set(installed /var/lib/dpkg/info)
file(GLOB packages ${installed}/libc6-dev*.list ${installed}/libstdc++-*-dev*.list ${installed}/libboost1*-dev*.list
     ${installed}/libgtest-dev*.list)

# Compiles `last` with the standard headers and those named after it; ${name}_use is the option for files that want them,
# and their target depends on ${name}_made.
function(precompile name last)
    find_file(header ${last} REQUIRED NO_CACHE)
    add_library(${name} OBJECT ${header})
    list(TRANSFORM standard_headers PREPEND "SHELL:-include ")
    list(TRANSFORM ARGN PREPEND "SHELL:-include ")
    set_source_files_properties(${header} PROPERTIES LANGUAGE CXX OBJECT_DEPENDS "${packages}")
    target_compile_options(${name} PRIVATE -xc++-header ${standard_headers} ${ARGN} -fpch-instantiate-templates
                                           "SHELL:-Xclang -fno-pch-timestamp")
    add_custom_target(${name}_made DEPENDS $<TARGET_OBJECTS:${name}>)
    file(RELATIVE_PATH place / ${header})
    set(${name}_use "SHELL:-include-pch CMakeFiles/${name}.dir/${place}.o" PARENT_SCOPE)
endfunction()

precompile(precompiled_headers boost/describe.hpp)

# The tests themselves are compiled as fast as they can be, which halves their time; what they test is compiled as ever.
# GoogleTest isn't the last one: only what that includes counts as a system header, with no warnings of its own.
precompile(precompiled_for_tests boost/describe.hpp gtest/gtest.h)
target_link_libraries(precompiled_for_tests PRIVATE GTest::gtest)
target_compile_options(precompiled_for_tests PRIVATE -O0)
# Of what both compile the first one is linked: with the libraries first the tests run twice as fast.
set(CMAKE_CXX_LINK_EXECUTABLE "<CMAKE_CXX_COMPILER> <FLAGS> <CMAKE_CXX_LINK_FLAGS> <LINK_FLAGS> <LINK_LIBRARIES> \
<OBJECTS> -o <TARGET>")

# Each file names one of them alone: with two the compiler cache would take none.
add_compile_options("$<IF:$<BOOL:$<TARGET_PROPERTY:IS_TEST>>,${precompiled_for_tests_use},${precompiled_headers_use}>")

# The programs: the game, the server alone, the tests and the measurements.

function(hearthfold_program name)
    cmake_parse_arguments(ARG "" "" "SOURCES;LIBRARIES" ${ARGN})
    add_executable(${name} ${ARG_SOURCES})
    target_link_libraries(${name} PRIVATE ${ARG_LIBRARIES})
    # Kinds of components make themselves known before main; nothing else calls for some of them.
    set_target_properties(${name} PROPERTIES LINK_LIBRARY_OVERRIDE "WHOLE_ARCHIVE,engine,game,start")
endfunction()

file(GLOB app_sources CONFIGURE_DEPENDS app/*.cpp)
list(FILTER app_sources EXCLUDE REGEX ServerMain)
hearthfold_program(hearthfold SOURCES ${app_sources} LIBRARIES start)
hearthfold_program(hearthfold-server SOURCES app/ServerMain.cpp LIBRARIES server)

# The tests of one layer link that layer alone, so that a change below the board does not relink everything.
enable_testing()
function(hearthfold_tests name)
    cmake_parse_arguments(ARG "" "PARTS" "FOLDERS;LIBRARIES" ${ARGN})
    set(sources)
    foreach(folder ${ARG_FOLDERS})
        file(GLOB_RECURSE found CONFIGURE_DEPENDS tests/${folder}/*.cpp)
        list(APPEND sources ${found})
    endforeach()
    hearthfold_program(${name} SOURCES ${sources} LIBRARIES ${ARG_LIBRARIES} GTest::gtest_main)
    set_target_properties(${name} PROPERTIES IS_TEST yes)
    target_compile_options(${name} PRIVATE -O0)
    add_dependencies(${name} precompiled_for_tests_made)
    # Many tests run faster in parts, side by side.
    if(NOT ARG_PARTS)
        set(ARG_PARTS 1)
    endif()
    foreach(part RANGE 1 ${ARG_PARTS})
        math(EXPR index "${part} - 1")
        add_test(NAME ${name}_${part} COMMAND ${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        set_tests_properties(${name}_${part} PROPERTIES
                             ENVIRONMENT "GTEST_TOTAL_SHARDS=${ARG_PARTS};GTEST_SHARD_INDEX=${index}")
    endforeach()
endfunction()

hearthfold_tests(test_base FOLDERS engine/base engine/record LIBRARIES engine_base)
hearthfold_tests(test_engine FOLDERS engine/frame engine/scene engine/system engine/ui engine/draw engine/sound engine/physics engine/content engine/animation engine/world
                 LIBRARIES engine PkgConfig::HTTPLIB)
add_dependencies(test_engine sounds)
hearthfold_tests(test_protocol FOLDERS protocol LIBRARIES protocol)
hearthfold_tests(test_server FOLDERS server LIBRARIES server PkgConfig::HTTPLIB PARTS 2)
hearthfold_tests(test_core FOLDERS core LIBRARIES game)
hearthfold_tests(test_game FOLDERS net data ui board quests location story economy events services hub
                 LIBRARIES game server PkgConfig::HTTPLIB PARTS 16)
hearthfold_tests(test_app FOLDERS app LIBRARIES start PkgConfig::HTTPLIB PARTS 24)
add_dependencies(test_app hearthfold)  # some of them play the program itself

# Whoever plays on a train has the game's own server and no network. Where a machine can't pretend that, it is skipped.
add_test(NAME without_network
         COMMAND tests/app/without-network $<TARGET_FILE:test_app> --gtest_filter=Start.*:Shop.AFinger*
         WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
set_tests_properties(without_network PROPERTIES SKIP_RETURN_CODE 77)

# What designers wrote, read as the game reads it.
file(GLOB content_rules CONFIGURE_DEPENDS tools/content/*.cpp)
hearthfold_program(check_content SOURCES ${content_rules} LIBRARIES start)
add_test(NAME check_content COMMAND check_content WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
hearthfold_tests(test_tools FOLDERS tools LIBRARIES engine_base)
add_dependencies(test_tools check_content)

if(HEARTHFOLD_FUZZ)
    hearthfold_program(fuzz_framing SOURCES tests/fuzz/FramingFuzz.cpp LIBRARIES protocol)
    target_link_options(fuzz_framing PRIVATE -fsanitize=fuzzer)
endif()

# What the sanitizers don't change needs no second look.
if(HEARTHFOLD_SANITIZE)
    return()
endif()
add_test(NAME code_layout COMMAND tools/format --check WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})

# Measurements, each beside the bare cost of what cannot be avoided.
hearthfold_program(bench_json SOURCES bench/JsonBench.cpp LIBRARIES protocol benchmark::benchmark_main)
hearthfold_program(bench_layouts SOURCES bench/LayoutBench.cpp LIBRARIES engine benchmark::benchmark_main)
hearthfold_program(bench_engine SOURCES bench/EngineBench.cpp LIBRARIES engine benchmark::benchmark_main)
hearthfold_program(bench_interface SOURCES bench/InterfaceBench.cpp LIBRARIES engine benchmark::benchmark_main)
hearthfold_program(bench_world SOURCES bench/WorldBench.cpp LIBRARIES game server benchmark::benchmark_main GTest::gtest)
hearthfold_program(bench_data SOURCES bench/DataBench.cpp LIBRARIES game benchmark::benchmark_main)
hearthfold_program(bench_start SOURCES bench/StartBench.cpp app/StartGame.cpp LIBRARIES start benchmark::benchmark_main)
hearthfold_program(bench_board SOURCES bench/BoardBench.cpp LIBRARIES game server benchmark::benchmark_main GTest::gtest)
hearthfold_program(bench_road SOURCES bench/RoadBench.cpp LIBRARIES game server PkgConfig::HTTPLIB benchmark::benchmark_main)
hearthfold_program(bench_play SOURCES bench/PlayBench.cpp tests/app/BoardPlayer.cpp tests/app/FilmStrip.cpp tests/app/FingerWatch.cpp LIBRARIES start benchmark::benchmark_main GTest::gtest)
hearthfold_program(bench_paths SOURCES bench/PathsBench.cpp LIBRARIES game benchmark::benchmark_main)

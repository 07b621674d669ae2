# Renders the scores of content/sounds, each when it or the instruments have changed. All build folders share the sounds.
set(HEARTHFOLD_SOUNDS ${CMAKE_SOURCE_DIR}/build/sounds)
set(rendered)
file(GLOB_RECURSE scores CONFIGURE_DEPENDS content/sounds/*.sco)
foreach(score ${scores})
    file(RELATIVE_PATH place ${CMAKE_SOURCE_DIR}/content/sounds ${score})
    string(REGEX REPLACE "\\.sco$" "" place ${place})
    # Music is long and read while it plays; short sounds are kept in memory as they are.
    if(place MATCHES "^music/")
        set(sound ${HEARTHFOLD_SOUNDS}/${place}.ogg)
    else()
        set(sound ${HEARTHFOLD_SOUNDS}/${place}.wav)
    endif()
    add_custom_command(OUTPUT ${sound}
                       COMMAND tools/render-sound ${score} ${sound}
                       DEPENDS ${score} content/sounds/instruments.orc tools/render-sound
                       WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)
    list(APPEND rendered ${sound})
endforeach()
add_custom_target(sounds ALL DEPENDS ${rendered})
set_source_files_properties(src/engine/sound/SoundFolder.cpp PROPERTIES
                            COMPILE_DEFINITIONS HEARTHFOLD_SOUNDS="${HEARTHFOLD_SOUNDS}")

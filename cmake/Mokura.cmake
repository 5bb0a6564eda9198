# One library per folder of src/. A library sees the headers of its declared dependencies and no others:
# each library gets an include folder of its own that holds one link to its source folder.

function(mokura_include_folder target folder visibility)
  set(root ${CMAKE_BINARY_DIR}/include/${target})
  get_filename_component(parent ${root}/${folder} DIRECTORY)
  file(MAKE_DIRECTORY ${parent})
  if(NOT EXISTS ${root}/${folder})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/${folder} ${root}/${folder} SYMBOLIC)
  endif()
  target_include_directories(${target} ${visibility} ${root})
endfunction()

# What the app loads by path: the files of resources/ and those that tools/ makes, side by side in the build folder.
set(mokura_resources ${CMAKE_BINARY_DIR}/resources)
foreach(folder AssetData Markers Sounds markerProjects sampleProjects)  # made
  file(MAKE_DIRECTORY ${mokura_resources}/${folder})
endforeach()
file(GLOB names CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/resources ${CMAKE_SOURCE_DIR}/resources/*)
foreach(name ${names})
  if(NOT EXISTS ${mokura_resources}/${name})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/resources/${name} ${mokura_resources}/${name} SYMBOLIC)
  endif()
endforeach()

# mokura_make(app_sounds make_sounds ARGUMENTS ... DEPENDS ...): runs a tool that writes some of them, again whenever it
# has changed.
function(mokura_make name tool)
  cmake_parse_arguments(ARG "" "" "ARGUMENTS;DEPENDS" ${ARGN})
  set(made ${CMAKE_BINARY_DIR}/made/${name})
  file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/made)
  add_custom_command(OUTPUT ${made}
    # With sanitizers, what libraries keep to the end is no failure of the build.
    COMMAND ${CMAKE_COMMAND} -E env LIBGL_ALWAYS_SOFTWARE=1
            LSAN_OPTIONS=suppressions=\"${CMAKE_SOURCE_DIR}/tests/support/leaks.txt\":print_suppressions=0
            $<TARGET_FILE:${tool}> ${ARG_ARGUMENTS}
    COMMAND ${CMAKE_COMMAND} -E touch ${made}
    DEPENDS ${tool} ${ARG_DEPENDS} VERBATIM)
  add_custom_target(${name} ALL DEPENDS ${made})
  mokura_use_precompiled(${tool})
endfunction()

# mokura_needs(app_tests built_in_objects $<TARGET_FILE:mokura_site>): has what mokura_make makes, and other files, ready
# before the program is there. Its sources are compiled meanwhile.
function(mokura_needs target)
  list(TRANSFORM ARGN REPLACE "^[a-z_]+$" "${CMAKE_BINARY_DIR}/made/\\0")
  set_property(TARGET ${target} APPEND PROPERTY LINK_DEPENDS ${ARGN})
endfunction()

# mokura_library(engine_math DEPENDS engine_base PRIVATE_DEPENDS PkgConfig::PNG)
# The target's name is the folder below src/ with "/" written as "_"; sources are found by pattern.
function(mokura_library target)
  cmake_parse_arguments(ARG "" "" "DEPENDS;PRIVATE_DEPENDS" ${ARGN})
  file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  if(NOT sources)  # headers only
    add_library(${target} INTERFACE)
    mokura_include_folder(${target} ${folder} INTERFACE)
    target_link_libraries(${target} INTERFACE ${ARG_DEPENDS})
    return()
  endif()
  # What rests is compiled also where nobody includes it.
  file(GLOB resting CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR}/resting/*.h)
  if(resting)
    list(TRANSFORM resting REPLACE ".+" "#include \"\\0\"\n")
    string(CONCAT includes ${resting})
    file(CONFIGURE OUTPUT resting.cpp CONTENT "${includes}" @ONLY)
    list(APPEND sources ${CMAKE_CURRENT_BINARY_DIR}/resting.cpp)
  endif()
  add_library(${target} STATIC ${sources})
  mokura_include_folder(${target} ${folder} PUBLIC)
  target_link_libraries(${target} PUBLIC ${ARG_DEPENDS} PRIVATE mokura_warnings ${ARG_PRIVATE_DEPENDS})
  mokura_use_precompiled(${target})
endfunction()

# mokura_tests(engine_math): every .cpp below tests/engine/math, in one GoogleTest program.
# Tests may use further libraries and the helpers of tests/support. With WITH_DISPLAY they run on a virtual display; a slow
# suite is shared out among PROCESSES. FILTER is GoogleTest's.
function(mokura_tests target)
  cmake_parse_arguments(ARG "WITH_DISPLAY" "PROCESSES;FILTER" "DEPENDS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  if(NOT sources)
    return()
  endif()
  if(MOKURA_SANITIZE)
    list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/support/StayLoaded.cpp)
  endif()
  add_executable(${target}_tests ${sources})
  target_include_directories(${target}_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  target_compile_definitions(${target}_tests PRIVATE
    MOKURA_RESOURCES="${mokura_resources}" MOKURA_TEST_DATA="${CMAKE_CURRENT_SOURCE_DIR}/data")
  target_link_libraries(${target}_tests PRIVATE mokura_warnings ${target} ${ARG_DEPENDS} GTest::gtest_main)
  mokura_use_precompiled(${target}_tests)
  set(command ${target}_tests)
  set(environment LIBGL_ALWAYS_SOFTWARE=1)  # graphics cards draw lines and edges each in their own way
  if(ARG_WITH_DISPLAY)
    set(command xvfb-run -a -s "-screen 0 1280x1024x24" $<TARGET_FILE:${target}_tests>)
    list(APPEND environment GTK_A11Y=none)
  endif()
  if(ARG_FILTER)
    list(APPEND environment GTEST_FILTER=${ARG_FILTER})
  endif()
  if(NOT ARG_PROCESSES)
    set(ARG_PROCESSES 1)
  endif()
  math(EXPR last "${ARG_PROCESSES} - 1")
  foreach(shard RANGE ${last})
    set(name ${target})
    if(last GREATER 0)
      set(name ${target}_${shard})
    endif()
    add_test(NAME ${name} COMMAND ${command})
    # Never the files of whoever runs the tests.
    set_tests_properties(${name} PROPERTIES ENVIRONMENT
      "${environment};MOKURA_HOME=${CMAKE_CURRENT_BINARY_DIR}/home${shard};GTEST_TOTAL_SHARDS=${ARG_PROCESSES};GTEST_SHARD_INDEX=${shard}")
  endforeach()
endfunction()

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
  add_library(${target} STATIC ${sources})
  mokura_include_folder(${target} ${folder} PUBLIC)
  target_link_libraries(${target} PUBLIC ${ARG_DEPENDS} PRIVATE mokura_warnings ${ARG_PRIVATE_DEPENDS})
endfunction()

# mokura_tests(engine_math): every .cpp below tests/engine/math, in one GoogleTest program.
# Tests may use further libraries and the helpers of tests/support. With WITH_DISPLAY they run on a virtual display.
function(mokura_tests target)
  cmake_parse_arguments(ARG "WITH_DISPLAY" "" "DEPENDS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  if(NOT sources)
    return()
  endif()
  add_executable(${target}_tests ${sources})
  target_include_directories(${target}_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  target_compile_definitions(${target}_tests PRIVATE
    MOKURA_RESOURCES="${CMAKE_SOURCE_DIR}/resources" MOKURA_TEST_DATA="${CMAKE_CURRENT_SOURCE_DIR}/data")
  target_link_libraries(${target}_tests PRIVATE mokura_warnings ${target} ${ARG_DEPENDS} GTest::gtest_main)
  if(COMMAND mokura_compile_quickly)
    mokura_compile_quickly(${target}_tests)
  endif()
  if(ARG_WITH_DISPLAY)
    add_test(NAME ${target} COMMAND xvfb-run -a -s "-screen 0 1280x1024x24" $<TARGET_FILE:${target}_tests>)
    set_tests_properties(${target} PROPERTIES ENVIRONMENT "GTK_A11Y=none;LIBGL_ALWAYS_SOFTWARE=1")
  else()
    add_test(NAME ${target} COMMAND ${target}_tests)
  endif()
  # Never the files of whoever runs the tests.
  set_property(TEST ${target} APPEND PROPERTY ENVIRONMENT MOKURA_HOME=${CMAKE_CURRENT_BINARY_DIR}/home)
endfunction()

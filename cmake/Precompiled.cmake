# The common headers of the standard library and of glm, compiled once for all targets: a third less work for each
# file. One file for the whole build, the same in every build folder, so that ccache can share results.
if(NOT CMAKE_CXX_COMPILER_ID STREQUAL Clang)
  return()
endif()

string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
get_directory_property(options COMPILE_OPTIONS)
separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
set(precompiled ${CMAKE_BINARY_DIR}/precompiled.pch)
add_custom_command(
  OUTPUT ${precompiled}
  COMMAND ${CMAKE_CXX_COMPILER} ${flags} ${options} -std=c++20 -x c++-header ${CMAKE_SOURCE_DIR}/cmake/precompiled.h
          -o ${precompiled} -fpch-instantiate-templates -Xclang -fno-pch-timestamp -fdebug-compilation-dir=.
  DEPENDS ${CMAKE_SOURCE_DIR}/cmake/precompiled.h
  COMMENT "Precompiling common headers"
  VERBATIM)
add_custom_target(mokura_precompiled DEPENDS ${precompiled})
# Some libraries bring flags that don't fit it: their targets set WITHOUT_PRECOMPILED.
target_compile_options(mokura_warnings INTERFACE
  "$<$<NOT:$<BOOL:$<TARGET_PROPERTY:WITHOUT_PRECOMPILED>>>:SHELL:-include-pch ${precompiled}>")
add_dependencies(mokura_warnings mokura_precompiled)

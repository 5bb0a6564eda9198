# The common headers of the standard library and of glm, compiled once for all targets instead of in each file. The
# result is the same in every build folder, so that ccache can share what is built with it.
if(NOT CMAKE_CXX_COMPILER_ID STREQUAL Clang)
  return()
endif()

string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
get_directory_property(options COMPILE_OPTIONS)
separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")

function(mokura_precompile name)  # further arguments: flags that differ
  set(file ${CMAKE_BINARY_DIR}/${name}.pch)
  add_custom_command(
    OUTPUT ${file}
    COMMAND ${CMAKE_CXX_COMPILER} ${flags} ${options} ${ARGN} -std=c++20 -x c++-header
            ${CMAKE_SOURCE_DIR}/cmake/precompiled.h -o ${file} -fpch-instantiate-templates -Xclang -fno-pch-timestamp
            -fdebug-compilation-dir=.
    DEPENDS ${CMAKE_SOURCE_DIR}/cmake/precompiled.h
    COMMENT "Precompiling common headers"
    VERBATIM)
  add_custom_target(mokura_${name} DEPENDS ${file})
endfunction()
mokura_precompile(precompiled)
add_dependencies(mokura_warnings mokura_precompiled)

# Some libraries bring flags that don't fit it: their targets set WITHOUT_PRECOMPILED.
target_compile_options(mokura_warnings INTERFACE
  "$<$<NOT:$<BOOL:$<TARGET_PROPERTY:WITHOUT_PRECOMPILED>>>:SHELL:-include-pch ${CMAKE_BINARY_DIR}/precompiled.pch>")

# Tests are compiled in half the time without optimisation.
if(NOT MOKURA_SANITIZE)
  mokura_precompile(precompiled_tests -O0)
endif()
function(mokura_compile_quickly target)
  if(TARGET mokura_precompiled_tests)
    set_target_properties(${target} PROPERTIES WITHOUT_PRECOMPILED ON)
    target_compile_options(${target} PRIVATE -O0 "SHELL:-include-pch ${CMAKE_BINARY_DIR}/precompiled_tests.pch")
    add_dependencies(${target} mokura_precompiled_tests)
  endif()
endfunction()

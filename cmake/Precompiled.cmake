# Headers that most source files include, compiled once instead of in each of them: precompiled.h for the engine,
# precompiled_app.h for what stands on it, and both with GoogleTest for tests.
if(NOT CMAKE_CXX_COMPILER_ID STREQUAL Clang)
  function(mokura_use_precompiled)
  endfunction()
  return()
endif()

string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
get_directory_property(options COMPILE_OPTIONS)
separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
file(RELATIVE_PATH root ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})

function(mokura_precompile name header)  # further arguments: flags that differ
  set(file ${CMAKE_BINARY_DIR}/${name}.pch)
  set(compile ${CMAKE_CXX_COMPILER} ${flags} ${options} ${ARGN} -std=c++20 -I${root}/src -x c++-header ${root}/cmake/${header})
  add_custom_command(
    OUTPUT ${file}
    COMMAND ${compile} -o ${file} -fpch-instantiate-templates -Xclang -fno-pch-timestamp -fdebug-compilation-dir=.
            -MD -MQ ${file} -MF ${file}.d
    # What ccache compares instead of the file itself, which names its folder.
    COMMAND ${compile} -E -dD -o ${file}.sum
    DEPENDS ${CMAKE_SOURCE_DIR}/cmake/${header}
    DEPFILE ${file}.d
    WORKING_DIRECTORY ${CMAKE_BINARY_DIR}
    COMMENT "Precompiling headers: ${name}"
    VERBATIM)
  add_custom_target(mokura_${name} DEPENDS ${file})
endfunction()

set(quickly -O0)  # tests are compiled in half the time without optimisation
mokura_precompile(precompiled precompiled.h)
mokura_precompile(precompiled_app precompiled_app.h)
mokura_precompile(precompiled_tests precompiled.h ${quickly} -DGTEST_HAS_PTHREAD=1 -include gtest/gtest.h)
mokura_precompile(precompiled_app_tests precompiled_app.h ${quickly} -DGTEST_HAS_PTHREAD=1 -include gtest/gtest.h)

# By the folder of its sources.
function(mokura_use_precompiled target)
  file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
  set(name precompiled)
  if(NOT folder MATCHES "^(src|tests)/engine/")
    string(APPEND name _app)
  endif()
  if(folder MATCHES "^tests/")
    string(APPEND name _tests)
    target_compile_options(${target} PRIVATE ${quickly})
  endif()
  add_dependencies(${target} mokura_${name})
  # Some libraries bring flags that don't fit it: their targets set WITHOUT_PRECOMPILED.
  target_compile_options(${target} PRIVATE
    "$<$<NOT:$<BOOL:$<TARGET_PROPERTY:WITHOUT_PRECOMPILED>>>:SHELL:-include-pch \"${CMAKE_BINARY_DIR}/${name}.pch\">")
endfunction()

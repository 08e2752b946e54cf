# vorn_tests(NAME SOURCES LIBRARIES...) builds the test program NAME_tests, where there are sources.
function(vorn_tests name sources)
  if(sources)
    vorn_by_folders(units ${name}_tests "${sources}")
    add_executable(${name}_tests ${units})
    target_include_directories(${name}_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests)
    target_compile_options(${name}_tests PRIVATE -O0)  # tests are compiled more often than run
    target_link_libraries(${name}_tests PRIVATE ${ARGN} GTest::gmock GTest::gtest_main)
    # In shards, or the room with the most whole matches would keep one core busy long after the others are done.
    foreach(shard RANGE 5)
      add_test(NAME ${name}.${shard} COMMAND ${name}_tests --gtest_brief=1)
      set_tests_properties(${name}.${shard} PROPERTIES ENVIRONMENT "GTEST_TOTAL_SHARDS=6;GTEST_SHARD_INDEX=${shard}")
    endforeach()
  endif()
endfunction()

# vorn_by_folders(UNITS TARGET SOURCES) sets UNITS to what TARGET compiles in place of the SOURCES: one file for each
# folder, which includes its files, since two thirds of a file's time go to its headers. CMake's own units hold whole
# paths, and the compiler's cache would find them in one checkout only.
function(vorn_by_folders units target sources)
  if(VORN_ALONE)
    set(${units} ${sources} PARENT_SCOPE)
    return()
  endif()
  foreach(source ${sources})
    file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${source})
    # A file that opens a namespace or an enum would open it for its neighbours, too. Only tests put up with that.
    file(STRINGS ${source} opens REGEX "^using (namespace|enum) " LIMIT_COUNT 1)
    get_source_file_property(options ${source} COMPILE_OPTIONS)
    if(options OR (opens AND NOT path MATCHES "^tests/"))
      list(APPEND compiled ${source})
      continue()
    endif()
    cmake_path(GET path PARENT_PATH folder)
    string(REPLACE / _ unit ${folder})
    string(APPEND text_${unit} "#include \"${path}\"\n")
    list(APPEND folders ${unit})
  endforeach()
  list(REMOVE_DUPLICATES folders)
  foreach(unit ${folders})
    set(file ${CMAKE_BINARY_DIR}/units/${target}/${unit}.cpp)
    file(CONFIGURE OUTPUT ${file} CONTENT "${text_${unit}}" @ONLY)  # which leaves it alone where nothing has changed
    list(APPEND compiled ${file})
  endforeach()
  set(${units} ${compiled} PARENT_SCOPE)
endfunction()

# vorn_room(FOLDER USES...) builds the library of src/FOLDER and, where tests/FOLDER has sources, its test program. The
# library of client/ui is named client_ui.
# Sources are found by themselves: a new file needs no line here. A room without sources is an empty library.
function(vorn_room folder)
  string(REPLACE / _ name ${folder})
  string(REPLACE / _ uses "${ARGN}")
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
  if(sources)
    set(reach PUBLIC)
    vorn_by_folders(units ${name} "${sources}")
    add_library(${name} STATIC ${units})
  else()
    set(reach INTERFACE)
    add_library(${name} INTERFACE)
  endif()
  target_include_directories(${name} ${reach} ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} ${reach} ${uses})

  file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
  vorn_tests(${name} "${tests}" ${name})
endfunction()

# vorn_support(NAME USES...) builds the library support_NAME of tests/support/NAME, which is no part of the game.
function(vorn_support name)
  string(REPLACE / _ uses "${ARGN}")
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/support/${name}/*.cpp)
  vorn_by_folders(units support_${name} "${sources}")
  add_library(support_${name} STATIC ${units})
  target_include_directories(support_${name} PUBLIC ${CMAKE_SOURCE_DIR}/tests)
  target_link_libraries(support_${name} PUBLIC ${uses})
endfunction()

# vorn_program(NAME ROOMS...) builds the program whose main function is in src/app/NAME.cpp, and the
# tests of all that it wires together, tests/app/NAME_*.cpp.
function(vorn_program name)
  add_executable(${name} src/app/${name}.cpp)
  target_link_libraries(${name} PRIVATE ${ARGN})
  file(GLOB tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/app/${name}_*.cpp)
  vorn_tests(${name} "${tests}" ${ARGN})
endfunction()

# vorn_bench(ROOMS...) builds `bench` from tests/bench. Only a release tells how fast something is.
function(vorn_bench)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/bench/*.cpp)
  if(sources AND NOT VORN_CHECK)
    add_executable(bench ${sources})
    target_link_libraries(bench PRIVATE ${ARGN} benchmark::benchmark_main)
  endif()
endfunction()

# vorn_fuzz(FOLDERS USES...) builds the tests of tests/fuzz and, when it is asked for by name, the program `fuzz`. That
# has the FOLDERS of src/ compiled once more, so that libFuzzer sees their branches; they take the place of the rooms'.
function(vorn_fuzz folders)
  file(GLOB tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/fuzz/*.cpp)
  list(FILTER tests EXCLUDE REGEX "/main\\.cpp$")
  vorn_tests(fuzz "${tests}" ${ARGN})

  list(TRANSFORM folders REPLACE ".+" "${CMAKE_SOURCE_DIR}/src/\\0/*.cpp")
  file(GLOB_RECURSE watched CONFIGURE_DEPENDS ${folders})
  vorn_by_folders(units fuzz_watched "${watched}")
  add_library(fuzz_watched OBJECT EXCLUDE_FROM_ALL ${units})
  target_compile_options(fuzz_watched PUBLIC -fsanitize=address,undefined -fno-sanitize-recover=undefined
                                      PRIVATE -fsanitize=fuzzer-no-link)
  target_link_libraries(fuzz_watched PUBLIC ${ARGN})
  add_executable(fuzz EXCLUDE_FROM_ALL tests/fuzz/main.cpp tests/fuzz/readers.cpp tests/fuzz/damage.cpp)
  target_link_options(fuzz PRIVATE -fsanitize=fuzzer,address,undefined)
  target_link_libraries(fuzz PRIVATE fuzz_watched)
endfunction()

# vorn_headers(LIBRARIES...) compiles each header by itself where VORN_ALONE asks for it. One that shares its name with a
# source is the first that this includes, so that one tells of both.
function(vorn_headers)
  if(VORN_ALONE)
    file(GLOB_RECURSE headers CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/*.h ${CMAKE_SOURCE_DIR}/tests/*.h)
    foreach(header ${headers})
      string(REGEX REPLACE "h$" "cpp" source ${header})
      if(NOT EXISTS ${source})
        list(APPEND alone ${header})
      endif()
    endforeach()
    set_source_files_properties(${alone} PROPERTIES LANGUAGE CXX COMPILE_OPTIONS "-xc++;-Wno-pragma-once-outside-header")
    add_library(headers OBJECT ${alone})
    target_include_directories(headers PRIVATE src tests)
    target_link_libraries(headers PRIVATE ${ARGN})
  endif()
endfunction()

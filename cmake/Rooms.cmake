# Headers that nearly every file reads are compiled once. A folder chooses its own with `set(COMMON name)`; rooms,
# programs and folders below it inherit the choice. With the header come the options after it.
function(common_header name header)
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/${name}.cpp CONTENT "")
  add_library(${name} OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/${name}.cpp)
  target_precompile_headers(${name} PRIVATE <${header}>)
  target_compile_options(${name} PRIVATE ${ARGN})
endfunction()

function(use_common_header target)
  target_precompile_headers(${target} REUSE_FROM ${COMMON})
  target_compile_options(${target} PRIVATE $<TARGET_PROPERTY:${COMMON},COMPILE_OPTIONS>)
endfunction()

# A room is a folder of sources that becomes one library.
#
#   room(engine_core USES engine_math LIBRARIES pugixml::pugixml)
#
# USES names other rooms, LIBRARIES outside ones, FOLDERS subfolders that belong to the same library. Sources are found
# by themselves; a room may still be empty.
#
# The game is one file made of static libraries. With the sanitizers a room is many times larger, so the programs
# share theirs; there the linker also refuses a call up the house. What starts often is WHOLE instead, see below.
function(room name)
  cmake_parse_arguments(ROOM "" "" "USES;LIBRARIES;FOLDERS" ${ARGN})
  file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
  list(JOIN ROOM_USES " " uses)
  set_property(GLOBAL APPEND_STRING PROPERTY FLOOR_PLAN "${folder} ${name} ${uses}\n")
  list(TRANSFORM ROOM_FOLDERS APPEND /*.cpp)
  file(GLOB sources CONFIGURE_DEPENDS *.cpp ${ROOM_FOLDERS})
  if(NOT sources)
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE ${ROOM_USES})
    return()
  endif()
  if(SANITIZE)
    add_library(${name} SHARED ${sources})
    set_target_properties(${name} PROPERTIES DEFINE_SYMBOL "" LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/rooms)
    target_link_options(${name} PRIVATE -Wl,--no-undefined)
  else()
    add_library(${name} STATIC ${sources})
  endif()
  target_link_libraries(${name} PUBLIC ${ROOM_USES} PRIVATE ${ROOM_LIBRARIES})
  set_target_properties(${name} PROPERTIES OUTSIDE "${ROOM_LIBRARIES}")
  use_common_header(${name})
  # Components register themselves by name, so programs must keep every object file of a room.
  set_property(GLOBAL APPEND PROPERTY ROOMS ${name})
endfunction()

# All rooms that `target` can reach, lowest last, each once.
function(rooms_below target result)
  get_property(known GLOBAL PROPERTY ROOMS)
  set(open ${target})
  set(found "")
  while(open)
    list(POP_FRONT open room)
    if(room IN_LIST found OR NOT TARGET ${room})
      continue()
    endif()
    list(APPEND found ${room})
    get_target_property(next ${room} INTERFACE_LINK_LIBRARIES)
    if(next)
      list(APPEND open ${next})
    endif()
  endwhile()
  set(kept "")
  foreach(room ${found})
    if(room IN_LIST known)
      list(APPEND kept ${room})
    endif()
  endforeach()
  set(${result} ${kept} PARENT_SCOPE)
endfunction()

# A program made of rooms: program(zelt SOURCES main.cpp USES game_boot)
#
# The sanitizers leave six million addresses in the rooms, which the loader would put right at each start: a second of
# processor time. A WHOLE program has its own copy of the rooms at a fixed place, and starts in a third of that.
function(program name)
  cmake_parse_arguments(PROGRAM "WHOLE" "" "SOURCES;USES;LIBRARIES" ${ARGN})
  add_executable(${name} ${PROGRAM_SOURCES})
  set(rooms "")
  foreach(used ${PROGRAM_USES})
    rooms_below(${used} below)
    list(APPEND rooms ${below})
  endforeach()
  list(REMOVE_DUPLICATES rooms)
  if(SANITIZE AND PROGRAM_WHOLE)
    foreach(room ${rooms})
      target_sources(${name} PRIVATE $<TARGET_OBJECTS:${room}>)
      get_target_property(libraries ${room} OUTSIDE)
      list(TRANSFORM libraries PREPEND "$<LINK_ONLY:")
      list(TRANSFORM libraries APPEND ">")
      target_link_libraries(${name} PRIVATE ${libraries})
    endforeach()
    target_link_options(${name} PRIVATE -no-pie)
  elseif(SANITIZE)
    target_link_options(${name} PRIVATE -Wl,--no-as-needed)
    target_link_libraries(${name} PRIVATE ${rooms})
  else()
    foreach(room ${rooms})
      target_link_libraries(${name} PRIVATE $<LINK_LIBRARY:WHOLE_ARCHIVE,${room}>)
    endforeach()
    # The rooms also name each other plainly; this makes both mentions mean the same.
    list(JOIN rooms "," whole)
    set_property(TARGET ${name} PROPERTY LINK_LIBRARY_OVERRIDE "WHOLE_ARCHIVE,${whole}")
  endif()
  use_common_header(${name})
  target_link_libraries(${name} PRIVATE ${PROGRAM_LIBRARIES})
  # Whoever can ride finds the levels built.
  if(("game_race" IN_LIST rooms OR "game_trackbuilder" IN_LIST rooms) AND NOT name MATCHES "^track(build|piece)$")
    add_dependencies(${name} levels)
  endif()
endfunction()

# All *_test.cpp of this folder as one program; each test runs in a process of its own. Reports of damaged memory name
# twelve callers of who asked for it; to keep more of them takes time at each allocation.
function(room_tests name)
  cmake_parse_arguments(TESTS "" "" "USES;LIBRARIES" ${ARGN})
  file(GLOB sources CONFIGURE_DEPENDS *_test.cpp)
  if(NOT sources)
    return()
  endif()
  if(TESTS_USES AND NOT TESTS_USES MATCHES "^(engine|platform|game_track)")
    set(COMMON common_game_tests)
  endif()
  program(${name} WHOLE SOURCES ${sources} $<TARGET_OBJECTS:same_dice> USES ${TESTS_USES} engine_math
          LIBRARIES GTest::gtest_main GTest::gmock ${TESTS_LIBRARIES})
  target_compile_definitions(${name} PRIVATE CONTENT_DIR="content")
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
                       PROPERTIES TIMEOUT 900 ENVIRONMENT "ASAN_OPTIONS=detect_leaks=0:malloc_context_size=12")
endfunction()

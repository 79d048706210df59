# cmake -P: writes which build this is, for the loading screen and the server: revision, its number, build number.
execute_process(COMMAND git rev-parse --short=12 HEAD WORKING_DIRECTORY ${SOURCE}
                OUTPUT_VARIABLE revision OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
execute_process(COMMAND git rev-list --count HEAD WORKING_DIRECTORY ${SOURCE}
                OUTPUT_VARIABLE count OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(revision)
  file(CONFIGURE OUTPUT ${SOURCE}/content/generated/buildInfo.txt CONTENT "${revision}\n${count}\n${count}\n")
endif()

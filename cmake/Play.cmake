# Plays SCRIPT with PROGRAM, without a screen, in the folder PICTURES, which is emptied first. With a
# size in the environment variable DRAVEL_SCREEN it plays at that size, in a folder of that name there.
# DRAVEL_DELAY is the time in milliseconds that the server's messages take to arrive.
set(folder ${PICTURES})
if(DEFINED ENV{DRAVEL_DELAY})
  set(delay --delay $ENV{DRAVEL_DELAY})
endif()
if(DEFINED ENV{DRAVEL_SCREEN})
  set(folder ${PICTURES}/$ENV{DRAVEL_SCREEN})
  set(screen --screen $ENV{DRAVEL_SCREEN})
endif()
file(REMOVE_RECURSE ${folder})
file(MAKE_DIRECTORY ${folder})
execute_process(COMMAND ${PROGRAM} --headless ${screen} ${delay} --play ${SCRIPT}
                WORKING_DIRECTORY ${folder}
                RESULT_VARIABLE failure)
if(failure)
  message(FATAL_ERROR "${SCRIPT} fails: ${failure}")
endif()

# A PNG file this small shows a single colour.
file(GLOB pictures ${folder}/*.png)
foreach(picture IN LISTS pictures)
  file(SIZE ${picture} bytes)
  if(NOT bytes GREATER 20000)
    message(FATAL_ERROR "${picture} shows nothing")
  endif()
endforeach()

# Plays SCRIPT with PROGRAM, without a screen, in the folder PICTURES, which is emptied first. With a
# size in the environment variable DRAVEL_SCREEN it plays at that size, in a folder of that name there.
set(folder ${PICTURES})
if(DEFINED ENV{DRAVEL_SCREEN})
  set(folder ${PICTURES}/$ENV{DRAVEL_SCREEN})
  set(screen --screen $ENV{DRAVEL_SCREEN})
endif()
file(REMOVE_RECURSE ${folder})
file(MAKE_DIRECTORY ${folder})
execute_process(COMMAND ${PROGRAM} --headless ${screen} --play ${SCRIPT}
                WORKING_DIRECTORY ${folder} COMMAND_ERROR_IS_FATAL ANY)

# A picture of one colour packs into next to nothing.
file(GLOB pictures ${folder}/*.png)
foreach(picture IN LISTS pictures)
  file(SIZE ${picture} bytes)
  if(NOT bytes GREATER 20000)
    message(FATAL_ERROR "${picture} shows nothing")
  endif()
endforeach()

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

# batches(RESULT name FILES glob [ONLY regex] [EXCEPT regex]) sets up a unity build: for each folder, it generates one
# source that includes the folder's files. This is faster, because most of the time is spent on headers, which are then
# compiled only once per folder. In return, file-local names must be unique within a folder.
#
# CMake's own unity builds use absolute paths, which keep ccache from sharing objects between work trees.
add_compile_options(-iquote${CMAKE_SOURCE_DIR})
# Make __FILE__ relative to the project's folder. Otherwise, an object that ccache took from another work tree would
# name the files of that tree, for example in failing tests.
add_compile_options(-fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)
function(batches result name)
    cmake_parse_arguments(arg "" "FILES;ONLY;EXCEPT" "" ${ARGN})
    file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ${arg_FILES})
    if(arg_ONLY)
        list(FILTER files INCLUDE REGEX ${arg_ONLY})
    endif()
    if(arg_EXCEPT)
        list(FILTER files EXCLUDE REGEX ${arg_EXCEPT})
    endif()

    set(sources)
    foreach(file ${files})
        get_filename_component(folder ${file} DIRECTORY)
        string(REPLACE / _ folder ${folder})
        set(source ${CMAKE_BINARY_DIR}/batches/${name}/${folder}.cpp)
        string(APPEND text_${source} "#include \"${file}\"\n")
        list(APPEND sources ${source})
    endforeach()
    list(REMOVE_DUPLICATES sources)
    foreach(source ${sources})
        file(CONFIGURE OUTPUT ${source} CONTENT "${text_${source}}")  # only written if it has changed
    endforeach()
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

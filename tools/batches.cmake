# batches(RESULT name FILES glob [ONLY regex] [EXCEPT regex]): one source for each folder, which includes that folder's
# files. Most of a file's time goes into its headers, and a folder's files share them. So the names that a file keeps
# to itself must be unique within its folder.
#
# CMake's own unity builds name the files by absolute paths, and then ccache shares nothing between work trees.
add_compile_options(-iquote${CMAKE_SOURCE_DIR})
# What names its place in the code, such as a failing test, begins at the project's folder. An object that ccache took
# from another work tree would else name a file of that tree.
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
        file(CONFIGURE OUTPUT ${source} CONTENT "${text_${source}}")  # written only when it differs
    endforeach()
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

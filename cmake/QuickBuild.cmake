# What shortens the wait for the compiler: a cache, precompiled headers and a quick linker. All are optional.

find_program(CCACHE ccache)
if(CCACHE)
    # Paths are taken as relative to the tree, so that two build folders share their results. Without the sloppiness
    # nothing that uses a precompiled header would be cached.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_INODECACHE=1
        CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
    add_compile_options($<$<CXX_COMPILER_ID:GNU>:-fpch-preprocess>)
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()
set(CMAKE_LINK_DEPENDS_NO_SHARED ON)  # a changed screen links the library again, but not all that loads it

# precompile(TARGET [HEADER...]): the headers of libraries that nearly every file reads, and those given. None of ours
# belongs here: a change to it would compile the whole target again.
function(precompile target)
    set(headers algorithm array chrono cmath deque filesystem functional map memory mutex optional set sstream string
        thread unordered_map vector
        google/protobuf/extension_set.h google/protobuf/generated_enum_util.h google/protobuf/generated_message_util.h
        google/protobuf/repeated_field.h google/protobuf/wire_format_lite.h ${ARGN})
    list(TRANSFORM headers REPLACE ".+" "<\\0>")
    target_precompile_headers(${target} PRIVATE ${headers})
endfunction()

# The libraries under the game, compiled from Debian's sources: tools/web fetches them. Only what the game uses of each.
set(SOURCES ${CMAKE_SOURCE_DIR}/../build/sources)
foreach(library pixman cairo harfbuzz pugixml zlib)
    file(GLOB ${library} ${SOURCES}/${library}-*/)
endforeach()
file(WRITE ${CMAKE_BINARY_DIR}/libraries/cairo-features.h "#pragma once
#define CAIRO_FEATURES_H // Cairo's own headers ask for it
#define CAIRO_HAS_IMAGE_SURFACE 1
#define CAIRO_HAS_USER_FONT 1
")
file(WRITE ${CMAKE_BINARY_DIR}/libraries/config.h "#pragma once
#define PACKAGE \"pixman\"
#define TLS
#define HAVE_BUILTIN_CLZ 1
#define HAVE_STDINT_H 1
#define HAVE_UINT64_T 1
#define HAVE_INTEL_ATOMIC_PRIMITIVES 1
#define CAIRO_HAS_PTHREAD 1
#define SIZEOF_VOID_P 4
#define SIZEOF_INT 4
#define SIZEOF_LONG 4
#define SIZEOF_LONG_LONG 8
#define SIZEOF_SIZE_T 4
")
# HarfBuzz at its smallest, which reads fonts from files and traces their letters nevertheless.
file(WRITE ${CMAKE_BINARY_DIR}/libraries/config-override.h "#undef HB_NO_OPEN
#undef HB_NO_DRAW
")

# Both keep a list of their files for make.
function(read_list answer file name)
    file(READ ${file} all)
    string(REGEX MATCH "${name}[\t ]*=([^$]*)" list "${all}")
    string(REGEX MATCHALL "[a-z0-9-]+\\.c" files "${CMAKE_MATCH_1}")
    get_filename_component(folder ${file} DIRECTORY)
    list(TRANSFORM files PREPEND ${folder}/)
    set(${answer} ${files} PARENT_SCOPE)
endfunction()
read_list(painting ${pixman}/pixman/Makefile.sources libpixman_sources)
read_list(drawing ${cairo}/src/Makefile.sources cairo_sources)

# Without Pixman's colours in floating point and its images behind functions: nothing here has them.
list(FILTER painting EXCLUDE REGEX "combine-float|access-accessors")
file(WRITE ${CMAKE_BINARY_DIR}/libraries/unused.c "void _pixman_setup_combiner_functions_float(void *all) {}
void _pixman_bits_image_setup_accessors_accessors(void *image) {}
")

add_library(machine STATIC ${painting} ${CMAKE_BINARY_DIR}/libraries/unused.c ${drawing} ${harfbuzz}/src/harfbuzz.cc
            ${pugixml}/src/pugixml.cpp ${zlib}/inflate.c ${zlib}/inftrees.c ${zlib}/inffast.c ${zlib}/adler32.c ${zlib}/crc32.c
            ${zlib}/zutil.c ${zlib}/compress.c ${zlib}/deflate.c ${zlib}/trees.c)
target_compile_options(machine PRIVATE -fignore-exceptions -fno-rtti)
set_source_files_properties(${painting} ${drawing} PROPERTIES COMPILE_OPTIONS -O3) # all else is quick enough
target_include_directories(machine SYSTEM PUBLIC ${CMAKE_BINARY_DIR}/libraries ${cairo}/src ${pixman}/pixman ${harfbuzz}/src
                           ${pugixml}/src ${zlib})
target_compile_definitions(machine PUBLIC PUGIXML_NO_STL PRIVATE HAVE_CONFIG_H HB_TINY HAVE_CONFIG_OVERRIDE_H)

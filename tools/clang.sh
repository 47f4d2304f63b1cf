# Sourced by the tools that compile or format. $root must be the project's folder.

# Distributions with an older default clang install clang 19 here. On the others, the default is at least 19. After it
# come the distribution's own programs, because the pkg-config of Conda or Homebrew does not find its libraries.
PATH=/usr/lib/llvm-19/bin:/usr/bin:$PATH

# Makes ccache share objects between neighbouring work trees, and get header dependencies from the compiler instead of
# running the preprocessor.
export CCACHE_BASEDIR="$(dirname "$root")" CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
# Leaves out include_file_mtime on purpose: with it, a header saved during the build could be cached wrongly.
export CCACHE_SLOPPINESS=time_macros
# ccache fails without a writable home, as in some containers. Without any home, it fails even if it is disabled.
cache=$(ccache --get-config cache_dir 2>/dev/null) && mkdir -p "$cache" 2>/dev/null && [ -w "$cache" ] ||
    export CCACHE_DISABLE=1 HOME="${HOME-/}"

# Huge pages for the compiler, which otherwise spends up to a third of its time on page faults.
export GLIBC_TUNABLES=glibc.malloc.hugetlb=1

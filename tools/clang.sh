# Sourced by the tools that compile or format, with the project's folder in $root.

# Where a distribution has clang 19 beside its own older one, it lies in this folder; elsewhere clang is at least as new.
PATH=/usr/lib/llvm-19/bin:$PATH

# ccache shares what was compiled between work trees that lie side by side, and learns from the compiler which headers a
# file has, without preprocessing it first.
export CCACHE_BASEDIR="$(dirname "$root")" CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
# Without include_file_mtime: a header that is saved during the build must not count as what was compiled.
export CCACHE_SLOPPINESS=time_macros

# The compiler asks for memory in large pages, as it spends up to a third of its time on being given small ones.
export GLIBC_TUNABLES=glibc.malloc.hugetlb=1

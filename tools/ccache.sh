# Sourced by the tools that compile, with the project's folder in $root: ccache shares what was compiled between work
# trees that lie side by side.
export CCACHE_BASEDIR="$(dirname "$root")" CCACHE_NOHASHDIR=1
export CCACHE_SLOPPINESS=time_macros,include_file_mtime,include_file_ctime

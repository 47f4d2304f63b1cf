# Indents content files: two spaces for each line that leaves a bracket open. With check=--check it only names those that
# this would change. Used by tools/format.
function finish() {
    if (!changed) return
    if (check) { print file ": is indented otherwise" >"/dev/stderr"; failed = 1 }
    else { printf "%s", text >file; close(file) }
}

FNR == 1 { finish(); file = FILENAME; text = ""; changed = open = 0 }
{
    line = $0
    gsub(/^[ \t]+|[ \t\r]+$/, "", line)
    brackets = line
    gsub(/"(\\.|[^"\\])*"/, "", brackets)
    sub(/\/\/.*/, "", brackets)
    gsub(/[^][{}]/, "", brackets)

    start = line
    sub(/[^]}, ].*/, "", start)
    closing = gsub(/[]}]/, "", start)  # before anything else
    indent = closing ? opened[open - closing + 1] : open ? opened[open] + 2 : 0
    for (at = 1; at <= length(brackets); at++) {
        if (index("{[", substr(brackets, at, 1))) opened[++open] = indent
        else open--
    }
    if (line != "") line = sprintf("%*s%s", indent, "", line)
    if (line != $0) changed = 1
    text = text line "\n"
}
END { finish(); exit failed }

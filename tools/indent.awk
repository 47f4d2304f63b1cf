# Indents content files by two spaces per nesting level. Brackets that open on the same line count as one level. With
# check=--check, it only lists the files that it would change. Used by tools/format.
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
    closing = gsub(/[]}]/, "", start)  # the closing brackets at the start of the line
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

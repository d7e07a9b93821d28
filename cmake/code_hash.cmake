# Writes a header that tells what the code in some files is. Comments and layout don't count; what may stand in quotes
# does.
string(REPLACE "|" ";" sources "${FILES}")
set(hashes "")
foreach(source IN LISTS sources)
    file(READ "${source}" code)
    string(REGEX REPLACE "//[^\n\"]*\n" "\n" code "${code}")
    string(REGEX REPLACE "[ \t\n]+" " " code "${code}")
    string(SHA256 hash "${code}")
    string(APPEND hashes "${hash}")
endforeach()
string(SHA256 hash "${hashes}")
file(WRITE "${HEADER}" "#define ${NAME} \"${hash}\"\n")

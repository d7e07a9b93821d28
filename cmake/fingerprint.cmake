# Writes a header that tells what the code in some files is: its hash changes with each of them.
string(REPLACE "|" ";" sources "${FILES}")
set(hashes "")
foreach(source IN LISTS sources)
    file(SHA256 "${source}" hash)
    string(APPEND hashes "${hash}")
endforeach()
string(SHA256 hash "${hashes}")
file(WRITE "${HEADER}" "#define PICTURE_CODE \"${hash}\"\n#define PICTURE_ALBUMS \"${ALBUMS}\"\n")

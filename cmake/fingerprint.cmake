# Writes a header that tells what the code in a folder is: its hash changes with each of the files.
file(GLOB sources "${FOLDER}/*.cpp" "${FOLDER}/*.h")
set(hashes "")
foreach(source IN LISTS sources)
    file(SHA256 "${source}" hash)
    string(APPEND hashes "${hash}")
endforeach()
string(SHA256 hash "${hashes}")
file(WRITE "${HEADER}" "#define PICTURE_CODE \"${hash}\"\n#define PICTURE_ALBUMS \"${ALBUMS}\"\n")

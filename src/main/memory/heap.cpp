// The engine's two heaps, served by the host's allocator. Emptying a heap frees what it held, but two frames
// late.
#include "main/memory/mem.h"

#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace {

/// Stands in front of every allocation. The blocks of one heap form a ring through the heap's own entry.
struct Block {
    Block* next;
    Block* prev;
};
static_assert(sizeof(Block) == 16, "an allocation is aligned as malloc aligns it");

#define EMPTY_RING(ring)                                                                                     \
    { &ring, &ring }
Block _gMemHeaps[2] = {EMPTY_RING(_gMemHeaps[0]), EMPTY_RING(_gMemHeaps[1])};
/// What emptied heaps held and dead tasks owned, by the number of frames presented since.
Block _gMemParked[2] = {EMPTY_RING(_gMemParked[0]), EMPTY_RING(_gMemParked[1])};
#undef EMPTY_RING

void _memLink(Block* block, Block& ring) {
    *block = {ring.next, &ring};
    ring.next->prev = block;
    ring.next = block;
}

void* _memAllocate(size_t sizeBytes, bool auxHeap) {
    Block* block = sizeBytes <= SIZE_MAX - sizeof(Block)
                       ? static_cast<Block*>(std::malloc(sizeof(Block) + sizeBytes))
                       : nullptr;
    if (!block) {
        return nullptr;
    }
    _memLink(block, _gMemHeaps[auxHeap]);
    return block + 1;
}

void _memMoveAll(Block& from, Block& to) {
    if (from.next == &from) {
        return;
    }
    from.prev->next = to.next;
    to.next->prev = from.prev;
    to.next = from.next;
    from.next->prev = &to;
    from = {&from, &from};
}

} // namespace

void* memMalloc(size_t sizeBytes, bool auxHeap) {
    void* allocation = _memAllocate(sizeBytes, auxHeap);
    if (!allocation) {
        std::puts("gmalloc-->NULL");
    }
    return allocation;
}

void* memCalloc(size_t sizeBytes, bool auxHeap) {
    void* allocation = _memAllocate(sizeBytes, auxHeap);
    if (!allocation) {
        std::puts("gmalloc2-->NULL");
        return nullptr;
    }
    return std::memset(allocation, 0, sizeBytes);
}

void memFree(void* allocation) {
    memFreeFromHeap(allocation, false);
}

void memFreeFromHeap(void* allocation, bool) {
    if (!allocation) {
        return;
    }
    // The ring knows its heap, and a parked block leaves its ring in the same way.
    Block* block = static_cast<Block*>(allocation) - 1;
    block->next->prev = block->prev;
    block->prev->next = block->next;
    if (MemParkFreed::isActive()) {
        _memLink(block, _gMemParked[0]);
    } else {
        std::free(block);
    }
}

void memInitHeaps() {
    memInitAuxHeap();
    _memMoveAll(_gMemHeaps[false], _gMemParked[0]);
}

void memInitAuxHeap() {
    _memMoveAll(_gMemHeaps[true], _gMemParked[0]);
}

void memReleaseParked() {
    Block& oldest = _gMemParked[1];
    while (oldest.next != &oldest) {
        memFree(oldest.next + 1);
    }
    _memMoveAll(_gMemParked[0], oldest);
}

void memFillBytes(void* destination, u32 value, size_t sizeBytes) {
    std::memset(destination, static_cast<u8>(value), sizeBytes);
}

void memCopyBytes(const void* source, void* destination, u32 sizeBytes) {
    std::memmove(destination, source, static_cast<u16>(sizeBytes));
}

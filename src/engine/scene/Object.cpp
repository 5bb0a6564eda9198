/*
 * Keeps the slots through which references learn whether their target lives and where its copy is.
 * A slot is reserved for a piece of memory, taken by the next Object constructed, and freed by its
 * destructor for reuse.
 */
#include "engine/scene/Object.h"

#include <vector>

namespace Engine {
namespace {

uint64_t nextInstanceId = 1;
std::vector<ObjectTable::Slot>& AllSlots() {
  static auto& slots = *new std::vector<ObjectTable::Slot>(1);
  return slots;
}
std::vector<uint32_t> freeSlots;

}  // namespace

ObjectTable::Slot* ObjectTable::slots_ = AllSlots().data();
uint32_t ObjectTable::pendingSlot_ = 0;
constinit thread_local uint32_t ObjectTable::copyDepth_ = 0;
uint32_t ObjectTable::copyNumber_ = 0;

uint32_t ObjectTable::Reserve(void* memory) {
  uint32_t slot;
  if (freeSlots.empty()) {
    slot = AllSlots().size();
    AllSlots().emplace_back();
    // Growing may move the slots, so the pointer is renewed.
    slots_ = AllSlots().data();
  } else {
    slot = freeSlots.back();
    freeSlots.pop_back();
  }
  slots_[slot].memory = memory;
  return slot;
}

uint32_t ObjectTable::TakePendingSlot() {
  assert(pendingSlot_ != 0 &&
         "components and scene objects are made by the engine: AddComponent, CreateObject");
  return std::exchange(pendingSlot_, 0);
}

void ObjectTable::Release(uint32_t slot) {
  // References made earlier hold the old number and now read as null, even when the slot is taken
  // again.
  ++slots_[slot].generation;
  freeSlots.push_back(slot);
}

void ObjectTable::BeginCopy() {
  ++copyDepth_;
  // Makes the marks of earlier copies stale without clearing them.
  ++copyNumber_;
}

void ObjectTable::EndCopy() { --copyDepth_; }

void ObjectTable::ReserveCopy(const Object& original, void* memory) {
  uint32_t copy = Reserve(memory);
  slots_[original.slot_].copySlot = copy;
  slots_[original.slot_].copyNumber = copyNumber_;
}

bool ObjectTable::FindCopy(uint32_t slot, uint32_t& copySlot, ptrdiff_t& distance) {
  if (slots_[slot].copyNumber != copyNumber_) return false;
  copySlot = slots_[slot].copySlot;
  // Both addresses are the start of a whole object, so the distance fits pointers to inner bases
  // too: from 1000 to 5000 it is 4000, and 1016 becomes 5016.
  distance = static_cast<char*>(slots_[copySlot].memory) - static_cast<char*>(slots_[slot].memory);
  return true;
}

Object::Object() : instanceId_(nextInstanceId++), slot_(ObjectTable::TakePendingSlot()) {}
Object::Object(const Object&) : Object() {}
Object::~Object() { ObjectTable::Release(slot_); }

}  // namespace Engine

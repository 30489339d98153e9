#pragma once

#include <deque>
#include <utility>
#include <vector>

template <class T>
struct FastLinkedListNode {
  T Value{};
  FastLinkedListNode* Next = nullptr;
  FastLinkedListNode* Previous = nullptr;
};

/// A linked list whose callers hold nodes, to insert beside them and remove them at once. Removed nodes are used again,
/// the last one first, so don't keep one after Remove or Clear.
template <class T>
class FastLinkedList {
 public:
  using Node = FastLinkedListNode<T>;

  Node* First = nullptr;
  Node* Last = nullptr;

  FastLinkedList() = default;
  FastLinkedList(const FastLinkedList&) = delete;
  FastLinkedList& operator=(const FastLinkedList&) = delete;

  int Count() const { return static_cast<int>(used_ - released_.size()); }
  void Clear();

  Node* AddFirst(T value) { return Insert(nullptr, First, std::move(value)); }
  Node* AddLast(T value) { return Insert(Last, nullptr, std::move(value)); }
  /// Without a node: at the end.
  Node* AddAfter(Node* node, T value);
  /// Without a node: at the front.
  Node* AddBefore(Node* node, T value);

  void Remove(Node* node);
  void RemoveFirst() { Remove(First); }
  void RemoveLast() { Remove(Last); }

  /// None when no value is equal.
  Node* Find(const T& value) const;
  Node* FindLast(const T& value) const;

 private:
  Node* Insert(Node* previous, Node* next, T value);
  Node& TakeNode();

  std::deque<Node> nodes_;
  std::size_t used_ = 0;  // of the nodes, since the last Clear
  std::vector<Node*> released_;
};

template <class T>
void FastLinkedList<T>::Clear() {
  First = Last = nullptr;
  used_ = 0;
  released_.clear();
}

template <class T>
FastLinkedListNode<T>* FastLinkedList<T>::AddAfter(Node* node, T value) {
  if (!First || !node) return AddLast(std::move(value));
  return Insert(node, node->Next, std::move(value));
}

template <class T>
FastLinkedListNode<T>* FastLinkedList<T>::AddBefore(Node* node, T value) {
  if (!First || !node) return AddFirst(std::move(value));
  return Insert(node->Previous, node, std::move(value));
}

template <class T>
FastLinkedListNode<T>* FastLinkedList<T>::Insert(Node* previous, Node* next, T value) {
  Node& node = TakeNode();
  node = {std::move(value), next, previous};
  (previous ? previous->Next : First) = &node;
  (next ? next->Previous : Last) = &node;
  return &node;
}

template <class T>
FastLinkedListNode<T>& FastLinkedList<T>::TakeNode() {
  if (!released_.empty()) {
    Node* node = released_.back();
    released_.pop_back();
    return *node;
  }
  if (used_ == nodes_.size()) nodes_.emplace_back();
  return nodes_[used_++];
}

template <class T>
void FastLinkedList<T>::Remove(Node* node) {
  if (!node) return;
  (node->Previous ? node->Previous->Next : First) = node->Next;
  (node->Next ? node->Next->Previous : Last) = node->Previous;
  released_.push_back(node);
}

template <class T>
FastLinkedListNode<T>* FastLinkedList<T>::Find(const T& value) const {
  Node* node = First;
  while (node && !(node->Value == value)) node = node->Next;
  return node;
}

template <class T>
FastLinkedListNode<T>* FastLinkedList<T>::FindLast(const T& value) const {
  Node* node = Last;
  while (node && !(node->Value == value)) node = node->Previous;
  return node;
}

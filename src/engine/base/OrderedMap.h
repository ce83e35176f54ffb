// A map that walks in the order in which its keys came. Bodies that are signed, events and grants depend on that order.
#pragma once
#include <algorithm>
#include <initializer_list>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

// Keeps the pairs in a vector, in the order of their first insertion, and finds them through
// Place, which gives a key's position or size() for none. Small maps are searched pair by pair;
// larger ones get an index from key to position, built at the first lookup that needs it. Keys may
// not be changed through an iterator, as the index would not learn of it.
template <class Key, class Value>
class OrderedMap {
 public:
  using value_type = std::pair<Key, Value>;
  using key_type = Key;
  using mapped_type = Value;
  using iterator = typename std::vector<value_type>::iterator;
  using const_iterator = typename std::vector<value_type>::const_iterator;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> items) {
    // Of a repeated key the last value stays, at the first place: a=1, b=2, a=3 gives a=3, b=2.
    for (auto& [key, value] : items) (*this)[key] = value;
  }

  iterator begin() { return m_items.begin(); }
  iterator end() { return m_items.end(); }
  const_iterator begin() const { return m_items.begin(); }
  const_iterator end() const { return m_items.end(); }
  std::size_t size() const { return m_items.size(); }
  bool empty() const { return m_items.empty(); }
  void clear() {
    m_items.clear();
    m_places.clear();
  }

  template <class K>
  const_iterator find(const K& key) const {
    return m_items.begin() + Place(key);
  }
  template <class K>
  iterator find(const K& key) {
    return m_items.begin() + Place(key);
  }
  template <class K>
  bool contains(const K& key) const {
    return Place(key) < m_items.size();
  }

  // The value or none; saves the caller the comparison with end().
  template <class K>
  const Value* Find(const K& key) const {
    auto place = Place(key);
    return place < m_items.size() ? &m_items[place].second : nullptr;
  }
  template <class K>
  Value* Find(const K& key) {
    return const_cast<Value*>(std::as_const(*this).Find(key));
  }

  // A missing key is added at the end with an empty value. That may move all pairs, so earlier
  // references and iterators no longer hold.
  Value& operator[](const Key& key) {
    auto place = Place(key);
    if (place == m_items.size()) {
      m_items.emplace_back(key, Value{});
      // An index that exists must grow along; an empty one is left for Place to build.
      if (!m_places.empty()) m_places.emplace(key, place);
    }
    return m_items[place].second;
  }
  template <class K>
  const Value& at(const K& key) const {
    if (auto* value = Find(key)) return *value;
    throw std::out_of_range("no such key");
  }

  template <class K>
  bool erase(const K& key) {
    auto place = Place(key);
    if (place == m_items.size()) return false;
    m_items.erase(m_items.begin() + place);
    // The pairs behind the erased one have moved up by one, so their noted positions are wrong.
    m_places.clear();
    return true;
  }

  // Order counts: the same pairs in another order are not equal.
  friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.m_items == b.m_items; }

 private:
  static constexpr std::size_t kWalkUpTo = 16;  // below this size walking beats hashing

  // Even a const lookup may build the index, so threads that share a map need a lock for reading
  // too.
  template <class K>
  std::size_t Place(const K& key) const {
    if (m_items.size() <= kWalkUpTo) {
      return std::find_if(m_items.begin(), m_items.end(), [&](auto& item) { return item.first == key; }) -
             m_items.begin();
    }
    // Differing sizes mean that the index is not built yet, as at the first lookup among 17 pairs.
    if (m_places.size() != m_items.size()) {
      m_places.clear();
      for (std::size_t i = 0; i < m_items.size(); ++i) m_places.emplace(m_items[i].first, i);
    }
    // The index looks up by Key only, so another type, such as a view for a string, is converted
    // first.
    auto found = m_places.find(Key(key));
    return found == m_places.end() ? m_items.size() : found->second;
  }

  std::vector<value_type> m_items;
  mutable std::unordered_map<Key, std::size_t> m_places;  // made when first needed, dropped by an erase
};

}  // namespace engine

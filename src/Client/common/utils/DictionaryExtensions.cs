/*
 * Adds lookups with a fallback and updates in place to dictionaries and lists. Two classes share
 * one name in nested namespaces: code inside common.utils finds the extension methods of both,
 * while code elsewhere in common must import common.utils to call Merge.
 */
namespace common
{
    public static class DictionaryExtensions
    {
        public static TValue? GetOrDefault<TKey, TValue>(this Dictionary<TKey, TValue> self, TKey key) where TKey : notnull => self.GetValueOrDefault(key);

        public static TValue GetOrDefault<TKey, TValue>(this Dictionary<TKey, TValue> self, TKey key, TValue defaultValue) where TKey : notnull =>
            self.GetValueOrDefault(key, defaultValue);

        /// <summary>Replaces the content, in the same dictionary if there is one.</summary>
        public static Dictionary<TKey, TValue> Reset<TKey, TValue>(this Dictionary<TKey, TValue>? self, IEnumerable<KeyValuePair<TKey, TValue>>? newValue) where TKey : notnull
        {
            // A null receiver gets a new dictionary, which the caller has only through the return
            // value.
            self ??= [];
            // The old content goes before the new is read, so newValue must not draw on this same
            // dictionary. Null leaves it empty, and a duplicate key makes Add throw.
            self.Clear();
            foreach (var (key, value) in newValue ?? [])
                self.Add(key, value);
            return self;
        }
    }
}

namespace common.utils
{
    public static class DictionaryExtensions
    {
        public static void Merge<TKey, TValue>(this IDictionary<TKey, TValue> me, IDictionary<TKey, TValue> merge)
        {
            // Incoming values win and other keys stay: {a:1, b:2} merged with {b:3, c:4} becomes
            // {a:1, b:3, c:4}.
            foreach (var (key, value) in merge)
                me[key] = value;
        }

        /// <summary>Elements take the place of their equals; those without an equal are left out.</summary>
        public static void Merge<T>(this IList<T> me, IList<T> merge)
        {
            foreach (var item in merge)
            {
                // Only the first equal is replaced, at its own position, so the list keeps its
                // length and order.
                if (me.IndexOf(item) is var at and >= 0)
                    me[at] = item;
            }
        }
    }
}

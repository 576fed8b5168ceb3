namespace Protocol.Rooms;

/// <summary>Merges received records into a list: a known id updates its record, a new id is appended.</summary>
static class KeyedMerge
{
    public static void Into<T, TKey>(List<T> list, KeyValues[]? received, Func<KeyValues, TKey> keyOf, Func<T, TKey> idOf, Action<T, KeyValues> merge)
        where T : new()
        where TKey : notnull
    {
        foreach (KeyValues o in received ?? [])
        {
            TKey key = keyOf(o);
            T? known = list.Find(r => key.Equals(idOf(r)));
            if (known is null)
            {
                known = new T();
                list.Add(known);
            }
            merge(known, o);
        }
    }
}

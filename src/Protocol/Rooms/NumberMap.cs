namespace Protocol.Rooms;

/// <summary>Reads and writes maps from names to integers, such as wallets and statistics.</summary>
static class NumberMap
{
    public static Dictionary<string, int>? Read(KeyValues? sfsObj)
    {
        if (sfsObj is null) return null;
        var map = new Dictionary<string, int>(sfsObj.Count);
        for (int i = 0; i < sfsObj.Count; i++) map.TryAdd(sfsObj.KeyAt(i), sfsObj.IntAt(i));
        return map;
    }

    public static KeyValues Write(Dictionary<string, int> map)
    {
        var sfsObj = new KeyValues(map.Count);
        foreach (var (key, value) in map) sfsObj.Append(key, WireType.Int, bits: value, reference: null);
        return sfsObj;
    }
}

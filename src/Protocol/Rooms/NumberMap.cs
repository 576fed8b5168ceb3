namespace Protocol.Rooms;

/// <summary>Maps from names to whole numbers, as wallets and statistics travel.</summary>
static class NumberMap
{
    public static Dictionary<string, int>? Read(KeyValues? sfsObj)
    {
        if (sfsObj is null) return null;
        var map = new Dictionary<string, int>(sfsObj.Count);
        foreach (string key in sfsObj.Keys) map[key] = sfsObj.GetInt(key);
        return map;
    }

    public static KeyValues Write(Dictionary<string, int> map)
    {
        var sfsObj = new KeyValues(map.Count);
        foreach (var (key, value) in map) sfsObj.PutInt(key, value);
        return sfsObj;
    }
}

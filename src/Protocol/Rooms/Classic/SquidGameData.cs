namespace Protocol.Rooms;

/// <summary>Data of the current round in the Playground or on the island: the doll's schedule, the shapes to carve, the bridge or the rope.</summary>
public sealed class SquidGameData
{
    public const string DOLL_SONG = "dsg";
    public const string DOLL_DATA = "dseq";
    public const string HONEYCOMB_DATA = "hsps";
    public const string BRIDGE_DATA = "gbrd";
    public const string TOW_ROPE_AT = "towr";

    public int dollSong { get; set; }

    /// <summary>The actions of the doll, by their start in milliseconds since the game began.</summary>
    public SortedDictionary<long, DollStatus>? dollStatusMap { get; set; }
    public List<HoneycombShape>? honeycombShapes { get; set; }

    /// <summary>
    /// For each step of the glass bridge, "T" if the top panel holds, "B" if the bottom one does, and "?" while both are there and nobody has tried them.
    /// </summary>
    public List<string>? glassBridge { get; set; }
    public float tugOfWarRopeAt { get; set; }

    public SquidGameData WithSFS(KeyValues sfsObj)
    {
        if (sfsObj.Has(DOLL_SONG)) dollSong = sfsObj.GetInt(DOLL_SONG);
        if (sfsObj.GetObjects(DOLL_DATA) is { } schedule)
        {
            dollStatusMap = [];
            foreach (KeyValues o in schedule)
                dollStatusMap[o.GetLong(ResponseKeys.DOLL_SEQUENCE_TIME)] = (DollStatus)o.GetByte(ResponseKeys.DOLL_SEQUENCE_STATUS);
        }
        if (sfsObj.GetInts(HONEYCOMB_DATA) is { } shapes) honeycombShapes = [.. shapes.Select(s => (HoneycombShape)(byte)s)];
        if (sfsObj.GetTexts(BRIDGE_DATA) is { } steps) glassBridge = [.. steps];
        if (sfsObj.Has(TOW_ROPE_AT)) tugOfWarRopeAt = sfsObj.GetFloat(TOW_ROPE_AT);
        return this;
    }
}

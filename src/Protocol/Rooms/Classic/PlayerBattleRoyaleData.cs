namespace Protocol.Rooms;

/// <summary>Data of a player in the games of the Playground and the island, such as the shape to carve or the round of their elimination.</summary>
public sealed class PlayerBattleRoyaleData
{
    public const string TAP_RATE = "tr";
    public const string DEAD_MINIGAME = "dmg";
    public const string DEAD_ROUND = "dr";
    public const string HONEYCOMB_SHAPE_SELECTED = "hshp";

    public double TapRate { get; set; }
    public SquidGameType DeadInGame { get; set; }
    public int DeadInRound { get; set; }
    public HoneycombShape HoneycombShapeSelected { get; set; }

    public PlayerBattleRoyaleData WithSFS(KeyValues sfsObj)
    {
        if (sfsObj.Has(TAP_RATE)) TapRate = sfsObj.GetDouble(TAP_RATE);
        if (sfsObj.Has(DEAD_MINIGAME)) DeadInGame = (SquidGameType)sfsObj.GetByte(DEAD_MINIGAME);
        if (sfsObj.Has(DEAD_ROUND)) DeadInRound = sfsObj.GetInt(DEAD_ROUND);
        if (sfsObj.Has(HONEYCOMB_SHAPE_SELECTED)) HoneycombShapeSelected = (HoneycombShape)sfsObj.GetByte(HONEYCOMB_SHAPE_SELECTED);
        return this;
    }

    /// <summary>Contains only the tap rate, since clients send nothing else.</summary>
    public KeyValues ToSFS() => new KeyValues(capacity: 1).PutDouble(TAP_RATE, TapRate);
}

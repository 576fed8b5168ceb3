namespace Protocol.Rooms;

/// <summary>Tells which panels of the glass bridge are still whole, two for each step.</summary>
public sealed class GameCustomData
{
    public const string CELL_STATUS = "cs";
    const int kPanels = 20;

    public bool[]? CellStatusArray { get; set; } = [.. Enumerable.Repeat(true, kPanels)];

    public GameCustomData WithSFS(KeyValues sfsObj)
    {
        CellStatusArray = (bool[]?)sfsObj.GetBools(CELL_STATUS)?.Clone();
        return this;
    }

    public KeyValues ToSFS() => SFSBuilder.Builder().WithBoolArray(CELL_STATUS, CellStatusArray).Build();

    public GameCustomData Clone() => new GameCustomData().WithSFS(ToSFS());
}

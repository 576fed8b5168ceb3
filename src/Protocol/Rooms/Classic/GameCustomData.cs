namespace Protocol.Rooms;

/// <summary>Which panels of the glass bridge still stand, two a row.</summary>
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

    public KeyValues ToSFS()
    {
        var sfsObj = new KeyValues(1);
        if (CellStatusArray is not null) sfsObj.PutBools(CELL_STATUS, CellStatusArray);
        return sfsObj;
    }

    public GameCustomData Clone() => new GameCustomData().WithSFS(ToSFS());
}

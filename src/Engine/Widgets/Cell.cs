namespace Engine;

/// <summary>A row of a <see cref="ScrollList"/>, used again and again for other data.</summary>
public class Cell : Component
{
    public int CellIndex { get; internal set; }
    public int DataIndex { get; internal set; }
    public bool InUse { get; internal set; }

    /// <summary>Shows the data again that it stands for.</summary>
    public virtual void Refresh() { }

    /// <summary>What it was made from.</summary>
    internal Template? Pattern { get; set; }
}

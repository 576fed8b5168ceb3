namespace Engine;

/// <summary>A row of a <see cref="ScrollList"/>, which is reused for other data.</summary>
public class Cell : Component
{
    public int CellIndex { get; internal set; }
    public int DataIndex { get; internal set; }
    public bool InUse { get; internal set; }

    /// <summary>Updates the row from its data.</summary>
    public virtual void Refresh() { }

    /// <summary>The template from which the cell was made.</summary>
    internal Template? Pattern { get; set; }
}

using Tarsel.Core;

namespace Client;

/// <summary>A row of conditions that only inform the player. Those in an <see cref="ActionableChecklistRowView"/> can also be tapped.</summary>
public class StaticChecklistRowView : Component
{
    [Field] Node mLocks = null!;
    [Field] Template m_cellViewPrefab = null!;

    /// <summary>Maximum width of a condition, in canvas units.</summary>
    protected virtual float MaxCellWidth => 440;

    public void SetRowData(IReadOnlyCollection<Condition> rowData)
    {
        float width = Math.Min(MaxCellWidth, Rect.Size.X / rowData.Count);
        foreach (var condition in rowData)
        {
            var view = m_cellViewPrefab.Make(mLocks);
            view.Rect!.Size = view.Rect.Size with { X = width };
            view.Get<StaticChecklistCellView>()!.SetData(condition);
        }
    }
}

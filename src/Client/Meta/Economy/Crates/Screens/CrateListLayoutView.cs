/*
 * Puts all rows into cells under one parent: LoadUI, which the base class calls from Init, first
 * makes the missing cells, then fills and sizes one per row.
 */
namespace Quorrels.UI;

/// <summary>A fixed row of crate slots, whose cells are reused.</summary>
public sealed class CrateListLayoutView : CrateListView
{
    [Field] Node m_rowParent = null!;

    readonly List<CrateRowItem> rowItems = [];

    /// <summary>
    /// Null for an index without a cell, including a negative one.
    /// </summary>
    public override Node? GetSlotItem(int index) => rowItems.ElementAtOrDefault(index)?.Node;

    protected override void LoadUI()
    {
        // With 4 cells and 5 rows, only crate_4 is made.
        while (rowItems.Count < data.Count)
        {
            var cell = m_rowCellViewTemplate.Make(m_rowParent);
            cell.Name = $"crate_{rowItems.Count}";
            rowItems.Add(cell.Get<CrateRowItem>()!);
        }
        for (int i = 0; i < data.Count; i++)
        {
            Fill(rowItems[i], data[i]);
            rowItems[i].SetSize(WidthOf(data[i]), height: 0); // 0 keeps the template's height.
        }
    }
}

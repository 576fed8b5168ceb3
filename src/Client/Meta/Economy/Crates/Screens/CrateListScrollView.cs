/*
 * Acts as the data source of a scroll list: Init hands the rows to the base class, which calls
 * LoadUI, and the reloaded list gets its count, widths and filled cells from here.
 */
namespace Quorrels.UI;

/// <summary>A scrollable row of crate slots. It always shows their details.</summary>
public sealed class CrateListScrollView : CrateListView, IListSource
{
    [Field] ScrollList m_scrollView = null!;

    public override void Init(List<CrateRowData> rowData, Action? onTimerEnd, Action<CrateRowItem>? onSlotTap, bool hideInfo)
    {
        // Must come before the base call, which already reloads the list through LoadUI.
        m_scrollView.Source = this;
        base.Init(rowData, onTimerEnd, onSlotTap, hideInfo: false);
    }

    public int GetNumberOfCells(ScrollList list) => data.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => WidthOf(data[dataIndex]);

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = (CrateRowItem)list.GetCell(m_rowCellViewTemplate);
        cell.Node.Name = $"crate_{dataIndex}";
        Fill(cell, data[dataIndex]);
        return cell;
    }

    protected override void LoadUI() => m_scrollView.Reload(factor: 0);
}

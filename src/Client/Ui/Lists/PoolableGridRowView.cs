/*
 * Fills one row of a grid from the array of the whole grid, beginning at an index that the caller
 * gives. SetData resets the existing cells, adds missing ones and then hands each cell its item,
 * or null past the end of the array.
 */
namespace Client;

/// <summary>A row of a grid, with one cell for each column.</summary>
public class PoolableGridRowView : BaseCellView
{
    [Field] protected Layout cellParentGrp = null!;
    [Field] protected float spacing = 35;
    [Field] protected List<PoolableGridCellView> gridCellsList = [];

    public int numColumns { get; private set; }

    public void SetData(int cols, Data[]? data, int startingIndex, SelectedGridCellDelegate? cellSelected, Func<PoolableGridCellView, bool>? setCellView)
    {
        ResetCell();
        cellParentGrp.Spacing = cellParentGrp.Spacing with { X = spacing };
        numColumns = cols;
        SetUpCells(cols);
        // Runs once the cells exist but before they get their data, and also when there is no
        // data.
        SetRowUI(gridCellsList);
        if (data == null) return;
        for (int i = 0; i < gridCellsList.Count; i++)
        {
            // With 3 columns and 7 items, the third row starts at 6, so its cells get item 6, null
            // and null.
            int index = startingIndex + i;
            var cellData = index < data.Length ? data[index] : null;
            gridCellsList[i].SetData(index, cellData, cellSelected, setCellView);
        }
    }

    public void SetUpCells(int numCols)
    {
        // New cells are copies of the first, so the list must already contain one. Cells are never
        // removed here.
        while (gridCellsList.Count < numCols)
            gridCellsList.Add(gridCellsList[0].Node.Copy(cellParentGrp.Node).Get<PoolableGridCellView>()!);
    }

    public void ResetCell() => gridCellsList.ForEach(cell => cell.ResetCell());

    protected virtual void SetRowUI(List<PoolableGridCellView> cells) { }
}

namespace Client;

/// <summary>Shows a list of items in rows and columns. Only the visible rows exist.</summary>
public class PoolableGridView : Component, IListSource
{
    [Field] protected ScrollList scroller = null!;
    [Field] protected Template rowTemplate = null!;
    [Field] int numberOfCellsPerRow = 1;
    Func<Data[]?>? getDataFunc;
    Func<int>? getCellViewSizeFunc;
    Func<PoolableGridCellView, bool>? setCellViewFunc;
    SelectedGridCellDelegate? onSelected;

    /// <param name="setCellViewFunc">Called when a cell has been filled. What it returns isn't used.</param>
    public void Init(int numOfCellsPerRow, Func<Data[]?> getDataFunc, Func<int> getCellViewSizeFunc,
        Func<PoolableGridCellView, bool>? setCellViewFunc, SelectedGridCellDelegate? onSelected = null)
    {
        numberOfCellsPerRow = Math.Max(1, numOfCellsPerRow);
        this.getDataFunc = getDataFunc;
        this.getCellViewSizeFunc = getCellViewSizeFunc;
        this.setCellViewFunc = setCellViewFunc;
        this.onSelected = onSelected;
        scroller.Source = this;
        scroller.Reload(factor: 0);
    }

    protected override void OnEnabled() => Screen.Resized += Refresh;

    protected override void OnDisabled() => Screen.Resized -= Refresh;

    /// <summary>Shows the current data without changing the scroll position.</summary>
    public void Refresh() => scroller.Reload();

    /// <summary>The number of rows, each of which is a cell of the scroll list.</summary>
    public virtual int GetNumberOfCells(ScrollList list)
    {
        int count = getDataFunc?.Invoke()?.Length ?? 0;
        // Rounded up, since the last row may be incomplete.
        return (count + numberOfCellsPerRow - 1) / numberOfCellsPerRow;
    }

    public virtual float GetCellViewSize(ScrollList list, int dataIndex) => getCellViewSizeFunc?.Invoke() ?? 0;

    public virtual Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (PoolableGridRowView)list.GetCell(rowTemplate);
        int first = dataIndex * numberOfCellsPerRow;
        // The row gets its final height now, since the images in it are fitted when it is filled.
        row.Rect.Size = row.Rect.Size with { Y = GetCellViewSize(list, dataIndex) };
        row.Node.Name = $"Cell {first} to {first + numberOfCellsPerRow - 1}";
        row.SetData(numberOfCellsPerRow, getDataFunc?.Invoke(), first, onSelected, setCellViewFunc);
        return row;
    }
}

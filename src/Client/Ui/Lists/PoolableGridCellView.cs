namespace Client;

/// <summary>A cell of a grid.</summary>
public class PoolableGridCellView : Component
{
    [Field] protected Button? cellButton;
    [Field] protected Node container = null!;
    protected SelectedGridCellDelegate? selected;
    protected Data? data;

    public int dataIndex { get; protected set; }

    protected override void OnCreated()
    {
        if (cellButton != null) cellButton.Tapped += OnSelected;
    }

    /// <summary>Fills the cell. Without data it stays empty, as at the end of the last row.</summary>
    /// <param name="setCellView">Called when the cell has been filled. What it returns isn't used.</param>
    public virtual void SetData(int dataIndex, Data? data, SelectedGridCellDelegate? cellSelected, Func<PoolableGridCellView, bool>? setCellView)
    {
        container.Active = data != null;
        ResetCell();
        this.dataIndex = dataIndex;
        selected = cellSelected;
        this.data = data;
        setCellView?.Invoke(this);
    }

    public virtual void ResetCell() => data = null;

    public Data? GetData() => data;

    public void OnSelected() => selected?.Invoke(this);
}

namespace Engine;

/// <summary>Tells a <see cref="ScrollList"/> how many rows there are, how large each is, and fills them.</summary>
public interface IListSource
{
    int GetNumberOfCells(ScrollList list);
    float GetCellViewSize(ScrollList list, int dataIndex);

    /// <summary>Takes a cell from <see cref="ScrollList.GetCell"/> and fills all of it.</summary>
    Cell GetCellView(ScrollList list, int dataIndex, int cellIndex);
}

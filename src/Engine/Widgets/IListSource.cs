namespace Engine;

/// <summary>Provides the rows of a <see cref="ScrollList"/>: their number, their sizes and their content.</summary>
public interface IListSource
{
    int GetNumberOfCells(ScrollList list);
    float GetCellViewSize(ScrollList list, int dataIndex);

    /// <summary>Takes a cell from <see cref="ScrollList.GetCell"/> and fills all of it.</summary>
    Cell GetCellView(ScrollList list, int dataIndex, int cellIndex);
}

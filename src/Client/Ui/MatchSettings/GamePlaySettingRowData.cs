namespace Client;

/// <summary>Data of a row with one or two options.</summary>
public sealed class GamePlaySettingRowData : RowData
{
    public GamePlaySettingRowData(GamePlaySettingInfo[] items, int sectionIndex)
    {
        ItemDetail = items;
        SectionIndex = sectionIndex;
    }

    public GamePlaySettingInfo[] ItemDetail { get; }
}

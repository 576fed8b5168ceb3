namespace Client;

/// <summary>One or two options side by side.</summary>
public sealed class GamePlaySettingRowData : RowData
{
    public GamePlaySettingRowData(GamePlaySettingInfo[] items, int sectionIndex) => (ItemDetail, SectionIndex) = (items, sectionIndex);

    public GamePlaySettingInfo[] ItemDetail { get; }
}

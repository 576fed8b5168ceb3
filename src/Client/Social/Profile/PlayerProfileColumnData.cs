namespace Client;

/// <summary>One figure or favourite of a profile.</summary>
public sealed class PlayerProfileColumnData(PlayerProfileInfoType type, string header, int number, string words = "") : RowData
{
    public PlayerProfileInfoType InfoType => type;
    public string HdrText { get; } = ScriptLocalization.Get(header);
    public string DescText => words;
    public int value => number;
}

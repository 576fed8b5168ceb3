namespace Client;

/// <summary>A statistic or favourite in a player's profile.</summary>
public sealed class PlayerProfileColumnData(PlayerProfileInfoType type, string header, int number, string words = "") : RowData
{
    public PlayerProfileInfoType InfoType => type;
    public string HdrText { get; } = ScriptLocalization.Get(header);
    public string DescText => words;
    public int value => number;
}

namespace Client;

/// <summary>The two colours of one squad.</summary>
public sealed class SquadBattleRoyal
{
    public string sSquadName { get; set; } = "";
    /// <summary>The end of its sign's name; most squads have none.</summary>
    public string sHintName { get; set; } = "";
    public Color TopGradientColor { get; set; } = Color.White;
    public Color BottomGradientColor { get; set; } = Color.White;
}

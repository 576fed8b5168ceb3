namespace Client;

/// <summary>The colours of one squad.</summary>
public sealed class SquadBattleRoyal
{
    public string sSquadName { get; set; } = "";
    /// <summary>End of the name of the squad's icon; empty if the squad has no icon of its own.</summary>
    public string sHintName { get; set; } = "";
    public Color TopGradientColor { get; set; } = Color.White;
    public Color BottomGradientColor { get; set; } = Color.White;
}

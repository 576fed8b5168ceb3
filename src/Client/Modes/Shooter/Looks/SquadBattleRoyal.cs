namespace Client;

/// <summary>The colours of one squad.</summary>
public sealed class SquadBattleRoyal
{
    public string sSquadName { get; set; } = "";
    /// <summary>End of the name of the squad's icon. Most squads have no icon of their own.</summary>
    public string sHintName { get; set; } = "";
    public Color TopGradientColor { get; set; } = Color.White;
    public Color BottomGradientColor { get; set; } = Color.White;
}

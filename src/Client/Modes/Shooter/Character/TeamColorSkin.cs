namespace Client;

/// <summary>The colours of the local player, their allies and their enemies.</summary>
public class TeamColorSkin
{
    public Color PlayerColor { get; set; } = Color.White;
    public Color TeammateColor { get; set; } = Color.White;
    public Color EnemyColor { get; set; } = Color.White;
}

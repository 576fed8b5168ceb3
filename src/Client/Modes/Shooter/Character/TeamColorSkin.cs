namespace Client;

/// <summary>What colour I, my friends and my enemies have.</summary>
public class TeamColorSkin
{
    public Color PlayerColor { get; set; } = Color.White;
    public Color TeammateColor { get; set; } = Color.White;
    public Color EnemyColor { get; set; } = Color.White;
}

namespace Client;

/// <summary>A small horned head in a player's colour.</summary>
public sealed class DevilIcon : Component
{
    [Field] Image DevilHead = null!;

    public void SetPlayerColor(Color color) => DevilHead.Color = color;
}

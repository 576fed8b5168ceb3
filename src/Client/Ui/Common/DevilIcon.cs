namespace Client;

/// <summary>A little head with horns, in the colour of the player who wears them.</summary>
public sealed class DevilIcon : Component
{
    [Field] Image DevilHead = null!;

    public void SetPlayerColor(Color color) => DevilHead.Color = color;
}

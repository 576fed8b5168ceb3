namespace Quorrels.ZombieMode;

/// <summary>Steers a toy with the keys, with up and down inverted.</summary>
public sealed class ZombieInput : Component
{
    [Field] public ZombieBase zombieRef = null!;

    protected override void OnFrame()
    {
        var input = new Vector2(Keys.Axis("Horizontal"), -Keys.Axis("Vertical"));
        zombieRef.OnMoveInput(input);
        zombieRef.OnAimInput(input);
    }
}

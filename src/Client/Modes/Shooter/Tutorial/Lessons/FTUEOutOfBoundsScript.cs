namespace Client;

/// <summary>An edge of the tutorial map. Shows a warning while the player touches it.</summary>
public sealed class FTUEOutOfBoundsScript : Component
{
    protected override void OnTriggerStay(Collider other) => Warn(other, shown: true);

    protected override void OnTriggerLeave(Collider other) => Warn(other, shown: false);

    static void Warn(Collider other, bool shown)
    {
        if (!other.IsAlive() || other.Node.Get<PWInputController>() is not { mainPlayer: true }) return;
        if (PWTutorialGameManager.Instance?.mPlayerGoesOutOfBounds is { } warning && warning.Active != shown) warning.Active = shown;
    }
}

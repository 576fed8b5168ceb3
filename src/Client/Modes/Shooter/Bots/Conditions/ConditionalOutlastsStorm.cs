using Client;

namespace Quorrels.AI;

/// <summary>Would his health last so long in the storm as it is now?</summary>
public sealed class ConditionalOutlastsStorm : ConditionalAboutPlayer
{
    public float seconds;

    protected override bool HoldsFor(PWInputController who) =>
        StormHandler.Instance?.CurrentWave is not { } wave || who.PlayerHealth.Current > wave.damage * seconds;
}

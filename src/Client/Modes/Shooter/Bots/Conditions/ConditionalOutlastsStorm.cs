using Client;

namespace Quorrels.AI;

/// <summary>Whether the character's health would last for the given time in the storm, at the storm's present damage.</summary>
public sealed class ConditionalOutlastsStorm : ConditionalAboutPlayer
{
    public float seconds;

    protected override bool HoldsFor(PWInputController who)
    {
        if (StormHandler.Instance?.CurrentWave is not { } wave) return true;
        return who.PlayerHealth.Current > wave.damage * seconds;
    }
}

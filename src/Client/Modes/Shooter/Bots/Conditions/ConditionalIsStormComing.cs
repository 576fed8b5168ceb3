using Client;

namespace Quorrels.AI;

/// <summary>Whether there is a storm that moves, or begins to move within the given time.</summary>
public sealed class ConditionalIsStormComing : Conditional
{
    public float seconds = float.MaxValue;

    protected override bool Holds
    {
        get
        {
            if (StormHandler.Instance is not { CurrentWave: not null } storm) return false;
            float secondsLeft = (storm.CoolDownTimer?.TimeLeft ?? 0) / 1000f;
            return secondsLeft < seconds;
        }
    }
}

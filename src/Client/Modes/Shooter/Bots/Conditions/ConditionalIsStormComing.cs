using Client;

namespace Quorrels.AI;

/// <summary>Whether there is a storm whose current pause ends within the given time. Also holds if the storm isn't pausing.</summary>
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

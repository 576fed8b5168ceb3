using Client;

namespace Quorrels.AI;

/// <summary>Is there a storm that moves, or will within so many seconds?</summary>
public sealed class ConditionalIsStormComing : Conditional
{
    public float seconds = float.MaxValue;

    protected override bool Holds => StormHandler.Instance is { CurrentWave: not null } storm && (storm.CoolDownTimer?.TimeLeft ?? 0) / 1000f < seconds;
}

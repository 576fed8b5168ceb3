namespace Engine;

/// <summary>A call that is due at a certain game time.</summary>
sealed class ScheduledCall(Component? owner, Action call, double due, float every, long round)
{
    internal readonly Component? Owner = owner;
    internal readonly Action Call = call;

    /// <summary>Seconds between two calls; 0 for a single call.</summary>
    internal readonly float Every = every;

    internal double Due = due;

    /// <summary>The first round of <see cref="ScheduledCalls.Advance"/> in which the call may run.</summary>
    internal long Round = round;

    internal bool IsOver;
}

namespace Engine;

/// <summary>A call that is due at a certain game time.</summary>
sealed class ScheduledCall(Component? owner, Action call, double due, float every, long round)
{
    internal readonly Component? Owner = owner;
    internal readonly Action Call = call;
    internal readonly float Every = every;
    internal double Due = due;
    internal long Round = round;
    internal bool IsOver;
}

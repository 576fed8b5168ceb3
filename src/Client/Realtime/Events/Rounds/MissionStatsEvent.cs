using Conditions;

namespace Client;

/// <summary>What the player did in the match, in the form that missions are judged by.</summary>
public sealed class MissionStatsEvent : CoreEvent
{
    public ObjectValue? Stats;
}

using Conditions;

namespace Client;

/// <summary>The player's statistics of the match, as values for the conditions of missions.</summary>
public sealed class MissionStatsEvent : CoreEvent
{
    public ObjectValue? Stats;
}

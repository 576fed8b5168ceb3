namespace Tarsel.Analytics;

/// <summary>How the player died or dropped out; none while he lives.</summary>
public enum QZPlayerDeathReason
{
    eNone, eKilledByImposter, eEjectedDueToVotes, eKicked, eKilledKicked, eEjectedKicked, eEjectedByMazeSabotage, eEliminated, eAbandon,
}

namespace Tarsel.Analytics;

/// <summary>How the player died or dropped out; <see cref="eNone"/> while alive.</summary>
public enum QZPlayerDeathReason
{
    eNone, eKilledByImposter, eEjectedDueToVotes, eKicked, eKilledKicked, eEjectedKicked, eEjectedByMazeSabotage, eEliminated, eAbandon,
}

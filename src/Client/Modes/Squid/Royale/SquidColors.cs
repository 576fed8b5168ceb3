/*
 * Holds fixed colours, parsed from their hex codes once, when the class is first used.
 */
namespace Client;

/// <summary>The colours of the playground: players, squads, teams, results and timers.</summary>
static class SquidColors
{
    /// <summary>
    /// Initialisers run from top to bottom, so Mine and LeftGains must stay ahead of Passed and
    /// Eliminated, which copy them.
    /// </summary>
    public static readonly Color Mine = Of("#8BE04E"), Guard = Of("#FF9CC4"), GuardStand = Of("#F2387E"), PumbleStand = Of("#4FC23A"),
        Watched = Color.Mix(Color.White, Of("#8BE565"), 0.45f), Hit = Color.Mix(Color.White, Of("#E56565"), 0.7f),
        LeftGains = Of("#FF5851"), RightGains = Of("#7AFFDF"), Passed = Mine, Eliminated = LeftGains,
        WonOnPaper = Of("#D8660B"), OutOnPaper = Of("#6B5E8C"), GuardOnPaper = Of("#D81E5B"), PumbleOnPaper = Of("#2F74D0"),
        Late = Of("#FF0000"), Calm = Of("#1AB717"), CountDown = Of("#6D3821");

    /// <summary>
    /// A code that can't be parsed throws, and the whole class then fails to load.
    /// </summary>
    static Color Of(string code) => Color.Parse(code)!.Value;
}

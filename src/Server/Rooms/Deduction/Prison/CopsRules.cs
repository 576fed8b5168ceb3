namespace Server.Rooms.Deduction.Prison;

/// <summary>The numbers of `rules/cops`, in seconds and world units.</summary>
[Table("cops")]
public sealed record CopsRules(CopsRules.CatchRules Catch, CopsRules.MazeRules Maze, CopsRules.BotRules Bots) : DeductionRules
{
    /// <param name="Reach">Between two who touch; it counts for catching as for freeing.</param>
    /// <param name="SafeAfterRelease">Nobody can catch him again at once.</param>
    /// <param name="CopPause">So long a cop is busy with whom he caught.</param>
    /// <param name="Cloud">Until the dust has settled and the robber sits in his cell.</param>
    public sealed record CatchRules(float Reach, double SafeAfterRelease, double CopPause, double Cloud);

    /// <param name="First">Until the way through the maze opens for the first time.</param>
    /// <param name="Gates">Every program lets its gate down for so long before a race.</param>
    public sealed record MazeRules(double First, double Countdown, double Race, double Gates, double Ejection);

    /// <param name="Frees">Chance to run for somebody who was caught, instead of working.</param>
    /// <param name="Notices">Chance to see a cop who comes, each quarter of a second.</param>
    /// <param name="Chases">Seconds after which a cop gives up.</param>
    /// <param name="RacePace">How fast they run through the maze, as a share of what they could.</param>
    /// <param name="WrongTurns">How many dead ends they look into.</param>
    public sealed record BotRules(double[] TaskSeconds, double Frees, double Notices, double NoticesAtWork, double Chases, double[] RacePace,
        int[] WrongTurns, double Says, Dictionary<string, string[]> Lines);
}
